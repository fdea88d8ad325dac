/*
 * Draws one row of a bonus list. SetTeamBonus stores the bonus and the test that tells whether it
 * is earned, and UpdateData redraws the row from both. The places follow one of three kinds of
 * requirement, tried in this order: a number of units of a grade, a number of units of a vocation,
 * or a list of named units. Until a bonus is set, UpdateData leaves the row as it is.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One team bonus: the units that it requires, each in its own place, and the stats that it gives.</summary>
public sealed class TeamBonusListElement : Component
{
    public sealed class Place
    {
        public CharInfo? m_characterInfo;
        public OVUIGrade? m_grade;
        public Sprite? m_vocation;
        public Label? m_comment;

        /// <summary>Shown where any unit of the grade will do.</summary>
        public Node? m_anyUnit;
    }

    private Label? m_labelTitle;
    private Place[] m_places = [];
    private StatList? m_statsList;
    private Node? m_currentTag;
    private TeamBonus? m_teamBonus;

    /// <summary>Whether the active team has earned a bonus.</summary>
    public Func<TeamBonus, bool>? IsApplidCallback { get; set; }

    public void SetTeamBonus(TeamBonus bonus, Func<TeamBonus, bool>? callback)
    {
        (m_teamBonus, IsApplidCallback) = (bonus, callback);
        UpdateData();
    }

    public void SetCurrent(bool isApplied) => m_currentTag.Reveal(isApplied);

    public void UpdateData()
    {
        if (m_teamBonus is not { } bonus)
            return;
        m_labelTitle.Print(bonus.Buff?.Name);
        m_statsList.OrNull()?.SetStatList(bonus.Buff?.StatList);
        // Without a callback the comparison is null == true, which is false, so the tag stays
        // hidden.
        SetCurrent(IsApplidCallback?.Invoke(bonus) == true);
        var byGrade = bonus is { Grade: > 0, GradeCount: > 0 };
        var byVocation = !byGrade && bonus is { Vocation.Length: > 0, VocationCount: > 0 };
        // Named units count up to the first empty id: "A", "B", "", "C" gives 2. The loop below
        // relies on this, as it reads CharacterArray[i] for each i under the count.
        var count = byGrade ? bonus.GradeCount : byVocation ? bonus.VocationCount : (uint)bonus.CharacterArray.TakeWhile(id => id.Length > 0).Count();
        for (var i = 0; i < m_places.Length; i++)
        {
            var place = m_places[i];
            place.m_characterInfo.Reveal(i < count);
            if (i >= count)
                continue;
            // Only the third kind names its units. The other two leave this null and describe the
            // place by grade or vocation.
            var unit = byGrade || byVocation ? null : CharacterTable.Instance.Find(bonus.CharacterArray[i]);
            place.m_characterInfo.OrNull()?.SetCharacter(unit);
            place.m_grade.OrNull()?.SetGrade(byGrade ? bonus.Grade : 0);
            place.m_vocation.Reveal(byVocation);
            place.m_anyUnit.Reveal(byGrade);
            if (byVocation)
                place.m_vocation.OrNull()?.Name = $"sysicon_vocation_{bonus.Vocation.ToLowerInvariant()}";
            place.m_comment.Print(byGrade ? $"★{bonus.Grade} {TextTable.Localization("CHARACTER")}" : byVocation ? TextTable.Localization(bonus.Vocation) : unit?.Name);
        }
    }
}
