namespace OVMod.Instance;

public class RvRRemotePlayer : RemotePlayer
{
    public string? rank { get; set; }

    public override void Initialize(SPlayerInfo? Info)
    {
        if (Info is not { } info)
            return;
        Id = info.PlayerId;
        Name = info.Name;
        Level = info.Lev;
        Realm = RealmInfo.Create(info.RealmInfo);
        PrepareItemInven(info.ItemInfo);
        PrepareCharInven(info.UnitInfo);
        PrepareTeams(info.TeamInfo);
        ActivateTeam((int)info.ActiveTeam);
        PrepareShipInven(info.BattleShipInfo);
        ActivateRvRShip(info.ShipRefId);
        base.Initialize(Info);
    }
}
