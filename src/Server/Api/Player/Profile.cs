namespace OVMod.Server.Api.Player;

/// <summary>Data about the player. The name is stored in the account instead, because it must be unique.</summary>
[Stored("Profile")]
public sealed class Profile
{
    public string Icon = "";
    public uint Lev = 1, Exp, ItemInvenSize, UnitInvenSize, ActiveTeam;
    public string PveArrival = "", TutorialChapterRefId = "";
    public REALM_INFO Realm;
}
