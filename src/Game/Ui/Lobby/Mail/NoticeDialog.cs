/*
 * Presents a notice through a nested NotiInfo and lets the player claim its article. SetInfo fills
 * the dialog; OnClaim checks for free space and asks NotiSystem, and OnClaimed handles the reply.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows one notice in full.</summary>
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
        m_claimButton.Allow(Noti is { isRewarded: false });
    }

    public void OnClaim()
    {
        if (Noti is { isRewarded: false } notice && CheckFreeSpace(notice))
            NotiSystem.Instance?.Claim(notice, OnClaimed);
    }

    public static bool CheckFreeSpace(CNotice notice) => FreeSpace.Check([(notice.articleType, notice.articleValue)], alwaysTestsUnits: true);

    protected override void OnCreate()
    {
        base.OnCreate();
        // Looks the component up only if the field is still null.
        m_notiInfo ??= Get<NotiInfo>();
    }

    private void OnClaimed(SAsset? reward)
    {
        // No reward means that nothing was taken: the player is told so, and neither the button
        // nor the list is refreshed.
        if (reward is not { } received)
        {
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
            return;
        }
        m_claimButton.Allow(Noti is { isRewarded: false });
        Bus.Send(Message.SERVICE_NOTI_UPDATED);
        RewardDialog.Open(TextTable.Localization("NOTICE_CLAIM_REWARD"), received);
    }
}
