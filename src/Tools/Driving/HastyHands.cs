using OVMod.Engine.Ui;

namespace OVMod.Tools.Driving;

/// <summary>A player who clicks everything twice within a fifth of a second, and presses Enter all the time.</summary>
public sealed class HastyHands(IInputDriver hands) : IInputDriver
{
    private const double SecondsBetween = 0.2;

    private double m_pressedAt;

    /// <summary>Presses Enter if it is time again. To be called in every frame.</summary>
    public void Fidget()
    {
        if (GameTime.RealNow >= m_pressedAt && GameTime.RealNow < m_pressedAt + SecondsBetween)
            return;
        m_pressedAt = GameTime.RealNow;
        Keyboard.Tap(Engine.Ui.Key.Enter);
    }

    public bool Click(Node target, out string fault)
    {
        var pixel = Pointer.PixelOf(target);
        Fidget();
        if (!hands.Click(target, out fault))
            return false;
        for (var t = 0.04f; t < SecondsBetween - 0.02f; t += 0.04f)
        {
            Fidget();
            DriveScript.HeadlessFrame(0.04f);
        }
        Fidget();
        Pointer.Down(pixel);
        Pointer.Up(pixel);
        DriveScript.HeadlessFrame(0.04f);
        return true;
    }

    public bool DoubleClick(Node target, out string fault) => hands.DoubleClick(target, out fault);

    public bool Drag(Node from, Node to, out string fault) => hands.Drag(from, to, out fault);

    public void Type(string text) => hands.Type(text);

    public bool Key(string name, float seconds) => hands.Key(name, seconds);

    public void Wheel(float steps) => hands.Wheel(steps);

    public string TextOf(Node node) => hands.TextOf(node);

    public bool IsSeen(Node node) => hands.IsSeen(node);

    public bool Shoot(string file) => hands.Shoot(file);
}
