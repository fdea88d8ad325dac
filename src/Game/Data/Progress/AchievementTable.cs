using System.Globalization;
using OVMod.Ach;

namespace OVMod.Data;

/// <summary>All achievements, by id, by list and by what they count.</summary>
public sealed class AchievementTable : GenericTable<AchievementTable, Achievement>
{
    private readonly Dictionary<string, List<Achievement>> m_categoryTable = new(StringComparer.Ordinal);
    private readonly Dictionary<ConditionType, List<Achievement>> m_conditionTable = [];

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
        AddTo(m_categoryTable, achievement.Category, achievement);
        AddTo(m_conditionTable, achievement.Condition, achievement);
        return true;
    }

    public void BuildRequiredInfo()
    {
        foreach (var achievement in Values)
            achievement.BuildRuntimeInfo(this);
    }

    public override Achievement? Find(string? key) => key is not null && TryGetKept(key, out var found) ? found : null;

    public override string? MakeQuery(string? where) => null;

    /// <summary>The achievements that count a kind of act; the table's own list, or none.</summary>
    public List<Achievement>? GetList(ConditionType condition) => m_conditionTable.GetValueOrDefault(condition);

    /// <summary>What a list shows to a player of the level.</summary>
    public List<Achievement> GetListByCategory(string type, uint level) =>
        m_categoryTable.GetValueOrDefault(type)?.FindAll(a => a.LevelMin == 0 || (a.LevelMin <= level && level <= a.LevelMax)) ?? [];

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

    private static void AddTo<K>(Dictionary<K, List<Achievement>> table, K key, Achievement achievement) where K : notnull
    {
        if (!table.TryGetValue(key, out var list))
            table.Add(key, list = []);
        list.Add(achievement);
    }
}
