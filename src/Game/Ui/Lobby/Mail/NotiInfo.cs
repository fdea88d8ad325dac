/*
 * Shows a notice's texts, article, picture and remaining time, both in a row of NotiListPanel and
 * inside NoticeDialog. SetNoti stores the notice and UpdateData copies it to the controls, while
 * OnLateUpdate keeps the countdown going. The two click handlers open web pages: one takes the
 * address under the pointer, the other the notice's own link.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows one notice, either as a row of the list or in full in its own dialog.</summary>
public class NotiInfo : Component
{
    private Label? m_titleLabel, m_contentLabel, m_timeLabel, m_rewardLabel;
    private Node? m_rewardedMark, m_linkIndicator;
    private ArticleInfo? m_articleInfo;
    private RemoteImage? m_remoteImage;
    private readonly Countdown m_closing = new();

    public CNotice? Noti { get; private set; }

    public void SetNoti(CNotice? notice)
    {
        Noti = notice;
        UpdateData();
    }

    /// <summary>
    /// Without a notice it returns early, so the controls keep what they last showed.
    /// </summary>
    public void UpdateData()
    {
        if (Noti is not { } notice)
            return;
        m_titleLabel.Print(notice.title);
        m_contentLabel.Print(notice.description);
        var article = ArticleTable.Instance.Find(notice.articleType);
        // An article id that the table lacks hides the article view and empties the reward text.
        m_articleInfo.Reveal(article is not null);
        m_articleInfo.OrNull()?.SetArticle(article, notice.articleValue);
        m_rewardLabel.Print(article is null ? "" : Article.BuildString(article, notice.articleValue));
        m_closing.Start(m_timeLabel, notice.expireDate);
        m_remoteImage.OrNull()?.ResetProfile();
        m_remoteImage.OrNull()?.SetProfile("SS", notice.imageUrl);
        m_linkIndicator.Reveal(notice.urlLink.Length > 0);
        m_rewardedMark.Reveal(notice.isRewarded);
    }

    /// <summary>Opens the link under the pointer, if the text has one there.</summary>
    public void OnMessageClick()
    {
        if (m_contentLabel.OrNull()?.LinkAt(Pointer.Position) is { Length: > 0 } url)
            DialogManager.OpenWeb("", url);
    }

    public void OnOpenUrl()
    {
        if (Noti is { urlLink: { Length: > 0 } url })
            DialogManager.OpenWeb("", url);
    }

    protected override void OnLateUpdate() => m_closing.Update();
}
