using OVMod.Data;
using OVMod.Entity;
using OVMod.Template;

namespace OVMod.Stats;

/// <summary>What the current stage adds to its computer-controlled units.</summary>
public sealed class Booster : SystemSingleton<Booster>
{
    private readonly Collection[] m_statCollection = [.. Enumerable.Range(0, (int)NpcBooster.Type._Max).Select(_ => new Collection())];

    public int Diff { get; set; }

    /// <summary>0 or less leaves every unit at its own level.</summary>
    public int Level { get; set; } = 1;

    public Collection GetCollection(NpcBooster.Type type) => m_statCollection[(int)type];

    /// <summary>Takes over a stage; without one the last stage's values stay.</summary>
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

    /// <summary>A stat with a maximum is never read below 0, so one that weakens has none. A factor of 0 was left out of its row.</summary>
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
