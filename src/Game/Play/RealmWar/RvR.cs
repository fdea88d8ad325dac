using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;
using OVMod.UI;
using OVMod.UI.RvR;

namespace OVMod.Scene;

/// <summary>
/// A battle for a battle point of the realm war. The realm war's system has started it on the server, and provides the
/// battle point and the opponent.
/// </summary>
public abstract class RvR : Versus
{
    /// <summary>Where the planet is placed in the sky.</summary>
    public Node? m_planetAnchor;

    /// <summary>The battle point that is fought for.</summary>
    public Instance.BattlePoint? BattlePoint { get; private set; }

    public override Player? Opponent => RvRSystem.Opponent;

    /// <summary>False for a battle that was fought without a warrant. It wins neither ground nor rewards.</summary>
    public bool IsPaid { get; protected set; } = true;

    /// <summary>The name of the result dialog.</summary>
    protected abstract string ResultDialog { get; }

    protected override void OnCreate()
    {
        base.OnCreate();
        BattlePoint = RvRSystem.Instance?.CurBattlePoint;
        InstantiatePlanet();
    }

    protected override void OnDestroy()
    {
        RvRSystem.Instance?.ResetBattleInfo();
        base.OnDestroy();
    }

    protected override bool InitializeLevel()
    {
        if (StageInfo is { } stage)
            AchievementManager.Counters?.STAGE_START(stage);
        return base.InitializeLevel();
    }

    /// <summary>Gives each side the element that it has chosen, and both sides the planet's weather.</summary>
    protected override void OnEnterIntroduceState()
    {
        (m_defaultHUD.OrNull() as RvRTeamplayHud)?.UpdateAttrBonus();
        if (RvRSystem.Instance?.LocalAttrBonus is { } own)
            Participant?.AddBuff(own);
        if (RvRSystem.Instance?.OpponentAttrBonus is { } other)
            OpponentParticipant?.AddBuff(other);
        foreach (var id in BattlePoint?.Reference?.EnvBuffArray ?? [])
        {
            if (id.Length == 0 || BuffTable.Instance.Find(id) is not { } weather)
                continue;
            Participant?.AddBuff(weather);
            OpponentParticipant?.AddBuff(weather);
        }
        base.OnEnterIntroduceState();
    }

    public override string GetExitPrice() => "LEAVE_COSTS_WARRANT";

    protected override void OpenResultDialog(IRecv response)
    {
        if (response is SRvREndRecv answer && DialogManager.Open<RvRResultDialog>(ResultDialog) is { } dialog)
            dialog.SetResultInfo(this, answer.Result, answer.Reward);
        else
            OnEndPlay();
    }

    private void InstantiatePlanet()
    {
        if (!m_planetAnchor.Alive() || RvRSystem.Instance?.GetPlanetObject(BattlePoint) is not { } planet)
            return;
        planet.Attach(m_planetAnchor);
        planet.SetLayer(m_planetAnchor.Layer);
    }
}
