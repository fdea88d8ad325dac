using OVMod.Stats;

namespace OVMod.Instance;

/// <summary>Any player. All except the local player are snapshots: built from one answer for one battle or screen, and not updated.</summary>
public class Player
{
    public string Id { get; protected set; } = "";

    public string Name { get; set; } = "";

    public uint Level { get; set; }

    public string? RepresentImage { get; set; }

    public string? PhotoUrl { get; set; }

    /// <summary>The player's rank and position in the realm war; null if the answer had none.</summary>
    public RealmInfo? Realm { get; set; }

    public ItemInventory Inventory { get; } = new();

    public CharacterInventory CharacterInventory { get; } = new();

    public ShipInventory ShipInventory { get; } = new();

    /// <summary>Null for a player whose record has no teams.</summary>
    public TeamTable? TeamTable { get; private set; }

    public Team? ActiveTeam => TeamTable?.ActiveTeam;

    public Team? PreparedTeam => TeamTable?.PreparedTeam;

    /// <summary>Whether <see cref="ReadyToFight"/> has been called for the current battle.</summary>
    public bool IsReadyToFight { get; private set; }

    public Ship? SiegeWarBattleShip { get; set; }

    public Ship? RvRShip { get; protected set; }

    public virtual EREALM_TYPE AssignedRealm => Realm?.Realm ?? EREALM_TYPE.REALM_NONE;

    public virtual bool IsLocal => false;

    public virtual void Initialize(SPlayerInfo? Info) => UpdateReference();

    /// <summary>Takes over what the records of all players have: name, level, portrait, items, units and ships. Returns false when there is no record.</summary>
    protected bool TryTake(SPlayerInfo? Info, out SPlayerInfo info)
    {
        info = Info.GetValueOrDefault();
        if (Info is null)
            return false;
        Id = info.PlayerId;
        Name = info.Name;
        Level = info.Lev;
        RepresentImage = info.Icon;
        PrepareItemInven(info.ItemInfo);
        PrepareCharInven(info.UnitInfo);
        PrepareShipInven(info.BattleShipInfo);
        return true;
    }

    public virtual void UpdateReference() { }

    public virtual void Update(float elapsedTime) { }

    public virtual void ActivateTeam(int team)
    {
        if (TeamTable is not null)
            TeamTable.ActiveTeamIndex = team;
    }

    public void ActivateTeam(Team team) => ActivateTeam(team.Index);

    public virtual void ReadyToFight(List<Data.Buff>? buffList) => IsReadyToFight = true;

    public virtual void ClearStatusInField()
    {
        TeamTable?.ClearStatusInField();
        IsReadyToFight = false;
        RvRShip?.ClearStatusInField();
    }

    public void PrepareItemInven(List<ITEM_INFO>? srcList)
    {
        if (srcList is null)
            return;
        Inventory.Initialize(this);
        foreach (var info in srcList)
            Inventory.Add(Item.Create(info, this));
    }

    public void PrepareCharInven(List<SUnitInfo>? srcList)
    {
        if (srcList is null)
            return;
        CharacterInventory.Initialize(this);
        foreach (var info in srcList)
        {
            if (!IsKnown(info))
                continue;
            var unit = Character.Create(info);
            unit.Initialize(this);
            LinkWornItems(unit);
            CharacterInventory.Add(unit);
        }
    }

    public void PrepareShipInven(List<BATTLESHIP_INFO>? srcList)
    {
        ShipInventory.Initialize(this);
        foreach (var info in srcList ?? [])
            AddShip(info);
    }

    public void PrepareTeams(List<TEAM_INFO>? srcList)
    {
        TeamTable = new TeamTable();
        TeamTable.Initialize(this);
        foreach (var info in srcList ?? [])
        {
            var team = Team.Create(info);
            TeamTable.SetTeam(team.Index, team);
        }
        TeamTable.UpdateReference(this);
    }

    public void ActivateRvRShip(string? shipId) => RvRShip = ShipInventory.Find(shipId);

    /// <summary>Adds a battleship. Returns null when the reference data has no such ship.</summary>
    public Ship? AddShip(in BATTLESHIP_INFO src)
    {
        if (Ship.Create(src) is not { } ship)
            return null;
        ship.Initialize(this);
        ShipInventory.Add(ship);
        return ship;
    }

    public Ship? RandomShip()
    {
        var ships = ShipInventory.GetList();
        return ships.Count == 0 ? null : ships[GameRandom.Range(0, ships.Count)];
    }

    public void SetSiegeWarShip(string shipId, SGW_SHIP_INFO? info)
    {
        if (ShipInventory.Find(shipId) is { } ship)
            ship.SiegeWarInfo = info;
    }

    public void SetSiegeWarShip(string shipId, uint siegeWarMap, uint siegeWarPoint) => SetSiegeWarShip(shipId, new SGW_SHIP_INFO
    {
        szRefId = "",
        szDepartureTime = "",
        szArrivalTime = "",
        MapId = siegeWarMap,
        PointId = siegeWarPoint,
    });

    /// <summary>The ships in a siege war; null when there is none.</summary>
    public List<Ship>? GetSiegeWarShip(uint siegeWarMap)
    {
        var ships = ShipInventory.GetList().FindAll(ship => ship.SiegeWarMap == siegeWarMap);
        return ships.Count == 0 ? null : ships;
    }

    public void AddExp(uint expPoint, bool withEXI = false)
    {
        if (ActiveTeam?.AddExp(expPoint, withEXI) ?? false)
            Bus.Send(Message.OV_MESSAGE_UPDATE_CHARACTER_LEVEL);
    }

    /// <summary>Whether a unit of this player wears the item.</summary>
    public bool IsAlreadyEquip(Item? item)
    {
        if (item is null || Inventory.Find(item.Id) is null)
            return false;
        if (item.Reference is { } reference)
            return reference.Target == "CHARACTER" && item.IsEquipped;
        Logger.Error("item.m_info is null :::::: " + item.RefId);
        return false;
    }

    public void ClearItemInven() => Inventory.Initialize(this);

    public void ClearCharInven() => CharacterInventory.Initialize(this);

    public void ClearTeamMember() => ActiveTeam?.ClearMember(this);

    public Collection CollectTotalStats() => TeamTable?.CollectTotalStats() ?? new Collection();

    public virtual void UpdatePlayerStats() { }

    public virtual float GetStatsValue(Stats.Type type) => 0;

    public virtual Item? GetEquippedItem(string slot) => null;

    /// <summary>Whether the tables have a row for the unit. Without one it could be neither shown nor used, so it is left out.</summary>
    protected static bool IsKnown(in SUnitInfo unit)
    {
        if (Data.CharacterTable.Instance.Find(unit.UnitInfo.UnitRefId) is not null)
            return true;
        Logger.Error($"Unit {unit.UnitInfo.Idx} is left out: there is no row {unit.UnitInfo.UnitRefId}");
        return false;
    }

    /// <summary>Links a unit to the items that it wears; an item that two units claim stays with the first.</summary>
    protected void LinkWornItems(Character unit)
    {
        foreach (var id in unit.EquipItemTable.Values)
        {
            if (Inventory.Find(id) is not { } item)
                continue;
            if (item.Wearer is null)
                item.Wearer = unit;
            else
                Logger.Error($"Already equipped - this: {unit.Id}, equipped: {item.Wearer.Id}");
        }
    }
}
