namespace OVMod.Instance;

/// <summary>The player whose headquarters are being visited.</summary>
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

/// <summary>An opponent or another participant of a battle.</summary>
public class RemotePlayer : Player
{
    public override void Initialize(SPlayerInfo? Info)
    {
        TeamTable?.Prepare(null);
        base.Initialize(Info);
    }

    public virtual void InitializeForBot(string name)
    {
        Id = "";
        Name = name;
    }

    /// <summary>Gives the player an item of a kind and returns its id.</summary>
    public string? MakeItemInstance(string? refId, int index)
    {
        if (string.IsNullOrEmpty(refId))
            return null;
        var item = new Item(refId, index.ToString(System.Globalization.CultureInfo.InvariantCulture));
        Inventory.Add(item);
        return item.Id;
    }

    public bool MakeShip(Data.Ship? shipReference)
    {
        RvRShip = shipReference is null ? null : Ship.Create(shipReference);
        RvRShip?.Initialize(this);
        return RvRShip is not null;
    }
}

public sealed class PvPRemotePlayer : RemotePlayer
{
    public CPvPInfo? PvPInfo { get; private set; }

    public bool Debuff { get; private set; }

    public void Initialize(SPlayerInfo? Player, CPvPInfo? Info, bool isDebuff)
    {
        if (Player is not { } info || Info is null)
            return;
        Id = info.PlayerId;
        Name = info.Name;
        Level = info.Lev;
        PrepareItemInven(info.ItemInfo);
        PrepareCharInven(info.UnitInfo);
        PrepareTeams(info.TeamInfo);
        ActivateTeam((int)info.ActiveTeam);
        PvPInfo = Info;
        Debuff = isDebuff;
        Initialize(Player);
    }
}

/// <summary>A participant of a real-time battle. It has no teams.</summary>
public sealed class RtBRemotePlayer : RemotePlayer
{
    public override void Initialize(SPlayerInfo? Info)
    {
        if (Info is not { } info)
            return;
        Id = info.PlayerId;
        Name = info.Name;
        PrepareItemInven(info.ItemInfo);
        PrepareCharInven(info.UnitInfo);
        base.Initialize(Info);
    }
}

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

/// <summary>The computer-controlled side of the realm war.</summary>
public sealed class GaussPlayer : RvRRemotePlayer
{
    public override EREALM_TYPE AssignedRealm => EREALM_TYPE.REALM_GAUSS;

    public override void Initialize(SPlayerInfo? Info) => InitializeForBot("GAUSS");
}

public sealed class SiegeWarRemotePlayer : RemotePlayer
{
    public override void Initialize(SPlayerInfo? Info)
    {
        if (Info is not { } info)
            return;
        Id = info.PlayerId;
        Name = info.Name;
        Level = info.Lev;
        PrepareItemInven(info.ItemInfo);
        PrepareCharInven(info.UnitInfo);
        PrepareShipInven(info.BattleShipInfo);
        base.Initialize(Info);
    }
}
