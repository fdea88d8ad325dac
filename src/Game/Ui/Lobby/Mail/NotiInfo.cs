using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A notice: in the list, and in full in its own dialog.</summary>
public class NotiInfo : Component
{
    private Label? m_titleLabel, m_contentLabel, m_timeLabel, m_rewardLabel;
    private Node? m_rewardedMark, m_linkIndicator;
    private ArticleInfo? m_articleInfo;
    private readonly Countdown m_closing = new();

    public CNotice? Noti { get; private set; }

    public void SetNoti(CNotice? notice)
    {
        Noti = notice;
        UpdateData();
    }

    public void UpdateData()
    {
        if (Noti is not { } notice)
            return;
        Show(m_titleLabel, notice.title);
        Show(m_contentLabel, notice.description);
        var article = ArticleTable.Instance.Find(notice.articleType);
        m_articleInfo.OrNull()?.Node.SetActive(article is not null);
        m_articleInfo.OrNull()?.SetArticle(article, notice.articleValue);
        Show(m_rewardLabel, article is null ? "" : Article.BuildString(article, notice.articleValue));
        m_closing.Start(m_timeLabel, notice.expireDate);
        m_linkIndicator.OrNull()?.SetActive(notice.urlLink.Length > 0);
        m_rewardedMark.OrNull()?.SetActive(notice.isRewarded);

        static void Show(Label? label, string text)
        {
            if (label.Alive())
                label.Text = text;
        }
    }

    public void OnOpenUrl()
    {
        if (Noti is { urlLink: { Length: > 0 } url })
            DialogManager.OpenWeb("", url);
    }

    protected override void OnLateUpdate() => m_closing.Update();
}
