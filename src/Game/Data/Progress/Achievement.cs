using OVMod.Ach;

namespace OVMod.Data;

/// <summary>An achievement: what it counts, who can see it, and its reward.</summary>
public sealed class Achievement : Row
{
    public const int MAX_REQUIRED = 2;
    public const int MAX_PARAM = 5;

    private readonly string[] m_required = new string[MAX_REQUIRED];
    private readonly string[] m_parameter = new string[MAX_PARAM];
    private string? m_storedName;
    private string? m_storedComment;

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public string Icon { get; private set; } = "";
    /// <summary>Its id at the platform's games service.</summary>
    public string PlatformId { get; private set; } = "";
    public string NotiType { get; private set; } = "";
    /// <summary>Text ids of formats for the name and the comment; both may be empty.</summary>
    public string NameTag { get; private set; } = "";
    public string CommentTag { get; private set; } = "";
    public int Align { get; private set; }
    public string RequiredStage { get; private set; } = "";
    public IReadOnlyList<Achievement> RequiredAchievements { get; private set; } = [];
    /// <summary>The list in which it is shown.</summary>
    public string Category { get; private set; } = "";
    public ConditionType Condition { get; private set; }
    public IReadOnlyList<string> Parameter => m_parameter;
    /// <summary>The amount to reach.</summary>
    public uint Point { get; private set; }
    public string RewardType { get; private set; } = "";
    public int RewardValue { get; private set; }
    /// <summary>The screen that it leads to.</summary>
    public string Function { get; private set; } = "";
    public int Exp { get; private set; }
    /// <summary>The player levels at which it is listed. With 0 as the lowest, it is listed at every level.</summary>
    public int LevelMin { get; private set; }
    public int LevelMax { get; private set; }
    public int Step { get; private set; }

    /// <summary>The constant that says when the screen or mode for this achievement is unlocked; null if it is open from the start.</summary>
    public string? UnlockConstant => Function == "RVR" ? "SYSTEM_UNLOCK_RVR" : (Condition, Parameter[0]) switch
    {
        (ConditionType.ITEM_UPGRADE or ConditionType.CHARACTER_UPGRADE, _) => "SYSTEM_UNLOCK_UPGRADE",
        (ConditionType.ITEM_PROMOTION or ConditionType.CHARACTER_PROMOTION, _) => "SYSTEM_UNLOCK_PROMOTE",
        (ConditionType.ITEM_DISASSEMBLE or ConditionType.CHARACTER_DISASSEMBLE, _) => "SYSTEM_UNLOCK_DISASSEMBLE",
        (ConditionType.STAGE_START, "PVP_TEAMPLAY") => "SYSTEM_UNLOCK_PVP_TEAM",
        (ConditionType.STAGE_START, "PVP_TAGMATCH") => "SYSTEM_UNLOCK_PVP_TAG",
        (ConditionType.STAGE_START, "SURVIVAL") => "SYSTEM_UNLOCK_SURVIVAL",
        _ => null,
    };

    public string Name
    {
        get
        {
            if (NameTag.Length == 0)
                return m_storedName ??= TextTable.Localization("ACH_NAME_" + Id);
            m_storedName ??= TextTable.Localization(NameTag);
            return m_storedName.Length > 0 ? Utils.SafeFormat(m_storedName, Point) : "";
        }
    }

    public string? Comment
    {
        get
        {
            if (m_storedComment is not null)
                return m_storedComment;
            if (CommentTag.Length == 0)
                return m_storedComment = TextTable.Localization("ACH_DESC_" + Id);
            var format = TextTable.Localization(CommentTag);
            if (format.Length > 0)
                return m_storedComment = Utils.SafeFormat(format, Point);
            Logger.Warning("Invalid format string - id: " + CommentTag);
            return null;
        }
    }

    /// <summary>Looks the required achievements up; unknown ids are left out.</summary>
    public void BuildRuntimeInfo(AchievementTable table) =>
        RequiredAchievements = [.. m_required.Select(table.Find).OfType<Achievement>()];

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        Icon = row.String("_ICON");
        PlatformId = row.String(OperatingSystem.IsIOS() ? "_GAME_CENTER" : "_GOOGLE_PLAY").Trim();
        NotiType = row.String("_NOTI");
        NameTag = row.String("_TAG_NAME");
        CommentTag = row.String("_TAG_COMMENT");
        Align = row.Int("_ALIGN") is var align and not 0 ? align : int.MaxValue;
        RequiredStage = row.String("_REQURIED_STAGE");
        for (var i = 0; i < MAX_REQUIRED; i++)
            m_required[i] = row.String($"_REQUIRED_{i + 1}");
        Category = row.String("_CATEGORY");
        Condition = row.Enum("_CONDITION", ConditionType._UNKNOWN);
        for (var i = 0; i < MAX_PARAM; i++)
            m_parameter[i] = row.String($"_PARAM_{i + 1}");
        Point = row.UInt("_POINT");
        RewardType = row.String("_REWARD_TYPE");
        RewardValue = row.Int("_REWARD_VALUE");
        Function = row.String("_FUNCTION");
        Exp = row.Int("_EXP");
        LevelMin = row.Int("_LEVEL_MIN");
        LevelMax = row.Int("_LEVEL_MAX");
        Step = row.Int("_STEP");
        return true;
    }
}
