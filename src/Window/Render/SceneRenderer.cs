using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Rendering;
using Raylib_cs;
using EngineTexture = OVMod.Engine.Texture;

namespace OVMod.Window.Render;

/// <summary>How much work a picture may be. Low keeps what makes the look: baked shade, seams, rim and bloom.</summary>
public enum Quality { Low, Middle, High }

/// <summary>
/// Draws a render list. For each camera: shadow map, depth, occlusion, the floor's mirror picture, sky, solids, light
/// shafts, sprites, bloom, finish. Solids are drawn against the depth that is already there, so each pixel is lit once.
/// </summary>
public sealed class SceneRenderer : IDisposable
{
    private const int ShadowSize = 2048, MostLamps = 16;

    private readonly Func<string, string> _read;
    private readonly GpuModels _models = new();
    private readonly SpriteBuffer _sprites = new();
    private readonly ScreenTriangle _screen = new();
    private readonly GpuTarget _shadow = new(ShadowSize, ShadowSize, colour: null, depth: true);
    private readonly uint _noise = NoiseTexture.Make();
    private readonly List<FrameTargets> _targets = [];
    private readonly Vector4[] _lampPlaces = new Vector4[MostLamps], _lampColours = new Vector4[MostLamps];
    private Programs _programs;
    private SkyPainter _sky;
    private readonly Pace _pace = new();
    private Quality _wanted;
    private bool _isRunning; // pictures follow each other, so one may be unfinished
    private int _picture;

    /// <param name="read">Gives the text of a shader file by its name: the bundle program/shaders has them</param>
    public SceneRenderer(Func<string, string> read, Quality quality = Quality.Middle)
    {
        _read = read;
        Quality = _wanted = quality;
        _programs = new Programs(read, (int)quality);
        _sky = new SkyPainter(SkySize(quality));
    }

    public Quality Quality { get; private set; }

    /// <summary>More than 1 draws larger and shrinks: for pictures that are kept.</summary>
    public int Samples { get; set; } = 1;

    /// <summary>Triangles of the last picture, all passes together.</summary>
    public int Triangles => _models.Triangles;

    private static int SkySize(Quality quality) => quality switch { Quality.Low => 512, Quality.Middle => 1024, _ => 1536 };

    /// <summary>What the player has chosen.</summary>
    public void SetQuality(Quality quality)
    {
        if (quality == _wanted)
            return;
        _wanted = quality;
        _pace.Reset();
        Draw(with: quality);
    }

    /// <summary>Tells how long the last picture of a running game took. A machine that cannot follow gets simpler ones.</summary>
    public void KeepPace(double seconds)
    {
        _isRunning = true;
        if (!_pace.Tell(seconds, Quality))
            return;
        Draw(with: (Quality)Math.Min((int)_wanted, (int)_pace.Most));
        Log.Info($"Pictures come late: drawn at {Quality} and {_pace.Scale:P0} of the size from now on");
    }

    private void Draw(Quality with)
    {
        if (with == Quality)
            return;
        Quality = with;
        _programs.Dispose();
        _programs = new Programs(_read, (int)with);
        _sky.Dispose();
        _sky = new SkyPainter(SkySize(with));
    }

    /// <summary>Draws every camera of the list into its picture, or onto the screen of the given size.</summary>
    public void Draw(RenderList list, int width, int height)
    {
        Rlgl.DrawRenderBatchActive();
        _picture++;
        _models.Triangles = 0;
        _models.Sweep();
        var views = list.Views.Span;
        views.Sort((a, b) => a.Order.CompareTo(b.Order));
        for (int i = 0; i < views.Length; i++)
        {
            ref readonly var view = ref views[i];
            int targetWidth = view.Target?.Width ?? width, targetHeight = view.Target?.Height ?? height;
            int x = (int)MathF.Round(view.Area.X * targetWidth), y = (int)MathF.Round(view.Area.Y * targetHeight);
            int w = (int)MathF.Round(view.Area.Z * targetWidth), h = (int)MathF.Round(view.Area.W * targetHeight);
            if (w < 4 || h < 4)
                continue;
            float scale = view.Target == null ? _pace.Scale : 1;
            var frame = TargetsOf((int)MathF.Ceiling(w * scale), (int)MathF.Ceiling(h * scale));
            DrawView(list, view, frame);
            // A camera that keeps what lies behind it goes on in the same light; the last one finishes the picture.
            bool goesOn = i + 1 < views.Length && views[i + 1].Background == Background.Keep && views[i + 1].Target == view.Target && views[i + 1].Area == view.Area;
            if (!goesOn)
                Finish(view, frame, x, targetHeight - y - h, w, h, targetWidth, targetHeight);
        }
        DropOldTargets();
        Restore(width, height);
    }

