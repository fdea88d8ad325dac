using OVMod.Engine.Rendering;

namespace OVMod.Engine.Ui;

/// <summary>The view of a camera in the scene, where widgets lie in the world.</summary>
public sealed class CameraView(Camera camera) : IUiView
{
    public int? SceneMask => camera.Mask;

    /// <summary>Left, bottom, width and height of the camera's picture in pixels.</summary>
    private Vector4 Area => new(camera.Area.X * Screen.Width, (1 - camera.Area.Y - camera.Area.W) * Screen.Height, camera.Area.Z * Screen.Width, camera.Area.W * Screen.Height);

    public bool GetRay(Vector2 pixel, out Vector3 from, out Vector3 way)
    {
        var area = Area;
        Vector2 share = new((pixel.X - area.X) / area.Z, (pixel.Y - area.Y) / area.W);
        camera.GetRay(share, out from, out way);
        return share.X is >= 0 and <= 1 && share.Y is >= 0 and <= 1;
    }

    public bool ToPixel(Vector3 place, out Vector2 pixel)
    {
        var area = Area;
        var seen = camera.ToViewport(place);
        pixel = new Vector2(area.X + seen.X * area.Z, area.Y + seen.Y * area.W);
        return seen.Z > 0;
    }

    public Vector2 PixelsPerUnit(Vector3 place)
    {
        var depth = MathF.Max(camera.Near, camera.ToViewport(place).Z);
        var half = camera.HalfHeight > 0 ? camera.HalfHeight : depth * MathF.Tan(camera.ShownField * MathF.PI / 360);
        return new Vector2(Area.W / (2 * half));
    }
}
