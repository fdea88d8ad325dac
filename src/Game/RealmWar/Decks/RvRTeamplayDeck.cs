using OVMod.Data;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>Team against team.</summary>
public class RvRTeamplayDeck : RvRDeck
{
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
