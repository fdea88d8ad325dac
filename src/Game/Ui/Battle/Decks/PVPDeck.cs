using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The deck of an arena. The server finds an opponent; the player can pay gold for another one. A battle costs a ticket.</summary>
public abstract class PVPDeck : DeckDialog
{
    private const float SearchSeconds = 0.5f;

    private PlayerInfo? m_localPlayerInfo, m_opponentInfo;
    private PvPRankerInfo? m_localRankInfo, m_opponentRankInfo;
    private TeamInfoPanel? m_opponentTeamInfoPanel;

    /// <summary>Shown while there is an opponent.</summary>
    private Panel[] m_opponentPanels = [];
    private Button? m_searchButton;
    private Charger? m_chargingInfo;
    private Cost? m_newSearchCost;
    private PvPRemotePlayer? m_pvpOpponent;
    private Dialog? m_searchDialog;

    protected abstract ETICKET_TYPE TicketType { get; }

    /// <summary>The number of paid searches since the last battle, which raises the price of the next one.</summary>
    protected abstract uint MatchingCount { get; }

    protected abstract string StartEvent { get; }

    protected override bool ReadyToFight
    {
        set
        {
            base.ReadyToFight = value;
            if (value)
            {
                m_opponentInfo.OrNull()?.SetPlayer(m_pvpOpponent);
                m_opponentRankInfo.OrNull()?.SetInfo(m_pvpOpponent?.PvPInfo);
                m_opponentTeamInfoPanel.OrNull()?.SetPlayer(m_pvpOpponent, m_pvpOpponent?.ActiveTeam, 0);
            }
            else
                m_pvpOpponent = null;
            foreach (var panel in m_opponentPanels)
                if (value)
                    panel.Open();
                else if (panel.IsActive)
                    panel.Close();
        }
    }

    protected abstract EPVP_TYPE GetPvPType();

    protected abstract PvPRemotePlayer? GetOpponent();

    private Timebase.Charger? GetTicketChargger() => PlayerManager.LocalPlayer?.GetTicketCharger(TicketType);

    /// <summary>What the next search takes. The first opponent is free.</summary>
    private uint CalculateSearchCost() => m_pvpOpponent is null ? 0 : Prices.OtherOpponentCoins(MatchingCount);

    // ---------- the search ----------

    /// <summary>Without an opponent, it is the first search again: the server may know one already, and would charge for another.</summary>
    public void OnSearchNewOpponent() => searchOpponent(isResearch: m_pvpOpponent is not null);

    private void searchOpponent(bool isResearch)
    {
        ReadyToFight = false;
        m_searchButton.Allow(false);
        m_searchDialog = DialogManager.Open("OPPONENT_SEARCH_DIALOG");
        Delay(SearchSeconds, () =>
        {
            if (IsClosing)
                CloseSearchDialog();
            else
                RequestOpponent(isResearch);
        });
    }

    private void RequestOpponent(bool isResearch)
    {
        ushort code = 0;
        ServerCall.Load((http, answer) => http.ReqPvpMaching((byte)GetPvPType(), isResearch ? (byte)1 : (byte)0, result =>
        {
            code = result.Code;
            answer(result);
        }), OnOpponentInfo, () => OnOpponentInfoError(code), refusalText: null);
    }

    private void OnOpponentInfo()
    {
        CloseSearchDialog();
        if (!this.Alive() || IsClosing)
            return;
        ShowOpponent();
        m_searchButton.Allow(true);
    }

    /// <summary>Shows the previous opponent again when a search has failed, also for want of coins.</summary>
    private void OnOpponentInfoError(ushort code)
    {
        OnOpponentInfo();
        if (this.Alive() && !IsClosing && !TutorialManager.IsProgressing)
            DialogManager.Message(ServerCall.ReasonOf(code) ?? "NO_OPPONENT");
    }

    private void ShowOpponent()
    {
        m_pvpOpponent = GetOpponent();
        ReadyToFight = m_pvpOpponent is not null;
        UpdateNewSearchCost();
        Reading.Renew(m_fightButton.OrNull()?.Node, ""); // the opponent and the price may be others now
        Reading.Renew(m_searchButton.OrNull()?.Node, "");
    }

    private void UpdateNewSearchCost() => m_newSearchCost.OrNull()?.SetCost(CalculateSearchCost(), EPOINT_TYPE.GAME_POINTS);

    private void CloseSearchDialog()
    {
        m_searchDialog.OrNull()?.Close();
        m_searchDialog = null;
    }

    // ---------- the battle ----------

    protected override void UpdateStatus()
    {
        base.UpdateStatus();
        m_localPlayerInfo.OrNull()?.SetPlayer(PlayerManager.LocalPlayer);
        m_chargingInfo.OrNull()?.SetCharget(GetTicketChargger());
        m_localRankInfo.OrNull()?.SetInfo(PlayerManager.LocalPlayer?.GetPvPInfo(GetPvPType()));
    }

    protected override bool Check()
    {
        if (!base.Check())
            return false;
        if (m_pvpOpponent is null)
            DialogManager.Message("NO_OPPONENT");
        else if ((int)(GetTicketChargger()?.Current ?? 0) <= 0)
            TicketStoreDialog.Open(TicketType);
        else
            return true;
        return false;
    }

    protected override void Request()
    {
        if (!HasBattlefield() || PlayerManager.LocalPlayer?.ActiveTeam is not { } team)
            return;
        ServerCall.Send((http, answer) => http.ReqPvpStart((byte)GetPvPType(), m_stage!, team, answer), () =>
        {
            EnterToBattleField();
            IgawrksManager.Retention(StartEvent);
        }, () => OnRequestFailed(0), LaunchRefused);
    }

    // ---------- opening and closing ----------

    protected override void OnCreate()
    {
        base.OnCreate();
        ReadyToFight = false;
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        ShowOpponent();
        if (m_pvpOpponent is null)
            searchOpponent(isResearch: false);
    }

    /// <summary>Returns to the ranking of the arena, from which the deck was opened.</summary>
    protected override void OnPrepareToClose()
    {
        var ranking = $"PVP_{GetPvPType()}_RANKING";
        if (!IsLeaving && !DialogManager.IsOpen(ranking))
            DialogManager.Open<RankDialog>(ranking)?.SetStage(m_stage);
        base.OnPrepareToClose();
    }

    protected override void OnDestroy()
    {
        CloseSearchDialog();
        base.OnDestroy();
    }
}
