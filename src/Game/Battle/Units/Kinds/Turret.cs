namespace OVMod.Entity;

/// <summary>A gun that stands in place and only raises and lowers its head towards the target.</summary>
public class Turret : Actor
{
    public Node? m_headTransform;

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (!m_headTransform.Alive() || Target is not { } target
            || target.HitPosition - m_headTransform.WorldPosition is var way && way.LengthSquared() < 1e-6f)
            return;
        var pitch = Angles.ToEuler(Angles.Looking(way, Vector3.UnitY)).X;
        m_headTransform.Rotation = Quaternion.Lerp(m_headTransform.Rotation, Angles.FromEuler(pitch, 0, 0), Math.Min(1, GameTime.Delta));
    }
}
