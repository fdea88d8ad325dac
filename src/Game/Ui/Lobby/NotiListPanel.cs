/*
 * Lists the notices that NotiSystem holds and opens one in full when its row is pressed. NotiInfo
 * draws a notice both in the rows and inside NoticeDialog, so a change to it shows in both places.
 * The list is read again whenever SERVICE_NOTI_UPDATED arrives, between the panel's creation and
 * its destruction.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The operators' notices.</summary>
public partial class NotiListPanel : Panel
{
    private ScrollView? m_scrollView;
    private WrapList? m_wrapContent;
    private Node? m_emptyGuide;
    private List<CNotice> m_notiList = [];

    public void UpdateList()
    {
        // Without the system the list is empty rather than null, and the guide for an empty list
        // appears.
        m_notiList = NotiSystem.Instance?.GetList() ?? [];
        // The row filler reads the field by number, so the list and the count passed here must
        // belong together.
        m_wrapContent.OrNull()?.Show(m_notiList.Count, (row, number) => row.Get<NotiInfo>()?.SetNoti(m_notiList[number]));
        m_scrollView.OrNull()?.ResetPosition();
        m_emptyGuide.OrNull()?.SetActive(m_notiList.Count == 0);
    }

    public void OnOpen(object? pressed)
    {
        // The pressed object lies inside a row, so the row is searched for upwards. Anything that
        // is not a node, or has no notice above it, is ignored.
        if ((pressed as Node)?.GetAbove<NotiInfo>() is { Noti: { } notice })
            DialogManager.Open<NoticeDialog>("NOTICE_DIALOG")?.SetInfo(notice);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.SERVICE_NOTI_UPDATED, UpdateList);
    }

    protected override void OnDestroy()
    {
        // Must name the same message and method as the call in OnCreate, so that no update reaches
        // a destroyed panel.
        Bus.Unlisten(Message.SERVICE_NOTI_UPDATED, UpdateList);
        base.OnDestroy();
    }
}

/// <summary>A notice: in the list, and in full in its own dialog.</summary>
public partial class NotiInfo : Component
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
        // A null notice changes nothing on screen: the earlier texts stay.
        if (Noti is not { } notice)
            return;
        Show(m_titleLabel, notice.title);
        Show(m_contentLabel, notice.description);
        // An article type that the table does not know gives null, which hides the article and
        // empties the reward text.
        var article = ArticleTable.Instance.Find(notice.articleType);
        m_articleInfo.OrNull()?.Node.SetActive(article is not null);
        m_articleInfo.OrNull()?.SetArticle(article, notice.articleValue);
        Show(m_rewardLabel, article is null ? "" : Article.BuildString(article, notice.articleValue));
        // Only starts the countdown; OnLateUpdate keeps it running.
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
        // Needs a non-empty link, the same condition under which the link indicator shows.
        if (Noti is { urlLink: { Length: > 0 } url })
            DialogManager.OpenWeb("", url);
    }

    protected override void OnLateUpdate() => m_closing.Update();
}

/// <summary>One notice in full.</summary>
public partial class NoticeDialog : Dialog
{
    private NotiInfo? m_notiInfo;
    private Button? m_claimButton;

    public CNotice? Noti { get; private set; }

    public void SetInfo(CNotice notice)
    {
        Noti = notice;
        UpdateDate();
    }

    public void UpdateDate()
    {
        m_notiInfo.OrNull()?.SetNoti(Noti);
        // Without a notice the pattern fails too, so the button is enabled only for a notice whose
        // reward is still open.
        if (m_claimButton.Alive())
            m_claimButton.Enabled = Noti is { isRewarded: false };
    }

    /// <summary>No server pays for notices yet.</summary>
    public void OnClaim()
    {
        if (Noti is { isRewarded: false } notice)
            CheckFreeSpace(notice);
    }

    /// <summary>
    /// A notice carries a single article, so the check gets a list of one pair of type and amount.
    /// </summary>
    public static bool CheckFreeSpace(CNotice notice) => FreeSpace.Check([(notice.articleType, notice.articleValue)]);

    protected override void OnCreate()
    {
        base.OnCreate();
        // Keeps a part that is already set and otherwise takes the one on the dialog's own node.
        m_notiInfo ??= Get<NotiInfo>();
    }
}
