namespace OVMod.Engine.Ui;

/// <summary>The point of a widget's box that stands on its object's place.</summary>
public enum Pivot { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight }

public static class PivotExtensions
{
    /// <summary>Where the pivot lies in the box: 0 left or bottom, 1 right or top.</summary>
    public static Vector2 Share(this Pivot pivot) => new((int)pivot % 3 * 0.5f, 1 - (int)pivot / 3 * 0.5f);
}

/// <summary>A rectangle that is not rotated; y grows upwards.</summary>
public readonly record struct Box(float Left, float Bottom, float Right, float Top)
{
    public static readonly Box Nothing = new(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);

    public float Width => Right - Left;
    public float Height => Top - Bottom;
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new((Left + Right) / 2, (Bottom + Top) / 2);
    public bool IsEmpty => Right < Left || Top < Bottom;

    public static Box Around(Vector2 center, Vector2 size) => new(center.X - size.X / 2, center.Y - size.Y / 2, center.X + size.X / 2, center.Y + size.Y / 2);

    public bool Contains(Vector2 point) => point.X >= Left && point.X <= Right && point.Y >= Bottom && point.Y <= Top;
    public Box Moved(Vector2 by) => new(Left + by.X, Bottom + by.Y, Right + by.X, Top + by.Y);
    public Box Grown(float by) => new(Left - by, Bottom - by, Right + by, Top + by);
    public Box And(Vector2 point) => new(Math.Min(Left, point.X), Math.Min(Bottom, point.Y), Math.Max(Right, point.X), Math.Max(Top, point.Y));
    public Box And(Box other) => other.IsEmpty ? this : new(Math.Min(Left, other.Left), Math.Min(Bottom, other.Bottom), Math.Max(Right, other.Right), Math.Max(Top, other.Top));

    /// <summary>The upright box round this one after a transformation.</summary>
    public Box Under(in Matrix4x4 matrix)
    {
        if (IsEmpty)
            return this;
        var center = Vector3.Transform(new Vector3(Center, 0), matrix);
        var x = (MathF.Abs(matrix.M11) * Width + MathF.Abs(matrix.M21) * Height) / 2;
        var y = (MathF.Abs(matrix.M12) * Width + MathF.Abs(matrix.M22) * Height) / 2;
        return new Box(center.X - x, center.Y - y, center.X + x, center.Y + y);
    }
}
