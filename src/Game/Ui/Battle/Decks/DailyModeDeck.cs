/*
 * Lets the player pick an episode and a difficulty, turns the two into a stage and starts the
 * battle there. Both toggle handlers and Renew end in UpdateDiffLevel, which finds the stage
 * through FindStage and refreshes the episode entries. OnCreate restores the last choice, OnStart
 * marks it on the toggles, and only then do the handlers react. Request sends the stage and enters
 * the battlefield once the server has agreed.
 */
using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>
/// The deck of a daily mode. The chosen episode and difficulty decide the stage. An episode's entry must be named after the
/// episode, and a difficulty's toggle after the last two digits of its stages' ids.
/// </summary>
public class DailyModeDeck : DeckDialog
{
    private EDAILY_MODES m_mode;
    private DayOfWeekInfo[] m_dayOfWeekInfoArray = [];
    private Toggle[] m_diffLevelToggles = [];
    private Label? m_requiredLabel;
    private DailyModeInfo? m_modeInfo;
    private int m_diffLevel;
    /// <summary>
    /// True only between the end of OnStart and a successful request. Outside that time the toggle
    /// handlers do nothing, so setting up the toggles cannot change the choice.
    /// </summary>
    private bool m_prepared;

    public Episode? Episode { get; private set; }

    private string Category => m_mode.ToString();

    private string DiffLevelKey => Category + "_DIFF_LEVEL";

    public void OnToggleDiffLevel()
    {
        if (m_prepared && Toggle.Current is { Value: true } toggle)
        {
            UpdateDiffLevel(int.Parse(toggle.Node.Name, CultureInfo.InvariantCulture));
            // Calls the base directly, because the override here would run UpdateDiffLevel a
            // second time.
            base.UpdateStatus();
        }
    }

    public void OnTogglePlanets()
    {
        if (m_prepared && Toggle.Current is { Value: true } toggle)
        {
            Episode = EpisodeTable.Instance.Find(toggle.Node.Name);
            UpdateStatus();
        }
    }

    public override void SetStageInfo(Stage? stage)
    {
        base.SetStageInfo(stage);
        if (stage is null)
            return;
        var isLocked = PlayerManager.LocalPlayer?.Level < stage.RequireLevel;
        m_requiredLabel.Print(Utils.Format(isLocked ? "[FF0000]Lv.{0}[FFFFFF]" : "[00FF00]Lv.{0}[FFFFFF]", stage.RequireLevel));
        m_fightButton.ShowReadiness(!isLocked);
        // Diff is the index of the toggle to mark. If FindStage fell back to the first stage, that
        // stage's difficulty is marked while m_diffLevel keeps the player's choice for other
        // episodes.
        if (stage.Diff < m_diffLevelToggles.Length)
            m_diffLevelToggles[stage.Diff].Set(true, quietly: true);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_PLAYER_LEVEL, Renew);
        Bus.Listen(Message.SYSTEM_NEW_DAY, Renew);
        m_diffLevel = Prefs.GetInt(Prefs.Type.Player, DiffLevelKey, 1);
        // After a battle the deck opens with the same episode.
        var again = m_stage?.Category == Category ? m_stage.Episode : null;
        // Without a battle to return to, the first entry's name decides. A deck with no entries
        // uses the category itself as the episode.
        Episode = EpisodeTable.Instance.Find(again ?? m_dayOfWeekInfoArray.FirstOrDefault()?.Node.Name ?? Category);
    }

    protected override void OnStart()
    {
        foreach (var entry in m_dayOfWeekInfoArray)
            entry.Get<Toggle>()?.Set(entry.Node.Name == Episode?.Id, quietly: true);
        m_modeInfo.OrNull()?.SetMode(m_mode);
        base.OnStart();
        m_prepared = true;
    }

    protected override void UpdateStatus()
    {
        UpdateDiffLevel(m_diffLevel);
        base.UpdateStatus();
    }

    /// <summary>Shows what is open now, because the captain's level or the day has changed.</summary>
    private void Renew() => UpdateDiffLevel(m_diffLevel);

    private void UpdateDiffLevel(int diff)
    {
        // Must be set before the look-ups below, since FindStage reads it.
        m_diffLevel = diff;
        SetStageInfo(FindStage(Episode?.Id ?? ""));
        foreach (var entry in m_dayOfWeekInfoArray)
        {
            entry.SetMode(Manager.GetSystem<ModeSystem>()?.GetModeInfo(m_mode) ?? default);
            entry.SetStage(FindStage(entry.Node.Name));
        }
    }

    /// <summary>Finds the episode's stage in the chosen difficulty, or in its first one if that is not available.</summary>
    private Stage? FindStage(string episode)
    {
        if (StageTable.Instance.GetFirstStage(Category, episode) is not { } first)
            return null;
        // Replaces the last two digits of the id: a first stage 1201 with difficulty 3 gives 1200
        // + 3 = 1203. Stage ids must therefore be plain numbers.
        var id = int.Parse(first.Id, CultureInfo.InvariantCulture) / 100 * 100 + m_diffLevel;
        return StageTable.Instance.Find(id.ToString(CultureInfo.InvariantCulture)) ?? first;
    }

    protected override List<Article>? GetRewardList() => m_stage is null ? null : StageInfo.GetRewardList(m_stage);

    protected override bool Check()
    {
        if (!base.Check() || m_stage is not { } stage)
            return false;
        if (PlayerManager.LocalPlayer?.Level < stage.RequireLevel)
        {
            DialogManager.Notice("PLAYER_LEVEL_IS_LOW", null, stage.RequireLevel);
            return false;
        }
        // The energy is checked only if there is room.
        return CheckRoom() && CheckEnergy();
    }

    protected override void Request()
    {
        if (!HasBattlefield() || PlayerManager.LocalPlayer?.ActiveTeam is not { } team)
            return;
        var stage = m_stage!;
        // Only chooses the text of a refusal; the request is sent in any case. A count of zero
        // means nothing until the system's data is known.
        var isUsedUp = Manager.GetSystem<ModeSystem>() is { IsKnown: true } modes && modes.GetRemainedCount(m_mode) == 0;
        ServerCall.Send((http, answer) => http.ReqDailyModeStart((byte)m_mode, stage, team, answer), () =>
        {
            // Stored only after a success, under a key of its own for each mode, and read again in
            // OnCreate.
            Prefs.SetInt(Prefs.Type.Player, DiffLevelKey, m_diffLevel);
            m_prepared = false; // after payment the toggles must not change the stage any more
            // Returns to the stage that was sent, since a toggle may have chosen another while the
            // answer was pending.
            SetStageInfo(stage);
            EnterToBattleField();
            if (stage.IsBoss || stage.IsSurvival)
                IgawrksManager.Retention(stage.IsBoss ? "boss_start" : "survival_start");
        }, () => OnRequestFailed(0), isUsedUp ? "DAILY_NO_RUNS_LEFT" : LaunchRefused);
    }
}

/// <summary>
/// These decks add no code of their own; m_mode alone decides which mode a deck plays.
/// </summary>
public sealed class BossDeck : DailyModeDeck;

public sealed class SurvivalDeck : DailyModeDeck;

public sealed class RobDeck : DailyModeDeck;
