using OVMod.Engine.Models;

namespace OVMod.Engine.Rendering;

/// <summary>One model in one pose, as the renderer needs it.</summary>
public struct ModelDraw
{
    public Model Model;
    /// <summary>Two rows per tone, see <see cref="Rendering.Palette"/>.</summary>
    public Vector4[] Palette;
    public int FirstJoint;
    public int Layer;
    public Vector3 Centre;
    public float Radius;
    /// <summary>How large seams and scratches are drawn relative to the model.</summary>
    public float Detail;
    /// <summary>Shift (x, y) and tiling less one (z, w) of the surfaces' patterns.</summary>
    public Vector4 Pattern;
    public Color Tint;
    /// <summary>Light that covers the model while it is hit; alpha is how much.</summary>
    public Color Flash;
    /// <summary>Added to the drawn rim.</summary>
    public Color Rim;
    /// <summary>Drawn flat where something stands before the model; alpha is how much it covers. Models of one colour make one shape. Over models of a higher alpha only its rim is drawn.</summary>
    public Color Silhouette;
    /// <summary>How much like metal all surfaces look, 0 to 1.</summary>
    public float Sheen;
    /// <summary>1: fully visible, 0: invisible; in between, the model is partly dissolved.</summary>
    public float Presence;
    public bool CastsShadow;
}
