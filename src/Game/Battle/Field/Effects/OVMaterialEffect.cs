using OVMod.Engine.Rendering;

/// <summary>
/// Light on a unit's surface that tells what happens to it: struck, invincible, stunned. A blow never interrupts anything;
/// the others replace a blow, and nothing replaces them.
/// </summary>
public abstract partial class OVMaterialEffect : Component
{
    public enum Type
    {
        NONE = 0,
        HIT = 1,
        SPECIFY = 2,
        _MAX = 3,
    }

    private enum Show { Blow, Invincible, Colour }

    /// <summary>How fast a pulse comes and goes.</summary>
    private const float PulseSpeed = 5;

    protected readonly List<ModelView> m_materialList = [];
    private Type m_type;
    private Show m_show;
    private Color m_color;
    private double m_endTime;
    private bool m_isLit;
    private uint m_random = 1;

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

    protected override void OnLateUpdate()
    {
        if (m_type != Type.NONE)
            Step();
    }

    private void Step()
    {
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
                _applyHit(m_isLit ? Flicker() : 0);
                break;
            case Show.Invincible:
                _applyInvincible(pulse);
                break;
            case Show.Colour:
                _applyColor(m_color, pulse);
                break;
        }
    }

    /// <summary>Numbers of its own: what one sees must not change what the battle draws by lot.</summary>
    private float Flicker() => ((m_random = m_random * 1664525 + 1013904223) >> 8) / (float)(1 << 24);

    /// <summary>The next life begins without the colours of this one.</summary>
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

/// <summary>Writes it as rim light and gloss.</summary>
public sealed class ZIBMaterialEffect : OVMaterialEffect
{
    private static readonly Color s_invincible = new(0, 1, 1), s_forced = new(1, 0.47f, 0), s_plain = new(0.17f, 0.17f, 0.17f);

    /// <summary>The light of a blow.</summary>
    public Color m_defColor = Color.White;

    /// <summary>A blow covers the paint for a moment; what lasts leaves it to be seen.</summary>
    private const float BlowCover = 0.65f, StateCover = 0.3f;

    private Color m_rimColor = Color.Black, m_specColor = s_plain;
    private float m_rimMax = 1, m_shininess = 0.71f;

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

    /// <summary>Struck metal glows and keeps its form; a dull gloss spreads over the whole body.</summary>
    private void Paint()
    {
        var light = new Vector3(m_rimColor.R, m_rimColor.G, m_rimColor.B) * m_rimMax;
        var flash = light == Vector3.Zero ? Color.Clear : new Color(light.X * 0.8f, light.Y * 0.64f, light.Z * 0.48f, m_rimMax * (Running == Type.HIT ? BlowCover : StateCover));
        var gloss = Math.Max(0, 0.71f - m_shininess);
        var rim = new Color(m_specColor.R * gloss, m_specColor.G * gloss, m_specColor.B * gloss, gloss > 0 ? 1 : 0);
        foreach (var view in m_materialList)
        {
            if (view.IsDestroyed)
                continue;
            view.Flash = flash;
            view.Rim = rim;
        }
    }
}
