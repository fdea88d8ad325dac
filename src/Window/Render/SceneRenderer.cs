using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;
using Raylib_cs;
using EngineTexture = OVMod.Engine.Texture;

namespace OVMod.Window.Render;

/// <summary>
/// How much work goes into each frame. The low level still has the effects that make the game's look: baked shade, seams,
/// rims and bloom.
/// </summary>
public enum Quality { Low, Middle, High }

/// <summary>
/// Draws a render list. The passes for each camera are: shadow map, depth, occlusion, floor reflection, models, sky, light
/// shafts, silhouettes, sprites, bloom, and colour correction. The models are drawn after the depth, so that each pixel is lit only once.
/// </summary>
public sealed partial class SceneRenderer : IDisposable
{
    /// <summary>The number of frames after which unused render targets are freed.</summary>
    private const int TargetLife = 90;

    /// <summary>The number of bloom levels that are always drawn. A scene with a bloom filter adds wider ones.</summary>
    private const int GlowHalvings = 5;

    /// <summary>The seconds after which a picture is given up if it needs new shaders. Mesa compiles one for up to half a second.</summary>
    private const double MostDelay = .2;

    private readonly Func<string, string> m_read;
    private readonly GpuModels m_models = new();
    private readonly SpriteBuffer m_sprites = new();
    private readonly ScreenTriangle m_screen = new();
    private readonly uint m_noise = NoiseTexture.Make();
    private readonly List<FrameTargets> m_targets = [];
    private readonly Lamps m_lamps = new();
    private Programs m_programs;
    private SkyPainter m_sky;
    private ShadowMap m_shadow;
    private readonly QualityGovernor m_pace = new();
    private bool m_isSlow;
    private Quality m_wanted;
    private int m_programsBefore; // programs that existed when the present picture was begun
    private double m_begun; // when that was
    private int m_picture;
    private (int Width, int Height) m_screenSize;

    /// <summary>A model that the present camera sees: its index in the list, its height as a share of the picture's, and the distance of its far end.</summary>
    private readonly record struct Seen(int Index, float High, float End);

    private readonly Batch<Seen> m_seen = new(64);

    /// <param name="read">Returns the text of a shader file by its name; the files are in the bundle program/shaders</param>
    /// <param name="keepsPace">False for a window that only takes pictures, whatever time they need</param>
    public SceneRenderer(Func<string, string> read, Quality quality = Quality.Middle, bool keepsPace = false)
    {
        m_read = read;
        m_wanted = quality;
        m_isSlow = keepsPace && Gl.IsSoftware;
        IsPatient = !keepsPace;
        Prepare(Allowed);
    }

    /// <summary>
    /// True to finish each picture, whatever time it takes. Otherwise new skies and shaders are spread over several pictures, so
    /// that a running game does not stop.
    /// </summary>
    public bool IsPatient { get; set; }

    /// <summary>True when the screen still shows an earlier picture, because new shaders are being made.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>When above 1, draws at a larger size and scales down, for pictures that are saved. Not at the lowest quality.</summary>
    public int Samples { get; set; } = 1;

    /// <summary>Draws all cameras of the list, each into its texture or onto the screen.</summary>
    /// <param name="isCovered">True when a page hides almost the whole scene, so that its last picture may stay</param>
    public void Draw(RenderList list, int width, int height, bool isCovered = false)
    {
        Rlgl.DrawRenderBatchActive();
        m_picture++;
        (m_begun, m_programsBefore, IsWaiting) = (Raylib.GetTime(), m_programs.Count, false);
        if ((width, height) != m_screenSize)
        {
            // While the player changes the window's size, each frame has a new one, and render targets are large.
            m_screenSize = (width, height);
            DropTargets(unusedFor: 0);
        }
        m_models.Sweep();
        var views = list.Views.Span;
        views.Sort((a, b) => a.Order.CompareTo(b.Order));
        for (var i = 0; i < views.Length; i++)
        {
            ref readonly var view = ref views[i];
            int targetWidth = view.Target?.Width ?? width, targetHeight = view.Target?.Height ?? height;
            int x = (int)MathF.Round(view.Area.X * targetWidth), y = (int)MathF.Round(view.Area.Y * targetHeight);
            int w = (int)MathF.Round(view.Area.Z * targetWidth), h = (int)MathF.Round(view.Area.W * targetHeight);
            if (w < 4 || h < 4)
                continue;
            var scale = view.Target == null ? m_pace.Scale : 1;
            var frame = TargetsOf((int)MathF.Ceiling(w * scale), (int)MathF.Ceiling(h * scale));
            // If the next camera draws over this one's picture, the final steps are left to it.
            var goesOn = i + 1 < views.Length && views[i + 1].Background == Background.Keep && views[i + 1].Target == view.Target && views[i + 1].Area == view.Area;
            var last = view.Target == null ? LastOf(view.Area) : null;
            var isNew = !(isCovered && last == frame) && DrawView(list, view, frame) && (goesOn || Finish(view, frame, isEnlarged: frame.Width < w));
            if (!goesOn && (isNew ? frame : last) is { } shown)
                Show(view, shown, x, targetHeight - y - h, w, h, targetHeight);
            IsWaiting |= !isNew && last != null && !isCovered;
            if (!isNew || goesOn)
                continue;
            if (last != null)
                last.Shown = null;
            frame.Shown = view.Target == null ? view.Area : null;
        }
        DropTargets(unusedFor: TargetLife);
        Restore(width, height);
    }

