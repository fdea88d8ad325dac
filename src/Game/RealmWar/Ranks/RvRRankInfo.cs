/*
 * Shows a rank found in RvRInfoTable by league and tier. The SetRank overloads pass their values
 * on to the one with three numbers, which sets the emblem, title, bar and percentage. A player
 * given to SetRank is also remembered, so that RVR_UPDATE_RANK redraws the rank when it names the
 * same Id.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>A rank of the fleet: emblem, title, and the progress to the next one.</summary>
public class RvRRankInfo : Component
{
    private Sprite? m_rankSprite;
    private Label? m_rankLabel, m_expValue;
    private ProgressBar? m_expSlider;
    private Player? m_player;

    /// <summary>Shows a player's rank and keeps it up to date.</summary>
    public void SetRank(Player? player)
    {
        m_player = player;
        if (player?.Realm is { } record)
            SetRank(record);
    }

    public void SetRank(CRanking ranking) => SetRank(ranking.league, ranking.tier, 0);

    public void SetRank(Instance.RealmInfo realmInfo) => SetRank(realmInfo.Rank, realmInfo.Tier, realmInfo.Exp);

    public void SetRank(uint league, uint tier, uint exp)
    {
        var row = RvRInfoTable.Instance.Find(league, tier);
        m_rankSprite.Reveal(row is not null);
        if (row is null)
        {
            m_rankLabel.Print("UNKNOWN");
            return;
        }
        var key = Utils.Format("RVR_RANK_{0}_T{1}", league, tier);
        // Below ExpMin the progress is 0 without asking the row, and above it is capped at 1: a
        // GetProgress of 1.3 prints as 100.0.
        var progress = exp < row.ExpMin ? 0 : Math.Min(row.GetProgress(exp), 1);
        m_rankSprite.OrNull()?.Name = key;
        m_rankLabel.Print(TextTable.Localization(key));
        m_expSlider.Fill(progress);
        m_expValue.Print(Utils.Format("{0:f1}", progress * 100));
    }

    protected override void OnCreate() => Bus.ListenFor(this, Message.RVR_UPDATE_RANK, (Player player, bool _) =>
    {
        if (m_player?.Id == player.Id)
            SetRank(player);
    });
}
