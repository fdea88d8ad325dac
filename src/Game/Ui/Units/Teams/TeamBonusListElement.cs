using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One bonus: who it takes, one place for each of them, and what it gives.</summary>
public sealed class TeamBonusListElement : Component
{
    public sealed class Place
    {
        public CharInfo? m_characterInfo;
        public OVUIGrade? m_grade;
        public Sprite? m_vocation;
        public Label? m_comment;
    }

    private Label? m_labelTitle;
    private Place[] m_places = [];
    private StatList? m_statsList;
    private Node? m_currentTag;

    public void SetTeamBonus(TeamBonus bonus, bool isApplied)
    {
        m_labelTitle.Print(bonus.Buff?.Name);
        m_statsList.OrNull()?.SetStatList(bonus.Buff?.StatList);
        m_currentTag.Reveal(isApplied);
        var byGrade = bonus is { Grade: > 0, GradeCount: > 0 };
        var byVocation = !byGrade && bonus is { Vocation.Length: > 0, VocationCount: > 0 };
        var count = byGrade ? bonus.GradeCount : byVocation ? bonus.VocationCount : (uint)bonus.CharacterArray.TakeWhile(id => id.Length > 0).Count();
        for (var i = 0; i < m_places.Length; i++)
        {
            var place = m_places[i];
            place.m_characterInfo.Reveal(i < count);
            if (i >= count)
                continue;
            var unit = byGrade || byVocation ? null : CharacterTable.Instance.Find(bonus.CharacterArray[i]);
            place.m_characterInfo.OrNull()?.SetCharacter(unit);
            place.m_grade.OrNull()?.SetGrade(unit?.Grade ?? bonus.Grade);
            place.m_vocation.Reveal(byVocation);
            if (byVocation)
                place.m_vocation.OrNull()?.Name = $"sysicon_vocation_{bonus.Vocation.ToLowerInvariant()}";
            place.m_comment.Print(byGrade ? $"★{bonus.Grade} {TextTable.Localization("CHARACTER")}" : byVocation ? TextTable.Localization(bonus.Vocation) : unit?.Name);
        }
    }
}
