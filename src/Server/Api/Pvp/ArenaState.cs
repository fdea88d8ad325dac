namespace OVMod.Server.Api.Pvp;

/// <summary>A player's business with the two arenas: the opponent found, and what the week and the season have brought.</summary>
[Stored("ArenaState")]
public sealed class ArenaState
{
    public sealed class Arena
    {
        public ulong Opponent;

        /// <summary>Searches paid since the last battle; each makes the next one dearer.</summary>
        public uint Searches;

        public bool IsFighting;
        public int Week;
        public uint FightsInWeek, HighestLeague;
    }

    public Arena TeamPlay = new(), TagMatch = new();

    public Arena Of(EPVP_TYPE type) => type == EPVP_TYPE.TAGMATCH ? TagMatch : TeamPlay;
}
