namespace OVMod.Engine.Ui;

/// <summary>
/// Shows a tooltip while the mouse or a finger rests on its object. A key hides it: who plays with keys has left the mouse where it lies.
/// For the same reason an object that appears under the mouse shows none until the mouse moves.
/// </summary>
public sealed class Hint : Component, IHoverable, IPressable
{
    private float m_wait = -1;
    private double m_began;
    private bool m_shows;

    public string Text { get; set; } = "";
    public float StartDelay { get; set; } = 0.45f;

    void IHoverable.OnHover(bool over) => Begin(over);
    void IPressable.OnPress(bool down) => Begin(down && Pointer.CurrentId != 0);

    private void Begin(bool on)
    {
        (m_wait, m_began) = (on ? StartDelay : -1, Reading.Now);
        if (on || !m_shows)
            return;
        m_shows = false;
        Tooltip.Hide();
    }

    protected override void OnDisable() => Begin(false);

    protected override void OnDisplay()
    {
        if ((m_shows || m_wait >= 0) && Keyboard.LastPressAt > m_began)
            Begin(false);
        if (m_wait < 0 || Pointer.LastMoveAt < m_began)
            return;
        m_wait -= Loop.DisplayDelta;
        if (m_wait >= 0)
            return;
        m_shows = true;
        Tooltip.Show(Text, Node);
    }
}
