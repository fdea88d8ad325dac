namespace OVMod.UI;

/// <summary>
/// Shows damage numbers beside units, so that they hide neither the unit that is hit nor, where two fight at close quarters,
/// the other one. Each takes the nearest free place.
/// </summary>
public class FloatingDigitDriver : FloatingDriver<FloatingDigitDriver, FloatingDigit>
{
    /// <summary>The size of a digit in screen units, at a scale of 1.</summary>
    private const float GlyphWidth = 10, LineHeight = 20;

    /// <summary>Half the width of a unit, in metres.</summary>
    private const float HalfWidth = 0.7f;

    /// <summary>From the height of the life bar, which units pass as their position, down to the place for numbers.</summary>
    private static readonly Vector3 s_belowBar = new(0, -1, 0);

    private int m_depth;

    /// <summary>Shows a number. Returns null when the scene has no place for floating widgets.</summary>
    public FloatingDigit? Activate(Vector3 position, int number, Color color, float scale)
    {
        if (Activate() is not { } digit)
            return null;
        Span<char> text = stackalloc char[16];
        number.TryFormat(text, out var length, "n0", Utils.Culture);
        position += s_belowBar;
        var size = new Vector2((length + 1) * GlyphWidth, LineHeight) * scale;
        var beside = FindSide(position) / size.X;
        beside += MathF.CopySign(0.5f, beside);
        digit.TakePlace(position, size, [new(beside, 0), new(beside, 1), new(beside, -1), new(-beside, 0), new(-beside, 1)], ++m_depth, m_activeList);
        digit.Activate(position, number, color, scale, m_depth);
        return digit;
    }

    /// <summary>How far beside the middle of a unit its edge is on the screen: on the side that is turned away from the player's unit or, for that unit itself, from its target.</summary>
    private static float FindSide(Vector3 position)
    {
        if (FloatingManager.MainCamera is not { } camera)
            return 0;
        var middle = FloatingManager.ToScreen(camera, position).X;
        var half = Math.Abs(FloatingManager.ToScreen(camera, position + camera.Node.Right * HalfWidth).X - middle);
        if (Scene.Play.Instance.OrNull()?.Participant?.GetActivatedCharacterEntity().OrNull() is not { } unit)
            return half;
        var other = unit.Target is { } target && Vector3.DistanceSquared(unit.GetPosition(), position) < Vector3.DistanceSquared(target.GetPosition(), position) ? target : unit;
        var otherMiddle = FloatingManager.ToScreen(camera, other.GetPosition()).X;
        return middle < otherMiddle ? -half : half;
    }
}
