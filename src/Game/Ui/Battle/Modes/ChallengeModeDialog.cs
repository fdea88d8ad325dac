/*
 * Leads from one screen to the arena rankings, the daily modes, the token shops and the search for
 * live opponents. Button handlers test the player's unlock flags and open either the target or an
 * explanation. Live battles take a longer path: a channel room, a download if one is due, then a
 * matching request whose outcome comes back through events of RtBManager. UpdateModeInfo fills in
 * tickets, locks and remaining battles, on start and again when ModeSystem answers the request
 * made in OnEnable.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Network;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The overview of the modes besides the campaign. One template shows the arenas, another one the daily modes.</summary>
public class ChallengeModeDialog : Dialog
{
    /// <summary>The label for the remaining battles of a daily mode.</summary>
    public sealed class ModeInfo
    {
        public EDAILY_MODES m_modeType;
        public DailyModeInfo? m_modeInfo;
    }

    private const string TeamPlay = "PVP_TEAMPLAY", TagMatch = "PVP_TAGMATCH";

    private ModeInfo[] m_modeInfoArray = [];
    private Label? m_pvpPoints, m_surPoints;
    private Charger? m_pvpCharger, m_surCharger, m_tagmatchCharger;

    /// <summary>Cover the modes that the player has not unlocked yet.</summary>
    private Node? m_pvpGuide, m_surGuide, m_tagmatchGuide, m_bossGuide, m_rtbGuide;

    /// <summary>Shown while the server looks for opponents in live battles.</summary>
    private Node? m_matching;
    /// <summary>
    /// Remembers the wish, because SetHomeBack skips a missing navigation panel; OnStart then
    /// repeats the call.
    /// </summary>
    private bool m_bHomeBack;

    private static LocalPlayer? Player => PlayerManager.LocalPlayer;

    /// <summary>Lets the back button lead to the lobby.</summary>
    public void SetHomeBack()
    {
        m_bHomeBack = true;
        (m_navigationPanel.OrNull() as TopNavigationPanel)?.SetBackHome();
    }

    public void UpdatePoint()
    {
        m_pvpPoints.PrintNumber(Player?.PvPPoints ?? 0);
        m_surPoints.PrintNumber(Player?.SurPoints ?? 0);
    }

    // ---------- buttons ----------

    /// <summary>Called by the button of a mode. The argument is the mode's category, or an object of that name.</summary>
    public void OnEnter(object? mode)
    {
        // The category selects the first stage and also names the dialog: "PVP_TEAMPLAY" opens
        // "PVP_TEAMPLAY_RANKING". If the table has no stage for it, the button does nothing.
        var category = NameOf(mode);
        // Comparing with true makes a missing player count as locked.
        if (category == TeamPlay && Player?.IsAvailablePvPTeam != true)
            GuideDialog.Explain("TEAMMATCH_EXPLAIN");
        else if (category == TagMatch && Player?.IsAvailablePvPTagmatch != true)
            GuideDialog.Explain("TEAMTAGMATCH_EXPLAIN");
        else if (StageTable.Instance.GetFirstStage(category, "") is { } stage)
            DialogManager.Open<RankDialog>(category + "_RANKING")?.SetStage(stage);
    }

    public void OnEnterSurvival() => Enter(EDAILY_MODES.SURVIVAL, Player?.IsAvailableSurvival, "SURVIVAL_MODE_EXPLAIN");

    public void OnEnterBoss() => Enter(EDAILY_MODES.BOSS, Player?.IsAvailableBoss, "BOSS_MODE_EXPLAIN");

    public void OnEnterRobMode() => DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");

    public void OnEnterBreakThrough() => DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");

    public void OnOpenPvPStore() => TokenShopDialog.Open(EPOINT_TYPE.PVP_POINTS);

    public void OnOpenSurvivalStore() => TokenShopDialog.Open(EPOINT_TYPE.SUR_POINTS);

    public override void OnBack()
    {
        // Cleared before the base class handles the way back, so the remembered mode is already
        // gone when that runs.
        Configure.LastPlayMode = null;
        base.OnBack();
    }

    /// <summary>
    /// Builds the dialog's name from the enum member, so SURVIVAL opens "DECK_SURVIVAL_DIALOG";
    /// renaming a member would break the lookup. A null flag, meaning no player, leads to the
    /// explanation.
    /// </summary>
    private static void Enter(EDAILY_MODES mode, bool? isOpen, string explanation)
    {
        if (isOpen == true)
            DialogManager.Open($"DECK_{mode}_DIALOG");
        else
            GuideDialog.Explain(explanation);
    }

    /// <summary>
    /// Accepts a node or a string; anything else, null included, becomes the empty string, which
    /// matches no arena name.
    /// </summary>
    private static string NameOf(object? argument) => (argument as Node)?.Name ?? argument as string ?? "";

    // ---------- live battles ----------

    /// <summary>Called by the buttons of live battles. "RTB_TEAMPLAY" is three against three, "RTB_FOA" one against one.</summary>
    public void OnRtBEnter(object? mode)
    {
        if (Player?.IsUnlockRtBSystem != true)
        {
            GuideDialog.Explain("REAL_PVP_EXPLAIN");
            return;
        }
        // Any name other than "RTB_TEAMPLAY" selects the tag match, even an empty one.
        var type = NameOf(mode) == "RTB_TEAMPLAY" ? EMATCHING_TYPE.MATCHING_PVP_TEAMPLAY : EMATCHING_TYPE.MATCHING_PVP_TAGMATCH;
        // The steps are chained by callbacks: the room first, then Load, then Match, directly or
        // after the download.
        ChannelManager.Instance.EnsureRoom(_ => Load());

        void Load()
        {
            // The episode of the first live stage serves as the name of the asset group. Without a
            // stage it is empty, and the download check is skipped.
            var group = StageTable.Instance.GetFirstStage(RtBManager.StageCategory, "")?.Episode ?? "";
            if (group.Length > 0 && AssetDownloader.IsValidInstance && AssetDownloader.Instance!.IsAvailableUpdate(group)
                && DialogManager.OpenUpdateDialog() is { } update)
                update.Download(group, Match);
            else
                Match();
        }

        void Match()
        {
            // Room and download take time, in which the player may have left; a search must not
            // start for a dialog that is closed, closing or hidden.
            if (this.Alive() && !IsClosing && Node.IsActive)
                RtBManager.Instance.ReqTryMatching(type);
        }
    }

    public void OnRtBMatchingCancel() => RtBManager.Instance.ReqCancelMatching();

    /// <summary>Cancels a running search for opponents before it closes the dialog.</summary>
    public override bool TryBackKey()
    {
        // During a search the key is used up by the cancellation, so closing takes another press
        // once IsMatching is false.
        if (!RtBManager.Instance.IsMatching)
            return base.TryBackKey();
        OnRtBMatchingCancel();
        return true;
    }

    private void OnTryMatchingWait() => m_matching.Reveal(true);

    private void OnCancelMatching() => m_matching.Reveal(false);

    private void OnTryMatching(bool isFound)
    {
        // The search is over whether or not an opponent was found, so the waiting display goes in
        // both cases.
        OnCancelMatching();
        if (isFound)
            DialogManager.Open("RTB_INFO_DIALOG");
        else
            DialogManager.Notice("CHANNELSERVER_CONNECT_ERR");
    }

    // ---------- opening and closing ----------

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ASSETS, UpdatePoint);
        // RtBManager holds these handlers independently of the dialog, so every subscription here
        // needs its counterpart in OnDestroy.
        RtBManager.Instance.OnTryMatching += OnTryMatching;
        RtBManager.Instance.OnTryMatchingWait += OnTryMatchingWait;
        RtBManager.Instance.OnCancelMatching += OnCancelMatching;
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_bHomeBack)
            SetHomeBack();
        OnCancelMatching();
        UpdateModeInfo();
    }

    /// <summary>Updates the dialog, because a new day may have begun while it was hidden.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        // Both answers end in UpdateModeInfo; after a refusal the message comes first, and the
        // labels are still redrawn from what is known.
        Manager.GetSystem<ModeSystem>()?.Initialize(UpdateModeInfo, () =>
        {
            DialogManager.Refusal("LIST_REFUSED");
            UpdateModeInfo();
        });
    }

    protected override void OnDestroy()
    {
        RtBManager.Instance.OnTryMatching -= OnTryMatching;
        RtBManager.Instance.OnTryMatchingWait -= OnTryMatchingWait;
        RtBManager.Instance.OnCancelMatching -= OnCancelMatching;
        // Ends a search that nobody is waiting for any more. The handlers are detached first, so
        // the cancellation does not call back into a dialog that is being destroyed.
        if (RtBManager.Instance.IsMatching)
            RtBManager.Instance.ReqCancelMatching();
        base.OnDestroy();
    }

    private void UpdateModeInfo()
    {
        // ModeSystem may answer after the dialog is gone. Without a player, everything stays as it
        // was.
        if (!this.Alive() || Player is not { } player)
            return;
        m_pvpCharger.OrNull()?.SetCharget(player.PvPTicketCharger);
        m_surCharger.OrNull()?.SetCharget(player.SurTicketCharger);
        m_tagmatchCharger.OrNull()?.SetCharget(player.TagTicketCharger);
        m_pvpGuide.Reveal(!player.IsAvailablePvPTeam);
        m_surGuide.Reveal(!player.IsAvailableSurvival);
        m_tagmatchGuide.Reveal(!player.IsAvailablePvPTagmatch);
        m_bossGuide.Reveal(!player.IsAvailableBoss);
        m_rtbGuide.Reveal(!player.IsUnlockRtBSystem);
        foreach (var mode in m_modeInfoArray)
            mode.m_modeInfo.OrNull()?.SetMode(mode.m_modeType);
        UpdatePoint();
    }
}
