/*
 * OnUpdate moves m_index through m_text and collects the typed part in m_typedString, which is
 * printed with the cursor behind it. StartTyping begins at the first character, Add goes on from
 * m_index, and CompleteText jumps to the end and calls the handler. OnEnable sets the delay that
 * OnUpdate counts down before it types. A colour code waits in m_latestColorTag until the next
 * character arrives.
 */
using System.Text;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Types a text into a label, one character at a time, with a yellow cursor behind it. A colour code is added as a whole.</summary>
public class OVUILabelTypingHelper : Component
{
    private const string Cursor = " [FFFF00]_[FFFFFF]";
    /// <summary>
    /// Brackets included, as in [FFFF00]. A shorter code such as [-] is typed like plain text.
    /// </summary>
    private const int CodeLength = 8;

    private string? m_text;
    private bool m_typingAtStart = true;
    private float m_typingDelay = 0.5f;
    private AudioClip? m_typingSoundClip;
    private float m_typingInterval = 0.03f;
    private Button? m_skipButton;
    private Label? m_label;
    private int m_index;
    private float m_time;
    private float m_delayTime;
    private bool m_completed;
    private Action? m_completedHandler;
    private readonly StringBuilder m_typedString = new();
    private int m_latestColorTagIndex = -1;
    private string? m_latestColorTag;

    public bool TypingAtStart => m_typingAtStart;

    /// <summary>
    /// Looks at the index alone, while m_completed is set by CompleteText. An empty text counts as
    /// completed, so OnUpdate returns before indexing into it.
    /// </summary>
    public bool IsCompleted => string.IsNullOrEmpty(m_text) || m_index >= m_text.Length;

    /// <summary>The seconds that typing takes, without the delay before it.</summary>
    public float GetTimeLength() => (m_text?.Length ?? 0) * m_typingInterval;

    public void SetCompletedHandler(Action? callback) => m_completedHandler = callback;

    /// <summary>Sets the text for the next start, without starting to type.</summary>
    public void SetText(string text) => m_text = text;

    public void StartTyping(string text)
    {
        m_text = text;
        ResetText();
        Enabled = true;
        ShowSkip(true);
    }

    /// <summary>Appends text and types on.</summary>
    public void Add(string text)
    {
        // m_index stays where it was, so clearing m_completed is enough to let OnUpdate type the
        // new part.
        m_text += text;
        m_completed = false;
        m_time = 0;
    }

    public void ResetText()
    {
        m_typedString.Clear();
        (m_latestColorTagIndex, m_latestColorTag) = (-1, null);
        (m_index, m_time, m_completed) = (0, 0, false);
        m_label.Print("");
    }

    public void ResetText(bool enable)
    {
        ResetText();
        Enabled = enable;
    }

    /// <summary>Shows all of the text at once.</summary>
    public void CompleteText()
    {
        m_typedString.Clear().Append(m_text);
        m_index = m_text?.Length ?? 0;
        m_completed = true;
        m_label.Print(m_text ?? "");
        ShowSkip(false);
        // Comes last, so that the lines above cannot undo a StartTyping in the handler.
        m_completedHandler?.Invoke();
    }

    protected override void OnCreate()
    {
        if (m_label != null)
            return;
        m_label = Node.Get<Label>();
        Enabled = m_typingAtStart;
    }

    protected override void OnEnable()
    {
        m_delayTime = m_typingDelay;
        if (m_text != null)
            ResetText(); // without a text, OnStart takes the label's
    }

    protected override void OnStart()
    {
        // The label's text has to be read before ResetText empties the label.
        m_text ??= m_label?.Text;
        ResetText();
    }

    protected override void OnUpdate()
    {
        if (m_completed)
            return;
        if (m_delayTime > 0)
        {
            m_delayTime -= GameTime.Delta;
            if (m_delayTime > 0)
                return;
            m_delayTime = 0;
        }
        if (IsCompleted)
            return;
        m_time += GameTime.Delta;
        if (m_time <= m_typingInterval)
            return;

        var text = m_text!;
        if (text[m_index] == '[' && m_index + CodeLength <= text.Length && text[m_index + CodeLength - 1] == ']')
        {
            // Only the first of several codes in a row sets the position; the others are joined to
            // it. m_time is kept, so the next update goes on without a new wait.
            if (m_latestColorTag == null)
                m_latestColorTagIndex = m_typedString.Length;
            m_latestColorTag += text.Substring(m_index, CodeLength);
            m_index += CodeLength;
            if (IsCompleted)
                CompleteText();
            return;
        }
        var character = text[m_index++];
        m_typedString.Append(character);
        if (m_latestColorTag != null)
        {
            // The character is already appended, so the code goes in front of it: for a[FF0000]b
            // the position is 1, and ab becomes a[FF0000]b.
            m_typedString.Insert(m_latestColorTagIndex, m_latestColorTag);
            (m_latestColorTagIndex, m_latestColorTag) = (-1, null);
        }
        m_label.Print(m_typedString + Cursor);
        if (character != ' ' && m_typingSoundClip != null)
            Audio.Manager.Instance?.PlayUISfx(m_typingSoundClip);
        if (IsCompleted)
            CompleteText();
        // The excess is dropped, so an update types at most one character: at 0.016 s per update
        // and an interval of 0.03, one comes every second update.
        m_time = 0;
    }

    private void ShowSkip(bool show)
    {
        m_skipButton.Reveal(show);
    }
}
