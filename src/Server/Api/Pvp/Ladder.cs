/*
 * Keeps a record of battles and a score per player and arena and derives ranks by counting better
 * scores; asking for a player's standing or rank adds an empty entry if there is none.
 */
using System.Runtime.InteropServices;
using OVMod.Data;

namespace OVMod.Server.Api.Pvp;

public record struct Standing
{
    public uint Win, Lose, Draw, Streak, Score;

    public readonly uint Count => Win + Lose + Draw;
}

/// <summary>The scores of all players in both arenas.</summary>
[Stored("Ladder")]
public sealed class Ladder
{
    public Dictionary<ulong, Standing> TeamPlay = [], TagMatch = [];

    public Dictionary<ulong, Standing> All(EPVP_TYPE type) => type == EPVP_TYPE.TAGMATCH ? TagMatch : TeamPlay;

    /// <summary>A reference to a player's score, which is created if there is none.</summary>
    public ref Standing Of(EPVP_TYPE type, ulong user) => ref CollectionsMarshal.GetValueRefOrAddDefault(All(type), user, out _);

    public uint RankOf(EPVP_TYPE type, ulong user)
    {
        // Equal scores share a rank: for the scores 50, 40, 40 and 30 the ranks are 1, 2, 2 and 4.
        var score = Of(type, user).Score;
        return 1 + (uint)All(type).Count(s => s.Value.Score > score);
    }

    public uint RankInLeague(EPVP_TYPE type, ulong user)
    {
        var score = Of(type, user).Score;
        // Rank 1 is passed for everyone, so the score alone decides who is in the same league.
        var league = Bracket(type, 1, score)?.League;
        return 1 + (uint)All(type).Count(s => s.Value.Score > score && Bracket(type, 1, s.Value.Score)?.League == league);
    }

    public static PvPInfo? Bracket(EPVP_TYPE type, uint rank, uint score) => type == EPVP_TYPE.TAGMATCH
        ? PvPTagmatchInfoTable.Instance.Find(0, 0, rank, score)
        : PvPTeamplayInfoTable.Instance.Find(0, 0, rank, score);
}
