namespace OVMod.Data;

/// <summary>A buff that a team earns by units of one grade, of one vocation, or of a given combination.</summary>
public sealed partial class TeamBonus : Row
{
    /// <summary>The kinds of bonus, in the order in which <see cref="TeamBonusTable"/> finds them for a team.</summary>
    public enum Category
    {
        GRADE,
        VOCATION,
        CHARACTER,
        MAX,
    }

    private string[] m_characterArray = [];

    public override string? Key => BuffId;

    public uint Grade { get; private set; }
    public uint GradeCount { get; private set; }
    public string Vocation { get; private set; } = "";
    public uint VocationCount { get; private set; }
    /// <summary>The ids of the units in the combination; an unused place is empty.</summary>
    public IReadOnlyList<string> CharacterArray => m_characterArray;
    public string BuffId { get; private set; } = "";
    public Buff? Buff { get; private set; }

    public bool HasCharacter(string id) => id.Length > 0 && Array.IndexOf(m_characterArray, id) >= 0;

    public override bool Load(Query row)
    {
        Grade = row.UInt("GRADE");
        GradeCount = row.UInt("GRADE_COUNT");
        Vocation = row.String("VOCATION");
        VocationCount = row.UInt("VOCATION_COUNT");
        m_characterArray = new string[Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0)];
        for (var i = 0; i < m_characterArray.Length; i++)
            m_characterArray[i] = row.String($"CHAR_{i + 1}");
        BuffId = row.String("BUFF");
        Buff = BuffTable.Instance.Find(BuffId);
        return true;
    }
}

public sealed partial class TeamBonusTable : GenericTable<TeamBonusTable, TeamBonus>
{
    public override string KeyField => "BUFF";

    public List<TeamBonus> List() => All(null);

    /// <summary>The first row of an SQL query, with values for its ?1, ?2 and so on.</summary>
    public TeamBonus? FindFromDB(string? query, params ReadOnlySpan<object> values) =>
        Select(query, false, values) is [var bonus, ..] ? bonus : null;
}
