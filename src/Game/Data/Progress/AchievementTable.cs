using System.Globalization;
using OVMod.Ach;

namespace OVMod.Data;

/// <summary>All achievements, by id, by list and by what they count.</summary>
public sealed class AchievementTable : GenericTable<AchievementTable, Achievement>
{
    /// <summary>The achievements that one list shows.</summary>
    public readonly record struct CategoryGroup(string CategoryName, List<Achievement> Table);

    /// <summary>The achievements that count one kind of action.</summary>
    public readonly record struct ConditionGroup(ConditionType Condition, List<Achievement> Table);

    private readonly Dictionary<string, CategoryGroup> m_categoryTable = new(StringComparer.Ordinal);
    private readonly Dictionary<ConditionType, ConditionGroup> m_conditionTable = [];

    public override string KeyField => "_ID";

    public override bool LoadFromSQL()
    {
        if (!LoadAll())
        {
            Logger.Error("Failed to load achievement database");
            return false;
        }
        BuildRequiredInfo();
        return true;
    }

    public override bool AddData(Achievement achievement)
    {
        base.AddData(achievement);
        if (!m_categoryTable.TryGetValue(achievement.Category, out var category))
            m_categoryTable.Add(achievement.Category, category = new CategoryGroup(achievement.Category, []));
        category.Table.Add(achievement);
        if (!m_conditionTable.TryGetValue(achievement.Condition, out var condition))
            m_conditionTable.Add(achievement.Condition, condition = new ConditionGroup(achievement.Condition, []));
        condition.Table.Add(achievement);
        return true;
    }

    public void BuildRequiredInfo()
    {
        foreach (var achievement in Values)
            achievement.BuildRuntimeInfo(this);
    }

    public override Achievement? Find(string? key) => key is not null && TryGetKept(key, out var found) ? found : null;

    public override string? MakeQuery(string? where) => null;

    /// <summary>The achievements that count a kind of action; null if there are none. It is the table's own list, which must not be changed.</summary>
    public List<Achievement>? GetList(ConditionType condition) => m_conditionTable.GetValueOrDefault(condition).Table;

    /// <summary>The achievements that a list shows to a player of the given level.</summary>
    public List<Achievement> GetListByCategory(string type, uint level) =>
        m_categoryTable.GetValueOrDefault(type).Table?.FindAll(a => a.LevelMin == 0 || (a.LevelMin <= level && level <= a.LevelMax)) ?? [];

    /// <summary>The badge achievements of an episode at a difficulty.</summary>
    public List<Achievement> GetBadgeList(string episode, int diff)
    {
        var difficulty = diff.ToString(CultureInfo.InvariantCulture);
        return GetList(ConditionType.BADGE_COLLECT)?.FindAll(a => a.Parameter[0] == episode && a.Parameter[1] == difficulty) ?? [];
    }

    public override void Clear()
    {
        m_categoryTable.Clear();
        m_conditionTable.Clear();
        base.Clear();
    }
}
