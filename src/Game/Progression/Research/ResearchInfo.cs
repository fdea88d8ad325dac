/*
 * Draws one research on a card and keeps its countdown current. SetResearch stores the research
 * and UpdateData redraws everything, also when a bus message names the same research. While a
 * level-up runs, OnUpdate polls it each frame; once it has ended, the card sends
 * RESEARCH_LEVEL_UPDATE, so that the cards listening for that research redraw.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Research;

/// <summary>The card of a research: its effect now and at the next level, and the progress of the level-up.</summary>
public class ResearchInfo : Component
{
    private Sprite? m_iconSprite, m_gradeSprite, m_progressSprite;
    private Label? m_gradeLabel, m_nameLabel, m_descLabel, m_statsLabel, m_levelLabel, m_maxLevelLabel, m_nextLevelLabel, m_nextStatsLabel;
    private Label? m_levelUpTime, m_requireLabel, m_progressTimeLabel;
    private Node? m_lockedObject, m_lockedCover, m_validGroup, m_invalidGroup, m_availableGroup, m_progressGroup, m_availableMark, m_nextGroup;
    private ProgressBar? m_progressSlider, m_levelSlider;
    private bool m_useReverseProgress;
    private Cost? m_immLevelUpCost;

    private SubSystem.Research? m_research;
    /// <summary>
    /// The state at the last redraw, not the live one; the difference tells OnUpdate that a
    /// level-up has just ended.
    /// </summary>
    private bool m_isProgressing;
    /// <summary>
    /// The whole seconds last drawn, or -1 to force the next drawing.
    /// </summary>
    private int m_shownSeconds;

    private static uint PlayerLevel => PlayerManager.LocalPlayer?.Level ?? 0;

    public void SetResearch(SubSystem.Research? research)
    {
        m_research = research;
        UpdateData();
    }

    public void UpdateData()
    {
        m_validGroup.Reveal(m_research is not null);
        m_invalidGroup.Reveal(m_research is null);
        m_availableMark.Reveal(m_research?.IsAvailable == true);
        // Must be set before ShowLevels and ShowTime, which read it. Asking for IsProgress also
        // ends an overdue level-up, so the levels drawn below are the new ones. Without a research
        // it becomes false and OnUpdate stays idle.
        m_isProgressing = m_research?.IsProgress == true;
        if (m_research is not { Reference: var row } research)
            return;
        IconTable.SetIconToUISprite(m_iconSprite, row);
        // Grades start at 0 but the sprite names at 1: grade 0 uses mark_type00_rank01.
        m_gradeSprite.OrNull()?.Name = Utils.Format("mark_type00_rank{0:00}", row.Grade + 1);
        m_gradeLabel.Print(TextTable.Localization("PLAYER_TECH_" + row.Grade));
        m_nameLabel.Print(row.Name);
        m_nameLabel.OrNull()?.Color = ColorTable.Get("BATTLESHIP_G" + row.Grade);
        m_descLabel.Print(row.Desc);
        m_lockedObject.Reveal(PlayerLevel < row.PlayerLevel);
        // At level 0 a card without a label for the next stats shows a dash; one that has it shows
        // the starting value for comparison.
        m_statsLabel.Print(m_nextStatsLabel.Alive() || research.Level > 0 ? StatText(research.Stat) : "-");
        ShowLevels(research);
        ShowTime(research);
    }

    public void OnSelected()
    {
        if (m_research is not { } research)
            return;
        // CurLevel rather than Level, so that a level-up whose time is over counts here. A running
        // one still opens the dialog.
        if (research.CurLevel >= research.Reference.MaxLevel)
            DialogManager.Notice("UNIT_MAX_LEVEL_GUIDE");
        else if (PlayerLevel < research.Reference.PlayerLevel)
            DialogManager.MessageIndirect(TextTable.Format("PLAYER_LEVEL_IS_TOO_LOW_TO_TECH_UP", research.Reference.PlayerLevel));
        else
            DialogManager.Open<ResearchUpDialog>("RESEARCH_UP_DIALOG")?.SetResearch(research);
    }

    protected override void OnCreate()
    {
        Bus.ListenFor(this, Message.RESEARCH_START, (Action<string>)OnChanged);
        Bus.ListenFor(this, Message.RESEARCH_LEVEL_UPDATE, (Action<string>)OnChanged);
        if (m_research is null)
            m_lockedCover.Reveal(false);
        UpdateData();
    }

    protected override void OnUpdate()
    {
        if (!m_isProgressing || m_research is not { } research)
            return;
        // Reading IsProgress completes the level-up when its time is over. The message then
        // reaches this card's own OnChanged, whose redraw clears m_isProgressing and stops further
        // sending.
        if (research.IsProgress)
            ShowProgress(research);
        else
            Bus.Send(Message.RESEARCH_LEVEL_UPDATE, research.Id);
    }

    private void OnChanged(string id)
    {
        if (id == m_research?.Id)
            UpdateData();
    }

    private void ShowLevels(SubSystem.Research research)
    {
        var (level, most) = (research.Level, research.Reference.MaxLevel);
        m_levelLabel.Print(Utils.Format(level < most ? "{0}" : "{0} [FFFF00]MAX[FFFFFF]", level));
        m_maxLevelLabel.Print(level < most ? Utils.Format("/{0}", most) : "");
        // The cast keeps the fraction: level 3 of 10 fills 0.3, where whole numbers would give 0.
        m_levelSlider.Fill((float)level / most);
        m_nextGroup.Reveal(level < most);
        m_nextLevelLabel.Print(level < most ? Utils.Format("{0}", level + 1) : "");
        m_nextStatsLabel.Print(research.NextStat is { } next ? StatText(next) : "");

        m_requireLabel.Reveal(level < most && !m_isProgressing);
        // Asks about the next level, which needs a player of at least that level, as in
        // Research.IsAvailable: going from 4 to 5 needs player level 5.
        m_requireLabel.Print(RequirementText(research.Reference, level + 1));
    }

    /// <summary>Says what keeps the player from researching a level; empty when nothing does.</summary>
    private static string RequirementText(Data.Research row, uint level) =>
        level > row.MaxLevel ? TextTable.Localization("PLAYER_TECH_LEVEL_IS_MAX")
        : PlayerLevel < level ? TextTable.Format("REQUIRE_PLAYER_LEVEL", level)
        : PlayerLevel < row.PlayerLevel ? TextTable.Format("REQUIRE_PLAYER_LEVEL", row.PlayerLevel)
        : "";

    private void ShowTime(SubSystem.Research research)
    {
        m_availableGroup.Reveal(!m_isProgressing && research.NextStat is not null);
        m_progressGroup.Reveal(m_isProgressing);
        // Each level takes longer than the one before: at 10 minutes per level, going from 2 to 3
        // takes 30 minutes.
        m_levelUpTime.Print(TextTable.MakeTimeText(research.Reference.TimePerLevel * (research.Level + 1) * 60.0));
        // The time left is never negative, so -1 makes ShowProgress draw at once, even if the new
        // research has the same seconds left as the last.
        m_shownSeconds = -1;
        if (m_isProgressing)
            ShowProgress(research);
    }

    private void ShowProgress(SubSystem.Research research)
    {
        var left = research.RemainedTime;
        // Called each frame, but draws only when the whole second changes: 59.9 and 59.2 both
        // count as 59.
        if ((int)left == m_shownSeconds)
            return;
        m_shownSeconds = (int)left;
        var share = m_useReverseProgress ? 1 - research.ProgressRate : research.ProgressRate;
        m_progressSlider.Fill(share);
        m_progressSprite.OrNull()?.Amount = share;
        m_progressTimeLabel.Print(TextTable.MakeTimeText(left));
        // The price is worked out from the time left, so it is renewed with the countdown.
        var price = research.Reference.CalculateImmLevelUpCost(left, out var currency);
        m_immLevelUpCost.OrNull()?.SetCost(price, currency);
    }

    /// <summary>A research without a unit stat raises one of the server's rewards and is shown as a percentage.</summary>
    private static string StatText(Stats.Stats stat) => TextTable.Format("SINGLE_STAT_" + stat.m_name,
        stat.m_statType == Stats.Type._UNKNOWN ? Utils.Format("{0:p1}", stat.m_curValue) : Stats.Stats.MakeString(stat));
}
