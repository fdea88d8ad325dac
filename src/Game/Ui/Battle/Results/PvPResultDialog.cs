/*
 * Fills the ranking dialog from the server's answer to a battle against a player. SetResultInfo
 * stores the answer before the base overload triggers UpdateInfo, which feeds the inherited
 * outcome, score and reward setters. SetOpponent works apart from this and only keeps and names
 * the other player.
 */
using HttpRecvData;
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Social;

namespace OVMod.UI;

/// <summary>The result of a battle against another player.</summary>
public class PvPResultDialog : RecordResultDialog
{
    private Label? m_labelWinningStreak, m_labelWinCount, m_labelJoin, m_labelOpponent;
    private SPvPEndRecv m_pvpResponse = new();
    private Player? m_opponentPlayer;

    public void SetResultInfo(Scene.Play playScene, SPvPEndRecv Recv)
    {
        m_pvpResponse = Recv;
        SetResultInfo(playScene);
    }

    public void SetOpponent(Player? player)
    {
        m_opponentPlayer = player;
        m_labelOpponent.Print(player?.Name);
    }

    /// <summary>Remembers the opponent, whose profile the lobby opens afterwards.</summary>
    public void OnSelectedViewOpponentInfo()
    {
        // Without an opponent or a friend system no visit is noted, but the dialog still closes.
        if (m_opponentPlayer is { } opponent && FriendSystem.IsValidInstance)
            FriendSystem.Instance!.VisitTarget = opponent.Id;
        Close();
    }

    protected override void UpdateInfo()
    {
        var record = m_pvpResponse.PvpInfo ?? new CPvPInfo();
        SetOutcome(m_pvpResponse.Result);
        // If the answer lacks the earlier record, the new one serves as both and the added score
        // is 0. From 1200 to 1230 it counts up to 30.
        SetScore((m_pvpResponse.BefPvpInfo ?? record).ranking.score, record.ranking.score);
        m_labelWinCount.PrintNumber(record.win);
        m_labelWinningStreak.PrintNumber(record.streak);
        m_labelJoin.PrintNumber(record.count);
        m_rankerInfo.OrNull()?.SetInfo(record.ranking);
        SetReward(m_pvpResponse.Reward);
    }
}