    /// <summary>The last finished picture of a part of the screen, which can have another size than the next.</summary>
    private FrameTargets? LastOf(Vector4 area)
    {
        foreach (var targets in m_targets)
            if (targets.Shown == area)
                return targets;
        return null;
    }

    /// <summary>True when new shaders have already taken so long that the game would stop. They are ready for the next picture.</summary>
    private bool MustWait() => !IsPatient && m_programs.Count > m_programsBefore && Raylib.GetTime() > m_begun + MostDelay;

    private FrameTargets TargetsOf(int width, int height)
    {
        foreach (var known in m_targets)
        {
            if (known.Width == width && known.Height == height && known.Samples == Samples)
            {
                known.Used = m_picture;
                return known;
            }
        }
        var made = new FrameTargets(width, height, Samples) { Used = m_picture };
        m_targets.Add(made);
        return made;
    }

    private void DropTargets(int unusedFor)
    {
        for (var i = m_targets.Count - 1; i >= 0; i--)
        {
            if (m_picture - m_targets[i].Used < unusedFor || m_targets[i].Shown != null)
                continue;
            m_targets[i].Dispose();
            m_targets.RemoveAt(i);
        }
    }

    /// <summary>Draws what a camera sees. Returns false when the picture was given up.</summary>
    private bool DrawView(RenderList list, in RenderView view, FrameTargets frame)
    {
        var look = view.Look;
        var eye = RenderCamera.Of(view, frame.Width / (float)frame.Height);
        m_lamps.Choose(list, view, eye, most: Quality == Quality.Low ? 8 : Lamps.Most);
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.SetCullFace(Gl.CullFront); // front faces run clockwise, see RenderCamera

        DrawShadow(list, view, eye, frame.Height);
        Rlgl.EnableBackfaceCulling();
        frame.Depth.Begin();
        FindModels(list, view.Mask, eye);
        // In the open few things stand before each other. Without a graphics card it is faster to draw them from near to far.
        if (Quality == Quality.Low && look.Surroundings != Surroundings.Hall)
            m_seen.Span.Sort(static (a, b) => a.End.CompareTo(b.End));
        else
            DrawModels(m_programs.Depth.Use().Set("view", eye.View), list, frame.Height, shading: false);

        var occlusion = Quality == Quality.High && look.Occlusion > 0;
        if (occlusion)
            DrawOcclusion(frame, eye);
        var mirror = Quality >= Quality.Middle && look.FloorMirror > 0 && look.Surroundings != Surroundings.Space;
        if (mirror)
            DrawMirror(list, view, frame, eye);

        if (view.Background == Background.Clear)
            frame.Colour.Begin();
        frame.Scene.Begin(clear: false);
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        var surfaces = m_programs.AreSplit ? SeenSurfaces(list, frame.Height) : 1;
        for (var surface = 0; surface < Programs.SurfaceCount && !MustWait(); surface++)
            if ((surfaces & 1 << surface) != 0)
                DrawSolids(m_programs.AreSplit ? (Surface)surface : null, eye);

        if (!MustWait() && !DrawBackground(view, frame, eye))
            return false;
        if (!MustWait())
            DrawAir(list, view, frame, eye);
        return !MustWait();

        void DrawSolids(Surface? surface, in RenderCamera eye)
        {
            var solid = m_programs.Solid(surface ?? default).Use();
            SetLight(solid, look);
            m_lamps.Set(solid);
            solid.Set("view", eye.View).Set("eye", eye.Position).Set("isMirror", false).Set("resolution", new Vector2(frame.Scene.Width, frame.Scene.Height))
                .Set("occlusionPower", occlusion ? look.Occlusion : 0).Set("floorMirror", mirror ? look.FloorMirror : 0)
                .Texture("occlusionMap", frame.Occlusion.Colour).Texture("mirrorMap", mirror ? frame.Mirror.Colour : m_noise);
            DrawModels(solid, list, frame.Height, shading: true, surface);
        }
    }

