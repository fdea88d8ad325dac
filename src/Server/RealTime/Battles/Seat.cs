namespace OVMod.Server.RealTime.Battles;

/// <summary>A place in a battle room, and whoever has it.</summary>
public sealed class Seat(int team, int pos)
{
    public int Team { get; } = team;

    public int Pos { get; } = pos;

    public ulong User { get; set; }

    public string Name { get; set; } = "";

    /// <summary>The session that has searched for the match. Until it enters, the seat is kept for it.</summary>
    public string Session { get; set; } = "";

    /// <summary>Null for a computer pilot, and for a player who has not entered yet or has left.</summary>
    public PlayerLink? Link { get; set; }

    public ComputerPilot? Pilot { get; set; }

    public bool HasLeft { get; set; }

    /// <summary>Whether the player's battle scene has loaded.</summary>
    public bool IsLoaded { get; set; }

    public Pick? Pick { get; set; }

    /// <summary>The member's unit; null until the battle starts.</summary>
    public Fighter? Fighter { get; set; }

    public ushort Kills { get; set; }

    public ushort Deaths { get; set; }

    public ushort Assists { get; set; }

    public bool IsPresent => Link is not null || Pilot is not null;

    /// <summary>Whether the seat is kept for a player who has not entered yet.</summary>
    public bool IsKept => !IsPresent && !HasLeft;
}
