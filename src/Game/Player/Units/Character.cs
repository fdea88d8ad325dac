/*
 * Holds a unit's identity and its links to owner, team, ship, exploration, looks and battle
 * entities. Its fixed data come from a table row that Reference finds by RefId and then caches, so
 * code that changes RefId must also refresh the cache, as Promote does. Initialize assigns the
 * owner and runs UpdateReference, which skips its set-up once m_initialized is true. Changes of
 * skin and decal are passed on to the entities in m_entityList.
 */
using OVMod.Data;

namespace OVMod.Instance;

/// <summary>A unit that a player owns. Its equipment and techniques, its level, and its stats and durability are in separate files.</summary>
public sealed partial class Character : Refered
{
    public enum SortType
    {
        GRADE = 0,
        LEVEL = 1,
        EXPTIME = 2,
    }

    /// <summary>
    /// The entities that show this unit; GetEntity returns the one that was added first.
    /// </summary>
    private readonly List<Entity.Character> m_entityList = [];
    private Player? m_owner;
    private Data.Character? m_reference;
    private Data.BattlePoint? m_expBattlePoint;
    private Item? m_privateWeapon;

    /// <summary>
    /// Leaves the owner null, so OwnerIdx is null too until Initialize runs.
    /// </summary>
    public Character()
    {
    }

    public Character(Player player) => m_owner = player;

    public override string Name => Reference?.Name ?? "";

    public override string Type => "CHARACTER";

    /// <summary>
    /// Only a found row is cached: with an unknown RefId, each read searches the table and logs the
    /// error again.
    /// </summary>
    public Data.Character? Reference => m_reference ?? FindReference();

    public bool IsNoLevel => Reference?.IsNoLevel ?? false;

    public bool IsPrivateWeapon => Reference?.IsPrivateWeapon ?? false;

    public string? OwnerIdx => m_owner?.Id;

    /// <summary>The unit's built-in weapon, created when it is first needed; null if the unit has none.</summary>
    public Item? PrivateWeapon
    {
        get
        {
            // IsPrivateWeapon is true only when the row was found, which is why Reference cannot
            // be null after it.
            if (m_privateWeapon is null && IsPrivateWeapon && Reference!.WeaponRef.Length > 0)
            {
                m_privateWeapon = new Item
                {
                    Id = "PrivateWeapon",
                    RefId = Reference.WeaponRef,
                    Count = 1,
                    UpgradeRefId = "",
                    IsVirtualItem = true,
                    Wearer = this,
                    Owner = m_owner,
                };
            }
            return m_privateWeapon;
        }
    }

    public Team? Team { get; private set; }

    /// <summary>The place in the team; -1 without one.</summary>
    public int TeamSlot { get; private set; } = -1;

    public bool IsAssignedTeam => Team is not null;

    public Data.CharacterSkin? Skin { get; set; }

    public Data.Decal? Decal { get; set; }

    /// <summary>The battleship that the unit is aboard, and its seat there.</summary>
    public string? ShipRef { get; set; }

    public uint ShipPos { get; set; }

    /// <summary>
    /// An empty ShipRef counts as no ship, just like null, because records carry empty texts.
    /// </summary>
    public bool isShip => !string.IsNullOrEmpty(ShipRef);

    /// <summary>The battle point that the unit explores; 0 for none.</summary>
    public uint ExpDestination { get; private set; }

    public string? ExpCompletionTime { get; private set; }

    public bool IsExploring => ExpDestination != 0;

    /// <summary>Seconds left of the exploration; below 0 once it is over.</summary>
    public int ExploreTime => IsExploring ? (int)UCTime.RemainedSeconds(ExpCompletionTime) : 0;

    /// <summary>
    /// ExploreTime is also 0 for a unit that explores nothing, so IsExploring has to be tested as
    /// well.
    /// </summary>
    public bool IsCompletedExplore => IsExploring && ExploreTime <= 0;

    /// <summary>The share of the exploration that is left; 1 when it is over.</summary>
    public float ExploreProgress
    {
        get
        {
            if (!IsExploring)
                return 0;
            // Create sets ExpDestination without finding the battle point, so the first read has
            // to look it up.
            m_expBattlePoint ??= BattlePointTable.Instance.Find(ExpDestination);
            if (m_expBattlePoint is null)
                return 0;
            var time = ExploreTime;
            return time <= 0 || m_expBattlePoint.Time <= 0 ? 1 : (float)(time / m_expBattlePoint.Time);
        }
    }

