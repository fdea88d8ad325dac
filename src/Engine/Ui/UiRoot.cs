namespace OVMod.Engine.Ui;

/// <summary>
/// The root of all screens. It is 1280 units wide and as high as the window's shape demands, with the origin in the middle
/// and y upwards. Screens need a height of 720, so a window wider than 16:9 gets more width instead. While it is off, nothing
/// on it is drawn or touched.
/// </summary>
[Order(Orders.Managers)]
public sealed class UiRoot : UiPanel
{
    public const int LeastWidth = 1280, LeastHeight = 720;

    /// <summary>Units from left to right for the window's shape.</summary>
    public static int UnitsWide => Math.Max(LeastWidth, Screen.Width * LeastHeight / Screen.Height);

    /// <summary>Units from top to bottom for the window's shape.</summary>
    public static int UnitsHigh => Math.Max(LeastHeight, (int)((float)Screen.Height / Screen.Width * LeastWidth));

    /// <summary>The root of the running scene, or null.</summary>
    public static UiRoot? Current
    {
        get
        {
            foreach (var panel in All)
                if (panel is UiRoot root)
                    return root;
            return null;
        }
    }

    /// <summary>From pixels (origin bottom left) to a place on the screen.</summary>
    public static Vector2 ToUnits(Vector2 pixel) => new((pixel.X / Screen.Width - 0.5f) * UnitsWide, (pixel.Y / Screen.Height - 0.5f) * UnitsHigh);

    /// <summary>From a place on the screen to pixels (origin bottom left).</summary>
    public static Vector2 ToPixels(Vector2 place) => new((place.X / UnitsWide + 0.5f) * Screen.Width, (place.Y / UnitsHigh + 0.5f) * Screen.Height);

    /// <summary>From 0 to 1 across the window (as a camera tells it) to a place on the screen.</summary>
    public static Vector2 FromViewport(Vector2 share) => new((share.X - 0.5f) * UnitsWide, (share.Y - 0.5f) * UnitsHigh);

    public UiRoot() => Depth = 0;

    protected override void OnCreate() => Fit();

    internal void Fit() => Size = new Vector2(UnitsWide, UnitsHigh);
}
