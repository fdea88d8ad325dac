using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Field;

namespace OVMod.UI;

/// <summary>Describes a stage on the map and in the deck: its picture, its enemies, and whether the team's level is high enough.</summary>
public sealed class StageBriefing : Component
{
    public sealed class Foe
    {
        public Node? m_card;
        public Sprite? m_picture;
        public Label? m_name, m_count;
    }

    private const string Pictures = "stages";

    /// <summary>Where the recommended level is on the level bar, from 0 to 1.</summary>
    private const float Mark = 0.8f;

    private Color m_enoughColor = Color.White, m_shortColor = Color.White, m_bossColor = Color.White, m_plainColor = Color.White;
    private Picture m_picture = null!;
    private Foe[] m_foes = [];
    private Label? m_level, m_advice;

    /// <summary>Tells a team that is clearly too weak how to rise.</summary>
    private Label? m_growth;
    private ProgressBar? m_levelBar;
    private Stage? m_stage;

    /// <summary>Shows the picture of a stage, if there is one.</summary>
    public static void ShowPicture(Picture? view, Stage? stage)
    {
        if (!view.Alive() || stage is null)
            return;
        var picture = new AssetName(Pictures, stage.Scene);
        view.Texture = Assets.Exists(typeof(Texture), picture) ? AssetManager.Load<Texture>(picture.Bundle, picture.Name) : null;
    }

    public void Show(Stage stage)
    {
        m_stage = stage;
        ShowPicture(m_picture, stage);
        if (m_foes.Length > 0)
            ShowFoes(stage);
        ShowLevel();
    }

    protected override void OnCreate() => Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, ShowLevel);

    /// <summary>Shows the level again, because another page may have trained the team.</summary>
    protected override void OnEnable() => ShowLevel();

    /// <summary>Shows the level of the active team beside the one that the stage needs.</summary>
    private void ShowLevel()
    {
        if (m_stage is not { AdvisedLevel: var advised })
            return;
        var level = PlayerManager.LocalPlayer?.ActiveTeam?.AverageLevel ?? 0;
        var isWeak = level < advised;
        m_level?.Text = Utils.Format("{0}", level);
        m_level?.Color = isWeak ? m_shortColor : m_enoughColor;
        m_advice?.Text = TextTable.Format("DECK_ADVISED", advised);
        m_growth?.Text = isWeak ? TextTable.Localization("DECK_GROW") : "";
        m_levelBar?.Value = Math.Min(1, Mark * level / advised);
    }

    private void ShowFoes(Stage stage)
    {
        var kinds = PhaseController.CountUnits(stage)
            .Select(each => (Row: NPCTable.Instance.Find(each.Key, stage.Diff, stage.NpcLevel), Count: each.Value))
            .Where(static each => each.Row is not null).ToList();
        // The boss of a boss stage is the enemy with the most life, and is listed first. The others follow by the life of one unit, since not all may have a card.
        var boss = stage.Emphasis == "BOSS" ? kinds.Select(static each => each.Row).MaxBy(static row => row!.StatList.GetValue(Stats.Type.MLI)) : null;
        var foes = kinds.Select(each => (each.Row, each.Count, IsBoss: each.Row == boss))
            .OrderByDescending(static each => each.IsBoss).ThenByDescending(static each => each.Row!.StatList.GetValue(Stats.Type.MLI)).ToList();
        for (var i = 0; i < m_foes.Length; i++)
        {
            m_foes[i].m_card!.SetActive(i < foes.Count);
            if (i >= foes.Count)
                continue;
            var (row, count, isBoss) = foes[i];
            m_foes[i].m_picture!.Name = row!.Id;
            m_foes[i].m_name!.Text = TextTable.Localization(row.Name);
            m_foes[i].m_count!.Text = isBoss ? TextTable.Localization("DECK_BOSS") : Utils.Format("x{0}", count);
            m_foes[i].m_count!.Color = isBoss ? m_bossColor : m_plainColor;
        }
    }
}
