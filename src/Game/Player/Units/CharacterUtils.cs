using OVMod.Data;

namespace OVMod.Instance;

/// <summary>Filtered and sorted lists for the unit screens.</summary>
public static class CharacterUtils
{
    public enum Filter
    {
        /// <summary>All units, members of teams first.</summary>
        ALL = 0,

        /// <summary>Units that are in no team and not exploring.</summary>
        DEPLOYABLE = 1,

        /// <summary>Units that are exploring.</summary>
        EXPLORING = 2,
    }

    /// <summary>Empty texts and negative numbers filter nothing.</summary>
    public sealed class FilterSettings
    {
        public string? m_vocation;
        public int m_upgrade = -1;
        public int m_level = -1;
        public int m_grade = -1;

        /// <summary>A unit to leave out, unless it is in a team.</summary>
        public string? m_except;

        // Despite their names: true lists the high ones first.
        public bool m_levelAscending;
        public bool m_gradeAscending;

        public bool m_withoutExplorer;
        public bool WithoutMaxLevel;
        public bool WithoutMaxDur;
        public bool m_isShip;
    }

    /// <summary>The settings of the latest list, kept because the comparison needs their two order flags.</summary>
    private static FilterSettings s_filterSettigns = new();

    public static List<Character>? GetSortedCharacterList(Player? player, Filter mainFilter, FilterSettings settings)
    {
        if (player is null)
            return null;
        s_filterSettigns = settings;

        var list = new List<Character>();
        if (mainFilter == Filter.ALL)
        {
            foreach (var unit in player.TeamTable?.GetTeamMemberList() ?? [])
                if (!list.Exists(unit.Equals))
                    AddToList(ref list, unit, settings);
            list.Sort(teamSort);
        }

        var rest = new List<Character>();
        foreach (var (id, unit) in player.CharacterInventory)
        {
            if (unit.IsAssignedTeam || id == settings.m_except)
                continue;
            if (mainFilter == Filter.ALL || mainFilter == Filter.EXPLORING == unit.IsExploring)
                AddToList(ref rest, unit, settings);
        }
        rest.Sort(sort);
        list.AddRange(rest);
        return list;
    }

    public static void AddToList(ref List<Character> list, Character unit, FilterSettings settings)
    {
        var reference = unit.Reference;
        if ((settings.m_grade >= 0 && reference?.Grade != settings.m_grade)
            || (settings.m_level >= 0 && unit.Level != settings.m_level)
            || (!string.IsNullOrEmpty(settings.m_vocation) && reference?.Vocation != settings.m_vocation)
            || (settings.m_withoutExplorer && unit.IsExploring)
            || (settings.WithoutMaxDur && unit.DurabilityCharger.Percentage >= 1)
            || (settings.WithoutMaxLevel && (unit.IsNoLevel || unit.Level >= reference?.MaxLevel))
            || (settings.m_isShip && unit.isShip))
            return;
        list.Add(unit);
    }

    public static int sort(Character a, Character b)
    {
        if (a.IsExploring != b.IsExploring)
            return a.IsExploring ? -1 : 1;
        var order = (a.Reference?.Grade ?? 0).CompareTo(b.Reference?.Grade ?? 0);
        if (order != 0)
            return s_filterSettigns.m_gradeAscending ? -order : order;
        order = a.Level.CompareTo(b.Level);
        if (order != 0)
            return s_filterSettigns.m_levelAscending ? -order : order;
        return a.RefId == b.RefId ? b.Upgrade.CompareTo(a.Upgrade) : Row.CompareText(b.RefId, a.RefId);
    }

    /// <summary>Compares members of teams, which come before all others; the order is the same.</summary>
    public static int teamSort(Character a, Character b) => sort(a, b);
}
