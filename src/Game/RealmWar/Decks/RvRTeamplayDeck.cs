using OVMod.Data;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>Team against team. The battle can be fought without a ticket, but the server then gives nothing for it.</summary>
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
