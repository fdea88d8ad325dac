using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Field;

namespace OVMod.UI;

/// <summary>What the map and the deck tell of the place: how it looks, who waits there, and whether the team has grown enough for it.</summary>
public sealed class StageBriefing : Component
{
    public sealed class Foe
    {
        public Node? m_card;
        public Sprite? m_picture;
        public Label? m_name, m_count;
    }

    private const string Pictures = "stages", BossPrefix = "boss-";

    /// <summary>Where on the bar the advised level is marked.</summary>
    private const float Mark = 0.8f;

    private static readonly Color s_enough = new(0.36f, 0.88f, 0.54f), s_short = new(1, 0.69f, 0.18f), s_boss = new(1, 0.35f, 0.31f), s_plain = new(0.62f, 0.69f, 0.77f);

    private Picture m_picture = null!;
    private Foe[] m_foes = [];
    private Label? m_level, m_advice;
    private ProgressBar? m_levelBar;

    public void Show(Stage stage, Instance.Team? team)
    {
        var picture = new AssetName(Pictures, stage.Scene);
        m_picture.Texture = Assets.Exists(typeof(Texture), picture) ? AssetManager.Load<Texture>(picture.Bundle, picture.Name) : null;
        if (m_foes.Length > 0)
            ShowFoes(stage);

        var level = team?.GetList() is { Count: > 0 } units ? (int)Math.Round(units.Average(static unit => (double)unit.Level)) : 0;
        m_level?.Text = Utils.Format("{0}", level);
        m_level?.Color = level >= stage.NpcLevel ? s_enough : s_short;
        m_advice?.Text = TextTable.Format("DECK_ADVISED", stage.NpcLevel);
        m_levelBar?.Value = Math.Min(1, Mark * level / Math.Max(1, stage.NpcLevel));
    }

    private void ShowFoes(Stage stage)
    {
        // The boss first, then those that make up most of the work.
        var foes = PhaseController.CountUnits(stage)
            .Select(each => (Row: NPCTable.Instance.Find(each.Key, stage.Diff, stage.NpcLevel), Count: each.Value, IsBoss: each.Key.StartsWith(BossPrefix, StringComparison.Ordinal)))
            .Where(static each => each.Row is not null)
            .OrderByDescending(static each => each.IsBoss).ThenByDescending(static each => each.Count * each.Row!.StatList.GetValue(Stats.Type.MLI)).ToList();
        for (var i = 0; i < m_foes.Length; i++)
        {
            m_foes[i].m_card!.SetActive(i < foes.Count);
            if (i >= foes.Count)
                continue;
            var (row, count, isBoss) = foes[i];
            m_foes[i].m_picture!.Name = row!.Id;
            m_foes[i].m_name!.Text = TextTable.Localization(row.Name);
            m_foes[i].m_count!.Text = isBoss ? TextTable.Localization("DECK_BOSS") : Utils.Format("x{0}", count);
            m_foes[i].m_count!.Color = isBoss ? s_boss : s_plain;
        }
    }
}
