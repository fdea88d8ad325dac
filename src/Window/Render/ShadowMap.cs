using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Rendering;

namespace OVMod.Window.Render;

/// <summary>What the key light sees: the place and size of its shadow map, and the map itself.</summary>
internal sealed class ShadowMap(int size) : IDisposable
{
    /// <summary>The map's size for which the surfaces' offset was chosen that keeps them out of their own shadow.</summary>
    private const float UsualSize = 2048;

    private readonly GpuTarget m_map = new(size, size, colour: null, depth: true);
    private RenderCamera m_lamp;
    private float m_half;
    private bool m_isCone;
    private SceneLook? m_look;
    private int m_picture;

    public Matrix4x4 View => m_lamp.View;

    /// <summary>
    /// Points the light at what a camera sees. Returns false when the map of the last picture still serves: it was drawn for
    /// this camera, and the place has hardly changed.
    /// </summary>
    /// <param name="canWait">False to renew the map in each picture</param>
    public bool Aim(in RenderView view, in RenderCamera eye, int picture, bool canWait)
    {
        var look = view.Look;
        var up = MathF.Abs(look.KeyDirection.Y) > .97f ? Vector3.UnitZ : Vector3.UnitY;
        RenderCamera lamp;
        var half = 1f;
        if (look.KeyCone.X > 0)
        {
            lamp = RenderCamera.Perspective(look.KeyPosition, -look.KeyDirection, up, MathF.Acos(look.KeyCone.X) * 360 / MathF.PI + 2, 1, 1, 30);
        }
        else
        {
            var centre = look.ShadowCentre;
            half = look.ShadowSize;
            if (half <= 0)
                (centre, half) = SeenGround(eye);
            lamp = RenderCamera.Parallel(centre + look.KeyDirection * half * 3, -look.KeyDirection, up, half, half * 6);
            // The map moves only by whole texels. Otherwise the edges of shadows would flicker when the camera moves.
            var texel = 2 * half / size;
            float x = Vector3.Dot(centre, lamp.Right), y = Vector3.Dot(centre, lamp.Up);
            centre += lamp.Right * (MathF.Round(x / texel) * texel - x) + lamp.Up * (MathF.Round(y / texel) * texel - y);
            lamp = RenderCamera.Parallel(centre + look.KeyDirection * half * 3, -look.KeyDirection, up, half, half * 6);
        }
        if (canWait && look == m_look && picture == m_picture + 1 && half == m_half && Vector3.Distance(lamp.Position, m_lamp.Position) < half * .1f)
            return false;
        (m_lamp, m_half, m_isCone, m_look, m_picture) = (lamp, half, look.KeyCone.X > 0, look, picture);
        return true;
    }

    public void Begin() => m_map.Begin();

    public bool Reaches(in ModelDraw model)
    {
        if (m_isCone)
            return m_lamp.Sees(model.Centre, model.Radius, out _);
        var way = model.Centre - m_lamp.Position;
        return MathF.Abs(Vector3.Dot(way, m_lamp.Right)) < m_half + model.Radius && MathF.Abs(Vector3.Dot(way, m_lamp.Up)) < m_half + model.Radius;
    }

    /// <summary>About how many texels high a model is on the map.</summary>
    public float PixelsOf(in ModelDraw model) => m_isCone ? float.MaxValue : model.Radius / m_half * size;

    public void Set(GpuProgram program, SceneLook look) => program.Set("shadowView", View)
        .Set("shadowSizes", new Vector4(1f / size, look.ShadowSoftness, (look.Surroundings == Surroundings.Space ? .02f : .01f) * UsualSize / size, m_half))
        .Texture("shadowMap", m_map.Depth);

    /// <summary>The part of the ground in front of the camera for which shadows are drawn.</summary>
    private static (Vector3 Centre, float Half) SeenGround(in RenderCamera eye)
    {
        var distance = eye.Forward.Y < -.05f && eye.Position.Y > 0 ? eye.Position.Y / -eye.Forward.Y : 8;
        distance = Math.Clamp(distance, 3, 16);
        var half = MathF.Round(Math.Clamp(distance * MathF.Max(eye.TanX, eye.TanY) * 1.3f, 2.5f, 18) * 2) / 2;
        return (eye.Position + eye.Forward * distance, half);
    }

    public void Dispose() => m_map.Dispose();
}
