using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// A tip beside the last touch, or beside the button whose key was pressed. It closes at the next touch or
/// when its time is up.
/// </summary>
public class SimpleTipDialog : Dialog
{
    private const float Margin = 10;

    /// <summary>Seconds until the tip closes; 0 keeps it until the next touch.</summary>
    public float m_duration;
    public bool m_activated;

    private Label? m_label;
    private Sprite? m_backSprite;
    private Vector3 m_size;
    private int m_shownAt;

    public void SetMessage(string message, float duration)
    {
        m_activated = true;
        m_duration = duration;
        SetText(message);
    }

    /// <summary>Shows a text that another player wrote. Colour codes in it have no effect.</summary>
    public void SetLiteralMessage(string message, float duration)
    {
        m_label.OrNull()?.Literal = true;
        SetMessage(message, duration);
    }

    /// <summary>Shows the text below and to the right of what was pressed, but always fully on the screen.</summary>
    public void SetText(string? tooltipText)
    {
        if (!m_label.Alive() || string.IsNullOrEmpty(tooltipText))
            return;
        m_shownAt = GameTime.Tick;
        m_label.Text = tooltipText;
        m_label.PlaceNow();
        var size = m_label.PrintedSize * new Vector2(m_label.Node.Scale.X, m_label.Node.Scale.Y);
        if (m_backSprite.Alive())
        {
            size += 2 * Padding;
            m_backSprite.Size = new Vector2(MathF.Round(size.X), MathF.Round(size.Y));
        }
        m_size = new Vector3(size, 0);
        var at = UiRoot.ToUnits(Pointer.Clicked is { } pressed && Picker.PickWidget(Pointer.Position) != pressed ? Pointer.PixelOf(pressed) : Pointer.Position);
        var right = UiRoot.UnitsWide / 2f - size.X - Margin;
        var bottom = -UiRoot.UnitsHigh / 2f + size.Y + Margin;
        var box = (m_backSprite.OrNull() ?? (Widget)m_label).Node;
        box.Position = new Vector3(MathF.Round(Math.Min(at.X, right)), MathF.Round(Math.Max(at.Y, bottom)), 0);
        box.Jump();
        box.Get<Widget>()!.PlaceNow();
    }

    public static bool IsTouched() => Pointer.AnyBegan;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!m_activated || IsClosing)
            return;
        if (IsTouched() && GameTime.Tick > m_shownAt + 1) // the touch that opened the tip must not close it
        {
            Close();
            return;
        }
        if (m_duration <= 0)
            return;
        m_duration -= GameTime.Delta;
        if (m_duration > 0)
            return;
        m_duration = 0;
        Close();
    }

    /// <summary>The distance of the label from the edges of its box.</summary>
    private Vector2 Padding => new(float.IsNaN(m_label!.Left) ? 12 : m_label.Left, float.IsNaN(m_label.Top) ? 10 : m_label.Top);
}
