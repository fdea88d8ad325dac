using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The inbox: mails with things to take and, if there are any, the operators' notices.</summary>
public class MailDialog : Dialog
{
    public enum NewsType { Mail = 0, Notice = 1 }

    /// <summary>The top of the list, with and without tabs above it, in units from the top of the dialog's plate.</summary>
    private const float BelowTabs = 112, BelowTitle = 68;

    /// <summary>The tabs for mails and notices. Hidden while there are no notices.</summary>
    private Node? m_tabs;
    private MailListPanel? m_mailListPanel;
    private NotiListPanel? m_notiListPanel;
    private Toggle? m_toggleGift, m_toggleNoti;
    private Node? m_giftMark, m_notiMark;
    private NewsType m_newsType;

    public void UpdateStatusIndicator()
    {
        m_mailListPanel.OrNull()?.UpdateMailCount();
        m_giftMark.Reveal(MailSystem.IsValidInstance && !MailSystem.Instance!.IsEmpty);
        var hasNotices = NotiSystem.IsValidInstance && !NotiSystem.Instance!.IsEmpty;
        m_notiMark.Reveal(hasNotices);
        var hasTabs = hasNotices || m_newsType == NewsType.Notice;
        m_tabs.Reveal(hasTabs);
        m_mailListPanel.OrNull()?.Get<Widget>()?.Top = hasTabs ? BelowTabs : BelowTitle;
    }

    /// <summary>Loads and shows the list of the chosen tab.</summary>
    public void UpdateList()
    {
        Logger.Info("UpdateList");
        m_mailListPanel.Reveal(m_newsType == NewsType.Mail);
        m_notiListPanel.Reveal(m_newsType == NewsType.Notice);
        if (m_newsType == NewsType.Mail)
            MailSystem.Instance?.UpdateMailList(() => m_mailListPanel.OrNull()?.UpdateList(), () => m_mailListPanel.OrNull()?.ShowFailure());
        else
            NotiSystem.Instance?.UpdateList(() => m_notiListPanel.OrNull()?.UpdateList());
    }

    public void OnToggleGift() => Choose(NewsType.Mail);

    public void OnToggleNoti() => Choose(NewsType.Notice);

    protected override void OnCreate()
    {
        base.OnCreate();
        var isNotice = MailSystem.Instance is not { Count: > 0 } && NotiSystem.Instance is { Count: > 0 };
        m_newsType = isNotice ? NewsType.Notice : NewsType.Mail;
        m_toggleGift.OrNull()?.Set(!isNotice, quietly: true);
        m_toggleNoti.OrNull()?.Set(isNotice, quietly: true);
        Bus.Listen(Message.MAIL_UPDATED_LIST, UpdateStatusIndicator);
        Bus.Listen(Message.SERVICE_NOTI_UPDATED, UpdateStatusIndicator);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateStatusIndicator();
        UpdateList();
    }

    private void Choose(NewsType type)
    {
        if (Toggle.Current is not { Value: true } || m_newsType == type)
            return;
        m_newsType = type;
        UpdateList();
    }
}
