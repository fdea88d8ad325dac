/*
 * Turns game events into achievement progress. An event method chooses a condition, a point value
 * and, where needed, parameters from CountedActs, and hands them to UpdateAchievements. That finds
 * the matching table rows with GetAvailableAchievements, changes their progress through
 * UpdateAchievement and, if something counted, sends a message and restarts the delay before the
 * report. For levels, badges and completed collections the point is a total that is set; for other
 * acts it is an amount that is added. After a claim, the last two methods carry the result on to
 * achievements that build on it.
 */
using OVMod.Data;
using OVMod.Instance;
using Character = OVMod.Instance.Character;
using Item = OVMod.Instance.Item;

namespace OVMod.Ach;

// One method for each thing that achievements count. What it sends about the act stands in CountedActs.
public sealed partial class AchievementManager
{
    public bool ASSET_COLLECT(EPOINT_TYPE assetType, uint additionalValue) =>
        UpdateAchievements(ConditionType.ASSET_COLLECT, additionalValue, CountedActs.Earn(assetType));

    /// <summary>
    /// Sends the level itself as the point, so a second call at level 12 leaves 12, not 24. No
    /// parameters go with it, so the parameter test passes for each row.
    /// </summary>
    public bool PLAYER_LEVEL() => UpdateAchievements(ConditionType.PLAYER_LEVEL, PlayerManager.LocalPlayer?.Level ?? 0);

    public bool ITEM_COLLECT(Item item) => Count(ConditionType.ITEM_COLLECT, item);

    public bool ITEM_EQUIP(Item item) => Count(ConditionType.ITEM_EQUIP, item);

    /// <summary>
    /// An item without a table row counts nothing and gives false.
    /// </summary>
    public bool ITEM_EQUIP_WITH_ICON(Item item) => item.Reference is { } row
        && UpdateAchievements(ConditionType.ITEM_EQUIP_WITH_ICON, CountedActs.ByIcon(row));

    /// <summary>
    /// The steps are the points added, while the item's upgrade, read at the moment of the call,
    /// goes into the parameters that rows are matched against.
    /// </summary>
    public bool ITEM_UPGRADE(Item item, uint steps) => Count(ConditionType.ITEM_UPGRADE, item, steps, item.Upgrade);

    public bool ITEM_DISASSEMBLE(Item item) => Count(ConditionType.ITEM_DISASSEMBLE, item);

    public bool ITEM_PROMOTION(Item item) => Count(ConditionType.ITEM_PROMOTION, item, 1, item.Upgrade);

    public bool CHARACTER_COLLECT(Character unit) => Count(ConditionType.CHARACTER_COLLECT, unit);

    /// <summary>Counts a unit whose set of gear has become complete as a collected unit.</summary>
    public bool CHARACTER_SET_COLLECT(Character unit) => Count(ConditionType.CHARACTER_COLLECT, unit);

    public bool CHARACTER_LEVEL() => UpdateAchievements(ConditionType.CHARACTER_LEVEL,
        PlayerManager.LocalPlayer?.CharacterInventory.GetMaxCharacterLevel() ?? 0);

    /// <summary>Counts the level of one unit, for achievements about units of a vocation, grade or kind.</summary>
    public bool CHARACTER_LEVEL(Character unit) => Count(ConditionType.CHARACTER_LEVEL, unit, unit.Level);

    public bool CHARACTER_UPGRADE(Character unit, uint steps) => Count(ConditionType.CHARACTER_UPGRADE, unit, steps, unit.Upgrade);

    public bool CHARACTER_PROMOTION(Character unit) => Count(ConditionType.CHARACTER_PROMOTION, unit);

    public bool CHARACTER_DISASSEMBLE(Character unit) => Count(ConditionType.CHARACTER_DISASSEMBLE, unit);

    public bool CHARACTER_COMBINATION(Character unit) => Count(ConditionType.CHARACTER_COMBINATION, unit);

    public bool CHARACTER_REPAIR(Character unit) => Count(ConditionType.CHARACTER_REPAIR, unit);

    public bool STAGE_START(Stage stage) => UpdateAchievements(ConditionType.STAGE_START, CountedActs.Start(stage));

    public bool STAGE_END(Stage stage, bool isClear, int phase) =>
        UpdateAchievements(ConditionType.STAGE_END, CountedActs.End(stage, isClear, phase));

    public bool HUNT_ENEMY(Stage stage, uint count) => UpdateAchievements(ConditionType.HUNT_ENEMY, count, CountedActs.Hunt(stage));

    /// <summary>Counts the badges of all episodes and difficulties.</summary>
    public bool BADGE_COLLECT()
    {
        var isCounted = false;
        // Each pair of episode and difficulty is sent as its own act with its own total. Pairs
        // without badges are skipped, so no total of 0 is set. The |= evaluates its right side
        // even when isCounted is already true, so a first success does not stop the later pairs.
        for (var episode = EpisodeTable.Instance.GetFirstEpisode(); episode is not null; episode = episode.Next)
            for (var diff = 0; diff < StageTable.MAX_DIFF; diff++)
                if (PlayRecordManager.CalculateGradeCount(episode.Id, diff) is var badges and > 0)
                    isCounted |= UpdateAchievements(ConditionType.BADGE_COLLECT, badges, CountedActs.Badges(episode.Id, diff));
        return isCounted;
    }

    private bool Count(ConditionType condition, Item item, uint point = 1, uint? upgrade = null) => item.Reference is { } row
        && UpdateAchievements(condition, point, CountedActs.Of(row, upgrade));

