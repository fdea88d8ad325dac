namespace OVMod.Engine.Ui;

/// <summary>Explains its object when the mouse rests on it, or a finger.</summary>
public sealed class Hint : Component, IHoverable, IPressable
{
    private float _wait = -1;
    private bool _shows;

    public string Text { get; set; } = "";
    public float StartDelay { get; set; } = 0.45f;

    void IHoverable.OnHover(bool over) => Begin(over);
    void IPressable.OnPress(bool down) => Begin(down && Pointer.CurrentId != 0);

    private void Begin(bool on)
    {
        _wait = on ? StartDelay : -1;
        if (on || !_shows) return;
        _shows = false;
        Tooltip.Hide();
    }

    protected override void OnDisable() => Begin(false);

    protected override void OnDisplay()
    {
        if (_wait < 0) return;
        _wait -= Loop.DisplayDelta;
        if (_wait >= 0) return;
        _shows = true;
        Tooltip.Show(Text, Node);
    }
}