    private FrameTargets TargetsOf(int width, int height)
    {
        foreach (var known in _targets)
        {
            if (known.Width == width && known.Height == height && known.Samples == Samples)
            {
                known.Used = _picture;
                return known;
            }
        }
        var made = new FrameTargets(width, height, Samples) { Used = _picture };
        _targets.Add(made);
        return made;
    }

    private void DropOldTargets()
    {
        for (int i = _targets.Count - 1; i >= 0; i--)
        {
            if (_picture - _targets[i].Used < 90)
                continue;
            _targets[i].Dispose();
            _targets.RemoveAt(i);
        }
    }

    private void DrawView(RenderList list, in RenderView view, FrameTargets frame)
    {
        var look = view.Look;
        var eye = Eye.Of(view, frame.Width / (float)frame.Height);
        ChooseLamps(list, view, eye);
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthTest();
        Rlgl.EnableDepthMask();
        Rlgl.SetCullFace(Gl.CullFront); // front faces run clockwise, see Eye

        var shadowView = DrawShadow(list, view, eye, out float shadowHalf);
        Rlgl.EnableBackfaceCulling();
        frame.Depth.Begin();
        DrawModels(_programs.Depth.Use().Set("view", eye.View), list, view.Mask, eye, frame.Height, shading: false);

        bool occlusion = Quality == Quality.High && look.Occlusion > 0;
        if (occlusion)
            DrawOcclusion(frame, eye);
        bool mirror = Quality >= Quality.Middle && look.FloorMirror > 0 && look.Surroundings != Surroundings.Space;
        if (mirror)
            DrawMirror(list, view, frame, eye, shadowView, shadowHalf);

        DrawBackground(view, frame, eye);
        frame.Scene.Begin(clear: false);
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        var solid = _programs.Solid.Use();
        SetLight(solid, look, shadowView, shadowHalf);
        SetLamps(solid);
        solid.Set("view", eye.View).Set("eye", eye.Position).Set("isMirror", false).Set("resolution", new Vector2(frame.Scene.Width, frame.Scene.Height))
            .Set("occlusionPower", occlusion ? look.Occlusion : 0).Set("floorMirror", mirror ? look.FloorMirror : 0)
            .Texture("occlusionMap", frame.Occlusion.Colour).Texture("mirrorMap", mirror ? frame.Mirror.Colour : _noise);
        DrawModels(solid, list, view.Mask, eye, frame.Height, shading: true);

        DrawAir(list, view, frame, eye, shadowView, shadowHalf);
    }

    private Matrix4x4 DrawShadow(RenderList list, in RenderView view, in Eye eye, out float half)
    {
        var look = view.Look;
        var up = MathF.Abs(look.KeyDirection.Y) > .97f ? Vector3.UnitZ : Vector3.UnitY;
        Eye lamp;
        if (look.KeyCone.X > 0)
        {
            half = 1;
            lamp = Eye.Perspective(look.KeyPosition, -look.KeyDirection, up, MathF.Acos(look.KeyCone.X) * 360 / MathF.PI + 2, 1, 1, 30);
        }
        else
        {
            var centre = look.ShadowCentre;
            half = look.ShadowSize;
            if (half <= 0)
                (centre, half) = SeenGround(eye);
            lamp = Eye.Parallel(centre + look.KeyDirection * half * 3, -look.KeyDirection, up, half, half * 6);
            // Whole texels only, or edges would swim as the camera moves.
            float texel = 2 * half / ShadowSize;
            float x = Vector3.Dot(centre, lamp.Right), y = Vector3.Dot(centre, lamp.Up);
            centre += lamp.Right * (MathF.Round(x / texel) * texel - x) + lamp.Up * (MathF.Round(y / texel) * texel - y);
            lamp = Eye.Parallel(centre + look.KeyDirection * half * 3, -look.KeyDirection, up, half, half * 6);
        }
        _shadow.Begin();
        Rlgl.DisableBackfaceCulling();
        var program = _programs.Depth.Use().Set("view", lamp.View);
        bool cone = look.KeyCone.X > 0;
        var models = list.Models.Span;
        for (int i = 0; i < models.Length; i++)
        {
            ref readonly var model = ref models[i];
            if (!model.CastsShadow || (view.Mask & 1 << model.Layer) == 0)
                continue;
            if (cone ? lamp.Sees(model.Centre, model.Radius, out _) : Touches(lamp, half, model))
                DrawModel(program, list, model, far: Quality == Quality.Low, shading: false);
        }
        return lamp.View;
    }

