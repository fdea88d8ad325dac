/*
 * Moves a row of labels leftwards on each late update and fills the gap that opens at the right
 * with the next text. Labels that have left the strip go to a pool and are taken from there before
 * the template is cloned again. The list of running labels stays ordered from left to right, and
 * both the removal at its front and the placing at its end depend on that.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A marquee: its texts run from right to left, one after another, and start again after the last.</summary>
public class NoticePanel : Panel
{
    private float m_scrollSpeed = 50, m_labelSpace = 50;

    /// <summary>The strip in which the texts run.</summary>
    private Widget? m_guideSprite;
    private Label? m_labelTemplate;
    private int m_messageIndex;
    private readonly List<string> m_messageList = [];
    private readonly List<Label> m_labelList = [], m_labelPoolList = [];

    /// <summary>Replaces the texts and restarts the marquee. Does nothing if the texts are the same as before.</summary>
    public void SetMessages(IReadOnlyList<string> messages)
    {
        // Compared first, so that repeated calls with equal texts do not interrupt the run.
        if (m_messageList.SequenceEqual(messages))
            return;
        m_messageList.Clear();
        foreach (var text in messages)
            AddMessage(text);
        m_messageIndex = 0;
        foreach (var label in m_labelList)
            Store(label);
        m_labelList.Clear();
    }

    public void AddMessage(string text) => m_messageList.Add(text);

    public void UpdateMessageList()
    {
        // An empty list must stop here, or the modulo below would divide by zero. A strip without
        // width gives no range to run in.
        if (m_messageList.Count == 0 || !m_labelTemplate.Alive() || m_guideSprite.OrNull() is not { Width: > 0 } strip)
            return;
        float rangeRight = strip.Width / 2, rangeLeft = -rangeRight;
        var left = 0;
        // Stops at the first label still in range, as those after it lie further right. With a
        // strip of 400 and a space of 50, a label is stored once its right edge is below -250.
        for (; left < m_labelList.Count && Right(m_labelList[left]) < rangeLeft - m_labelSpace; left++)
            Store(m_labelList[left]);
        m_labelList.RemoveRange(0, left);
        foreach (var label in m_labelList)
            label.Node.Position = new Vector3(label.Node.Position.X - m_scrollSpeed * GameTime.Delta, 0, 0);

        // The next text starts one space behind the last, or at the right edge when nothing runs.
        // In a strip of 400 the edge is at 200: a last label ending at 180 gives 230, which is
        // below 250, so a text is placed there, still outside the strip.
        var free = m_labelList.Count > 0 ? Right(m_labelList[^1]) + m_labelSpace : rangeRight;
        while (free < rangeRight + m_labelSpace)
        {
            m_messageIndex = (m_messageIndex + 1) % m_messageList.Count;
            if (GetAvailableLabel() is not { } label)
                return;
            label.Text = m_messageList[m_messageIndex];
            label.Node.Position = new Vector3(free, 0, 0);
            label.Node.Jump();
            m_labelList.Add(label);
            // The printed size belongs to the new text, so it is read only after the text is set.
            free += label.PrintedSize.X + m_labelSpace;
        }

        static float Right(Label label) => label.Node.Position.X + label.PrintedSize.X;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The template is only a pattern; its clones are switched on when they are handed out.
        m_labelTemplate.Reveal(false);
    }

    protected override void OnLateUpdate() => UpdateMessageList();

    private Label? GetAvailableLabel()
    {
        Label? label;
        if (m_labelPoolList.Count > 0)
        {
            label = m_labelPoolList[^1];
            m_labelPoolList.RemoveAt(m_labelPoolList.Count - 1);
        }
        else
        {
            label = m_labelTemplate!.Node.Clone(m_labelTemplate.Node.Parent).Get<Label>();
        }
        label?.Node.SetActive(true);
        return label;
    }

    /// <summary>
    /// Leaves the label in the running list. The caller must take it out, or it would be moved
    /// while it waits in the pool.
    /// </summary>
    private void Store(Label label)
    {
        label.Node.SetActive(false);
        m_labelPoolList.Add(label);
    }
}
