/*
 * Plain records about other players, notices and standings, for use by the rest of the game. The
 * static From methods build them from the network structs, turning numeric user ids into text and
 * copying the fields that the struct supplies. CRanker.From calls CRanking.From on the same
 * RANK_INFO, so one struct yields both the player's identity and the standing. Properties that a
 * From method does not set keep their initial values.
 */
using System.Globalization;

namespace Common;

/// <summary>Another player in one of the friend lists. The times are rewritten after a claim or a gift.</summary>
public sealed class CFriend
{
    public EFRIEND_TYPE type { get; set; }
    public string id { get; set; } = "";
    public string name { get; set; } = "";
    public uint level { get; set; }
    public string icon { get; set; } = "";
    public string loginDate { get; set; } = "";
    public string claimDate { get; set; } = "";
    public string giftDate { get; set; } = "";
    public string photoUrl { get; set; } = "";

    /// <summary>
    /// The type is a plain cast, so a number without a named EFRIEND_TYPE member passes through
    /// unchecked. photoUrl is not filled here and stays empty.
    /// </summary>
    public static CFriend From(in FRIEND_INFO info) => new()
    {
        type = (EFRIEND_TYPE)info.Type,
        id = info.UserIdX.ToString(CultureInfo.InvariantCulture),
        name = info.szName,
        level = info.Level,
        icon = info.Icon,
        loginDate = info.LoginDate,
        claimDate = info.ClaimDate,
        giftDate = info.GiftDate,
    };
}

/// <summary>When a friend was last given to or claimed from.</summary>
public sealed class CTimePack
{
    public string UserIdX { get; set; } = "";
    public string DateTime { get; set; } = "";

    /// <summary>
    /// The id is formatted in the same way as CFriend.id, so the two texts are equal for the same
    /// user number and can be compared directly.
    /// </summary>
    public static CTimePack From(in FRIEND_GIFT_INFO info) => new()
    {
        UserIdX = info.UserIdx.ToString(CultureInfo.InvariantCulture),
        DateTime = info.DateTime,
    };
}

public sealed class CNotice
{
    public string articleType { get; set; } = "";
    public uint articleValue { get; set; }
    public string description { get; set; } = "";
    public string expireDate { get; set; } = "";
    public string imageUrl { get; set; } = "";
    public bool isRewarded { get; set; }
    public string noticeId { get; set; } = "";
    public string title { get; set; } = "";
    public string urlLink { get; set; } = "";
}

/// <summary>A standing: league, place, place within the league, tier and score.</summary>
public sealed class CRanking
{
    public uint league { get; set; }
    public uint rank { get; set; }
    public uint leagueRank { get; set; }
    public uint tier { get; set; }
    public uint score { get; set; }

    /// <summary>
    /// leagueRank is not set from the struct and stays 0 until something else assigns it.
    /// </summary>
    public static CRanking From(in RANK_INFO info) => new()
    {
        league = info.League,
        rank = info.Rank,
        tier = info.Tier,
        score = info.Score,
    };
}

public sealed class CRanker
{
    public string uid { get; set; } = "";
    public string name { get; set; } = "";
    public string icon { get; set; } = "";
    /// <summary>
    /// Null until assigned, and From leaves it so; CFriend.photoUrl starts as an empty string
    /// instead.
    /// </summary>
    public string? photoUrl { get; set; }
    public CRanking ranking { get; set; } = new();

    /// <summary>
    /// Each call creates its own CRanking, so changing one ranker's standing does not affect
    /// another built from the same struct.
    /// </summary>
    public static CRanker From(in RANK_INFO info) => new()
    {
        uid = info.UserIdx.ToString(CultureInfo.InvariantCulture),
        name = info.szName,
        icon = info.Icon,
        ranking = CRanking.From(info),
    };
}

/// <summary>Matches played, lost and won, the run of wins under way, and the standing.</summary>
public sealed class CPvPInfo
{
    public uint count { get; set; }
    public uint lose { get; set; }
    public uint win { get; set; }
    public uint streak { get; set; }
    /// <summary>
    /// Starts as a standing of zeros rather than null, so it can be read before any result has been
    /// assigned.
    /// </summary>
    public CRanking ranking { get; set; } = new();
}

/// <summary>The same for the survival mode.</summary>
public sealed class CSurInfo
{
    public uint count { get; set; }
    public uint round { get; set; }
    public uint start { get; set; }
    public CRanking ranking { get; set; } = new();
}
