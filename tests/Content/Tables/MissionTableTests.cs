using Common;
using OVMod.Ach;
using OVMod.Data;

namespace OVMod.Tests.Content.Tables;

public sealed class MissionTableTests
{
    /// <summary>With a parameter that no counter ever sends, a mission would stay at 0 without any error.</summary>
    [Fact]
    public void Every_mission_asks_for_something_that_can_happen()
    {
        RealTables.Load();
        var stages = new[] { "PVE", "BOSS", "SURVIVAL", "PVP_TEAMPLAY", "PVP_TAGMATCH", "RVR" }.SelectMany(category => StageTable.Instance.GetStageList(category)).ToList();
        var missions = Enum.GetValues<ConditionType>().SelectMany(condition => AchievementTable.Instance.GetList(condition) ?? []).Where(row => row.Category != "PLATFORM").ToList();

        Assert.True(missions.Count > 100);
        Assert.Empty(missions.Where(row => !Acts(row).Any(act => row.Parameter.Zip(act).All(pair => pair.First.Length == 0 || pair.First == pair.Second))).Select(row => row.Id));

        // The parameters that the counters send.
        IEnumerable<string[]> Acts(OVMod.Data.Achievement row) => row.Condition switch
        {
            ConditionType.STAGE_START => stages.Where(stage => stage.Category != "BOSS").Select(stage => new[] { stage.Category, stage.Id }),
            ConditionType.STAGE_END => stages.Where(stage => stage.Category is "PVE" or "BOSS" or "SURVIVAL").Select(stage => new[] { stage.Id, "SUCCESS", "0", $"{stage.Diff}" }),
            ConditionType.BADGE_COLLECT => stages.Where(stage => stage.IsPvE).GroupBy(stage => (stage.Episode, stage.Diff))
                .Where(tour => 3 * tour.Count() >= row.Point).Select(tour => new[] { tour.Key.Episode, $"{tour.Key.Diff}" }),
            ConditionType.ASSET_COLLECT => Enum.GetNames<EPOINT_TYPE>().Select(currency => new[] { currency }),
            ConditionType.ITEM_EQUIP_WITH_ICON => ItemTable.Instance.GetList().Select(item => new[] { item.Category, item.Type, item.Parts, item.Icon }),
            ConditionType.ACHIVE_COLLECT => row.Parameter.Count(id => AchievementTable.Instance.Find(id) is not null) >= row.Point ? [[]] : [],
            ConditionType.WEAPON_COLLECT or ConditionType.TECHNIQUE_COLLECT or ConditionType.BACKPACK_COLLECT
                or ConditionType.PLAY_EPISODE_CLEAR or ConditionType.CHARACTER_UPGRADE_TRY => [],
            _ => [["", "", "", "", ""]],
        };
    }
}
