using System.Globalization;

namespace OVMod.Data;

/// <summary>One step of an upgrade: the row of step s leads from s to s + 1.</summary>
public class Upgrade : Reproduce
{
    private string m_iid = "";

    public override string? Key => m_iid;

    /// <summary>The upgrade reference followed by the step.</summary>
    public string Iid => m_iid;
    public int Step { get; private set; }
    public double Incentive { get; private set; }

    public override bool Load(Query row)
    {
        if (!base.Load(row))
            return false;
        m_iid = row.String("_IID");
        Step = row.Int("_STEP");
        Incentive = row.Double("_INCENTIVE");
        Result = row.String("_REFERENCE");
        return true;
    }
}

/// <summary>A table of upgrade steps, keyed by reference and step.</summary>
public abstract class StepTable<T, D> : GenericTable<T, D>
    where T : StepTable<T, D>, new()
    where D : Upgrade, new()
{
    private const uint ProbedSteps = 50;

    private readonly Dictionary<string, uint> m_maxSteps = new(StringComparer.Ordinal);

    public override string KeyField => "_IID";

    public static string MakeIid(string id, uint step) => id + step.ToString(CultureInfo.InvariantCulture);

    public D? Find(string id, uint step)
    {
        if (id.Length == 0)
            return null;
        Span<char> key = stackalloc char[id.Length + 10];
        id.CopyTo(key);
        step.TryFormat(key[id.Length..], out var digits, default, CultureInfo.InvariantCulture);
        return Find(key[..(id.Length + digits)]);
    }

    public override void Clear()
    {
        base.Clear();
        m_maxSteps.Clear();
    }

    /// <summary>The first step without a row, counted from the given one; 0 if all steps up to 49 have a row.</summary>
    protected uint FirstMissing(string id, uint firstStep)
    {
        if (!m_maxSteps.TryGetValue(id, out var missing))
        {
            missing = firstStep;
            while (missing < ProbedSteps && Find(id, missing) is not null)
                missing++;
            missing %= ProbedSteps;
            if (DBMS.IsOpen)
                m_maxSteps.Add(id, missing);
        }
        return missing;
    }
}

/// <summary>The upgrades of units and items.</summary>
public sealed partial class UpgradeTable : StepTable<UpgradeTable, Upgrade>
{
    /// <summary>The highest upgrade level that an upgrade reference leads to.</summary>
    public uint MaxUpgradeStep(string upgradeRef) => FirstMissing(upgradeRef, 0);
}
