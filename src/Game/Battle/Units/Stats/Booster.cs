using OVMod.Data;
using OVMod.Entity;
using OVMod.Template;

namespace OVMod.Stats;

/// <summary>The level and bonuses that the current stage gives its computer-controlled units.</summary>
public sealed class Booster : SystemSingleton<Booster>
{
    private readonly Collection[] m_statCollection = [.. Enumerable.Range(0, (int)NpcBooster.Type._Max).Select(_ => new Collection())];

    public int Diff { get; set; }

    /// <summary>The level of the stage's units; 0 or less to leave each unit at its own.</summary>
    public int Level { get; set; } = 1;

    public Collection GetCollection(NpcBooster.Type type) => m_statCollection[(int)type];

    /// <summary>Takes the values from a stage. Null keeps the previous values.</summary>
    public void SetAbility(Stage? stage)
    {
        if (stage is null)
            return;
        Diff = stage.Diff;
        Level = stage.NpcLevel;
        for (var i = 0; i < m_statCollection.Length; i++)
        {
            var ability = stage.NpcAbility[i];
            m_statCollection[i].Reset();
            m_statCollection[i].Add(Factor(Type.MLII, ability.LifIncrease));
            m_statCollection[i].Add(Factor(Type.DIC, ability.AtkIncrease));
        }
    }

    /// <summary>
    /// Turns a factor into a stat: 1.2 becomes an increase of 0.2. A factor of 0 means that the stage sets none. A decrease
    /// gets a maximum of 0, because stats with a maximum cannot be negative.
    /// </summary>
    private static Stats Factor(Type type, float factor) => new(type, factor > 0 ? factor - 1 : 0) { m_maxValue = Math.Max(0, factor - 1) };

    protected override void Reset()
    {
        Diff = 0;
        Level = 1;
        foreach (var list in m_statCollection)
            list.Reset();
        base.Reset();
    }
}
