using System.Globalization;

namespace OVMod.Data;

/// <summary>A table of stat lists. A thing's variants are rows of their own: its id followed by a number of two or more digits.</summary>
public abstract class StatsTable<T> : GenericTable<T, Stats.Collection> where T : StatsTable<T>, new()
{
    public override string KeyField => "ID";

    public Stats.Collection? Find(string? id, uint number)
    {
        if (string.IsNullOrEmpty(id))
            return null;
        Span<char> key = stackalloc char[id.Length + 10];
        id.CopyTo(key);
        number.TryFormat(key[id.Length..], out var digits, "00", CultureInfo.InvariantCulture);
        return Find(key[..(id.Length + digits)]);
    }
}

/// <summary>The base stats of units.</summary>
public sealed class CharBaseStatsTable : StatsTable<CharBaseStatsTable>;

/// <summary>The stats that units gain by upgrades.</summary>
public sealed class CharUpStatsTable : StatsTable<CharUpStatsTable>;

/// <summary>The base stats of items.</summary>
public sealed class ItemBaseStatsTable : StatsTable<ItemBaseStatsTable>;

public sealed class CharAttrStatsTable : StatsTable<CharAttrStatsTable>;
