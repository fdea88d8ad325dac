namespace OVMod.Data;

/// <summary>A research that raises one stat with every level.</summary>
public sealed class Research : Row
{
    private string m_name = "";
    private string m_convertedName = "";
    private string m_convertedDesc = "";

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public string Icon { get; private set; } = "";
    /// <summary>The code of the stat that it raises.</summary>
    public string Stats { get; private set; } = "";
    public uint Grade { get; private set; }
    public uint PlayerLevel { get; private set; }
    public uint RequireBattleshipLevel { get; private set; }
    public uint MaxLevel { get; private set; }
    public EPOINT_TYPE CostType { get; private set; }
    public double CostPerLevel { get; private set; }
    public EPOINT_TYPE ImmCostType { get; private set; }
    /// <summary>The time for the first level, in minutes. Reaching level L takes L times as long.</summary>
    public uint TimePerLevel { get; private set; }
    public double IncreasePerLevel { get; private set; }

    public string Name => m_convertedName.Length > 0 ? m_convertedName : m_convertedName = TextTable.Localization(m_name);
    public string Desc => m_convertedDesc.Length > 0 ? m_convertedDesc : m_convertedDesc = TextTable.Localization(m_name + "_DESC");

    /// <summary>The price of the next level.</summary>
    public uint CalculateLevelUpCost(uint curLevel, out EPOINT_TYPE costType)
    {
        costType = curLevel < MaxLevel ? CostType : EPOINT_TYPE.UNKNOWN;
        return curLevel < MaxLevel ? (uint)((curLevel + 1) * CostPerLevel) : 0;
    }

    /// <summary>The price of finishing a research at once, by the number of seconds that are left.</summary>
    public uint CalculateImmLevelUpCost(double remainedTime, out EPOINT_TYPE costType)
    {
        costType = ImmCostType;
        return Prices.ResearchNow(remainedTime);
    }

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        Icon = row.String("_ICON");
        m_name = row.String("_NAME");
        Stats = row.String("_STATS");
        Grade = row.UInt("_GRADE");
        PlayerLevel = row.UInt("_PLAYER_LEVEL");
        RequireBattleshipLevel = row.UInt("_BATTLESHIP_LEVEL");
        MaxLevel = row.UInt("_MAX_LEVEL");
        CostType = row.Enum("_COST_TYPE", EPOINT_TYPE.UNKNOWN);
        CostPerLevel = row.Double("_COST_VALUE_P_LV");
        ImmCostType = row.Enum("_IMM_COST_TYPE", EPOINT_TYPE.UNKNOWN);
        TimePerLevel = row.UInt("_TIME_P_LV");
        IncreasePerLevel = row.Double("_INCREASE_P_LV");
        return true;
    }
}

public sealed class ResearchTable : GenericTable<ResearchTable, Research>
{
    public override string KeyField => "ID";

    /// <summary>The researches that a battleship of a grade opens.</summary>
    public List<Research> GetList(int gradeIndex) => GetList("GRADE <= ?1", [gradeIndex]);
}
