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
            m_statCollection[i].Add(new Stats(Type.MLII, ability.LifIncrease - 1));
            m_statCollection[i].Add(new Stats(Type.DIC, ability.AtkIncrease - 1));
        }
    }

    protected override void Reset()
    {
        Diff = 0;
        Level = 1;
        foreach (var list in m_statCollection)
            list.Reset();
        base.Reset();
    }
}
