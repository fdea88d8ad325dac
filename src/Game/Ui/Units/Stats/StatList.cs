using OVMod.Stats;

namespace OVMod.UI;

/// <summary>Stats as rows, each a copy of one that the template holds.</summary>
public class StatList : StatInfo
{
    private Node? m_statPrefab;
    private bool m_displayZPoint;
    private Vector2 m_offset = new(0, -20);
    private readonly List<Stat> m_statUIList = [];
    private int m_usedRows;

    protected override void OnCreate() => m_statPrefab.Reveal(false);

    protected override void UpdateStatus()
    {
        m_usedRows = 0;
        if (m_statList is not null && m_abilityView)
            AddAbilities(m_statController, m_defStatList is null ? null : m_defStatController);
        else
            foreach (var stat in m_statList ?? [])
                if (stat.m_curValue != 0 && TextTable.Localization("STAT_" + stat.m_name).Length > 0)
                    NextRow()?.SetStat(stat, m_defStatList?.Find(stat.m_statType));
        for (var i = 0; i < m_statUIList.Count; i++)
            m_statUIList[i].Reveal(i < m_usedRows);
    }

    private void AddAbilities(Controller now, Controller? def)
    {
        Add("ATTACK_POWER", now.TotalAttack, now.TotalAttackString, def is { TotalAttack: not 0 } ? def.TotalAttackString : null);
        Add("DEFENSE_POWER", now.TotalArmor, now.PhyscalArmorString, def is { TotalArmor: not 0 } ? def.PhyscalArmorString : null);
        Add("LIFE", now.MaxLife, now.MaxLifeString, def is { MaxLife: not 0 } ? def.MaxLifeString : null);
        Add("STAT_CRC", now.CriticalChance, now.CriticalChanceString, def is { CriticalChance: not 0 } ? def.CriticalChanceString : null);
        Add("STAT_DOC", now.DodgeChance, now.DodgeChanceString, def is { DodgeChance: not 0 } ? def.DodgeChanceString : null);

        void Add(string textId, float amount, string value, string? defValue)
        {
            if (m_displayZPoint || Math.Abs(amount) > 1e-5f)
                NextRow()?.SetStat(TextTable.Localization(textId), value, defValue);
        }
    }

    /// <summary>Rows are made once and filled anew: a list of them may be scrolled.</summary>
    private Stat? NextRow()
    {
        if (m_usedRows == m_statUIList.Count)
        {
            if (m_statPrefab.OrNull()?.Get<Stat>() is null)
                return null;
            var copy = m_statPrefab!.Clone(Node);
            copy.Position = new Vector3(m_offset * m_usedRows, 0);
            m_statUIList.Add(copy.Get<Stat>()!);
        }
        return m_statUIList[m_usedRows++];
    }
}
