namespace OVMod.Server.Api.Player;

/// <summary>Who the player is. The name stands with the account, since no two may share one.</summary>
[Stored("Profile")]
public sealed class Profile
{
    public string Icon = "";
    public uint Lev = 1, Exp, ItemInvenSize, UnitInvenSize, ActiveTeam;
    public string PveArrival = "", TutorialChapterRefId = "";
    public REALM_INFO Realm;
}
