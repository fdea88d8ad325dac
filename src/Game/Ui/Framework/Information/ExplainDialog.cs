using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A long text that scrolls up by itself. The player cannot leave before its end.</summary>
public class ExplainDialog : Dialog
{
    private Label? m_label;
    private UiPanel? m_uiPanel;
    private ScrollView? m_scrollView;
    private Button? m_nextButton;

    /// <summary>The id of the text to show, unless <see cref="SetMessage"/> sets another.</summary>
    [Names("tb_text")]
    private string m_story = "";
    private string m_message = "";
    private Vector2 m_labelBounds;
    private bool m_isScroll;

    /// <summary>How far the text has scrolled, in units.</summary>
    private float m_scrolled;

    public void SetMessage(string id) => m_message = TextTable.Localization(id);

    public void PrepareMessage(string text)
    {
        if (!m_label.Alive())
            return;
        m_label.Text = text;
        m_label.PlaceNow();
        m_labelBounds = m_label.PrintedSize;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        SetMessage(m_story);
        m_label.Print("");
        m_nextButton.Reveal(false);
        DialogManager.AllowBackKey(false);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        PrepareMessage(m_message);
        if (m_scrollView.Alive() && m_uiPanel.Alive())
        {
            // The text starts just below the visible area.
            m_scrollView.Restrict = false;
            m_scrollView.ResetPosition();
            m_scrollView.MoveRelative(new Vector2(0, -m_uiPanel.Height));
        }
        m_isScroll = true;
    }

    protected override void OnLateUpdate()
    {
        if (!m_isScroll || !m_label.Alive() || !m_scrollView.Alive())
            return;
        if (m_scrolled < m_labelBounds.Y)
        {
            m_scrolled++;
            m_scrollView.MoveRelative(Vector2.UnitY);
        }
        else
            m_nextButton.Reveal(true);
    }

    protected override void OnClosed()
    {
        DialogManager.AllowBackKey(true);
        base.OnClosed();
    }

    protected override void OnDestroy()
    {
        if (m_isScroll || IsOpen)
            DialogManager.AllowBackKey(true);
        base.OnDestroy();
    }
}
