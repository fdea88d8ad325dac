/*
 * Builds a battleship from a server record or a bare model, and keeps its stats, durability and
 * siege war position. Both Create methods fit the modules and work out their stats, but the ship's
 * own stats exist only once UpdateReference has run, directly or through Initialize.
 * BuildBaseStats then assembles them and restarts the durability charger, and it runs again when
 * an upgrade completes. Entities that show the ship register here and are told of durability and
 * regeneration.
 */
using OVMod.Data;
using OVMod.Stats;
using OVMod.SubSystem;

namespace OVMod.Instance;

/// <summary>A player's battleship: its model, its modules and its upgrades. Id and RefId are both the id of the model.</summary>
public sealed partial class Ship : Refered
{
    public const int MAX_RANDOM_MODULES_TO_FIGHT = 5;
    public const int MAX_MODULES_TO_FIGHT = 3;

    private readonly Collection m_defStatList = new();
    private readonly Collection m_additionalStatList = new();
    /// <summary>
    /// The entities that currently show this ship; SetDurability and OnRegen pass their changes on
    /// to them.
    /// </summary>
    private readonly List<Entity.Ship> m_entityList = [];
    private Collection? m_baseStatList;

    private Ship(Data.Ship reference)
    {
        Reference = reference;
        Id = RefId = reference.Id;
        // Fitting reads the model through Reference, so that must be set first.
        PrepareModules();
    }

    /// <summary>Returns null for a model that the reference data does not have.</summary>
    public static Ship? Create(in BATTLESHIP_INFO src)
    {
        if (ShipTable.Instance.Find(src.RefId) is not { } reference)
        {
            Logger.Error("Invalid battleship reference - id: " + src.RefId);
            return null;
        }
        var ship = new Ship(reference)
        {
            Upgrade = src.Upgrade,
            UpgradeTarget = src.UpgradeTarget,
            UpgradeCompletionTime = src.UpgradeCompletionTime,
            UpgradeModCategory = (ESHIP_MODULE_CATEGORY)src.UpModCategory,
            UpgradeModSlot = src.UpModSlot,
            UpgradeModDuration = src.UpModDuration,
            UpgradeModCompletionTime = src.UpModCompletionTime,
            Durability = src.DurValue,
            DurUpdatedTime = src.DurUpdatedTime,
        };
        // The constructor has already created the modules at level 0; slots that the model leaves
        // empty are skipped, whatever level the record gives.
        SetLevels(ship.WeaponModules, src.WMod1Upgrade, src.WMod2Upgrade, src.WMod3Upgrade);
        SetLevels(ship.DefenceModules, src.DMod1Upgrade, src.DMod2Upgrade, src.DMod3Upgrade);
        SetLevels(ship.SupportModules, src.SMod1Upgrade, src.SMod2Upgrade, src.SMod3Upgrade);
        // Must follow SetLevels, because a module's stats are worked out from its level.
        ship.UpdateModuleAbility();
        return ship;
    }

    /// <summary>
    /// Makes a ship without upgrades, whose modules keep level 0 and so have just their own stats.
    /// </summary>
    public static Ship Create(Data.Ship reference)
    {
        var ship = new Ship(reference);
        ship.UpdateModuleAbility();
        return ship;
    }

    public Data.Ship Reference { get; }

    public Player? Owner { get; private set; }

    public override string Name => Reference.Name;

    public override string Type => "BATTLESHIP";

    /// <summary>
    /// Null until UpdateReference has run.
    /// </summary>
    public override Collection? BaseStatList => m_baseStatList;

    public override Collection DefaultStatList => m_defStatList;

    public override Collection AdditionalStatList => m_additionalStatList;

    public override Collection FinalStatList => StatController.StatList;

    /// <summary>Shared with the objects that show the ship in a battle.</summary>
    public Controller StatController { get; } = new();

    public uint Durability { get; private set; }

    public string? DurUpdatedTime { get; private set; }

    public Timebase.Charger DurabilityCharger { get; private set; } = new();

    /// <summary>Where the ship is in a siege war; null when it is in none.</summary>
    public SGW_SHIP_INFO? SiegeWarInfo { get; set; }

    public uint SiegeWarMap => SiegeWarInfo?.MapId ?? 0;

    public bool IsSiegeWar => SiegeWarMap != 0;

    public uint SiegeWarCutPoint => SiegeWarInfo?.PointId ?? 0;

