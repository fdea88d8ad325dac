using OVMod.Data;
using OVMod.SubSystem;

namespace OVMod.Instance;

// The systems that the player's progress has unlocked.
public sealed partial class LocalPlayer
{
    public bool IsUnlockedSystem(UnlockType type, string tag)
    {
        switch (type)
        {
            case UnlockType.Tutorial:
                // A lesson opens what it teaches as it begins.
                var chapter = Configure.Instance.GetString(tag, "");
                return Manager.GetSystem<TutorialManager>() is { } lessons && (lessons.IsCompleted(chapter) || lessons.ActivatedChapter?.Reference.Id == chapter);
            case UnlockType.Stage:
                var arrival = PlayRecordManager.ArrivalRecordId;
                return !string.IsNullOrEmpty(arrival) && string.CompareOrdinal(arrival, Configure.Instance.GetString(tag, "")) >= 0;
            case UnlockType.Level:
                return Level >= Configure.Instance.GetInteger(tag, 0);
            default:
                return false;
        }
    }

    /// <summary>Whether a constant's stage is won, or its lesson done or due. The server hands out missions by the same rule.</summary>
    public bool HasReached(string tag) => IsUnlockedSystem(UnlockType.Tutorial, tag)
        || (Opener(tag) is { } stage && string.CompareOrdinal(PlayRecordManager.ArrivalRecordId, stage.Id) >= 0);

    /// <summary>
    /// The number of the stage on Earth after which a system opens, or null when it does not depend on a stage. Its constant
    /// names the stage or a chapter of the tutorial.
    /// </summary>
    public static int? OpeningStage(string tag) => Opener(tag) is { } stage ? int.Parse(stage.Index, Utils.Culture) : null;

    private static Stage? Opener(string tag)
    {
        var opener = Configure.Instance.GetString(tag, "");
        return StageTable.Instance.Find(TutorialTable.Instance.Find(opener) is { } chapter ? chapter.Param1 : opener);
    }

    public bool IsUnlockUpgradeSystem => IsUnlockedSystem(UnlockType.Tutorial, "SYSTEM_UNLOCK_UPGRADE");
    public bool IsAvailableAchievements => IsUnlockedSystem(UnlockType.Tutorial, "SYSTEM_UNLOCK_ACHIEVEMENTS");
    public bool IsUnlockUnitSellSystem => IsUnlockedSystem(UnlockType.Tutorial, "SYSTEM_UNLOCK_UNIT_SELL");
    public bool IsUnlockDisassembleSystem => IsUnlockedSystem(UnlockType.Tutorial, "SYSTEM_UNLOCK_DISASSEMBLE");
    public bool IsUnlockPromoteSystem => IsUnlockedSystem(UnlockType.Tutorial, "SYSTEM_UNLOCK_PROMOTE");
    public bool IsUnlockSiegeWar => IsUnlockedSystem(UnlockType.Tutorial, "SYSTEM_UNLOCK_SIEGEWAR");

    public bool IsAvailablePvPTeam => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_PVP_TEAM");
    public bool IsAvailablePvPTagmatch => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_PVP_TAG");
    public bool IsAvailablePvP => IsAvailablePvPTeam || IsAvailablePvPTagmatch;
    public bool IsAvailableSurvival => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_SURVIVAL");
    public bool IsAvailableBoss => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_BOSS");
    public bool IsUnlockRtBSystem => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_PVP_REAL");
    public bool IsUnlockResearchSystem => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_RESEARCH");
    public bool IsUnlockGeneralStore => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_GENERAL_STORE");
    public bool IsTimeReward => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_TIME_REWARD");
    public bool IsRouletteReward => IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_ROULETTE_REWARD");

    /// <summary>The realm war stays locked as long as the constants name no stage for it.</summary>
    public bool IsUnlockRvRSystem =>
        Configure.Instance.IsValid("SYSTEM_UNLOCK_RVR") && IsUnlockedSystem(UnlockType.Stage, "SYSTEM_UNLOCK_RVR");
}
