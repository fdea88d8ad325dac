using System.Globalization;
using Common;
using OVMod.Data;

namespace OVMod.Ach;

/// <summary>
/// What the counters of <see cref="AchievementManager"/> send about an act. An achievement counts the act if its own parameters,
/// where they are not empty, are the same. The content check looks here whether an achievement can ever be counted.
/// </summary>
public static class CountedActs
{
    private const int BadgesForStage = 3;

    public static string[] Of(Item row, uint? upgrade = null) => [row.Category, row.Type, row.Parts, row.Id, .. Step(upgrade)];

    public static string[] ByIcon(Item row) => [row.Category, row.Type, row.Parts, row.Icon];

    public static string[] Of(Character row, uint? upgrade = null) => [row.Vocation, Number(row.Grade), row.Id, .. Step(upgrade)];

    public static string[] Start(Stage stage) => [stage.Category, stage.Id];

    public static string[] End(Stage stage, bool isClear, int phase) => [stage.Id, isClear ? "SUCCESS" : "FAILED", Number(phase), Number(stage.Diff)];

    public static string[] Hunt(Stage stage) => [Number(stage.Diff)];

    public static string[] Badges(string episode, int diff) => [episode, Number(diff)];

    public static string[] Earn(EPOINT_TYPE asset) => [asset.ToString()];

    /// <summary>Whether any act can count for the achievement, if all its stages, items and units are played, found and upgraded.</summary>
    public static bool CanCount(Data.Achievement row) => row.Condition == ConditionType.ACHIVE_COLLECT
        ? row.Parameter.Count(id => AchievementTable.Instance.Find(id) is not null) >= row.Point
        : All(row.Condition, row.Point).Any(act => row.Parameter.Zip(act).All(pair => pair.First.Length == 0 || pair.First == pair.Second));

    /// <summary>Everything that a counter can send. One that is not listed sends no parameters.</summary>
    private static IEnumerable<string[]> All(ConditionType condition, uint point) => condition switch
    {
        ConditionType.STAGE_START => Stages("PVE", "SURVIVAL", "PVP_TEAMPLAY", "PVP_TAGMATCH", "RVR").Select(Start),
        ConditionType.STAGE_END => Stages("PVE", "BOSS", "SURVIVAL").SelectMany(stage => new[] { End(stage, true, 0), End(stage, false, 0) }),
        ConditionType.HUNT_ENEMY => Stages("PVE", "BOSS", "SURVIVAL").Select(Hunt),
        ConditionType.BADGE_COLLECT => Stages("PVE").GroupBy(stage => (stage.Episode, stage.Diff))
            .Where(tour => BadgesForStage * tour.Count() >= point).Select(tour => Badges(tour.Key.Episode, tour.Key.Diff)),
        ConditionType.ASSET_COLLECT => Enum.GetValues<EPOINT_TYPE>().Select(Earn),
        ConditionType.ITEM_COLLECT or ConditionType.ITEM_EQUIP or ConditionType.ITEM_DISASSEMBLE => Items.Select(row => Of(row)),
        ConditionType.ITEM_UPGRADE or ConditionType.ITEM_PROMOTION => Items.SelectMany(row => Steps(row.UpgradeRef).Select(step => Of(row, step))),
        ConditionType.ITEM_EQUIP_WITH_ICON => Items.Select(ByIcon),
        ConditionType.CHARACTER_UPGRADE => Units.SelectMany(row => Steps(row.UpgradeRef).Select(step => Of(row, step))),
        ConditionType.CHARACTER_COLLECT or ConditionType.CHARACTER_LEVEL or ConditionType.CHARACTER_PROMOTION or ConditionType.CHARACTER_DISASSEMBLE
            or ConditionType.CHARACTER_COMBINATION or ConditionType.CHARACTER_REPAIR => Units.Select(row => Of(row)),
        // Nothing sends these.
        ConditionType.WEAPON_COLLECT or ConditionType.TECHNIQUE_COLLECT or ConditionType.BACKPACK_COLLECT
            or ConditionType.PLAY_EPISODE_CLEAR or ConditionType.CHARACTER_UPGRADE_TRY => [],
        _ => [[]],
    };

    private static IEnumerable<Item> Items => ItemTable.Instance.GetList();

    private static IEnumerable<Character> Units => CharacterTable.GetList();

    private static IEnumerable<Stage> Stages(params string[] categories) => categories.SelectMany(category => StageTable.Instance.GetStageList(category));

    private static IEnumerable<uint> Steps(string upgrades) => Enumerable.Range(0, (int)UpgradeTable.Instance.MaxUpgradeStep(upgrades) + 1).Select(step => (uint)step);

    private static string[] Step(uint? upgrade) => upgrade is { } step ? [Number(step)] : [];

    private static string Number(long number) => number.ToString(CultureInfo.InvariantCulture);
}
