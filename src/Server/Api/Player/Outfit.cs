namespace OVMod.Server.Api.Player;

/// <summary>What a kind of account begins with, from "content/server/starter.json".</summary>
public sealed class Outfit
{
    /// <summary>
    /// A unit and what it wears by slot; "+4" behind an item is its upgrade, and the slot GEAR stands for all six pieces
    /// of a grade.
    /// </summary>
    public sealed record Recruit(
        string Unit,
        Dictionary<string, string>? Wears = null,
        uint Level = 1,
        uint Upgrade = 0,
        uint? Durability = null,
        uint Exploring = 0,
        string Aboard = "");

    private static readonly Dictionary<string, Outfit> s_all = ServerContent.Json<Dictionary<string, Outfit>>("starter.json");

    public string? Like { get; init; }
    public uint? Level { get; init; }

    /// <summary>The last stage won; all before it are won too.</summary>
    public string? Cleared { get; init; }

    /// <summary>All chapters of the tutorial are done.</summary>
    public bool? IsTaught { get; init; }

    /// <summary>New captains choose their name themselves.</summary>
    public bool? IsNamed { get; init; }

    public List<Recruit>? Units { get; init; }
    public List<string>? Ships { get; init; }
    public Dictionary<string, uint>? Items { get; init; }
    public List<string>? Decals { get; init; }
    public Dictionary<EPOINT_TYPE, uint>? Points { get; init; }
    public Dictionary<ETICKET_TYPE, uint[]>? Tickets { get; init; }
    public uint? ItemInvenSize { get; init; }
    public uint? UnitInvenSize { get; init; }
    public int? Teams { get; init; }

    /// <summary>How many units and items there are in all: the rest is drawn from the catalogue.</summary>
    public int? UnitCount { get; init; }

    public int? ItemCount { get; init; }
    public int? Mails { get; init; }
    public int? Friends { get; init; }
    public int? Requests { get; init; }

    public static bool Exists(string name) => s_all.ContainsKey(name);

    /// <summary>A value of an outfit, or else of the one that it is like.</summary>
    public static T? Of<T>(string name, Func<Outfit, T?> value)
    {
        var outfit = s_all[name];
        while (value(outfit) is null && outfit.Like is { } like)
            outfit = s_all[like];
        return value(outfit);
    }
}
