using System.Globalization;

namespace OVMod.Data;

/// <summary>A stage: where and against whom a battle is fought, what it costs and what it gives.</summary>
public sealed class Stage : Row
{
    /// <summary>Multipliers of a kind of computer-controlled units; 1 changes nothing.</summary>
    public readonly record struct NPCAbility(float LifIncrease, float AtkIncrease);

    /// <summary>A team is clearly too weak if it is so many levels below its enemies and has no more than this part of theirs.</summary>
    private const int LevelsShort = 3;
    private const float PartShort = 0.75f;

    private readonly string[] m_reward = ["", "", ""];
    private readonly NPCAbility[] m_npcAbility = new NPCAbility[4];

    public override string? Key => Id;

    /// <summary>For PvE stages a decimal number; its last two digits are the stage's number in the episode.</summary>
    public string Id { get; private set; } = "0";
    public int Energy { get; private set; }
    public string Category { get; private set; } = "";
    public string Episode { get; private set; } = "";
    public string Scene { get; private set; } = "UNKNOWN";
    public int Diff { get; private set; }
    public string EnterMsg { get; private set; } = "";
    public string EndMsg { get; private set; } = "";
    public string StartMsg { get; private set; } = "";
    /// <summary>The durability that the battle costs each unit.</summary>
    public int DecDurabiliy { get; private set; }
    /// <summary>The level of the stage's units; with 0 each unit has its own.</summary>
    public int NpcLevel { get; private set; }
    /// <summary>The lowest level of a team that is not clearly too weak for the stage's units. Who goes straight on has it.</summary>
    public int AdvisedLevel => Math.Max(1, Math.Min(NpcLevel - LevelsShort, (int)(NpcLevel * PartShort)) + 1);
    public int RequireLevel { get; private set; }
    /// <summary>The stage that must be cleared before this one. These links form the chain of stages.</summary>
    public string RequireStage { get; private set; } = "";
    /// <summary>Ids of three reward groups, empty where there is none.</summary>
    public IReadOnlyList<string> Reward => m_reward;
    public int RewardExp { get; private set; }
    public int RewardGold { get; private set; }
    public string Emphasis { get; private set; } = "";
    public int MinGamePoints { get; private set; }
    public int MaxGamePoints { get; private set; }
    public int LimitSeconds { get; private set; }
    /// <summary>Seconds above which the best grade is lost.</summary>
    public int HTime { get; private set; }
    /// <summary>Seconds above which the middle grade is lost.</summary>
    public int LTime { get; private set; }
    public string MissionTitle { get; private set; } = "";
    public string MissionDesc { get; private set; } = "";

    /// <summary>By kind of unit: 0 melee, 1 ranged, 2 phase boss, 3 stage boss.</summary>
    public IReadOnlyList<NPCAbility> NpcAbility => m_npcAbility;

    public bool IsPvE => Category == "PVE";
    public bool IsBoss => Category == "BOSS";
    public bool IsSurvival => Category == "SURVIVAL";
    public bool IsPvPTeamplay => Category == "PVP_TEAMPLAY";
    public bool IsPvPTagmatch => Category == "PVP_TAGMATCH";
    public bool IsPvP => IsPvPTeamplay || IsPvPTagmatch;
    public bool IsRvR => Category == "RVR";

    /// <summary>The stage's number within its episode.</summary>
    public string Index => Utils.Format("{0:n00}", int.Parse(Id, CultureInfo.InvariantCulture) % 100);

    public string Title
    {
        get
        {
            if (!IsPvE)
                return TextTable.Localization(Category);
            // The text is "-" in a language that needs no word behind the number.
            var area = TextTable.Localization("AREA") is var word and not "-" ? word : "";
            var title = $"{TextTable.Localization(Episode)} {Index} {area}";
            return Diff > 0 ? $"{title}({TextTable.Localization(Diff == 1 ? "HARD" : "HELL")})" : title.TrimEnd();
        }
    }

