namespace OVMod.Engine.Rendering;

/// <summary>A camera for one picture.</summary>
public struct RenderView
{
    public Vector3 Position, Forward, Up;
    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView;
    /// <summary>Above 0: no perspective, and this is half the height that is seen.</summary>
    public float HalfHeight;
    public float Near, Far;
    /// <summary>Layers that it shows.</summary>
    public int Mask;
    /// <summary>Lower ones are drawn first.</summary>
    public float Order;
    public Background Background;
    public Color BackgroundColour;
    /// <summary>Left, top, width and height as shares of the picture.</summary>
    public Vector4 Area;
    /// <summary>A texture made with <see cref="Texture.ForDrawing"/>, or null for the screen.</summary>
    public Texture? Target;
    public SceneLook Look;
    /// <summary>The distances between which the picture goes from sharp to soft; zero for a sharp one.</summary>
    public Vector2 Blur;
}
