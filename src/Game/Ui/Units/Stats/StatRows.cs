using OVMod.Stats;

namespace OVMod.UI;

/// <summary>Draws stats as rows, each a copy of the template's row. Copies are reused when the stats change.</summary>
/// <typeparam name="TRow">The component that the row template carries</typeparam>
public abstract class StatRows<TRow> : StatInfo where TRow : Component
{
    /// <summary>One of the five totals of the ability view.</summary>
    protected readonly record struct Ability(string TextId, double Value, string Text);

    private Node? m_statPrefab;

    /// <summary>Also shows abilities whose value is zero.</summary>
    private bool m_displayZPoint;

    private Vector2 m_offset = new(0, -20);
    private readonly List<TRow> m_statUIList = [];
    private int m_usedRows;

    /// <summary>Puts the rows in use one below the other and hides the rest.</summary>
    public virtual void Alignment()
    {
        for (var i = 0; i < m_statUIList.Count; i++)
        {
            m_statUIList[i].Node.Position = new Vector3(m_offset * i, 0);
            m_statUIList[i].Reveal(i < m_usedRows);
        }
    }

    protected override void OnCreate() => m_statPrefab.Reveal(false);

    protected override void Clear() => m_usedRows = 0;

    /// <summary>The next free row, to be filled. Null when the template has no row.</summary>
    protected TRow? NextRow()
    {
        if (m_usedRows == m_statUIList.Count)
        {
            if (m_statPrefab.OrNull()?.Get<TRow>() is null)
                return null;
            m_statUIList.Add(m_statPrefab!.Clone(Node).Get<TRow>()!);
        }
        return m_statUIList[m_usedRows++];
    }

    /// <summary>The abilities to show, each with its default. The default is null if there are no defaults or its value is zero.</summary>
    protected IEnumerable<(Ability Now, Ability? Default)> Abilities(Controller stats, Controller? defaults) =>
        AbilitiesOf(stats).Zip(AbilitiesOf(defaults ?? stats), (now, def) => (now, defaults is null || def.Value == 0 ? (Ability?)null : def))
            .Where(pair => m_displayZPoint || Math.Abs(pair.now.Value) > 1e-5);

    /// <summary>The abilities of several variants, each from the lowest value to the highest.</summary>
    protected IEnumerable<(string TextId, string Text)> Ranges(List<Controller> variants)
    {
        var all = variants.ConvertAll(AbilitiesOf);
        for (var i = 0; i < all[0].Length; i++)
        {
            Ability low = all.MinBy(abilities => abilities[i].Value)![i], high = all.MaxBy(abilities => abilities[i].Value)![i];
            if (m_displayZPoint || high.Value > 1e-5)
                yield return (low.TextId, low.Text == high.Text ? low.Text : $"{low.Text} – {high.Text}");
        }
    }

    /// <summary>The stats of a collection that have a value and a name.</summary>
    protected static IEnumerable<Stats.Stats> Shown(Collection? stats) =>
        (stats ?? []).Where(stat => stat.m_curValue != 0 && TextTable.Localization("STAT_" + stat.m_name).Length > 0);

    /// <summary>Whether values that low durability reduces are red.</summary>
    protected virtual bool MarksWear => true;

    private Ability[] AbilitiesOf(Controller stats) =>
    [
        new("ATTACK_POWER", stats.TotalAttack, MarksWear ? stats.TotalAttackString : Utils.Format("{0:n0}", stats.TotalAttack)),
        new("DEFENSE_POWER", stats.PhyscalArmor, MarksWear ? stats.PhyscalArmorString : Utils.Format("{0:n0}", stats.PhyscalArmor)),
        new("LIFE", stats.MaxLife, MarksWear ? stats.MaxLifeString : Utils.Format("{0:n0}", stats.MaxLife)),
        new("STAT_CRC", stats.CriticalChance, stats.CriticalChanceString),
        new("STAT_DOC", stats.DodgeChance, stats.DodgeChanceString),
    ];
}
