namespace OVMod.Server.Api.Player;

/// <summary>Who the player is. The name stands with the account, since no two may share one.</summary>
public sealed class Profile
{
    public string Icon = "";
    public uint Lev = 1, Exp, ItemInvenSize, UnitInvenSize, ActiveTeam;
    public string PveArrival = "", TutorialChapterRefId = "";
    public REALM_INFO Realm;
}

public sealed class Bag
{
    public List<ITEM_INFO> Items = [];

    public int Find(string idx) => Items.FindIndex(i => i.Idx == idx);
}

public sealed class Barracks
{
    public List<SUnitInfo> Units = [];

    public int Find(string idx) => Units.FindIndex(u => u.UnitInfo.Idx == idx);
}

public sealed class Teams
{
    public List<TEAM_INFO> All = [];
}

public sealed class Fleet
{
    public List<BATTLESHIP_INFO> Ships = [];

    /// <summary>The ship that fights in the realm war, and the one that is being built.</summary>
    public string Active = "", Building = "", BuildTime = "";
}
