using HttpRecvData;
using OVMod.Network;
using OVMod.Participant;
using OVMod.UI;

namespace OVMod.Scene;

// What can be done for a fallen unit: an item, gems or a short film bring it back.
public partial class Adventure
{
    private int m_revivalCountUse, m_revivalCountFree;

    protected override void OnLocalPlayerCharacterDie()
    {
        if (StageInfo is not { IsPvE: true } || Participant is not TagmatchParticipant)
            base.OnLocalPlayerCharacterDie();
        else if (m_revivalCountUse < Configure.Instance.GetInteger("CHARACTER_REVIVAL_COUNT_USE", 0))
        {
            if (DialogManager.Open<CharacterDieDialog>("PLAY_CHARACTER_DIE_DIALOG") is not { } dialog)
            {
                base.OnLocalPlayerCharacterDie();
                return;
            }
            m_defaultHUD.OrNull()?.LockControl(true, true);
            dialog.Initalize(RevivalCharacter_Item, RevivalCharacter_Cash, RevivalCharacter_Free);
        }
        else if (m_revivalCountFree < Configure.Instance.GetInteger("CHARACTER_REVIVAL_COUNT_FREE", 0))
            RevivalCharacter_Free();
        else
            base.OnLocalPlayerCharacterDie();
    }

    /// <summary>Nobody waits for a unit that does not come back.</summary>
    private void GiveUp() => base.OnLocalPlayerCharacterDie();

    public void RevivalCharacter_Item()
    {
        var item = PlayerManager.LocalPlayer?.Inventory.FindWithRef(Configure.Instance.GetString("CHARACTER_REVIVAL_ITEM", ""));
        if (item is null || HttpNetworkManager.Instance?.ReqItemUse([new USEITEM_INFO { Idx = item.Id, ItemRefId = item.RefId, Amount = 1 }], OnPaid) != true)
            GiveUp();
    }

    public void RevivalCharacter_Cash()
    {
        var cost = (uint)Configure.Instance.GetInteger("CHARACTER_REVIVAL_CASH", 0);
        if (!(PlayerManager.LocalPlayer?.CashPoints >= cost) || HttpNetworkManager.Instance?.ReqPointUse(EPOINT_TYPE.CASH_POINTS, cost, OnPaid) != true)
            GiveUp();
    }

    private void OnPaid(IRecv answer)
    {
        if (!answer.isSuccess)
        {
            GiveUp();
            return;
        }
        m_revivalCountUse++;
        RevivalCharacter();
    }

    public void RevivalCharacter_Free()
    {
        var film = PlayerManager.LocalPlayer?.GetAdInfo(EWATCHAD_TYPE.WATCHAD_TYPE_RESPAWN);
        var watched = film?.m_viewCount ?? 0;
        var most = film?.m_viewMaxCount ?? (uint)Configure.Instance.GetInteger("WATCHAD_RESPAWN_MAX_COUNT", 0);
        if (watched >= most || !GoogleMobileAdsManager.IsValidInstance || !GoogleMobileAdsManager.Instance!.IsLoaded())
        {
            GiveUp();
            return;
        }
        DialogManager.OptionalMessageEx(TextTable.Localization("CHARACTER_DIE_TITLE"), TextTable.Format("CHARACTER_DIE_FREE", watched, most),
            null, null, ShowFilm, null, null, GiveUp);
    }

    private void ShowFilm()
    {
        var isPaid = false;
        if (!GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(() =>
            {
                isPaid = true;
                if (HttpNetworkManager.Instance?.ReqRecvWatchadReward(EWATCHAD_TYPE.WATCHAD_TYPE_RESPAWN, 0, 1, OnWatched) != true)
                    GiveUp();
            }, () =>
            {
                if (!isPaid)
                    GiveUp();
            }))
            GiveUp();
    }

    private void OnWatched(IRecv answer)
    {
        if (answer.isSuccess)
            m_revivalCountFree++;
        OnPaid(answer);
    }

    public void RevivalCharacter()
    {
        if (Participant is not UnitParticipant side)
            return;
        side.Revival();
        m_defaultHUD.OrNull()?.LockControl(false, true);
        SetState("progress");
    }
}
