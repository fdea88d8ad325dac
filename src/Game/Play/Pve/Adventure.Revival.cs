/*
 * Handles the death of the player's unit. OnLocalPlayerCharacterDie stops game time, compares the
 * revival counts with their limits and opens the dialog or the video box. An accepted offer goes
 * through Pay, which asks the server: success leads to RevivalCharacter, a refusal to OfferAgain,
 * which returns to the death handler. GiveUp hands the death to the base class. The time scale is
 * global, so code that ends an offer has to release it through HoldBattle(false).
 */
using OVMod.Participant;
using OVMod.UI;

namespace OVMod.Scene;

// Offers to revive a dead unit for an item, for crystals or for watching a video. Each answer revives the unit, repeats the
// offer, or loses the stage.
public partial class Adventure
{
    /// <summary>
    /// Revivals in this battle. The first counter includes those by video, the second holds only
    /// those, so a video also uses up one of the dialog's offers.
    /// </summary>
    private int m_revivalCountUse, m_revivalCountFree;

    /// <summary>The open offer: the dialog for item and crystals, or the message box for the video.</summary>
    private Dialog? m_revivalOffer;
    private bool m_isHeld;

    /// <summary>
    /// Ignored while the battle is held; works again once HoldBattle(false) has run.
    /// </summary>
    public override void OnSelectedSystemButton()
    {
        if (!m_isHeld)
            base.OnSelectedSystemButton();
    }

    protected override void InitMessengerListener()
    {
        base.InitMessengerListener();
        Bus.Listen(Message.LEVEL_END, CloseRevivalOffer);
    }

    protected override void ReleaseMessengerListener()
    {
        Bus.Unlisten(Message.LEVEL_END, CloseRevivalOffer);
        base.ReleaseMessengerListener();
    }

    protected override void OnLocalPlayerCharacterDie()
    {
        if (HasEnded || IsCleared)
            return;
        HoldBattle(true);
        // With limits of 2 for use and 1 for free, two item revivals leave the counts at 2 and 0,
        // so the third death brings the video box. A video then makes them 3 and 1, and the fourth
        // death loses the stage.
        if (StageInfo is not { IsPvE: true } || Participant is not TagmatchParticipant)
            GiveUp();
        else if (m_revivalCountUse < Configure.Instance.GetInteger("CHARACTER_REVIVAL_COUNT_USE", 0))
            OpenDieDialog();
        else if (m_revivalCountFree < Configure.Instance.GetInteger("CHARACTER_REVIVAL_COUNT_FREE", 0))
            RevivalCharacter_Free();
        else
            GiveUp();
    }

    public void RevivalCharacter_Item()
    {
        if (PlayerManager.LocalPlayer?.Inventory.FindWithRef(Configure.Instance.GetString("CHARACTER_REVIVAL_ITEM", "")) is { } item)
            Pay((http, answer) => http.ReqItemUse([new USEITEM_INFO { Idx = item.Id, ItemRefId = item.RefId, Amount = 1 }], answer));
        else
            Run(OfferAgain());
    }

    public void RevivalCharacter_Cash()
    {
        var cost = Prices.Revival;
        // Without a player the comparison is false; a balance equal to the price is enough.
        if (PlayerManager.LocalPlayer?.CashPoints >= cost)
            Pay((http, answer) => http.ReqPointUse(EPOINT_TYPE.CASH_POINTS, cost, answer));
        else
            Run(OfferAgain());
    }

    /// <summary>Today's revivals by video: how many the player has used, and how many there are.</summary>
    private static (uint Watched, uint Most) Videos
    {
        get
        {
            var video = PlayerManager.LocalPlayer?.GetAdInfo(EWATCHAD_TYPE.WATCHAD_TYPE_RESPAWN);
            // A player without a record for this kind of video counts as 0 watched, with the limit
            // taken from the configuration.
            return (video?.m_viewCount ?? 0, video?.m_viewMaxCount ?? (uint)Configure.Instance.GetInteger("WATCHAD_RESPAWN_MAX_COUNT", 0));
        }
    }

    private static bool HasVideo => Videos is var (watched, most) && watched < most
        && GoogleMobileAdsManager.IsValidInstance && GoogleMobileAdsManager.Instance!.IsLoaded();

