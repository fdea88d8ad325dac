namespace OVMod.Engine.Rendering;

/// <summary>While it is on, the picture turns to the browns of an old photograph.</summary>
public sealed class SepiaFilter : LookPart
{
    private const float Seconds = 1.2f;
    private double m_since;

    protected override void OnEnable()
    {
        base.OnEnable();
        m_since = GameTime.RealNow;
    }

    protected internal override void Apply(SceneLook look)
    {
        var share = MathF.Min(1, (float)(GameTime.RealNow - m_since) / Seconds);
        look.Saturation = float.Lerp(look.Saturation, .12f, share);
        look.Tint = Vector3.Lerp(look.Tint, new(1.08f, .9f, .7f), share);
        look.Vignette = float.Lerp(look.Vignette, .6f, share);
    }
}
