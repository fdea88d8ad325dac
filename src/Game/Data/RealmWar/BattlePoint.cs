using System.Globalization;

namespace OVMod.Data;

/// <summary>A planet, cannon, base or hole on the realm war's map.</summary>
public sealed class BattlePoint : Row
{
    private readonly string[] m_envBuffArray = new string[4];
    private readonly string[] m_slotBuffArray = new string[3];
    private readonly string[] m_slotType = new string[3];
    private readonly uint[] m_slotMax = new uint[3];
    private string m_name = "";

    public override string? Key => Id.ToString(CultureInfo.InvariantCulture);

    /// <summary>The number that the point has on the map.</summary>
    public uint Id { get; private set; }
    /// <summary>PLANET, CANNON, BASE, BLACKHOLE or WHITEHOLE.</summary>
    public string Type { get; private set; } = "";
    public EREALM_TYPE Realm { get; private set; }
    /// <summary>The strength of the defenders, from 1.</summary>
    public uint Grade { get; private set; }
    public uint MaxPoint { get; private set; }
    public string Prefab { get; private set; } = "";
    /// <summary>Seconds that an exploration takes.</summary>
    public double Time { get; private set; }
    public uint Exp { get; private set; }
    public uint Cost { get; private set; }
    public string ExploreReward { get; private set; } = "";
    public string WinReward { get; private set; } = "";
    public string LoseReward { get; private set; } = "";
    public string ShipWinReward { get; private set; } = "";
    public string ShipLoseReward { get; private set; } = "";
    public IReadOnlyList<string> EnvBuffArray => m_envBuffArray;
    /// <summary>By supply slot: the buff it grants, the item it takes, how many it takes.</summary>
    public IReadOnlyList<string> SlotBuffArray => m_slotBuffArray;
    public IReadOnlyList<string> SlotType => m_slotType;
    public IReadOnlyList<uint> SlotMax => m_slotMax;

    public string NameCode => m_name.Length > 0 ? m_name : $"BATTLEPOINT_{Id:00}";
    public string Name => TextTable.Localization(NameCode);

    public string Desc => Type switch
    {
        "PLANET" => TextTable.Localization($"BATTLEPOINT_{Id:00}_DESC"),
        "CANNON" => TextTable.Localization("BATTLEPOINT_CANNON_DESC"),
        _ => "",
    };

    public bool IsBattlePoint => Type == "PLANET";
    public bool IsCannonPoint => Type == "CANNON";
    public bool IsStructure => !IsBattlePoint;
    public bool IsHole => Type is "BLACKHOLE" or "WHITEHOLE";
    /// <summary>Whether the realms fight for the point. It blocks the way of realms that hold too little of it.</summary>
    public bool IsContested => IsBattlePoint || IsCannonPoint;
    public bool IsBase => Type == "BASE";

    /// <summary>The level near which the defenders are, whichever side they belong to.</summary>
    public int DefenderLevel => Configure.Instance.GetInteger(Utils.Format("RVR_DEFENDER_LEVEL_{0}", Grade), 1);

    /// <summary>The sum of the buffs that the point's surroundings give to units, as a new list.</summary>
    public Stats.Collection EnvironmentBuff
    {
        get
        {
            var sum = new Stats.Collection();
            foreach (var id in m_envBuffArray)
                sum.Add(BuffTable.Instance.Find(id)?.StatList);
            return sum;
        }
    }

    /// <summary>The articles that a team can win here: first the winner's, then those that only the loser can get.</summary>
    public List<Article> GetBattleRewardList() => GetRewards(WinReward, LoseReward);

    public List<Article> GetShipBattleRewardList() => GetRewards(ShipWinReward, ShipLoseReward);

    public override bool Load(Query row)
    {
        Id = row.UInt("_ID");
        Type = row.String("_TYPE");
        m_name = row.String("_NAME");
        Realm = (EREALM_TYPE)row.Int("_REALM");
        Grade = row.UInt("_GRADE");
        MaxPoint = row.UInt("_CAPTURE_POINT");
        Prefab = row.String("_PREFAB");
        Time = row.Double("_EXPLORE_TIME") * 60;
        Exp = row.UInt("_EXPLORE_EXP");
        Cost = row.UInt("_EXPLORE_COST");
        ExploreReward = row.String("_EXPLORE_REWARD");
        WinReward = row.String("_WIN_REWARD");
        LoseReward = row.String("_LOSE_REWARD");
        ShipWinReward = row.String("_SHIP_WIN_REWARD");
        ShipLoseReward = row.String("_SHIP_LOSE_REWARD");
        for (var i = 0; i < m_envBuffArray.Length; i++)
            m_envBuffArray[i] = row.String($"_BUFF_REFERENCE{i + 1}");
        for (var i = 0; i < m_slotType.Length; i++)
        {
            m_slotBuffArray[i] = row.String($"_SLOT_{i + 1}_BUFF");
            m_slotType[i] = row.String($"_SLOT_{i + 1}_TYPE");
            m_slotMax[i] = row.UInt($"_SLOT_{i + 1}_MAX");
        }
        return true;
    }

    private static List<Article> GetRewards(string win, string lose)
    {
        var articles = RvRBattleRewardTable.Instance.GetRewardList([win]);
        RvRBattleRewardTable.AddNew(articles, RvRBattleRewardTable.Instance.GetRewardList([lose]));
        return articles;
    }
}

public sealed partial class BattlePointTable : GenericTable<BattlePointTable, BattlePoint>
{
    public override string KeyField => "_ID";

    /// <summary>The seconds that an exploration takes. The unit and its realm each shorten it by a fraction.</summary>
    public int CalculateExploreTime(string destination, float exploreDecrease, double realmEffValue)
    {
        if (Find(destination) is not { } point)
            return 0;
        return int.Max((int)(point.Time - point.Time * (exploreDecrease + realmEffValue)), 0);
    }
}