    private static bool Touches(in Eye lamp, float half, in ModelDraw model)
    {
        var way = model.Centre - lamp.Position;
        return MathF.Abs(Vector3.Dot(way, lamp.Right)) < half + model.Radius && MathF.Abs(Vector3.Dot(way, lamp.Up)) < half + model.Radius;
    }

    /// <summary>The part of the ground before the camera that is worth a shadow.</summary>
    private static (Vector3 Centre, float Half) SeenGround(in Eye eye)
    {
        float distance = eye.Forward.Y < -.05f && eye.Position.Y > 0 ? eye.Position.Y / -eye.Forward.Y : 8;
        distance = Math.Clamp(distance, 3, 16);
        float half = MathF.Round(Math.Clamp(distance * MathF.Max(eye.TanX, eye.TanY) * 1.3f, 2.5f, 18) * 2) / 2;
        return (eye.Position + eye.Forward * distance, half);
    }

    private void DrawModels(GpuProgram program, RenderList list, int mask, in Eye eye, int pixels, bool shading)
    {
        var models = list.Models.Span;
        for (int i = 0; i < models.Length; i++)
        {
            ref readonly var model = ref models[i];
            if ((mask & 1 << model.Layer) == 0 || !eye.Sees(model.Centre, model.Radius, out float distance))
                continue;
            float high = model.Radius / MathF.Max(distance * eye.TanY, .01f) * pixels;
            DrawModel(program, list, model, far: _pace.Scale < 1 || high < (Quality == Quality.Low ? 400 : 230), shading);
        }
        Rlgl.DisableVertexArray();
    }

    private void DrawModel(GpuProgram program, RenderList list, in ModelDraw model, bool far, bool shading)
    {
        program.Set("joints", list.Joints.Span.Slice(model.FirstJoint, model.Model.Joints.Length * 3)).Set("presence", model.Presence);
        if (shading)
        {
            program.Set("palette", model.Palette).Set("tint", model.Tint.ToVector()).Set("flash", model.Flash.ToVector())
                .Set("rimTint", model.Rim.ToVector()).Set("detail", model.Detail).Set("sheen", model.Sheen);
        }
        _models.Draw(model.Model, far);
    }

