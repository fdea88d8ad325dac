using OVMod.Data;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The deck before a battle of teams. It can be fought without a ticket, but then the server gives no reward.</summary>
public class RvRTeamplayDeck : RvRDeck
{
    private Node? m_noTicketGuide;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        m_noTicketGuide.Reveal(!HasTicket);
    }

    protected override void OnStart()
    {
        SetStageInfo(StageTable.Instance.Find(RvRConfigure.Instance?.m_unitBattleStage));
        SetInfo(m_battlePoint);
        base.OnStart();
    }

    protected override List<Article>? GetRewardList() => m_battlePoint?.Reference?.GetBattleRewardList();

    protected override void Start(RvRSystem war, Instance.BattlePoint point) =>
        war.StartTeamBattle(point.Id, PlayerManager.LocalPlayer?.ActiveTeam, EnterToBattleField, OnRequestFailed);
}
