/*
 * Lists the notices that NotiSystem holds; a press on a row opens NoticeDialog with that row's
 * notice. UpdateList runs again on SERVICE_NOTI_UPDATED.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The operators' notices.</summary>
public class NotiListPanel : Panel
{
    private ScrollView? m_scrollView;
    private OVUIWrapContent? m_wrapContent;
    private Node? m_emptyGuide;
    private List<CNotice> m_notiList = [];

    public void UpdateList()
    {
        m_notiList = NotiSystem.Instance?.GetList() ?? [];
        m_wrapContent.OrNull()?.Show(m_notiList.Count, OnInitializeItem);
        m_scrollView.OrNull()?.ResetPosition();
        m_emptyGuide.Reveal(m_notiList.Count == 0);
    }

    /// <summary>
    /// The index points into m_notiList, so UpdateList must replace that list before it calls Show
    /// with the new count.
    /// </summary>
    public void OnInitializeItem(Node row, int index) => row.Get<NotiInfo>()?.SetNoti(m_notiList[index]);

    public void OnOpen(object? pressed)
    {
        if ((pressed as Node)?.GetAbove<NotiInfo>() is { Noti: { } notice })
            DialogManager.Open<NoticeDialog>("NOTICE_DIALOG")?.SetInfo(notice);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.SERVICE_NOTI_UPDATED, UpdateList);
    }
}
