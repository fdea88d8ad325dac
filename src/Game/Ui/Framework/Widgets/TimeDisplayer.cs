/*
 * Writes the current date and time to the label on the same node, once on creation and again on
 * every late update.
 */
using System.Globalization;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows the date and time of this device or of the server.</summary>
public sealed class TimeDisplayer : Component
{
    private bool m_isLocal = true;
    private Label? m_timeLabel;

    public void UpdateTime()
    {
        if (!m_timeLabel.Alive())
            return;
        // The format gives 19 characters, so they fit, and no string is made for each frame.
        Span<char> text = stackalloc char[32];
        if ((m_isLocal ? DateTime.Now : UCTime.Now).TryFormat(text, out var length, "yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture))
            m_timeLabel.SetText(text[..length]);
    }

    protected override void OnCreate()
    {
        m_timeLabel = Get<Label>();
        UpdateTime();
    }

    protected override void OnLateUpdate() => UpdateTime();
}
