using OVMod.Engine.Rendering;

namespace OVMod.Engine.Ui;

/// <summary>Finds what lies under a pixel: first widgets of the screen, then those in the scene, then the scene's colliders.</summary>
public static class Picker
{
    private static readonly UiWalk s_walk = new(true);

    private static readonly List<Camera> s_cameras = [];

    /// <summary>The cameras through which the scene can be touched: those that draw onto the screen, the topmost first.</summary>
    private static List<Camera> Cameras
    {
        get
        {
            s_cameras.Clear();
            for (var i = Drawables.Cameras.Count - 1; i >= 0; i--)
            {
                var camera = Drawables.Cameras[i];
                if (camera.Target != null)
                    continue;
                var at = s_cameras.Count;
                while (at > 0 && s_cameras[at - 1].Order < camera.Order)
                    at--;
                s_cameras.Insert(at, camera);
            }
            return s_cameras;
        }
    }

    /// <summary>The topmost object with a touch box under a pixel (origin bottom left).</summary>
    public static Node? Pick(Vector2 pixel, IUiView view)
    {
        if (!view.GetRay(pixel, out var from, out var way))
            return null;
        s_walk.Run(view.SceneMask);
        for (var i = s_walk.Count - 1; i >= 0; i--)
        {
            ref var entry = ref s_walk[i];
            var box = (TouchBox)entry.Item;
            if (!Strike(box.Node, from, way, out var place) || !box.Box.Contains(place))
                continue;
            var clipper = s_walk.Panel(entry.Panel).Clipper;
            if (clipper >= 0)
            {
                ref var panel = ref s_walk.Panel(clipper);
                if (!Strike(panel.Panel.Node, from, way, out var seen) || !panel.Window.Contains(seen))
                    continue;
            }
            return box.Node;
        }
        return null;
    }

    /// <summary>The topmost widget under a pixel, on the screen or in the scene.</summary>
    public static Node? PickWidget(Vector2 pixel)
    {
        if (Pick(pixel, ScreenView.Instance) is { } found)
            return found;
        foreach (var camera in Cameras)
            if (Pick(pixel, camera.Widgets) is { } inScene)
                return inScene;
        return null;
    }

    /// <summary>The object of the nearest collider under a pixel, whatever widgets lie over it.</summary>
    public static Node? PickBody(Vector2 pixel)
    {
        foreach (var camera in Cameras)
            if (camera.Widgets.GetRay(pixel, out var from, out var way) && Physics.Raycast(from, way, camera.Far, camera.Mask, out var hit))
                return hit.Collider.Node;
        return null;
    }

    /// <summary>The view that shows an object: the screen's, or the topmost camera's that sees its layer.</summary>
    public static IUiView ViewOf(Node node)
    {
        if (node.GetAbove<UiRoot>() == null)
            foreach (var camera in Cameras)
                if ((camera.Mask & 1 << node.Layer) != 0)
                    return camera.Widgets;
        return ScreenView.Instance;
    }

    /// <summary>Converts a pixel to a point in an object's own plane.</summary>
    public static bool ToLocal(Node node, IUiView view, Vector2 pixel, out Vector2 place)
    {
        place = default;
        return view.GetRay(pixel, out var from, out var way) && Strike(node, from, way, out place);
    }

    /// <summary>Whether an object's touch box lies at a pixel, whatever lies over it.</summary>
    internal static bool Covers(Node node, Vector2 pixel) => node.Get<TouchBox>() is { } box && ToLocal(node, ViewOf(node), pixel, out var place) && box.Box.Contains(place);

    private static bool Strike(Node node, Vector3 from, Vector3 way, out Vector2 place)
    {
        place = default;
        var world = node.World;
        if (world is { M12: 0, M13: 0, M21: 0, M23: 0 } && way is { X: 0, Y: 0 })
        {
            if (world.M11 == 0 || world.M22 == 0)
                return false;
            place = new Vector2((from.X - world.M41) / world.M11, (from.Y - world.M42) / world.M22);
            return true;
        }
        if (!Matrix4x4.Invert(world, out var back))
            return false;
        Vector3 start = Vector3.Transform(from, back), along = Vector3.TransformNormal(way, back);
        if (MathF.Abs(along.Z) < 1e-9f)
            return false;
        var distance = -start.Z / along.Z;
        if (distance < 0)
            return false;
        var hit = start + along * distance;
        place = new Vector2(hit.X, hit.Y);
        return true;
    }

    /// <summary>Returns whether a click on the middle of an object would reach it.</summary>
    internal static bool Reaches(Node node)
    {
        var pixel = Pointer.PixelOf(node);
        if (pixel.X < 0 || pixel.Y < 0 || pixel.X > Screen.Width || pixel.Y > Screen.Height)
            return false;
        for (var met = PickWidget(pixel); met != null; met = met.Parent)
            if (met == node)
                return true;
        return false;
    }
}
