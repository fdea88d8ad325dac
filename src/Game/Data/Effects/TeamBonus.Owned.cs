using OVMod.Instance;

namespace OVMod.Data;

public sealed partial class TeamBonus
{
    /// <summary>Whether the team has all units of the combination. Each member counts for one of them only.</summary>
    public bool MatchCharacter(Team team, out int count)
    {
        count = 0;
        var required = 0;
        var used = 0;
        foreach (var id in m_characterArray)
        {
            if (id.Length == 0)
                continue;
            required++;
            for (var slot = 0; slot < m_characterArray.Length; slot++)
            {
                if ((used & 1 << slot) != 0 || team.GetMember(slot)?.RefId != id)
                    continue;
                used |= 1 << slot;
                count++;
                break;
            }
        }
        return required > 0 && count == required;
    }
}

public sealed partial class TeamBonusTable
{
    private const int Grades = 6;

    /// <summary>The bonuses that a team earns, by <see cref="TeamBonus.Category"/>.</summary>
    public TeamBonus?[] Find(Team team)
    {
        var members = team.GetList();
        return [FindByGrade(members), FindByVocation(members), FindByCharacter(team)];
    }

    private TeamBonus? FindByGrade(List<Instance.Character> members)
    {
        // If two grades have the same number of units, the lower grade counts.
        var (grade, count) = MostOf(members.Select(unit => unit.Reference?.Grade ?? 0).Where(grade => grade is > 0 and <= Grades).Order());
        return count < 2 ? null : FindFromDB(MakeQuery("GRADE = ?1 AND GRADE_COUNT = ?2"), grade, count);
    }

    private TeamBonus? FindByVocation(List<Instance.Character> members)
    {
        // If two vocations have the same number of units, the one that comes first in the team counts.
        var (vocation, count) = MostOf(members.Select(unit => unit.Reference?.Vocation ?? ""));
        return count < 2 || string.IsNullOrEmpty(vocation) ? null : FindFromDB(MakeQuery("VOCATION = ?1 AND VOCATION_COUNT = ?2"), vocation, count);
    }

    private TeamBonus? FindByCharacter(Team team)
    {
        TeamBonus? best = null;
        var most = 0;
        foreach (var bonus in All("CHAR_1 IS NOT NULL"))
            if (bonus.MatchCharacter(team, out var count) && count > most)
                (best, most) = (bonus, count);
        return best;
    }

    private static (T? Value, int Count) MostOf<T>(IEnumerable<T> values) =>
        values.GroupBy(value => value).Select(group => ((T?)group.Key, group.Count())).DefaultIfEmpty().MaxBy(group => group.Item2);
}