    private void DrawShadow(RenderList list, in RenderView view, in RenderCamera eye, int lines)
    {
        // Where a picture takes long, shadows are a picture late.
        if (!m_shadow.Aim(view, eye, m_picture, canWait: m_pace.Scale < 1))
            return;
        m_shadow.Begin();
        Rlgl.DisableBackfaceCulling();
        var program = m_programs.Depth.Use().Set("view", m_shadow.View);
        foreach (ref readonly var model in list.Models.Span)
        {
            if (!model.CastsShadow || (view.Mask & 1 << model.Layer) == 0 || !m_shadow.Reaches(model))
                continue;
            // A shadow need not be finer than the model is in the picture.
            var pixels = MathF.Min(m_shadow.PixelsOf(model), model.Radius / (Vector3.Distance(model.Centre, eye.Position) * eye.TanY) * lines);
            DrawModel(program, list, model, Quality > Quality.Low ? ModelForm.Near : pixels < TinyForm.MostPixels ? ModelForm.Tiny : ModelForm.Far, shading: false);
        }
    }

    /// <summary>Notes the models that a camera sees.</summary>
    private void FindModels(RenderList list, int mask, in RenderCamera eye)
    {
        m_seen.Clear();
        var models = list.Models.Span;
        for (var i = 0; i < models.Length; i++)
        {
            ref readonly var model = ref models[i];
            if ((mask & 1 << model.Layer) != 0 && eye.Sees(model.Centre, model.Radius, out var distance))
                m_seen.Add(new(i, model.Radius / MathF.Max(distance * eye.TanY, .01f), distance + model.Radius));
        }
    }

    /// <summary>The form in which a model is drawn in a picture of so many lines.</summary>
    private ModelForm FormOf(in Seen seen, int lines)
    {
        var pixels = seen.High * lines;
        if (m_pace.Scale < 1)
            return pixels < TinyForm.MostPixels ? ModelForm.Tiny : ModelForm.Far;
        return pixels < (Quality == Quality.Low ? 400 : 230) ? ModelForm.Far : ModelForm.Near;
    }

    /// <summary>The surfaces of all seen models, a bit each.</summary>
    private int SeenSurfaces(RenderList list, int lines)
    {
        var surfaces = 0;
        foreach (ref readonly var seen in m_seen.Span)
            surfaces |= m_models.SurfacesOf(list.Models[seen.Index].Model, FormOf(seen, lines));
        return surfaces;
    }

    /// <summary>Draws the seen models, or only what they have of one surface.</summary>
    private void DrawModels(GpuProgram program, RenderList list, int lines, bool shading, Surface? surface = null)
    {
        foreach (ref readonly var seen in m_seen.Span)
        {
            ref readonly var model = ref list.Models[seen.Index];
            var form = FormOf(seen, lines);
            if (surface == null || (m_models.SurfacesOf(model.Model, form) & 1 << (int)surface) != 0)
                DrawModel(program, list, model, form, shading, surface);
        }
        Rlgl.DisableVertexArray();
    }

    private void DrawModel(GpuProgram program, RenderList list, in ModelDraw model, ModelForm form, bool shading, Surface? surface = null)
    {
        program.Set("joints", list.Joints.Span.Slice(model.FirstJoint, model.Model.Joints.Length * 3)).Set("presence", model.Presence);
        if (shading)
        {
            program.Set("palette", model.Palette).Set("tint", model.Tint.ToVector()).Set("flash", model.Flash.ToVector())
                .Set("rimTint", model.Rim.ToVector()).Set("detail", model.Detail).Set("sheen", model.Sheen).Set("pattern", model.Pattern);
        }
        m_models.Draw(model.Model, form, surface);
    }

