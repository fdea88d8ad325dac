namespace OVMod.Server.Api.Player;

/// <summary>What a new account of a certain kind contains, from "content/server/starter.json".</summary>
public sealed class Outfit
{
    /// <summary>
    /// A unit with its equipment by slot. "+4" after an item means four upgrades. The slot GEAR stands for all six pieces of
    /// a grade.
    /// </summary>
    public sealed record Recruit(
        string Unit,
        Dictionary<string, string>? Wears = null,
        uint Level = 1,
        uint Variant = 0,
        uint Upgrade = 0,
        uint? Durability = null,
        uint Exploring = 0,
        string Aboard = "");

    /// <summary>A mail: the id of its text, and what it holds.</summary>
    public sealed record Letter(string Text, Dictionary<string, uint> Holds);

    private static readonly Dictionary<string, Outfit> s_all = ServerContent.Json<Dictionary<string, Outfit>>("starter.json");

    public string? Like { get; init; }
    public uint? Level { get; init; }

    /// <summary>The last world that the player has won, "EARTH" or "TITAN/HELL". All worlds before it count as won too.</summary>
    public string? Cleared { get; init; }

    /// <summary>When true, all chapters of the tutorial are done.</summary>
    public bool? IsTaught { get; init; }

    /// <summary>When false, the player chooses a name in the game.</summary>
    public bool? IsNamed { get; init; }

    public List<Recruit>? Units { get; init; }
    public List<string>? Ships { get; init; }
    public Dictionary<string, uint>? Items { get; init; }

    /// <summary>Armour that nobody wears.</summary>
    public List<string>? Gear { get; init; }
    public List<string>? Decals { get; init; }
    public Dictionary<EPOINT_TYPE, uint>? Points { get; init; }
    public Dictionary<ETICKET_TYPE, uint[]>? Tickets { get; init; }
    public uint? ItemInvenSize { get; init; }
    public uint? UnitInvenSize { get; init; }
    public int? Teams { get; init; }

    /// <summary>The total number of units. Those not listed are drawn from <see cref="Machines"/>, in all grades.</summary>
    public int? UnitCount { get; init; }

    public List<string>? Machines { get; init; }

    /// <summary>The total number of items. Those not listed are drawn from all armour.</summary>
    public int? ItemCount { get; init; }
    public int? Mails { get; init; }
    public List<Letter>? Letters { get; init; }

    /// <summary>What series of missions have counted in all, each under the name of its first step.</summary>
    public Dictionary<string, uint>? Missions { get; init; }
    public int? Friends { get; init; }
    public int? Requests { get; init; }

    public static bool Exists(string name) => s_all.ContainsKey(name);

    /// <summary>A value of an outfit. If the outfit does not set it, that of its base outfit.</summary>
    public static T? Of<T>(string name, Func<Outfit, T?> value)
    {
        var outfit = s_all[name];
        while (value(outfit) is null && outfit.Like is { } like)
            outfit = s_all[like];
        return value(outfit);
    }
}