    public uint SiegeWarDstPoint => SiegeWarInfo?.DstPoint ?? 0;

    /// <summary>
    /// A destination equal to the current point counts as arrived: at point 5, a destination of 7
    /// is a move, while 5 or 0 is not.
    /// </summary>
    public bool IsSiegeWarMove => SiegeWarDstPoint != 0 && SiegeWarDstPoint != SiegeWarCutPoint;

    public DateTime SiegeWarDepartureTime => UCTime.Parse(SiegeWarInfo?.szDepartureTime);

    public DateTime SiegeWarArrivaTime => UCTime.Parse(SiegeWarInfo?.szArrivalTime);

    public bool IsSiegeStation() => SiegeWarPoint?.IsStation ?? false;

    public bool IsPlanet() => SiegeWarPoint?.IsPlanet ?? false;

    /// <summary>
    /// Null during a move, so a moving ship is at neither a station nor a planet.
    /// </summary>
    private SiegewarPoint? SiegeWarPoint =>
        IsSiegeWarMove ? null : SiegeWarSystem.Instance?.GetTileInfo(SiegeWarMap, SiegeWarCutPoint);

    public void Initialize(Player player)
    {
        Owner = player;
        // Replaced before UpdateReference, which leads to BuildBaseStats, where the new charger
        // gets its values.
        DurabilityCharger = new Timebase.Charger();
        UpdateReference();
    }

    public override void Reset() { }

    public override void UpdateReference()
    {
        m_baseStatList = Reference.StatCollection;
        BuildBaseStats();
    }

    /// <summary>
    /// Rebuilds the ship's stats from the base list and the current upgrade step. Upgrade must
    /// therefore be set before the call, as UpgradeCompletion does.
    /// </summary>
    public void BuildBaseStats()
    {
        m_defStatList.Reset(m_baseStatList);
        m_additionalStatList.Reset();
        StatController.Level = 1;
        StatController.SetBaseInfo(m_defStatList);
        StatController.Add(m_additionalStatList);
        // Step 0 means not upgraded, so there is no row to look up.
        if (Upgrade != 0)
            StatController.Add(ShipUpgradeStatTable.Instance.Find(ShipUpgradeTable.MakeIid(Id, Upgrade)));
        StatController.SetRegeneratorCallback(OnRegen);
        StatController.Reset();

        // The maximum is 0, because the tables have none for ships; their durability always counts as full.
        var speed = StatController.GetStatValue(Stats.Type.DUR_SPEED, ClampType.RAWFLOAT);
        // The speed stat is a fraction on top of the configured rate: 0.2 charges at 1.2 times
        // that rate.
        DurabilityCharger.Init(Durability, 0, Configure.Instance.DurChargingPerSecond * (1 + speed), DurUpdatedTime);
    }

    /// <summary>
    /// The charger is updated before the entities are told, since they receive the percentage that
    /// it works out.
    /// </summary>
    public void SetDurability(uint durability, string durdate)
    {
        Durability = durability;
        DurUpdatedTime = durdate;
        DurabilityCharger.Update(durability, durdate);
        foreach (var entity in m_entityList)
            entity.ApplyDurability(DurabilityCharger.Percentage);
    }

    public void Update(float elapsedTime) => StatController.Update(elapsedTime);

    public void ClearStatusInField()
    {
        StatController.ClearGenerator();
        StatController.RemoveAllBuffAndDebuff();
        StatController.Reset();
    }

    /// <summary>
    /// Pair this with RemoveEntity, or the ship goes on notifying the entity and GetEntity may
    /// still return it.
    /// </summary>
    public void AddEntity(Entity.Ship entity) => m_entityList.Add(entity);

    public void RemoveEntity(Entity.Ship entity) => m_entityList.Remove(entity);

    /// <summary>
    /// The entity registered longest among those still in the list; null when the ship is not
    /// shown.
    /// </summary>
    public Entity.Ship? GetEntity() => m_entityList.Count > 0 ? m_entityList[0] : null;

    /// <summary>
    /// Called by StatController, where BuildBaseStats registers it. An entity must not register or
    /// unregister a ship entity from inside its handler, as changing the list during the loop
    /// throws.
    /// </summary>
    public void OnRegen(Stats.Type type, float value)
    {
        foreach (var entity in m_entityList)
            entity.OnRegen(type, value);
    }
}
