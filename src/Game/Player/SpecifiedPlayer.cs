/*
 * Loads teams, ship and realm from the player info before the base class initializes; info that
 * TryTake rejects ends the call.
 */
namespace OVMod.Instance;

/// <summary>The player whose lobby is being visited.</summary>
public sealed class SpecifiedPlayer : Player
{
    public override void Initialize(SPlayerInfo? Info)
    {
        if (!TryTake(Info, out var info))
            return;
        PrepareTeams(info.TeamInfo);
        ActivateRvRShip(info.ShipRefId);
        Realm = RealmInfo.Create(info.RealmInfo);
        base.Initialize(Info);
    }
}
