/*
 * Holds ambient light and picture settings as plain properties and copies them into a SceneLook in
 * Apply, so a changed property reaches the look only with the next Apply.
 */
namespace OVMod.Engine.Rendering;

/// <summary>A scene's ambient light, and the settings of the finished picture: exposure, bloom, colours.</summary>
public sealed class PictureSettings : LookPart
{
    public Color AmbientUp { get; set; } = new(.1f, .12f, .15f);
    public Color AmbientDown { get; set; } = new(.035f, .03f, .026f);
    public float CeilingHeight { get; set; } = 7;
    public float FloorMirror { get; set; } = .8f;
    public float Exposure { get; set; } = 1;
    public float Bloom { get; set; } = .08f;
    public float Vignette { get; set; } = .25f;
    public float Saturation { get; set; } = 1;
    public Color Tint { get; set; } = Color.White;
    public float Occlusion { get; set; } = 1;

    /// <summary>
    /// Assigns without blending or clamping, so of two such parts applied to one look, the later
    /// wins.
    /// </summary>
    protected internal override void Apply(SceneLook look)
    {
        // Only red, green and blue are passed on for the three colours; their alpha is dropped.
        look.AmbientUp = new(AmbientUp.R, AmbientUp.G, AmbientUp.B);
        look.AmbientDown = new(AmbientDown.R, AmbientDown.G, AmbientDown.B);
        look.Tint = new(Tint.R, Tint.G, Tint.B);
        (look.CeilingHeight, look.FloorMirror, look.Exposure) = (CeilingHeight, FloorMirror, Exposure);
        (look.Bloom, look.Vignette, look.Saturation, look.Occlusion) = (Bloom, Vignette, Saturation, Occlusion);
    }
}
