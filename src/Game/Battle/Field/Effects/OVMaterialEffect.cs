using OVMod.Engine.Rendering;

/// <summary>
/// Lights up a unit's surface while it is hit, invincible or stunned. A hit's flash never replaces another effect; the other
/// effects replace a flash, but not each other.
/// </summary>
public abstract class OVMaterialEffect : Component
{
    public enum Type
    {
        NONE = 0,
        HIT = 1,
        SPECIFY = 2,
        _MAX = 3,
    }

    private enum Show { Blow, Invincible, Colour }

    /// <summary>How often a second a pulse changes from dark to bright or back.</summary>
    private const float PulseSpeed = 5;

    protected readonly List<ModelView> m_materialList = [];
    private Type m_type;
    private Show m_show;
    private Color m_color;
    private double m_endTime;
    private int m_lastStep;
    private bool m_isLit;

    public Type Running => m_type;

    protected override void OnStart() => Node.GetAllBelow(m_materialList, true);

    public void OnHit(float duration)
    {
        if (m_type == Type.NONE)
            startEffect(Type.HIT, Show.Blow, default, duration);
    }

    public void OnInvincible(float duration)
    {
        if (m_type <= Type.HIT)
            startEffect(Type.SPECIFY, Show.Invincible, default, duration);
    }

    public void SetColor(Color color, float duration)
    {
        if (m_type <= Type.HIT)
            startEffect(Type.SPECIFY, Show.Colour, color, duration);
    }

    public void SetDefaultColor() => _reset();

    public virtual void OnForceInvincible(bool forceInvincible) { }

    private void startEffect(Type type, Show show, Color color, float duration)
    {
        (m_type, m_show, m_color, m_isLit) = (type, show, color, false);
        m_endTime = GameTime.Now + duration;
        Step();
    }

    /// <summary>Takes no second step in the tick in which the effect begins: a shot's flash would go out at once.</summary>
    protected override void OnLateUpdate()
    {
        if (m_type != Type.NONE && m_lastStep != GameTime.Tick)
            Step();
    }

    private void Step()
    {
        m_lastStep = GameTime.Tick;
        if (GameTime.Now >= m_endTime)
        {
            _reset();
            return;
        }
        var pulse = OVMod.Fx.FxManager.PingPong(GameTime.Now * PulseSpeed);
        switch (m_show)
        {
            case Show.Blow:
                m_isLit = !m_isLit;
                _applyHit(m_isLit ? OVMod.Fx.FxRandom.Value : 0);
                break;
            case Show.Invincible:
                _applyInvincible(pulse);
                break;
            case Show.Colour:
                _applyColor(m_color, pulse);
                break;
        }
    }

    /// <summary>Resets the colours, so that the pool does not hand out a coloured object.</summary>
    protected override void OnDisable()
    {
        if (m_type != Type.NONE)
            _reset();
    }

    protected virtual void _reset() => m_type = Type.NONE;

    protected abstract void _applyHit(float intensity);

    protected abstract void _applyInvincible(float intensity);

    protected abstract void _applyColor(Color color, float intensity);
}
