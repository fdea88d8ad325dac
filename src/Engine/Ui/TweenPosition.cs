namespace OVMod.Engine.Ui;

/// <summary>Moves its object. The values are offsets from where the object normally stands, so that one animation suits any place.</summary>
public sealed class TweenPosition : Tweener
{
    private Vector3? m_rest;

    public Vector3 From { get; set; }
    public Vector3 To { get; set; }

    /// <summary>The values are positions in the parent instead.</summary>
    public bool Absolute { get; set; }

    protected override void Apply(float share)
    {
        var at = From + (To - From) * share;
        if (Absolute)
            Node.Position = at;
        else if (Node.Get<Widget>() is { } widget)
            widget.SetWay(at, m_rest ??= Node.Position);
        else
            Node.Position = (m_rest ??= Node.Position) + at;
    }

    public override void StartFromCurrent() => From = Current;

    private Vector3 Current => Absolute ? Node.Position : Node.Get<Widget>()?.Way ?? Node.Position - (m_rest ??= Node.Position);
}
