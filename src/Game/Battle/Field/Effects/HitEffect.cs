/// <summary>Grows for a moment where a hit landed, then disappears.</summary>
public sealed class HitEffect : Component
{
    private const float Length = 0.1f;

    private static readonly Func<float, float> s_bounce = Curves.Get("easeOutBounce");

    private double m_activateTime;

    /// <summary>
    /// Resets time and size at each activation, because the object comes back from the pool with
    /// its last state.
    /// </summary>
    protected override void OnEnable()
    {
        m_activateTime = GameTime.Now;
        Node.Scale = Vector3.Zero;
        Node.Rotation *= Angles.FromEuler(0, 0, OVMod.Fx.FxRandom.Range(0, 360));
    }

    protected override void OnUpdate()
    {
        // After 0.05 seconds the share is 0.5. Above 1 the object goes back to the pool, so the
        // curve is not asked beyond its end.
        var share = (float)(GameTime.Now - m_activateTime) / Length;
        if (share > 1)
            OVPoolManager.Destroy(Node);
        else
            Node.Scale = new Vector3(s_bounce(share));
    }
}
