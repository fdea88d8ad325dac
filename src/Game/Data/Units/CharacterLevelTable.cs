using System.Globalization;

namespace OVMod.Data;

public sealed class CharacterLevel : Row
{
    public override string? Key => Level.ToString(CultureInfo.InvariantCulture);

    /// <summary>The lowest grade at which a unit can reach this level.</summary>
    public uint Grade { get; private set; }
    public uint Level { get; private set; }
    /// <summary>The total experience at which this level is complete.</summary>
    public uint Exp { get; private set; }
    /// <summary>The durability maximum of a unit at this level.</summary>
    public uint Durability { get; private set; }

    public override bool Load(Query row)
    {
        Grade = row.UInt("_GRADE");
        Level = row.UInt("_LEVEL");
        Exp = row.UInt("_EXP");
        Durability = row.UInt("_DURABILITY");
        return true;
    }
}

/// <summary>The one level curve of all units; a unit's grade sets how far up it can go.</summary>
public sealed class CharacterLevelTable : GenericTable<CharacterLevelTable, CharacterLevel>
{
    public sealed class GradeInfo(uint grade)
    {
        public uint Grade { get; } = grade;
        public uint MaxLevel { get; internal set; }
    }

    private readonly Dictionary<uint, CharacterLevel> m_levelTable = [];
    private readonly Dictionary<uint, GradeInfo> m_gradeInfoTable = [];

    public override string KeyField => "_LEVEL";

    public override bool LoadFromSQL()
    {
        using var query = DBMS.Query("SELECT * FROM " + TableName);
        while (query?.Step() ?? false)
        {
            var level = new CharacterLevel();
            level.Load(query);
            if (!m_gradeInfoTable.TryGetValue(level.Grade, out var info))
                m_gradeInfoTable.Add(level.Grade, info = new GradeInfo(level.Grade));
            if (m_levelTable.TryAdd(level.Level, level))
                info.MaxLevel = uint.Max(info.MaxLevel, level.Level);
            else
                Logger.Error($"ALREADY EXIST IN TABLE - LEVEL: {level.Level}");
        }
        return true;
    }

    public override void Clear()
    {
        base.Clear();
        m_levelTable.Clear();
        m_gradeInfoTable.Clear();
    }

    public GradeInfo? FindGradeInfo(uint grade) => m_gradeInfoTable.GetValueOrDefault(grade);

    public uint MaxLevel(uint grade) => FindGradeInfo(grade)?.MaxLevel ?? 0;

    /// <summary>The highest experience that a unit of the grade can hold.</summary>
    public uint MaxExp(uint grade) =>
        FindGradeInfo(grade) is { } info ? (m_levelTable.GetValueOrDefault(info.MaxLevel - 1)?.Exp ?? 0) + 1 : 0;

    /// <summary>A level's row; none above the grade's highest level. Grade 0 sets no limit.</summary>
    public CharacterLevel? GetLevelInfo(uint level, uint grade) =>
        grade != 0 && level > MaxLevel(grade) ? null : m_levelTable.GetValueOrDefault(level);

    /// <summary>The level for an amount of experience: the first level whose own experience is not below it.</summary>
    public uint CalculateLevel(uint grade, uint exp)
    {
        if (CheckGrade(grade) is not { } info)
            return 0;
        for (var level = 1u; level <= info.MaxLevel; level++)
            if (m_levelTable.TryGetValue(level, out var row) && row.Exp >= exp)
                return level;
        return 1;
    }

    public bool IsLevelUp(uint grade, uint curLevel, uint curExp) =>
        CheckGrade(grade) is { } info && curLevel < info.MaxLevel
        && m_levelTable.TryGetValue(curLevel, out var row) && curExp >= row.Exp;

    public CharacterLevel? GetNextLevel(uint grade, uint level) =>
        CheckGrade(grade) is { } info && level < info.MaxLevel ? m_levelTable.GetValueOrDefault(level + 1) : null;

    private GradeInfo? CheckGrade(uint grade)
    {
        var info = FindGradeInfo(grade);
        if (info is null)
            Logger.Error($"INVALID GRADE - GRADE: {grade}");
        return info;
    }
}
