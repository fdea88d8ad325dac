namespace OVMod.Engine.Ui;

/// <summary>A panel met on the way, with the window through which its widgets are seen.</summary>
internal struct PanelEntry
{
    public UiPanel Panel;
    public int Depth, Rank;

    /// <summary>Index of the panel in whose order its widgets are drawn.</summary>
    public int Layer;

    /// <summary>Index of the panel whose window cuts this one's widgets off, or -1.</summary>
    public int Clipper;

    /// <summary>The same without the panel's own window.</summary>
    public int OuterClipper;

    /// <summary>The window in the panel's own space, already within those of the panels above, and the fading at each edge.</summary>
    public Box Window;
    public Vector4 Soft;

    /// <summary>From the world into the panel's space.</summary>
    public Matrix4x4 Back;

    /// <summary>Distances to the four edges for a place in the world: a fixed part and one for each axis.</summary>
    public Vector4 Fixed, AlongX, AlongY, AlongZ;
}
