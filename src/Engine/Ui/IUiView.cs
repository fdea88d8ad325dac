namespace OVMod.Engine.Ui;

/// <summary>A view in which widgets are drawn and found under the pointer: the screen itself, or a camera in the scene.</summary>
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
