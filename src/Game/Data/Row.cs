using System.Globalization;

namespace OVMod.Data;

/// <summary>
/// One record of the reference data. Tables hand the same row to everybody who asks for it,
/// so only its table may load or clear it.
/// </summary>
public abstract class Row
{
    private static readonly CompareInfo s_collation = Utils.Culture.CompareInfo;

    public virtual string? Key => null;

    /// <summary>Reads the values of the query's current row. Returns false if the row cannot be used.</summary>
    public virtual bool Load(Query row) => true;

    /// <summary>Called by its table to release what the row holds.</summary>
    public virtual void Clear()
    {
    }

    public virtual int Compare(Row other) => CompareText(Key, other.Key);

    /// <summary>The order of ids in lists: letter by letter, so that 10 comes before 9.</summary>
    public static int CompareText(string? a, string? b) => s_collation.Compare(a, b);
}
