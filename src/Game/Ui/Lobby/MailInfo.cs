using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A mail in the list: what it is about, what is in it, how long it stays.</summary>
public partial class MailInfo : Component
{
    private const float Gap = 16;

    private Label? m_subjectLabel, m_messageLabel, m_timeLabel;
    private ArticleInfo[] m_articleInfo = [];

    /// <summary>The texts; they begin behind the last thing shown.</summary>
    private Widget? m_words;
    private readonly Countdown m_closing = new();

    public MAIL_INFO? Mail { get; private set; }

    public void SetData(in MAIL_INFO mail)
    {
        Mail = mail;
        UpdateData();
    }

    public void UpdateData()
    {
        if (Mail is not { } mail)
            return;
        if (m_subjectLabel.Alive())
            m_subjectLabel.Text = mail.GetSubject();
        var shown = 0;
        var names = new List<string>();
        foreach (var (id, amount) in mail.Articles())
        {
            if (amount == 0 || ArticleTable.Instance.Find(id) is not { } article)
                continue;
            names.Add(Article.BuildString(article, amount));
            if (shown >= m_articleInfo.Length)
                continue;
            m_articleInfo[shown].Node.SetActive(true);
            m_articleInfo[shown++].SetArticle(article, amount);
        }
        if (m_words.Alive() && shown > 0 && m_articleInfo[shown - 1].Get<Widget>() is { } last)
            m_words.Left = last.Left + last.Width + Gap;
        for (; shown < m_articleInfo.Length; shown++)
            m_articleInfo[shown].Node.SetActive(false);
        if (m_messageLabel.Alive())
            m_messageLabel.Text = string.Join(", ", names);
        m_closing.Start(m_timeLabel, mail.ExpireDate);
    }

    protected override void OnLateUpdate() => m_closing.Update();
}

/// <summary>The time that something still has, told once a second until it is over.</summary>
internal sealed class Countdown
{
    private Label? m_label;
    private DateTime m_end;
    private float m_wait;
    private bool m_runs;

    /// <summary>A time that is missing or cannot be read is none.</summary>
    public void Start(Label? label, string? end)
    {
        m_label = label;
        m_runs = UCTime.TryParse(end, out m_end);
        if (m_runs)
            Show();
        else if (label.Alive())
            label.Text = "-";
    }

    public void Update()
    {
        if (!m_runs || (m_wait -= GameTime.Delta) > 0)
            return;
        m_wait = 1;
        Show();
    }

    private void Show()
    {
        if (!m_label.Alive())
            return;
        var left = m_end - UCTime.Now;
        m_runs = left > TimeSpan.Zero;
        m_label.Text = m_runs ? TextTable.MakeTimeText(left) : TextTable.Localization("DATETIME_EXPIRED");
    }
}
