using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One notice in full.</summary>
public class NoticeDialog : Dialog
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
        if (m_claimButton.Alive())
            m_claimButton.Enabled = Noti is { isRewarded: false };
    }

    /// <summary>No server pays for notices yet.</summary>
    public void OnClaim()
    {
        if (Noti is { isRewarded: false } notice)
            CheckFreeSpace(notice);
    }

    public static bool CheckFreeSpace(CNotice notice) => FreeSpace.Check([(notice.articleType, notice.articleValue)]);

    protected override void OnCreate()
    {
        base.OnCreate();
        m_notiInfo ??= Get<NotiInfo>();
    }
}
