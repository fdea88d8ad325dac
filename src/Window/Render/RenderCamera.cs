using System.Numerics;
using OVMod.Engine.Rendering;

namespace OVMod.Window.Render;

/// <summary>
/// A camera in the form that the graphics card needs. The game's world is left-handed and the card's camera space is not.
/// This struct alone converts between them, which makes the front faces run clockwise on the screen.
/// </summary>
internal readonly struct RenderCamera
{
    public readonly Vector3 Position, Forward, Right, Up;
    public readonly Matrix4x4 View;
    public readonly float Near, Far, TanX, TanY;

    private RenderCamera(Vector3 position, Vector3 forward, Vector3 up, float near, float far, float tanX, float tanY, Matrix4x4 projection)
    {
        Position = position;
        Forward = Vector3.Normalize(forward);
        var right = Vector3.Cross(up, Forward);
        Right = right.LengthSquared() > 1e-8f ? Vector3.Normalize(right) : Vector3.UnitX;
        Up = Vector3.Cross(Forward, Right);
        (Near, Far, TanX, TanY) = (near, far, tanX, tanY);
        var look = new Matrix4x4(
            Right.X, Up.X, -Forward.X, 0,
            Right.Y, Up.Y, -Forward.Y, 0,
            Right.Z, Up.Z, -Forward.Z, 0,
            -Vector3.Dot(Right, position), -Vector3.Dot(Up, position), Vector3.Dot(Forward, position), 1);
        View = look * projection;
    }

    public static RenderCamera Of(in RenderView view, float aspect)
    {
        if (view.HalfHeight <= 0)
            return Perspective(view.Position, view.Forward, view.Up, view.FieldOfView, aspect, view.Near, view.Far);
        // An orthographic camera is drawn as a perspective one from very far away, so that all passes work for both.
        var back = view.HalfHeight * 60;
        return Perspective(view.Position - view.Forward * back, view.Forward, view.Up, MathF.Atan(view.HalfHeight / back) * 360 / MathF.PI, aspect, back + view.Near, back + view.Far);
    }

    public static RenderCamera Perspective(Vector3 position, Vector3 forward, Vector3 up, float fieldOfView, float aspect, float near, float far)
    {
        float y = MathF.Tan(fieldOfView * MathF.PI / 360), x = y * aspect;
        var projection = new Matrix4x4(1 / x, 0, 0, 0, 0, 1 / y, 0, 0, 0, 0, -(far + near) / (far - near), -1, 0, 0, -2 * far * near / (far - near), 0);
        return new(position, forward, up, near, far, x, y, projection);
    }

    public static RenderCamera Parallel(Vector3 position, Vector3 forward, Vector3 up, float half, float far)
    {
        var projection = new Matrix4x4(1 / half, 0, 0, 0, 0, 1 / half, 0, 0, 0, 0, -2 / far, 0, 0, 0, -1, 1);
        return new(position, forward, up, 0, far, 0, 0, projection);
    }

    /// <summary>Returns false when a sphere is surely outside the view. The distance is measured along the view's direction.</summary>
    public bool Sees(Vector3 centre, float radius, out float distance)
    {
        var way = centre - Position;
        distance = Vector3.Dot(way, Forward);
        if (distance < Near - radius || distance > Far + radius)
            return false;
        float x = MathF.Abs(Vector3.Dot(way, Right)), y = MathF.Abs(Vector3.Dot(way, Up));
        return x - radius * MathF.Sqrt(1 + TanX * TanX) <= distance * TanX && y - radius * MathF.Sqrt(1 + TanY * TanY) <= distance * TanY;
    }

    /// <summary>A part of the picture that holds a whole sphere. The picture's sides are at -1 and 1.</summary>
    public (Vector2 Low, Vector2 High) AreaOf(Vector3 centre, float radius)
    {
        var way = centre - Position;
        float distance = Vector3.Dot(way, Forward), near = distance - radius, far = distance + radius;
        if (near <= Near)
            return (-Vector2.One, Vector2.One);
        Vector2 tangents = new(TanX, TanY), middle = new(Vector3.Dot(way, Right), Vector3.Dot(way, Up));
        Vector2 low = (middle - new Vector2(radius)) / tangents, high = (middle + new Vector2(radius)) / tangents;
        return (Vector2.Min(low / near, low / far), Vector2.Max(high / near, high / far));
    }

    /// <summary>Sets the rays through the corners of the picture, for passes that follow them.</summary>
    public GpuProgram SetRays(GpuProgram program) => program
        .Set("eye", Position).Set("forward", Forward).Set("right", Right * TanX).Set("up", Up * TanY).Set("nearFar", new Vector2(Near, Far));
}
