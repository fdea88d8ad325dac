/*
 * Tweens for alpha, colour, scale, position, rotation and size, built on Tweener, which keeps the
 * time and passes a curved share to Apply. Each class blends From and To by that share and writes
 * the result to the node or its widget. StartFromCurrent and EndAtCurrent read the same property
 * back into From or To. The static Begin methods are the way in from code: they get a tween from
 * ForCode, set its target and play it forward.
 */
namespace OVMod.Engine.Ui;

/// <summary>Fades a widget and all below it.</summary>
public sealed class TweenAlpha : Tweener
{
    public float From { get; set; } = 1;
    public float To { get; set; } = 1;

    /// <summary>
    /// Looks the widget up again once the cached one is no longer alive, and adds one if the node
    /// has none.
    /// </summary>
    private Widget Target => field.Alive() ? field : field = Node.GetOrAdd<Widget>();

    /// <summary>
    /// A curve may overshoot; from 0 to 1, a share of 1.1 ends at 1 instead of 1.1.
    /// </summary>
    protected override void Apply(float share) => Target.Alpha = Math.Clamp(From + (To - From) * share, 0, 1);
    public override void StartFromCurrent() => From = Target.Alpha;
    public override void EndAtCurrent() => To = Target.Alpha;

    public static TweenAlpha Begin(Node node, float to, float seconds, string? curve = null)
    {
        TweenAlpha tween = ForCode<TweenAlpha>(node, seconds, curve);
        // Set before playing, because enabling a tween can apply a value at once.
        tween.To = to;
        tween.PlayForward();
        return tween;
    }
}

/// <summary>Changes the colour of the widget on its object.</summary>
public sealed class TweenColor : Tweener
{
    public Color From { get; set; } = Color.White;
    public Color To { get; set; } = Color.White;

    private Widget Target => field.Alive() ? field : field = Node.GetOrAdd<Widget>();

    protected override void Apply(float share) => Target.Color = Color.Lerp(From, To, share);
    public override void StartFromCurrent() => From = Target.Color;
    public override void EndAtCurrent() => To = Target.Color;

    public static TweenColor Begin(Node node, Color to, float seconds, string? curve = null)
    {
        TweenColor tween = ForCode<TweenColor>(node, seconds, curve);
        tween.To = to;
        tween.PlayForward();
        return tween;
    }
}

public sealed class TweenScale : Tweener
{
    public Vector3 From { get; set; } = Vector3.One;
    public Vector3 To { get; set; } = Vector3.One;

    /// <summary>
    /// Not clamped, so an overshooting curve carries the scale past To for a moment.
    /// </summary>
    protected override void Apply(float share) => Node.Scale = From + (To - From) * share;
    public override void StartFromCurrent() => From = Node.Scale;
    public override void EndAtCurrent() => To = Node.Scale;

    public static TweenScale Begin(Node node, Vector3 to, float seconds, string? curve = null)
    {
        TweenScale tween = ForCode<TweenScale>(node, seconds, curve);
        tween.To = to;
        tween.PlayForward();
        return tween;
    }
}

/// <summary>Moves its object. The values count from where the object rests, so that a screen can rise into any place.</summary>
public sealed class TweenPosition : Tweener
{
    /// <summary>
    /// The node's position when an offset was first needed. It is kept from then on, so repeated
    /// runs do not add up.
    /// </summary>
    private Vector3? _rest;

    public Vector3 From { get; set; }
    public Vector3 To { get; set; }

    /// <summary>The values are places in the parent instead.</summary>
    public bool Absolute { get; set; }

    /// <summary>
    /// With rest at x 40, From -20 and To 0, a share of 0.5 gives the offset -10, which puts a node
    /// without a widget at 30.
    /// </summary>
    protected override void Apply(float share)
    {
        Vector3 at = From + (To - From) * share;
        if (Absolute) Node.Position = at;
        else if (Node.Get<Widget>() is { } widget) widget.SetWay(at, _rest ??= Node.Position);
        else Node.Position = (_rest ??= Node.Position) + at;
    }

    public override void StartFromCurrent() => From = Current;
    public override void EndAtCurrent() => To = Current;

    /// <summary>
    /// Must mirror Apply: a position when Absolute, otherwise an offset. Without a widget, the
    /// first reading takes the present place as rest and so yields zero.
    /// </summary>
    private Vector3 Current => Absolute ? Node.Position : Node.Get<Widget>()?.Way ?? Node.Position - (_rest ??= Node.Position);

    /// <summary>Moves to a place in the parent.</summary>
    public static TweenPosition Begin(Node node, Vector3 to, float seconds, string? curve = null)
    {
        TweenPosition tween = ForCode<TweenPosition>(node, seconds, curve);
        // Must come before StartFromCurrent, which would otherwise store an offset in From while
        // To is a position.
        tween.Absolute = true;
        tween.StartFromCurrent();
        tween.To = to;
        tween.PlayForward();
        return tween;
    }
}

/// <summary>Turns its object; degrees, as far round as the values say.</summary>
public sealed class TweenRotation : Tweener
{
    public Vector3 From { get; set; }
    public Vector3 To { get; set; }

    /// <summary>
    /// Blends the plain numbers and does not look for the shorter way: 350 to 10 passes 180 at
    /// half, while 350 to 370 turns only 20 degrees.
    /// </summary>
    protected override void Apply(float share) => Node.Euler = From + (To - From) * share;
    public override void StartFromCurrent() => From = Node.Euler;
    public override void EndAtCurrent() => To = Node.Euler;

    public static TweenRotation Begin(Node node, Vector3 to, float seconds, string? curve = null)
    {
        TweenRotation tween = ForCode<TweenRotation>(node, seconds, curve);
        tween.To = to;
        tween.PlayForward();
        return tween;
    }
}

/// <summary>Changes width and height of the widget on its object.</summary>
public sealed class TweenSize : Tweener
{
    public Vector2 From { get; set; }
    public Vector2 To { get; set; }

    private Widget Target => field.Alive() ? field : field = Node.GetOrAdd<Widget>();

    protected override void Apply(float share) => Target.Size = From + (To - From) * share;
    public override void StartFromCurrent() => From = Target.Size;
    public override void EndAtCurrent() => To = Target.Size;

    public static TweenSize Begin(Node node, Vector2 to, float seconds, string? curve = null)
    {
        TweenSize tween = ForCode<TweenSize>(node, seconds, curve);
        tween.To = to;
        tween.PlayForward();
        return tween;
    }
}