    public void RevivalCharacter_Free()
    {
        var (watched, most) = Videos;
        // The box is opened last in this condition, so it does not appear when there is no video
        // to show.
        if (HasEnded || !HasVideo || DialogManager.Open<OptionalMessageBoxEx>("OPTIONAL_MESSAGE_BOX_EX") is not { } box)
        {
            GiveUp();
            return;
        }
        m_revivalOffer = box;

        // The back key closes the box without calling a handler, so the choice is evaluated when the box closes.
        var isChosen = false;
        box.SetMessage(TextTable.Localization("CHARACTER_DIE_TITLE"), TextTable.Format("CHARACTER_DIE_FREE", watched, most), null, null, () => isChosen = true, null, null, null);
        box.NameClosing("BATTLE_ACCEPT_DEFEAT");
        box.AddCloseCallback(() =>
        {
            if (isChosen && !HasEnded)
                ShowVideo();
            else
                GiveUp();
        });
    }

    public void RevivalCharacter()
    {
        if (HasEnded || Participant is not UnitParticipant side)
            return;
        HoldBattle(false);
        side.Revival();
        m_defaultHUD.OrNull()?.LockControl(false, true);
    }

    private void OpenDieDialog()
    {
        // If the dialog cannot open, nobody could answer and time would stay stopped, so the death
        // counts at once.
        if (DialogManager.Open<CharacterDieDialog>("PLAY_CHARACTER_DIE_DIALOG") is not { } dialog)
        {
            GiveUp();
            return;
        }
        m_revivalOffer = dialog;
        m_defaultHUD.OrNull()?.LockControl(true, true);
        dialog.Initalize(RevivalCharacter_Item, RevivalCharacter_Cash, RevivalCharacter_Free);
        dialog.ShowFree(HasVideo);
    }

    /// <summary>
    /// The level can end while an offer is open. The scale must not stay at 0 then, whether or not
    /// a dialog is left to close.
    /// </summary>
    private void CloseRevivalOffer()
    {
        HoldBattle(false);
        m_revivalOffer.OrNull()?.Close();
    }

    private void GiveUp()
    {
        // A box or video may report back after the scene is gone.
        if (!this.Alive())
            return;
        HoldBattle(false);
        base.OnLocalPlayerCharacterDie();
    }

    private void ShowVideo()
    {
        var isRewarded = false;
        // A video that does not start is treated as one closed without a reward, which loses the
        // stage.
        if (!GoogleMobileAdsManager.Instance!.ShowRewardBasedVideo(OnRewarded, OnClosed))
            OnClosed();

        void OnRewarded()
        {
            isRewarded = true;
            Pay(static (http, answer) => http.ReqRecvWatchadReward(EWATCHAD_TYPE.WATCHAD_TYPE_RESPAWN, 0, 1, answer), isFree: true);
        }

        void OnClosed()
        {
            // After a reward, the server's answer to Pay decides, so closing the video must not
            // give up as well.
            if (!isRewarded)
                GiveUp();
        }
    }

    private void Pay(ServerRequest request, bool isFree = false)
    {
        if (HasEnded)
            return;
        ServerCall.Send(request, () =>
        {
            // Counted only once the server has accepted, so a failed request costs no revival.
            m_revivalCountUse++;
            m_revivalCountFree += isFree ? 1 : 0;
            RevivalCharacter();
        }, () =>
        {
            if (this.Alive())
                Run(OfferAgain());
        });
    }

    /// <summary>The battle stands still from the unit's fall until it is revived or lost.</summary>
    private void HoldBattle(bool isHeld)
    {
        // Writes the scale only on a change, so a second release cannot overwrite a value set
        // elsewhere in between. A release sets 1, not the scale from before the hold.
        if (m_isHeld != isHeld)
            (m_isHeld, GameTime.Scale) = (isHeld, isHeld ? 0 : 1);
    }

    private IEnumerator<Wait> OfferAgain()
    {
        // Waits until the old offer is gone, then repeats the whole check, so limits, stock and
        // video are read afresh.
        while (m_revivalOffer.Alive())
            yield return Wait.Frame;
        OnLocalPlayerCharacterDie();
    }
}
