/*
 * Converts between screen pixels and UI units through UiRoot without perspective, so a place's
 * depth changes no result and both conversions report success.
 */
namespace OVMod.Engine.Ui;

/// <summary>The view of the screen itself.</summary>
public sealed class ScreenView : IUiView
{
    public static readonly ScreenView Instance = new();

    public int? SceneMask => null;

    public bool GetRay(Vector2 pixel, out Vector3 from, out Vector3 way)
    {
        // Starts far back, so that whatever has a Z above -10,000 lies ahead of the ray.
        from = new Vector3(UiRoot.ToUnits(pixel), -10_000);
        way = Vector3.UnitZ;
        return true;
    }

    public bool ToPixel(Vector3 place, out Vector2 pixel)
    {
        pixel = UiRoot.ToPixels(new Vector2(place.X, place.Y));
        return true;
    }

    public Vector2 PixelsPerUnit(Vector3 place) => new((float)Screen.Width / UiRoot.UnitsWide, (float)Screen.Height / UiRoot.UnitsHigh);
}
