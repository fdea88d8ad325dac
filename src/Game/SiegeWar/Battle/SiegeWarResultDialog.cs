using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>How a battle for a planet ended, and what it has paid.</summary>
public sealed class SiegeWarResultDialog : Dialog
{
    private const float RewardDelay = 2;

    private Label? m_stageName, m_labelGamePoints;
    private OVUIGrade? m_grade;
    private Node? m_gamePoints;
    private PlayRewardPanel? m_reward;

    /// <summary>Says why the battle has paid nothing. After a defeat it is hidden while a victory still pays this week.</summary>
    private Label? m_unpaidLabel;

    /// <summary>What is shown for each result: lost, won, drawn.</summary>
    public Node[] Caption = [];
    private Node[] m_notes = [];

    public void UpdateInfo(int Type, SAsset rewards)
    {
        var planet = SiegeWarSystem.Instance?.CurStartBattlePoint;
        m_stageName.Print(planet?.Name);
        m_grade.OrNull()?.SetGrade(planet?.Grade ?? 1);
        foreach (var (result, node) in Caption.Index().Concat(m_notes.Index()))
            node.SetActive(result == Type);
        var isPaid = rewards is { AddItemInfo.Count: > 0 } or { AddPointInfo.Count: > 0 } or { SetUnitInfo.Count: > 0 };
        var isVictoryPaid = SiegeWarSystem.Instance?.IsVictoryPaid(planet?.Id ?? 0) == true;
        m_unpaidLabel.PrintOrHide(isPaid || (isVictoryPaid && Type != (int)ERESULT_TYPE.Win) ? null : TextTable.Localization(isVictoryPaid ? "SIEGE_SPOILS_BY_MAIL" : "SIEGE_SPOILS_GONE"));
        m_reward.Reveal(isPaid);

        rewards.AddPointInfo = new(rewards.AddPointInfo ?? []);
        m_gamePoints.Reveal(rewards.AddPointInfo.ContainsKey((uint)EPOINT_TYPE.GAME_POINTS));
        if (rewards.AddPointInfo.Remove((uint)EPOINT_TYPE.GAME_POINTS, out var gold))
            m_labelGamePoints.PrintNumber(gold);
        m_reward.OrNull()?.SetResultInfo(rewards, RewardDelay);
    }

    public void OnConfirm()
    {
        if (IsClosing)
            return;
        Bus.Send(Message.LEVEL_EXIT);
        Close();
    }
}