    public string? Desc => null;

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        Energy = row.Int("_ENERGY");
        Category = row.String("_CATEGORY");
        Episode = row.String("_EPISODE");
        Scene = row.String("_SCENE");
        Diff = row.Int("_DIFF");
        EnterMsg = row.String("_ENTER_MSG");
        EndMsg = row.String("_END_MSG");
        StartMsg = row.String("_START_MSG");
        DecDurabiliy = row.Int("_DURABILITY");
        NpcLevel = row.Int("_NPC_LEVEL");
        m_npcAbility[0] = m_npcAbility[1] = new NPCAbility(row.Float("_NPC_HP"), row.Float("_NPC_ATK"));
        m_npcAbility[2] = new NPCAbility(row.Float("_PB_HP"), row.Float("_PB_ATK"));
        m_npcAbility[3] = new NPCAbility(row.Float("_SB_HP"), row.Float("_SB_ATK"));
        RequireLevel = row.Int("_REQUIRE_LEVEL");
        RequireStage = row.String("_REQUIRE_STAGE");
        for (var i = 0; i < m_reward.Length; i++)
            m_reward[i] = row.String($"_REWARD_{i + 1}");
        RewardExp = row.Int("_REWARD_EXP");
        RewardGold = row.Int("_REWARD_GOLD");
        Emphasis = row.String("_EMPHASIS");
        MinGamePoints = row.Int("_MIN_GAME_POINTS");
        MaxGamePoints = row.Int("_MAX_GAME_POINTS");
        LimitSeconds = row.Int("_LIMIT_TIME");
        HTime = row.Int("_H_TIME");
        LTime = row.Int("_L_TIME");
        MissionTitle = TextTable.Localization(row.String("_MISSION_TITLE"));
        MissionDesc = TextTable.Localization(row.String("_MISSION_DESC"));
        return true;
    }
}

public sealed class StageTable : GenericTable<StageTable, Stage>
{
    public const int MAX_DIFF = 3;

    private readonly List<Stage> m_stages = [];

    public override string KeyField => "_ID";

    public override bool LoadFromSQL()
    {
        if (!LoadAll())
            return false;
        m_stages.AddRange(Values);
        return true;
    }

    public override void Clear()
    {
        base.Clear();
        m_stages.Clear();
    }

    public override Stage? Find(string? key) => key is not null && TryGetKept(key, out var stage) ? stage : null;

    public override string? MakeQuery(string? where) => null;

    /// <summary>The stages of a category and an episode; a difficulty below 0 stands for all.</summary>
    public List<Stage> GetStageList(string category, string episode, int diff) =>
        m_stages.FindAll(s => s.Category == category && s.Episode == episode && (diff < 0 || s.Diff == diff));

    public List<Stage> GetStageList(string category) => m_stages.FindAll(s => s.Category == category);

    public List<Stage> GetStageList(string episode, int diff) =>
        m_stages.FindAll(s => s.Episode.Length > 0 && s.Episode == episode && (diff < 0 || s.Diff == diff));

    public Stage? GetFirstStage(string category, string episode) =>
        Outermost(-1, s => s.Category == category && (episode.Length == 0 || s.Episode == episode));

    public Stage? GetFirstStage(Episode episode, int diff) => Outermost(-1, s => IsIn(s, episode, diff));

    public Stage? GetLastStage(Episode episode, int diff) => Outermost(1, s => IsIn(s, episode, diff));

    /// <summary>The first stage that requires this one.</summary>
    public Stage? NextStage(Stage? stage) => stage is null ? null : m_stages.Find(s => s.RequireStage == stage.Id);

    public Stage? NextStage(string id) => NextStage(Find(id));

    /// <summary>The stage that this one requires.</summary>
    public Stage? PrevStage(Stage? stage) => stage is null ? null : Find(stage.RequireStage);

    public Stage? PrevStage(string id) => PrevStage(Find(id));

    public bool IsLastStage(string stageId) => Find(stageId) is { } stage
        && EpisodeTable.Instance.Find(stage.Episode) is { } episode && GetLastStage(episode, stage.Diff) == stage;

    private static bool IsIn(Stage stage, Episode episode, int diff) =>
        stage.Category == episode.Category && stage.Episode == episode.Id && stage.Diff == diff;

    /// <summary>The stage with the smallest (-1) or largest (1) id.</summary>
    private Stage? Outermost(int side, Predicate<Stage> filter)
    {
        Stage? found = null;
        foreach (var stage in m_stages)
            if (filter(stage) && (found is null || int.Sign(Row.CompareText(stage.Id, found.Id)) == side))
                found = stage;
        return found;
    }
}
