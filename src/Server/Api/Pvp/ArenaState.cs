namespace OVMod.Server.Api.Pvp;

/// <summary>A player's state in both arenas: the current opponent, and the battles of the week and the season.</summary>
[Stored("ArenaState")]
public sealed class ArenaState
{
    public sealed class Arena
    {
        public ulong Opponent;

        /// <summary>The opponent of the last battle, or 0.</summary>
        public ulong Fought;

        /// <summary>Paid searches since the last battle. Each raises the price of the next one.</summary>
        public uint Searches;

        public bool IsFighting;
        public int Week;
        public uint FightsInWeek, HighestLeague;

        /// <summary>The id of a mail with pay of which the ranking has not told yet.</summary>
        public string NewPay = "";
    }

    public Arena TeamPlay = new(), TagMatch = new();

    /// <summary>The day of the last live victory that was paid.</summary>
    public DateOnly LiveDay;

    public Arena Of(EPVP_TYPE type) => type == EPVP_TYPE.TAGMATCH ? TagMatch : TeamPlay;
}