    private void DrawOcclusion(FrameTargets frame, in RenderCamera eye)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        frame.Occlusion.Begin(clear: false);
        eye.SetRays(m_programs.Occlusion.Use()).Set("resolution", new Vector2(frame.Width, frame.Height)).Set("reach", .35f).Set("view", eye.View).Texture("depthMap", frame.Scene.Depth);
        m_screen.Draw();
        Smooth(frame, eye, frame.Occlusion, frame.OcclusionDraft);
        Rlgl.EnableDepthTest();
    }

    private void Smooth(FrameTargets frame, in RenderCamera eye, GpuTarget picture, GpuTarget draft)
    {
        for (var i = 0; i < 2; i++)
        {
            (i == 0 ? draft : picture).Begin(clear: false);
            m_programs.Smooth.Use().Set("stride", i == 0 ? new Vector2(1f / picture.Width, 0) : new(0, 1f / picture.Height)).Set("nearFar", new Vector2(eye.Near, eye.Far))
                .Set("tolerance", .03f).Texture("source", (i == 0 ? picture : draft).Colour).Texture("depthMap", frame.Scene.Depth);
            m_screen.Draw();
        }
    }

    /// <summary>Draws the floor's reflection.</summary>
    private void DrawMirror(RenderList list, in RenderView view, FrameTargets frame, in RenderCamera eye)
    {
        frame.Mirror.Begin();
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetCullFace(Gl.CullBack);
        var program = m_programs.Solid(default).Use();
        SetLight(program, view.Look);
        program.Set("lamps", 0).Set("view", Matrix4x4.CreateScale(1, -1, 1) * eye.View).Set("eye", eye.Position * new Vector3(1, -1, 1)).Set("isMirror", true)
            .Set("occlusionPower", 0f).Set("floorMirror", 0f).Set("resolution", new Vector2(frame.Mirror.Width, frame.Mirror.Height)).Texture("occlusionMap", m_noise).Texture("mirrorMap", m_noise);
        DrawModels(program, list, frame.Height / 2, shading: true);
        Rlgl.SetCullFace(Gl.CullFront);
    }

    /// <summary>Draws what is seen between the models. Returns false when the sky is not ready yet.</summary>
    private bool DrawBackground(in RenderView view, FrameTargets frame, in RenderCamera eye)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        var look = view.Look;
        if (view.Background == Background.Sky && look.Surroundings == Surroundings.Air)
        {
            Begin();
            eye.SetRays(m_programs.Air.Use()).Set("horizon", look.FogColour).Set("zenith", look.SkyTint).Set("sun", look.KeyDirection).Set("sunColour", look.KeyColour).Set("haze", look.Nebula);
            m_screen.Draw();
            return true;
        }
        if (view.Background == Background.Sky && look.Surroundings != Surroundings.Hall)
        {
            var sky = m_sky.Of(look, m_programs, m_screen, atOnce: IsPatient);
            if (sky == 0 || MustWait())
                return false;
            Begin();
            eye.SetRays(m_programs.Sky.Use()).Set("tint", look.SkyTint).Set("starLight", look.Stars).Texture("skyMap", sky, cube: true);
            m_screen.Draw();
            return true;
        }
        if (view.Background is Background.Keep or Background.Clear)
            return true;
        Begin();
        var colour = view.Background == Background.Sky ? look.FogColour : new Vector3(view.BackgroundColour.R, view.BackgroundColour.G, view.BackgroundColour.B);
        m_programs.Fill.Use().Set("colour", new Vector4(colour, 1));
        m_screen.Draw();
        return true;

        void Begin()
        {
            frame.Scene.Begin(clear: false);
            Rlgl.EnableDepthTest();
        }
    }

    /// <summary>Draws light shafts, planets, silhouettes and sprites. They read the depth texture, so it is not part of the target.</summary>
    private void DrawAir(RenderList list, in RenderView view, FrameTargets frame, in RenderCamera eye)
    {
        var look = view.Look;
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        if (look.Shafts > 0 && Quality == Quality.High)
        {
            frame.Shafts.Begin(clear: false);
            var shafts = m_programs.Shafts.Use();
            SetLight(shafts, look);
            eye.SetRays(shafts).Set("strength", look.Shafts).Texture("depthMap", frame.Scene.Depth);
            m_screen.Draw();
            Smooth(frame, eye, frame.Shafts, frame.ShaftsDraft);
            frame.Colour.Begin(clear: false);
            Gl.Blend();
            m_programs.Grow.Use().Set("gain", 1f).Set("pixel", Vector2.Zero).Texture("source", frame.Shafts.Colour);
            m_screen.Draw();
        }
        DrawPlanets(list, view, frame, eye);
        DrawSilhouettes(list, frame, eye);
        if (list.Sprites.Count > 0)
        {
            frame.Colour.Begin(clear: false);
            Gl.Blend();
            m_sprites.Fill(list.Sprites.Span, eye, view.Mask);
            for (var drawn = 0; drawn < m_sprites.Count && !MustWait();)
            {
                m_programs.Sprite(m_sprites.KindOf(drawn)).Use().Set("view", eye.View).Set("eye", eye.Position).Set("forward", eye.Forward).Set("right", eye.Right).Set("up", eye.Up)
                    .Set("nearFar", new Vector2(eye.Near, eye.Far)).Set("resolution", new Vector2(frame.Scene.Width, frame.Scene.Height))
                    .Set("keyDirection", look.KeyDirection).Set("keyColour", look.KeyColour).Texture("depthMap", frame.Scene.Depth).Texture("noiseMap", m_noise);
                drawn = m_sprites.Draw(drawn, oneKind: m_programs.AreSplit);
            }
        }
        Rlgl.DisableColorBlend();
    }

    private void DrawPlanets(RenderList list, in RenderView view, FrameTargets frame, in RenderCamera eye)
    {
        if (list.Planets.Count == 0)
            return;
        frame.Colour.Begin(clear: false);
        Gl.Blend();
        var program = m_programs.Planet.Use().Set("view", eye.View).Set("eye", eye.Position).Set("forward", eye.Forward).Set("right", eye.Right).Set("up", eye.Up).Set("sun", view.Look.KeyDirection)
            .Set("nearFar", new Vector2(eye.Near, eye.Far)).Set("resolution", new Vector2(frame.Scene.Width, frame.Scene.Height)).Texture("depthMap", frame.Scene.Depth);
        foreach (ref readonly var planet in list.Planets.Span)
        {
            if ((view.Mask & 1 << planet.Layer) == 0 || !eye.Sees(planet.Centre, planet.Radius * 1.1f, out _))
                continue;
            SkyPainter.Set(program, planet.Look);
            program.Set("centre", planet.Centre).Set("radius", planet.Radius).Set("turn", planet.Settings.W)
                .Set("planetSettings", new Vector4(planet.Radius, planet.Settings.X, planet.Settings.Y, planet.Settings.Z));
            m_screen.Draw();
        }
    }

    /// <summary>Turns the light of a view into a finished picture. Returns false when it was given up.</summary>
    private bool Finish(in RenderView view, FrameTargets frame, bool isEnlarged)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        var source = frame.Colour;
        var halvings = view.Look.WideBloom ? frame.Bloom.Length : GlowHalvings;
        foreach (var smaller in frame.Bloom.AsSpan(0, halvings))
        {
            smaller.Begin(clear: false);
            m_programs.Shrink.Use().Set("pixel", new Vector2(1f / source.Width, 1f / source.Height)).Set("first", source == frame.Colour).Texture("source", source.Colour);
            m_screen.Draw();
            source = smaller;
        }
        Gl.Blend(Gl.One);
        for (var i = halvings - 1; i > 0; i--)
        {
            frame.Bloom[i - 1].Begin(clear: false);
            m_programs.Grow.Use().Set("gain", .85f).Set("pixel", new Vector2(1f / frame.Bloom[i].Width, 1f / frame.Bloom[i].Height)).Texture("source", frame.Bloom[i].Colour);
            m_screen.Draw();
        }
        Rlgl.DisableColorBlend();
        if (MustWait())
            return false;

        var blurs = view.Blur.Y > 0 && Quality >= Quality.Middle;
        if (blurs)
            Soften(view, frame);

        var look = view.Look;
        frame.Finished.Begin(clear: false);
        m_programs.Finish(isCutOut: view.Background == Background.Clear, isSoft: blurs).Use()
            .Set("resolution", new Vector2(frame.Width, frame.Height)).Set("bloomPixel", new Vector2(1f / frame.Bloom[0].Width, 1f / frame.Bloom[0].Height))
            .Set("exposure", look.Exposure).Set("bloom", look.Bloom).Set("vignette", look.Vignette).Set("saturation", look.Saturation).Set("tint", look.Tint).Set("samples", frame.Samples)
            .Set("blur", view.Blur).Set("nearFar", new Vector2(view.Near, view.Far)).Texture("softMap", frame.Shafts.Colour).Texture("depthMap", frame.Scene.Depth)
            .Texture("source", frame.Colour.Colour).Texture("bloomMap", frame.Bloom[0].Colour);
        m_screen.Draw();

        frame.IsSmooth = frame.Samples > 1;
        if (isEnlarged && !frame.IsSmooth) // edges are smoothed before the picture is enlarged
        {
            frame.OcclusionDraft.Begin(clear: false);
            Copy(m_programs.Edges, frame, frame.Finished, flip: false);
            frame.TakeSmooth();
        }
        return true;
    }

    /// <summary>Draws the finished picture of a view where it belongs.</summary>
    private void Show(in RenderView view, FrameTargets frame, int x, int y, int width, int height, int targetHeight)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableColorBlend();
        // Textures for widgets have their top row first, like loaded ones.
        if (view.Target is { } picture)
        {
            PictureOf(picture).Begin(clear: false);
            y = targetHeight - y - height;
        }
        else
        {
            Rlgl.DisableFramebuffer();
        }
        Rlgl.Viewport(x, y, width, height);
        // The program that smooths edges takes long to compile. It can wait for the next picture.
        Copy(frame.IsSmooth || MustWait() ? m_programs.Copy : m_programs.Edges, frame, frame.Finished, flip: view.Target != null);
    }

    /// <summary>Blurs the picture without mixing near and far things. The result is in the texture for light shafts, which is free by now.</summary>
    private void Soften(in RenderView view, FrameTargets frame)
    {
        var step = 1 / 420f;
        for (var i = 0; i < 2; i++)
        {
            (i == 0 ? frame.ShaftsDraft : frame.Shafts).Begin(clear: false);
            m_programs.Smooth.Use().Set("stride", i == 0 ? new Vector2(step * frame.Height / frame.Width, 0) : new(0, step)).Set("nearFar", new Vector2(view.Near, view.Far))
                .Set("tolerance", .5f).Texture("source", (i == 0 ? frame.Colour : frame.ShaftsDraft).Colour).Texture("depthMap", frame.Scene.Depth);
            m_screen.Draw();
        }
    }

    private void Copy(GpuProgram program, FrameTargets frame, GpuTarget source, bool flip)
    {
        program.Use().Set("pixel", new Vector2(1f / frame.Width, 1f / frame.Height)).Set("flip", flip).Texture("source", source.Colour);
        m_screen.Draw();
    }

    private static GpuTarget PictureOf(EngineTexture texture)
    {
        if (texture.Device is GpuTarget known && known.Width == texture.Width && known.Height == texture.Height)
            return known;
        (texture.Device as GpuTarget)?.Dispose();
        var target = new GpuTarget(texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8);
        texture.Device = target;
        return target;
    }

    /// <summary>The texture into which a camera has drawn, with the top row first and premultiplied colours; 0 if it has not drawn yet.</summary>
    public static uint PictureIn(EngineTexture texture) => texture.Device is GpuTarget target ? target.Colour : 0;

    private void SetLight(GpuProgram program, SceneLook look)
    {
        program.Set("keyDirection", look.KeyDirection).Set("keyColour", look.KeyColour).Set("keyPosition", look.KeyPosition).Set("keyCone", look.KeyCone).Set("keyPools", look.KeyPools)
            .Set("rimDirection", look.RimDirection).Set("rimColour", look.RimColour).Set("fillDirection", look.FillDirection).Set("fillColour", look.FillColour)
            .Set("ambientUp", look.AmbientUp).Set("ambientDown", look.AmbientDown)
            .Set("fogColour", look.FogColour).Set("fog", new Vector4(look.FogDensity, look.FogFall, look.FogStart, look.FogEnd))
            .Set("surroundings", (int)look.Surroundings).Set("ceilingHeight", look.CeilingHeight)
            .Set("planet", look.PlanetRadius > 0 ? new Vector4(Vector3.Normalize(look.Planet), look.PlanetLight) : new(0, -1, 0, 0))
            .Texture("noiseMap", m_noise);
        m_shadow.Set(program, look);
    }

    /// <summary>Restores the OpenGL state that Raylib needs for its own drawing.</summary>
    private static void Restore(int width, int height)
    {
        Rlgl.DisableFramebuffer();
        Rlgl.Viewport(0, 0, width, height);
        Rlgl.SetCullFace(Gl.CullBack);
        Rlgl.EnableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.Alpha);
    }

    public void Dispose()
    {
        foreach (var targets in m_targets)
            targets.Dispose();
        m_programs.Dispose();
        m_sky.Dispose();
        m_models.Dispose();
        m_sprites.Dispose();
        m_screen.Dispose();
        m_shadow.Dispose();
        Rlgl.UnloadTexture(m_noise);
    }
}
