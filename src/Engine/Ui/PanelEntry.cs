namespace OVMod.Engine.Ui;

/// <summary>A panel that <see cref="UiWalk"/> has found, with the window through which its widgets are seen.</summary>
internal struct PanelEntry
{
    public UiPanel Panel;
    public int Depth, Rank;

    /// <summary>Index of the panel whose <see cref="Rank"/> decides when its widgets are drawn.</summary>
    public int Layer;

    /// <summary>Index of the panel whose window cuts this one's widgets off, or -1.</summary>
    public int Clipper;

    /// <summary>The <see cref="Clipper"/> that would apply without the panel's own window.</summary>
    public int OuterClipper;

    /// <summary>The window in the panel's own space, limited by those of the panels above, and the width of the fading at each edge.</summary>
    public Box Window;
    public Vector4 Soft;

    /// <summary>From the world into the panel's space.</summary>
    public Matrix4x4 Back;

    /// <summary>A point in the world lies Fixed + AlongX * x + AlongY * y + AlongZ * z inside the four edges.</summary>
    public Vector4 Fixed, AlongX, AlongY, AlongZ;
}
