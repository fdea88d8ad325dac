namespace OVMod.Engine.Ui;

/// <summary>A bar that the player can set. Only changes by the player raise its events, not those by code.</summary>
public sealed class Slider : ProgressBar, IPressable, IDraggable
{
    /// <summary>The slider whose change handlers are running.</summary>
    public static Slider? Current { get; private set; }

    /// <summary>Raised after each change by the player.</summary>
    public Handlers Change { get; } = new();

    /// <summary>Raised after the player has let go.</summary>
    public Handlers Released { get; } = new();

    /// <summary>The handle; stands where the bar ends.</summary>
    public Widget? Thumb { get; set; }

    /// <summary>Number of values to choose from, both ends counted; 0 is any.</summary>
    public int Steps { get; set; }

    protected override void OnCreate() => Node.GetOrAdd<TouchBox>();

    void IPressable.OnPress(bool down)
    {
        if (!IsRunning)
            return;
        if (down)
            Follow();
        else
            Tell(Released);
    }

    void IDraggable.OnDrag(Vector2 by)
    {
        if (IsRunning)
            Follow();
    }

    private void Follow()
    {
        var view = Picker.ViewOf(Node);
        if (!Picker.ToLocal(Node, view, Pointer.Position, out var place))
            return;
        var track = Track;
        var length = Vertical ? track.Height : track.Width;
        if (length <= 0)
            return;
        var share = Math.Clamp((Vertical ? place.Y - track.Bottom : place.X - track.Left) / length, 0, 1);
        if (Steps > 1)
            share = MathF.Round(share * (Steps - 1)) / (Steps - 1);
        if (share == Value)
            return;
        Value = share;
        SkipToValue();
        Tell(Change);
    }

    private void Tell(Handlers handlers)
    {
        var before = Current;
        Current = this;
        try
        { handlers.Call(Node); }
        finally { Current = before; }
    }

    protected override void Arrange()
    {
        base.Arrange();
        if (!Thumb.Alive())
            return;
        var track = Track;
        var share = Thumb.Pivot.Share() - new Vector2(0.5f);
        var at = Thumb.Node.Position;
        if (Vertical)
            at.Y = track.Bottom + track.Height * Value + share.Y * Thumb.Height;
        else
            at.X = track.Left + track.Width * Value + share.X * Thumb.Width;
        Thumb.RestAt(at);
    }
}
