/// <summary>Shows a unit's material effects as flash and rim light on its models.</summary>
public sealed class ZIBMaterialEffect : OVMaterialEffect
{
    private static readonly Color s_invincible = new(0, 1, 1), s_forced = new(1, 0.47f, 0), s_plain = new(0.17f, 0.17f, 0.17f);

    private static readonly Color s_hostileRim = new(2.4f, 0.12f, 0.06f);
    private static readonly Vector3 s_hotMetal = new(0.8f, 0.64f, 0.48f);

    /// <summary>The colour of the flash at a hit.</summary>
    public Color m_defColor = Color.White;

    /// <summary>How much of the paint the flash covers: much for a short hit, little for a lasting state.</summary>
    private const float BlowCover = 0.65f, StateCover = 0.3f;

    private Color m_rimColor = Color.Black, m_specColor = s_plain;
    private bool m_isHostileMech;
    private float m_rimMax = 1, m_shininess = 0.71f;

    /// <summary>Gives enemy mechs a red outline, because their paint shows their owner's colours and not their side.</summary>
    protected override void OnStart()
    {
        base.OnStart();
        m_isHostileMech = Node.GetAbove<OVMod.Entity.Character>()?.Node.Layer == Layers.Index("Enemy");
        if (m_isHostileMech)
            Paint();
    }

    protected override void _applyHit(float intensity) => _applyColor(m_defColor, intensity);

    protected override void _applyInvincible(float intensity) => SetRim(s_invincible, intensity * 0.8f + 0.2f);

    protected override void _applyColor(Color color, float intensity)
    {
        if (intensity > 0)
            SetRim(color, intensity * 0.8f + 0.2f);
        else
            SetRim(Color.Black, m_rimMax);
    }

    protected override void _reset()
    {
        base._reset();
        SetRim(Color.Black, 1);
    }

    public override void OnForceInvincible(bool forceInvincible)
    {
        (m_specColor, m_shininess) = forceInvincible ? (s_forced, 0.05f) : (s_plain, 0.71f);
        Paint();
    }

    private void SetRim(Color color, float max)
    {
        (m_rimColor, m_rimMax) = (color, max);
        Paint();
    }

    /// <summary>Hands the current flash and rim light to the models. A hit's flash has a tint of hot metal.</summary>
    private void Paint()
    {
        var light = new Vector3(m_rimColor.R, m_rimColor.G, m_rimColor.B) * m_rimMax;
        if (Running == Type.HIT)
            light *= s_hotMetal;
        var flash = light == Vector3.Zero ? Color.Clear : new Color(light.X, light.Y, light.Z, m_rimMax * (Running == Type.HIT ? BlowCover : StateCover));
        var gloss = Math.Max(0, 0.71f - m_shininess);
        var rim = m_isHostileMech && gloss <= 0 ? s_hostileRim : new Color(m_specColor.R * gloss, m_specColor.G * gloss, m_specColor.B * gloss, gloss > 0 ? 1 : 0);
        foreach (var view in m_materialList)
        {
            if (view.IsDestroyed)
                continue;
            view.Flash = flash;
            view.Rim = rim;
        }
    }
}
