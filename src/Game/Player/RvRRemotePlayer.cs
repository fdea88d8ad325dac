/*
 * Sets up a realm war participant: realm, teams and ship are taken from the player info before the
 * base initialization runs.
 */
namespace OVMod.Instance;

public class RvRRemotePlayer : RemotePlayer
{
    public string? rank { get; set; }

    public override void Initialize(SPlayerInfo? Info)
    {
        if (!TryTake(Info, out var info))
            return;
        Realm = RealmInfo.Create(info.RealmInfo);
        PrepareTeams(info.TeamInfo);
        ActivateTeam((int)info.ActiveTeam);
        ActivateRvRShip(info.ShipRefId);
        base.Initialize(Info);
    }
}