    public void Initialize(Player player)
    {
        m_owner = player;
        // Tests the field, not the property, because reading the property would create the weapon.
        // A weapon made before the unit had an owner gets it here.
        if (m_privateWeapon is not null)
            m_privateWeapon.Owner = player;
        UpdateReference();
    }

    public override void Reset()
    {
        // The next read of Reference searches the table again.
        m_reference = null;
        UpgradeEffect = null;
        StatController = new Stats.Controller();
    }

    public override void UpdateReference()
    {
        // Without a row m_initialized stays false, so a later call can still do the set-up.
        if (m_initialized || Reference is null)
            return;
        UpgradeEffect = CharUpStatsTable.Instance.Find(UpgradeRefId);
        RegisterWornTechniques();
        // The message is sent only if some entity shows this unit.
        if (m_entityList.Count > 0)
        {
            foreach (var entity in m_entityList)
                entity.UpdateReference();
            Bus.Send(Message.UPDATE_CHARACTER_EQUIPMENTS);
        }
        BuildBaseStats();
        m_initialized = true;
    }

    public override void SetUpgrade(uint upgrade, string? upgradeRef)
    {
        base.SetUpgrade(upgrade, upgradeRef);
        BuildBaseStats();
    }

    public void Promote(string id)
    {
        RefId = id;
        // Reference would go on returning the cached row of the old id, and the steps below would
        // work with the wrong unit.
        FindReference();
        Upgrade = 0;
        UpgradeRefId = null;
        // The limit is worked out again because it was found for the unit as it was before the
        // promotion.
        m_maxUpgradePoint = UpgradeTable.Instance.MaxUpgradeStep(this);
        BuildBaseStats();
        Team?.UpdateBonus();
        AchievementManager.Counters?.CHARACTER_PROMOTION(this);
    }

    public static int CalculateSellPrice(List<Character> list)
    {
        var price = 0;
        // A unit without a table row adds 0: prices of 100 and 50 and one unknown unit give 150.
        foreach (var unit in list)
            price += unit.Reference?.SellPrice ?? 0;
        return price;
    }

    /// <summary>
    /// Records the place on the unit only; the team itself is not changed here.
    /// </summary>
    public void SetTeam(Team team, int slot)
    {
        Team = team;
        TeamSlot = slot;
    }

    public void ResetTeam()
    {
        Team = null;
        TeamSlot = -1;
    }

    /// <summary>
    /// A destination of 0 would leave the unit counted as not exploring.
    /// </summary>
    public void StartExploration(uint destination, string completionTime)
    {
        ExpDestination = destination;
        ExpCompletionTime = completionTime;
        m_expBattlePoint = BattlePointTable.Instance.Find(destination);
    }

    public void ResetExploration()
    {
        ExpDestination = 0;
        ExpCompletionTime = null;
        // ExploreProgress fills this field only while it is null, so an old battle point must not
        // stay behind.
        m_expBattlePoint = null;
    }

    /// <summary>Sets the skin by its id. Without an id the unit has its own look.</summary>
    public void SetSkin(string? skin)
    {
        if (string.IsNullOrEmpty(skin))
            skin = Reference?.Implement;
        // With neither an id nor a table row, the present skin is kept.
        if (skin is not null)
            SetSkin(CharacterSkinTable.Instance.Find(skin));
    }

    /// <summary>
    /// Null is passed on to the entities as well.
    /// </summary>
    public void SetSkin(Data.CharacterSkin? skin)
    {
        Skin = skin;
        foreach (var entity in m_entityList)
            entity.SetSkin(skin);
    }

    public void SetDecal(string? decal)
    {
        // Unlike SetSkin, an empty id changes nothing: the unit keeps the decal it has.
        if (!string.IsNullOrEmpty(decal))
            SetDecal(DecalTable.Instance.Find(decal));
    }

    public void SetDecal(Data.Decal? decal)
    {
        Decal = decal;
        foreach (var entity in m_entityList)
            entity.SetDecal(decal);
    }

    public void AddEntity(Entity.Character entity) => m_entityList.Add(entity);

    public void RemoveEntity(Entity.Character entity) => m_entityList.Remove(entity);

    /// <summary>The battle unit that shows this one, if any does.</summary>
    public Entity.Character? GetEntity() => m_entityList.Count > 0 ? m_entityList[0] : null;

    private Data.Character? FindReference()
    {
        m_reference = CharacterTable.Instance.Find(RefId);
        if (m_reference is null)
            Log.Error("INVALID CHARACTER ID - " + RefId);
        return m_reference;
    }
}