    private void DrawOcclusion(FrameTargets frame, in Eye eye)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        frame.Occlusion.Begin(clear: false);
        eye.SetRays(_programs.Occlusion.Use()).Set("resolution", new Vector2(frame.Width, frame.Height)).Set("reach", .35f).Set("view", eye.View).Texture("depthMap", frame.Scene.Depth);
        _screen.Draw();
        Smooth(frame, eye, frame.Occlusion, frame.OcclusionDraft);
        Rlgl.EnableDepthTest();
    }

    private void Smooth(FrameTargets frame, in Eye eye, GpuTarget picture, GpuTarget draft)
    {
        for (int i = 0; i < 2; i++)
        {
            (i == 0 ? draft : picture).Begin(clear: false);
            _programs.Smooth.Use().Set("stride", i == 0 ? new Vector2(1f / picture.Width, 0) : new(0, 1f / picture.Height)).Set("nearFar", new Vector2(eye.Near, eye.Far))
                .Set("tolerance", .03f).Texture("source", (i == 0 ? picture : draft).Colour).Texture("depthMap", frame.Scene.Depth);
            _screen.Draw();
        }
    }

    /// <summary>What stands on the floor once more, upside down.</summary>
    private void DrawMirror(RenderList list, in RenderView view, FrameTargets frame, in Eye eye, in Matrix4x4 shadowView, float shadowHalf)
    {
        frame.Mirror.Begin();
        Rlgl.EnableDepthTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetCullFace(Gl.CullBack);
        var program = _programs.Solid.Use();
        SetLight(program, view.Look, shadowView, shadowHalf);
        program.Set("lamps", 0).Set("view", Matrix4x4.CreateScale(1, -1, 1) * eye.View).Set("eye", eye.Position * new Vector3(1, -1, 1)).Set("isMirror", true)
            .Set("occlusionPower", 0f).Set("floorMirror", 0f).Set("resolution", new Vector2(frame.Mirror.Width, frame.Mirror.Height)).Texture("occlusionMap", _noise).Texture("mirrorMap", _noise);
        DrawModels(program, list, view.Mask, eye, frame.Height / 2, shading: true);
        Rlgl.SetCullFace(Gl.CullFront);
    }

    private void DrawBackground(in RenderView view, FrameTargets frame, in Eye eye)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        var look = view.Look;
        if (view.Background == Background.Sky && look.Surroundings == Surroundings.Air)
        {
            frame.Colour.Begin(clear: false);
            eye.SetRays(_programs.Air.Use()).Set("horizon", look.FogColour).Set("zenith", look.SkyTint).Set("sun", look.KeyDirection).Set("sunColour", look.KeyColour).Set("haze", look.Nebula);
            _screen.Draw();
            return;
        }
        if (view.Background == Background.Sky && look.Surroundings != Surroundings.Hall)
        {
            uint sky = _sky.Of(look, _programs.Space, _screen, atOnce: !_isRunning);
            frame.Colour.Begin(clear: false);
            eye.SetRays(_programs.Sky.Use()).Set("tint", look.SkyTint).Set("starLight", look.Stars).Texture("skyMap", sky, cube: true);
            _screen.Draw();
            return;
        }
        if (view.Background == Background.Keep)
            return;
        frame.Colour.Begin();
        if (view.Background == Background.Clear)
            return;
        var colour = view.Background == Background.Sky ? look.FogColour : new Vector3(view.BackgroundColour.R, view.BackgroundColour.G, view.BackgroundColour.B);
        _programs.Fill.Use().Set("colour", new Vector4(colour, 1));
        _screen.Draw();
    }

    /// <summary>Light shafts and sprites: what hangs in the air. Depth is only read, so it is taken off the target.</summary>
    private void DrawAir(RenderList list, in RenderView view, FrameTargets frame, in Eye eye, in Matrix4x4 shadowView, float shadowHalf)
    {
        var look = view.Look;
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        if (look.Shafts > 0 && Quality == Quality.High)
        {
            frame.Shafts.Begin(clear: false);
            var shafts = _programs.Shafts.Use();
            SetLight(shafts, look, shadowView, shadowHalf);
            eye.SetRays(shafts).Set("strength", look.Shafts).Texture("depthMap", frame.Scene.Depth);
            _screen.Draw();
            Smooth(frame, eye, frame.Shafts, frame.ShaftsDraft);
            frame.Colour.Begin(clear: false);
            Gl.Blend();
            _programs.Grow.Use().Set("gain", 1f).Set("pixel", Vector2.Zero).Texture("source", frame.Shafts.Colour);
            _screen.Draw();
        }
        DrawPlanets(list, view, frame, eye);
        if (list.Sprites.Count > 0)
        {
            frame.Colour.Begin(clear: false);
            Gl.Blend();
            _programs.Sprite.Use().Set("view", eye.View).Set("eye", eye.Position).Set("forward", eye.Forward).Set("right", eye.Right).Set("up", eye.Up).Set("nearFar", new Vector2(eye.Near, eye.Far))
                .Set("resolution", new Vector2(frame.Scene.Width, frame.Scene.Height)).Set("keyDirection", look.KeyDirection).Set("keyColour", look.KeyColour)
                .Texture("depthMap", frame.Scene.Depth).Texture("noiseMap", _noise);
            _sprites.Draw(list.Sprites.Span, eye, view.Mask);
        }
        Rlgl.DisableColorBlend();
    }

    private void DrawPlanets(RenderList list, in RenderView view, FrameTargets frame, in Eye eye)
    {
        if (list.Planets.Count == 0)
            return;
        frame.Colour.Begin(clear: false);
        Gl.Blend();
        var program = _programs.Planet.Use().Set("view", eye.View).Set("eye", eye.Position).Set("forward", eye.Forward).Set("right", eye.Right).Set("up", eye.Up).Set("sun", view.Look.KeyDirection)
            .Set("nearFar", new Vector2(eye.Near, eye.Far)).Set("resolution", new Vector2(frame.Scene.Width, frame.Scene.Height)).Texture("depthMap", frame.Scene.Depth);
        foreach (ref readonly var planet in list.Planets.Span)
        {
            if ((view.Mask & 1 << planet.Layer) == 0 || !eye.Sees(planet.Centre, planet.Radius * 1.1f, out _))
                continue;
            SkyPainter.Set(program, planet.Look);
            program.Set("centre", planet.Centre).Set("radius", planet.Radius).Set("turn", planet.Settings.W)
                .Set("planetSettings", new Vector4(planet.Radius, planet.Settings.X, planet.Settings.Y, planet.Settings.Z));
            _screen.Draw();
        }
    }

    private void Finish(in RenderView view, FrameTargets frame, int x, int y, int width, int height, int targetWidth, int targetHeight)
    {
        Rlgl.DisableDepthTest();
        Rlgl.DisableBackfaceCulling();
        var source = frame.Colour;
        foreach (var smaller in frame.Bloom)
        {
            smaller.Begin(clear: false);
            _programs.Shrink.Use().Set("pixel", new Vector2(1f / source.Width, 1f / source.Height)).Set("first", source == frame.Colour).Texture("source", source.Colour);
            _screen.Draw();
            source = smaller;
        }
        Gl.Blend(Gl.One);
        for (int i = frame.Bloom.Length - 1; i > 0; i--)
        {
            frame.Bloom[i - 1].Begin(clear: false);
            _programs.Grow.Use().Set("gain", .85f).Set("pixel", new Vector2(1f / frame.Bloom[i].Width, 1f / frame.Bloom[i].Height)).Texture("source", frame.Bloom[i].Colour);
            _screen.Draw();
        }
        Rlgl.DisableColorBlend();

        bool blurs = view.Blur.Y > 0 && Quality >= Quality.Middle;
        if (blurs)
            Soften(view, frame);

        var look = view.Look;
        frame.Finished.Begin(clear: false);
        _programs.Finish.Use().Set("resolution", new Vector2(frame.Width, frame.Height)).Set("bloomPixel", new Vector2(1f / frame.Bloom[0].Width, 1f / frame.Bloom[0].Height))
            .Set("exposure", look.Exposure).Set("bloom", look.Bloom).Set("vignette", look.Vignette).Set("saturation", look.Saturation).Set("tint", look.Tint).Set("samples", frame.Samples)
            .Set("blur", blurs ? view.Blur : default).Set("nearFar", new Vector2(view.Near, view.Far)).Texture("softMap", frame.Shafts.Colour).Texture("depthMap", frame.Scene.Depth)
            .Set("cutOut", view.Background == Background.Clear).Texture("source", frame.Colour.Colour).Texture("bloomMap", frame.Bloom[0].Colour);
        _screen.Draw();

        uint finished = frame.Finished.Colour;
        bool smoothing = frame.Samples == 1;
        if (frame.Width < width && smoothing) // stairs go while they are small
        {
            smoothing = false;
            frame.OcclusionDraft.Begin(clear: false);
            SmoothEdges(frame, finished, smoothing: true, flip: false);
            finished = frame.OcclusionDraft.Colour;
        }
        // Pictures for widgets are stored as loaded ones are: upper row first.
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
        SmoothEdges(frame, finished, smoothing, flip: view.Target != null);
    }

    /// <summary>A soft copy of the picture, in which near things do not bleed into far ones. It lies where the shafts lay.</summary>
    private void Soften(in RenderView view, FrameTargets frame)
    {
        float step = 1 / 420f;
        for (int i = 0; i < 2; i++)
        {
            (i == 0 ? frame.ShaftsDraft : frame.Shafts).Begin(clear: false);
            _programs.Smooth.Use().Set("stride", i == 0 ? new Vector2(step * frame.Height / frame.Width, 0) : new(0, step)).Set("nearFar", new Vector2(view.Near, view.Far))
                .Set("tolerance", .5f).Texture("source", (i == 0 ? frame.Colour : frame.ShaftsDraft).Colour).Texture("depthMap", frame.Scene.Depth);
            _screen.Draw();
        }
    }

    private void SmoothEdges(FrameTargets frame, uint source, bool smoothing, bool flip)
    {
        _programs.Edges.Use().Set("pixel", new Vector2(1f / frame.Width, 1f / frame.Height)).Set("smoothing", smoothing).Set("flip", flip).Texture("source", source);
        _screen.Draw();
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

    /// <summary>What a camera has drawn into a texture, upper row first, colours multiplied by alpha; 0 before its first time.</summary>
    public static uint PictureIn(EngineTexture texture) => texture.Device is GpuTarget target ? target.Colour : 0;

    private void SetLight(GpuProgram program, SceneLook look, in Matrix4x4 shadowView, float shadowHalf)
    {
        program.Set("keyDirection", look.KeyDirection).Set("keyColour", look.KeyColour).Set("keyPosition", look.KeyPosition).Set("keyCone", look.KeyCone).Set("keyPools", look.KeyPools)
            .Set("rimDirection", look.RimDirection).Set("rimColour", look.RimColour).Set("fillDirection", look.FillDirection).Set("fillColour", look.FillColour)
            .Set("ambientUp", look.AmbientUp).Set("ambientDown", look.AmbientDown).Set("shadowView", shadowView)
            .Set("shadowSizes", new Vector4(1f / ShadowSize, look.ShadowSoftness, look.Surroundings == Surroundings.Space ? .02f : .01f, shadowHalf))
            .Set("fogColour", look.FogColour).Set("fog", new Vector4(look.FogDensity, look.FogFall, look.FogStart, look.FogEnd))
            .Set("surroundings", (int)look.Surroundings).Set("ceilingHeight", look.CeilingHeight)
            .Set("planet", look.PlanetRadius > 0 ? new Vector4(Vector3.Normalize(look.Planet), look.PlanetLight) : new(0, -1, 0, 0))
            .Texture("shadowMap", _shadow.Depth).Texture("noiseMap", _noise);
    }

    private int _lamps;

    private void SetLamps(GpuProgram program) => program.Set("lampPlaces", _lampPlaces.AsSpan(0, _lamps)).Set("lampColours", _lampColours.AsSpan(0, _lamps)).Set("lamps", _lamps);

    /// <summary>The lamps that matter most to what this camera sees.</summary>
    private void ChooseLamps(RenderList list, in RenderView view, in Eye eye)
    {
        Span<float> weights = stackalloc float[MostLamps];
        _lamps = 0;
        int most = Quality == Quality.Low ? 8 : MostLamps;
        foreach (ref readonly var light in list.Lights.Span)
        {
            if ((light.Mask & view.Mask) == 0 || !eye.Sees(light.Position, light.Radius, out float distance))
                continue;
            float weight = (light.Colour.X + light.Colour.Y + light.Colour.Z) * light.Radius / MathF.Max(distance, 1);
            int at = _lamps;
            if (_lamps == most)
            {
                at = 0;
                for (int i = 1; i < most; i++)
                {
                    if (weights[i] < weights[at])
                        at = i;
                }
                if (weights[at] >= weight)
                    continue;
            }
            else
            {
                _lamps++;
            }
            weights[at] = weight;
            _lampPlaces[at] = new(light.Position, light.Radius);
            _lampColours[at] = new(light.Colour, 0);
        }
    }

    /// <summary>Leaves the card as Raylib's own drawing expects it.</summary>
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
        foreach (var targets in _targets)
            targets.Dispose();
        _programs.Dispose();
        _sky.Dispose();
        _models.Dispose();
        _sprites.Dispose();
        _screen.Dispose();
        _shadow.Dispose();
        Rlgl.UnloadTexture(_noise);
    }
}
