/*
 * Runs a marquee over cloned labels, kept in a list from the left end of the row to the right.
 * AddMessage clones the prefab, places the copy behind the last label and opens the dialog if
 * needed. OnLateUpdate then moves the labels and sends those past the left edge to the back of the
 * list.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>A marquee: messages move across the screen one after another, again and again.</summary>
public class OVScrollLabelDialog : Dialog
{
    private const float Gap = 50;

    private UiPanel? m_panel;
    private Node? m_prefab, m_messageParent;
    private float m_speed = 1;
    private readonly List<Label> m_messageList = [];

    public void AddMessage(string text)
    {
        if (m_prefab?.Clone(m_messageParent) is not { } copy)
            return;
        if (copy.GetBelow<Label>(true) is not { } label)
        {
            copy.Destroy();
            return;
        }
        copy.SetActive(true);
        label.Text = text;
        label.Node.Scale = Vector3.One;
        // The position is worked out before the label joins the list, because CalculateEndPosition
        // measures from the last entry.
        label.Node.Position = new Vector3(CalculateEndPosition(), 0, 0);
        m_messageList.Add(label);
        if (!IsOpen)
            Open();
    }

    public float CalculateEndPosition() => m_messageList.Count == 0 ? 0 : m_messageList[^1].Node.Position.X + m_messageList[^1].Width + Gap;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_prefab.Reveal(false);
    }

    protected override void OnLateUpdate()
    {
        var edge = -(m_panel.OrNull()?.Width ?? UiRoot.UnitsWide) / 2;
        var gone = 0;
        foreach (var message in m_messageList)
        {
            message.Node.Position += new Vector3(m_speed * GameTime.Delta, 0, 0);
            if (message.Node.Position.X + message.Width < edge)
                gone++;
        }
        // Labels are moved after the loop, since the list must not change while it is enumerated.
        // With a panel width of 400 the edge is -200, so a label of width 100 at -310 has gone.
        for (; gone > 0; gone--)
        {
            var first = m_messageList[0];
            m_messageList.RemoveAt(0);
            // The message starts again behind the last one, but never before the opposite edge.
            first.Node.Position = new Vector3(m_messageList.Count == 0 ? -edge : Math.Max(-edge, CalculateEndPosition()), 0, 0);
            first.Node.Jump();
            m_messageList.Add(first);
        }
    }
}
