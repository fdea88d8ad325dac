using OVMod.Data;

namespace OVMod.Instance;

/// <summary>The stages that the player has cleared. Stage ids are digits of one length, so they compare as texts.</summary>
public static class PlayRecordManager
{
    private static Dictionary<string, PlayRecord>? s_table;

    public static bool IsInitialized => s_table is not null;

    /// <summary>The furthest stage reached.</summary>
    public static string? ArrivalRecordId { get; set; }

    /// <summary>The stage played last.</summary>
    public static string? LastRecordId { get; set; }

    public static void Initialize(string lastStage, List<PVERECORD_INFO> recordList)
    {
        s_table = [];
        foreach (var info in recordList)
            s_table.TryAdd(info.RefId, new PlayRecord(info));
        LastRecordId = lastStage;
        Logger.Trace("[PELMAR] LATEST PLAY STAGE - " + lastStage);
    }

    public static void Reset()
    {
        LastRecordId = null;
        ArrivalRecordId = null;
        s_table = null;
    }

    public static bool IsCompleted(string? id) => Find(id) is { PlayTime: not 0 };

    public static bool IsCompleted(Stage stage) => IsCompleted(stage.Id);

    public static bool IsPlayable(Stage stage) => stage.RequireStage is null or "" or "0" || IsCompleted(stage.RequireStage);

    public static PlayRecord? FindRecord(Stage stage) => Find(stage.Id);

    /// <summary>The badges earned in an episode at one difficulty.</summary>
    public static uint CalculateGradeCount(string episode, int diff)
    {
        var count = 0u;
        foreach (var record in s_table?.Values ?? Enumerable.Empty<PlayRecord>())
            if (record.PlayTime != 0 && StageTable.Instance.Find(record.Id) is { } stage && stage.Episode == episode && stage.Diff == diff)
                count += record.Badge;
        return count;
    }

    /// <summary>Records a cleared stage. Returns true if there was no record of it.</summary>
    public static bool Update(string stageId, uint playTime, uint badge)
    {
        LastRecordId = stageId;
        if (string.IsNullOrEmpty(ArrivalRecordId) || string.CompareOrdinal(ArrivalRecordId, stageId) < 0)
            ArrivalRecordId = stageId;

        // A battle of the tutorial may end before the records are loaded; the server's list will contain it.
        if (s_table is null)
            return false;
        if (s_table.TryGetValue(stageId, out var record))
        {
            if (record.PlayTime == 0 || playTime < record.PlayTime)
                record.UpdatePlayTime(playTime);
            if (badge > record.Badge)
            {
                record.UpdateBadge(badge);
                AchievementManager.Counters?.BADGE_COLLECT();
            }
            return false;
        }
        s_table.Add(stageId, new PlayRecord(stageId, playTime, badge));
        AchievementManager.Counters?.BADGE_COLLECT();
        return true;
    }

    private static PlayRecord? Find(string? id) => id is null ? null : s_table?.GetValueOrDefault(id);
}
