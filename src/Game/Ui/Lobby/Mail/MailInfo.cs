using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A mail in the list: its subject, its articles, and the time until it expires.</summary>
public class MailInfo : Component
{
    private const float Gap = 16;

    private Label? m_subjectLabel, m_messageLabel, m_timeLabel;
    private ArticleInfo[] m_articleInfo = [];

    /// <summary>Holds the time label. Hidden for a mail that does not expire.</summary>
    private Node? m_expiry;

    /// <summary>Holds the texts. Its left edge moves to the right of the last article shown.</summary>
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
        m_subjectLabel.Print(mail.GetSubject());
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
        m_messageLabel.Print(string.Join(", ", names));
        m_closing.Start(m_timeLabel, mail.ExpireDate);
        m_expiry.Reveal(!string.IsNullOrEmpty(mail.ExpireDate));
    }

    protected override void OnLateUpdate() => m_closing.Update();
}
