namespace OVMod.Engine.Ui;

/// <summary>Shows the text of the label on its object letter by letter, in real time. It disables itself at the end.</summary>
public sealed class Typewriter : Component
{
    private Label? m_label;
    private float m_time;
    private string m_text = "";

    public float CharactersPerSecond { get; set; } = 45;

    public Handlers Finished { get; } = new();

    /// <summary>Whether the text is still being typed.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Starts to type the label's present text.</summary>
    public void ResetToBeginning()
    {
        m_label ??= Node.Get<Label>();
        if (m_label == null)
            return;
        m_text = m_label.Text;
        m_time = 0;
        m_label.Shown = 0;
        IsActive = true;
        Enabled = true;
    }

    /// <summary>Shows the whole text at once.</summary>
    public void Finish()
    {
        if (!IsActive)
            return;
        IsActive = false;
        if (m_label.Alive())
            m_label.Shown = -1;
        Enabled = false;
        Finished.Call(Node);
    }

    protected override void OnEnable()
    {
        if (!IsActive)
            ResetToBeginning();
    }

    protected override void OnDisplay()
    {
        if (!m_label.Alive() || !IsActive)
            return;
        if (!ReferenceEquals(m_label.Text, m_text))
            ResetToBeginning();
        m_time += Math.Min(Loop.DisplayDelta, 0.1f);
        var shown = (int)(m_time * CharactersPerSecond);
        if (shown >= m_label.CharacterCount)
            Finish();
        else
            m_label.Shown = shown;
    }
}
