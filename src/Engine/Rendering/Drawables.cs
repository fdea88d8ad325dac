/*
 * Holds the drawables, cameras and look parts added to it and fills a RenderList from them. Gather
 * first builds each camera's Look from the matching parts and makes its view, uniting the masks in
 * seen. Then the parts draw, and after them the drawables on a layer that some camera shows, once
 * each however many cameras see them.
 */
namespace OVMod.Engine.Rendering;

/// <summary>Keeps all drawables, cameras and lights of the scene, and collects what they show.</summary>
public static class Drawables
{
    private static readonly List<Drawable> s_drawables = [];
    private static readonly List<Camera> s_cameras = [];
    private static readonly List<LookPart> s_lookParts = [];

    public static IReadOnlyList<Camera> Cameras => s_cameras;

    internal static void Add(Drawable drawable)
    {
        drawable.DrawIndex = s_drawables.Count;
        s_drawables.Add(drawable);
    }

    internal static void Remove(Drawable drawable)
    {
        var index = drawable.DrawIndex;
        if (index < 0)
            return;
        // The last item fills the gap, so nothing else moves: removing A from A, B, C leaves C, B.
        // Drawing order can therefore change.
        var last = s_drawables[^1];
        s_drawables[index] = last;
        last.DrawIndex = index;
        s_drawables.RemoveAt(s_drawables.Count - 1);
        // Has to come last: when the drawable is itself the last item, setting last.DrawIndex has
        // just written its index back.
        drawable.DrawIndex = -1;
    }

    internal static void Add(Camera camera) => s_cameras.Add(camera);
    internal static void Remove(Camera camera) => s_cameras.Remove(camera);
    internal static void Add(LookPart part) => s_lookParts.Add(part);
    internal static void Remove(LookPart part) => s_lookParts.Remove(part);

    /// <summary>
    /// Relies on the list keeping the order of adding, so look parts cannot be removed by swapping
    /// as drawables are. Null when there is no such part.
    /// </summary>
    internal static T? Latest<T>() where T : LookPart => s_lookParts.FindLast(static part => part is T) as T;

    /// <summary>Fills the list anew with what the running scene shows.</summary>
    public static void Gather(RenderList list)
    {
        list.Clear();
        list.Time = GameTime.Now;
        var seen = 0;
        for (var i = 0; i < s_cameras.Count; i++)
        {
            var camera = s_cameras[i];
            camera.Look.Reset();
            // Parts for certain layers come last, so that they override the general ones.
            ApplyParts(camera, named: false);
            ApplyParts(camera, named: true);
            list.Views.Add() = camera.MakeView();
            seen |= camera.Mask;
        }
        for (var i = 0; i < s_lookParts.Count; i++)
            s_lookParts[i].Draw(list);
        for (var i = 0; i < s_drawables.Count; i++)
        {
            var drawable = s_drawables[i];
            if ((seen & 1 << drawable.Node.Layer) == 0)
                continue;
            // A drawable that fails is logged and the rest are still drawn.
            try
            { drawable.Draw(list); }
            catch (Exception e) { Log.Error($"{drawable} draw", e); }
        }
    }

    private static void ApplyParts(Camera camera, bool named)
    {
        for (var i = 0; i < s_lookParts.Count; i++)
        {
            var part = s_lookParts[i];
            // Reads as (part.Mask != Layers.All) == named, so a part is taken in just one of the
            // two passes.
            if (part.Mask != Layers.All == named && (part.Mask & camera.Mask) != 0)
                camera.Look.Take(part);
        }
    }
}
