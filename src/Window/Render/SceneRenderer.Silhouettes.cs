using System.Numerics;
using OVMod.Engine.Rendering;
using Raylib_cs;
using Color = OVMod.Engine.Color;

namespace OVMod.Window.Render;

// The hidden parts of units that the player must not lose from sight.
public sealed partial class SceneRenderer
{
    /// <summary>The width of a silhouette's rim as a share of the picture's height.</summary>
    private const float RimWidth = 1 / 360f;

    /// <summary>Draws a flat shape wherever something stands before a model with a silhouette. Models of one colour make one shape.</summary>
    private void DrawSilhouettes(RenderList list, FrameTargets frame, in RenderCamera eye)
    {
        var seen = m_seen.Span;
        for (var i = 0; i < seen.Length; i++)
        {
            var colour = list.Models[seen[i].Index].Silhouette;
            if (colour.A > 0 && !Shows(list, seen[..i], colour))
                DrawSilhouette(list, frame, eye, seen, colour);
        }
    }

    private static bool Shows(RenderList list, ReadOnlySpan<Seen> models, Color colour)
    {
        foreach (ref readonly var seen in models)
            if (list.Models[seen.Index].Silhouette == colour)
                return true;
        return false;
    }

    /// <summary>
    /// The shape is drawn with a depth of its own first. So the model's nearest side alone is compared with the scene, and a
    /// model never hides itself. Over nearer models with a stronger silhouette only the shape's rim is drawn, so that they are not painted over.
    /// </summary>
    private void DrawSilhouette(RenderList list, FrameTargets frame, in RenderCamera eye, ReadOnlySpan<Seen> models, Color colour)
    {
        Vector2 low = new(1), high = new(-1);
        foreach (ref readonly var seen in models)
        {
            ref readonly var model = ref list.Models[seen.Index];
            if (model.Silhouette != colour)
                continue;
            var (from, to) = eye.AreaOf(model.Centre, model.Radius);
            (low, high) = (Vector2.Min(low, from), Vector2.Max(high, to));
        }
        var size = new Vector2(frame.Scene.Width, frame.Scene.Height);
        low = Vector2.Clamp((low + Vector2.One) / 2 * size - Vector2.One, Vector2.Zero, size);
        high = Vector2.Clamp((high + Vector2.One) / 2 * size + Vector2.One, Vector2.Zero, size);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)low.X, (int)low.Y, (int)MathF.Ceiling(high.X - low.X), (int)MathF.Ceiling(high.Y - low.Y));

        frame.Silhouette.Begin();
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        var program = m_programs.Silhouette.Use().Set("view", eye.View).Set("nearFar", new Vector2(eye.Near, eye.Far)).Texture("depthMap", frame.Scene.Depth);
        for (var pass = 0; pass < 2; pass++) // the shape, then what stands before it
        {
            Rlgl.ColorMask(pass == 0, pass == 0, pass == 1, true);
            foreach (ref readonly var seen in models)
            {
                ref readonly var model = ref list.Models[seen.Index];
                if (pass == 0 ? model.Silhouette == colour : model.Silhouette.A > colour.A)
                    DrawModel(program, list, model, FormOf(seen, frame.Height), shading: false);
            }
        }
        Rlgl.ColorMask(true, true, true, true);
        Rlgl.DisableVertexArray();

        frame.Colour.Begin(clear: false);
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Gl.Blend();
        m_programs.SilhouetteFill.Use().Set("colour", colour.ToVector()).Set("rim", new Vector2(RimWidth * size.Y / size.X, RimWidth))
            .Set("area", new Vector4(low / size, (high.X - low.X) / size.X, (high.Y - low.Y) / size.Y)).Texture("source", frame.Silhouette.Colour);
        m_screen.Draw();
        Rlgl.DisableColorBlend();
        Rlgl.DisableScissorTest();
    }
}