    private bool Count(ConditionType condition, Character unit, uint point = 1, uint? upgrade = null) => unit.Reference is { } row
        && UpdateAchievements(condition, point, CountedActs.Of(row, upgrade));

    /// <summary>Counts one act by 1.</summary>
    public bool UpdateAchievements(ConditionType condition, string[] paramArray) => UpdateAchievements(condition, 1, paramArray);

    /// <summary>Adds points to all achievements that count the act. Returns false when there are none.</summary>
    public bool UpdateAchievements(ConditionType condition, uint point, params string[] paramArray)
    {
        // While the system is off, acts are dropped, not saved up for later.
        if (!m_enabledSystem || GetAvailableAchievements(condition, paramArray) is not { } rows)
            return false;
        // Until the player has achievements unlocked, only DIARY and PVE rows progress.
        var isUnlocked = PlayerManager.LocalPlayer?.IsAvailableAchievements ?? false;
        var isCounted = false;
        // FindAll has made a separate list, so entries that UpdateAchievement adds to
        // m_achievementTable do not disturb this loop.
        foreach (var row in rows)
            if (isUnlocked || row.Category is "DIARY" or "PVE")
                isCounted |= UpdateAchievement(row.Id, point);
        if (!isCounted)
            return false;
        Bus.Send(Message.ACHIEVEMENTS_UPDATED);
        // Each count starts the wait again, which joins a burst into one report: acts at 0 and 1.5
        // seconds lead to a single report at 3.5.
        CancelDelay(ReportCounted);
        Delay(SecondsBeforeReport, ReportCounted);
        return true;
    }

    /// <summary>The achievements that count an act with these parameters; null when none has the condition.</summary>
    public List<Data.Achievement>? GetAvailableAchievements(ConditionType condition, params string[] paramArray)
    {
        var level = PlayerManager.LocalPlayer?.Level ?? 0;
        // A row without an own entry counts as not yet begun, except daily and weekly ones, which
        // need an entry. A LevelMin of 0 or less means no level limit; otherwise both ends are
        // included, so 10 to 20 admits 20 but not 21. Required achievements must be rewarded, not
        // merely completed. Parameters are compared by position: an empty one in the row matches
        // anything, and Zip stops at the shorter side, so ["", "A"] accepts ["x", "A"] and also an
        // empty array.
        return AchievementTable.Instance.GetList(condition)?.FindAll(row =>
            GetAchievement(row.Id) is var own && own is null or { IsOnGoing: true }
            && (row.Category is "DAILY" or "WEEKLY"
                ? own is not null
                : (row.LevelMin <= 0 || (row.LevelMin <= level && level <= row.LevelMax))
                    && (row.RequiredStage.Length == 0 || PlayRecordManager.IsCompleted(row.RequiredStage)))
            && row.RequiredAchievements.All(IsReceivedReward)
            && row.Parameter.Zip(paramArray).All(pair => pair.First.Length == 0 || pair.First == pair.Second));
    }

    /// <summary>Sets the progress for levels and badges; adds to the progress for everything else.</summary>
    public bool UpdateAchievement(string id, uint point)
    {
        // The first counted act creates the entry, so an achievement needs no record from the
        // server to begin.
        if (!m_achievementTable.TryGetValue(id, out var achievement))
            m_achievementTable.Add(id, achievement = new Achievement(id));
        // Setting returns what SetPoint reports, whereas adding gives true in each case.
        if (IsCumulativeType(achievement) || achievement.Reference?.Condition == ConditionType.ACHIVE_COLLECT)
            return achievement.SetPoint(point);
        achievement.AddPoint(point);
        return true;
    }

    /// <summary>
    /// The points of these conditions are present totals, which would be counted again and again if
    /// they were added.
    /// </summary>
    public static bool IsCumulativeType(Data.Achievement row) =>
        row.Condition is ConditionType.PLAYER_LEVEL or ConditionType.CHARACTER_LEVEL or ConditionType.BADGE_COLLECT;

    public static bool IsCumulativeType(Achievement achievement) => achievement.Reference is { } row && IsCumulativeType(row);

    /// <summary>Gives the next achievement after a claimed one the player's present level or badges. Returns what the last count returned.</summary>
    public bool UpdateCumulativeAchievements(Achievement claimed)
    {
        var isCounted = false;
        // The rows found only decide whether a counter runs. The counter then looks up its rows
        // itself and sends the present total.
        if (claimed.Reference is { } reference)
            foreach (var row in GetAvailableAchievements(reference.Condition, [.. reference.Parameter]) ?? [])
                isCounted = row.Condition switch
                {
                    ConditionType.PLAYER_LEVEL => PLAYER_LEVEL(),
                    ConditionType.CHARACTER_LEVEL => CHARACTER_LEVEL(),
                    ConditionType.BADGE_COLLECT => BADGE_COLLECT(),
                    _ => isCounted,
                };
        return isCounted;
    }

    /// <summary>Counts achievements whose goal is to complete other achievements. Returns how many have changed.</summary>
    public int UpdateAchievementCollections()
    {
        var counted = 0;
        foreach (var row in GetAvailableAchievements(ConditionType.ACHIVE_COLLECT) ?? [])
        {
            // Counts the rewarded ids among the parameters: ["A", "B", ""] with only A rewarded
            // gives 1. Rows with none are left alone.
            if (row.Parameter.Count(id => id.Length > 0 && IsReceivedReward(id)) is not (var rewarded and > 0))
                continue;
            // Goes straight to UpdateAchievement, which sets the total for this condition, so a
            // repeated run does not inflate it. No message is sent here; Claim sends it
            // afterwards.
            UpdateAchievement(row.Id, (uint)rewarded);
            counted++;
        }
        return counted;
    }
}
