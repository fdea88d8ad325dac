namespace OVMod.Instance;

/// <summary>The player whose lobby is being visited.</summary>
public sealed class SpecifiedPlayer : Player
{
    public override void Initialize(SPlayerInfo? Info)
    {
        if (Info is not { } info)
            return;
        Id = info.PlayerId;
        Name = info.Name;
        Level = info.Lev;
        RepresentImage = info.Icon;
        PrepareItemInven(info.ItemInfo);
        PrepareCharInven(info.UnitInfo);
        PrepareShipInven(info.BattleShipInfo);
        PrepareTeams(info.TeamInfo);
        ActivateRvRShip(info.ShipRefId);
        Realm = RealmInfo.Create(info.RealmInfo);
        base.Initialize(Info);
    }
}
