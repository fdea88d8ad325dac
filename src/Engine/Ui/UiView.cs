namespace OVMod.Engine.Ui;

/// <summary>How many pixels a unit of a widget's own space covers.</summary>
public readonly record struct PixelScale(float X, float Y)
{
    /// <summary>The widget stands upright on the screen at rest: its edges can be brought onto whole pixels.</summary>
    public bool IsExact { get; init; }
}

/// <summary>
/// Who looks at widgets: the screen itself, or a camera in the scene. Painter and picker know no other difference
/// between the two.
/// </summary>
public interface IUiView
{
    /// <summary>Null: the widgets of all screens. Else those in the scene on the layers of this mask.</summary>
    int? SceneMask { get; }

    /// <summary>The ray under a pixel (origin bottom left); false outside the view.</summary>
    bool GetRay(Vector2 pixel, out Vector3 from, out Vector3 way);

    /// <summary>Where a place of the world is seen; false behind the viewer.</summary>
    bool ToPixel(Vector3 place, out Vector2 pixel);

    /// <summary>Pixels that one unit of the world covers at a place, across and upwards.</summary>
    Vector2 PixelsPerUnit(Vector3 place);
}

/// <summary>The screen's own view.</summary>
public sealed class ScreenView : IUiView
{
    public static readonly ScreenView Instance = new();

    public int? SceneMask => null;

    public bool GetRay(Vector2 pixel, out Vector3 from, out Vector3 way)
    {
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
