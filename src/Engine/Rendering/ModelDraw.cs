using OVMod.Engine.Models;

namespace OVMod.Engine.Rendering;

/// <summary>One model in one pose.</summary>
public struct ModelDraw
{
    public Model Model;
    /// <summary>Two rows a tone, see <see cref="Palette"/>.</summary>
    public Vector4[] Palette;
    public int FirstJoint;
    public int Layer;
    public Vector3 Centre;
    public float Radius;
    /// <summary>How large seams and scratches are against the model.</summary>
    public float Detail;
    /// <summary>Shift (x, y) and tiling less one (z, w) of the surfaces' patterns.</summary>
    public Vector4 Pattern;
    public Color Tint;
    /// <summary>Light that covers the model while it is hit; alpha is how much.</summary>
    public Color Flash;
    /// <summary>Added to the drawn rim.</summary>
    public Color Rim;
    /// <summary>How far all of it has turned to metal.</summary>
    public float Sheen;
    /// <summary>1 is there, 0 is gone; between, it dissolves.</summary>
    public float Presence;
    public bool CastsShadow;
}
