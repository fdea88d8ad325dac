/*
 * Builds a small world in the engine's static state and lets units fight in it frame by frame. The
 * constructor loads tables and assets and creates the floor and the managers; then Add and AddNpc
 * place units, and Run advances the time. Errors that are logged in the meantime gather in Errors,
 * until Dispose stops listening and clears the loop. Because the loop and the log are static, two
 * battlefields must not be in use at once.
 */
using Common;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Navigation;
using OVMod.Engine.Templates;
using OVMod.Entity;
using OVMod.Instance;
using PacketDataDef;

namespace OVMod.Tests.Support;

/// <summary>A floor on which the game's own units fight, without a window.</summary>
public sealed class Battlefield : IDisposable
{
    /// <summary>
    /// A fixed step of 25 frames a second, so 2 game seconds take about 50 frames on a machine of
    /// any speed.
    /// </summary>
    public const float Tick = 0.04f;

    /// <summary>
    /// Located by the first battlefield and kept for later ones.
    /// </summary>
    private static ContentFolder? s_content;
    private int m_id;

    public Battlefield(int seed = 1)
    {
        Loop.Reset();
        GameRandom.Seed(seed);
        s_content ??= ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first");
        EngineAssets.Use(s_content);
        TableManager.LoadAll(s_content);
        ComponentTypes.Add(typeof(App).Assembly);
        // The box is 1 high and its centre is at -0.5, so its top lies at height 0, where units
        // are placed. The walkable area is 20 shorter than the floor in both directions.
        var floor = new Node("Floor", null, Layers.Index("Terrain")) { Position = new Vector3(0, -0.5f, 0) };
        floor.Add(new BoxCollider { Size = new Vector3(60, 1, 60) });
        floor.Add(new NavArea { Size = new Vector3(40, 4, 40) });
        new Node("Pool").Add<OVPoolManager>();
        new Node("Stage").Add<OVMod.Stats.Booster>();
        Template("system:weapons").Instantiate();
        Loop.Frame(Tick);
        // Subscribed last, so errors logged during the setup do not get into Errors.
        Log.Written += Listen;
    }

    /// <summary>The errors that were logged during the battle.</summary>
    public List<string> Errors { get; } = [];

    public void Dispose()
    {
        Log.Written -= Listen;
        Loop.Reset();
    }

    private void Listen(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            Errors.Add(text);
    }

    public static NodeTemplate Template(string name) =>
        AssetName.TryParse(name, out var asset) && Assets.Load<NodeTemplate>(asset) is { } template ? template : throw new InvalidOperationException("No " + name);

    /// <summary>Adds a player's unit with the equipment of its set. It is awake from its first frame.</summary>
    public Entity.Character Add(string row, Vector3 place, bool isEnemy = false, ControlType control = ControlType.AI, string? technique = null)
    {
        // An unknown row gives no set. The weapon and backpack are then null and are skipped
        // below.
        var set = SetTable.Instance.Find(row);
        var items = new List<ITEM_INFO>();
        var worn = new List<EQUIP_INFO>();
        foreach (var (slot, item) in new[] { ("WEAPON", set?.Weapon), ("BACKPACK", set?.Backpack), ("SKILL0", technique) })
        {
            if (string.IsNullOrEmpty(item))
                continue;
            // The counter belongs to the battlefield, so item ids stay unique across units: if the
            // first unit gets 1 and 2, the next one begins with 3.
            var id = $"{++m_id}";
            items.Add(new ITEM_INFO { Idx = id, ItemRefId = item, Amount = 1, UpgradeRefId = "" });
            worn.Add(new EQUIP_INFO { Slot = slot, EquipId = id });
        }
        // Each unit gets a player of its own with just this one character, so the ids "p" and "u"
        // can repeat.
        var player = new SpecifiedPlayer();
        player.Initialize(new SPlayerInfo
        {
            PlayerId = "p", Name = "P", ItemInfo = items, ShipRefId = "", Icon = "", TeamInfo = [], BattleShipInfo = [],
            UnitInfo = [new SUnitInfo
            {
                UnitInfo = new UNIT_INFO
                {
                    Idx = "u", UnitRefId = row, Lev = 1, DurValue = 1000, EquipInfoNum = (ushort)worn.Count,
                    UpgradeRefId = "", DurUpdatedTime = "", DecalRefId = "", SkinRef = "", ShipRef = "", ExploreCompletionTime = "",
                },
                EquipInfo = worn,
            }],
        });
        var unit = Entity.Character.InstantiateCharacter(player.CharacterInventory.Find("u"), Template(isEnemy ? "system:character-opponent" : "system:character"),
            place, Quaternion.Identity, null)!;
        // The layer and the two masks must fit together: an enemy is on layer Enemy, is hostile to
        // Player and amicable to Enemy. For a player's unit it is the other way round.
        unit.Node.SetLayer(Layers.Index(isEnemy ? "Enemy" : "Player"));
        unit.m_hostileLayerMask = Layers.Mask(isEnemy ? "Player" : "Enemy");
        unit.m_amicableLayerMask = Layers.Mask(isEnemy ? "Enemy" : "Player");
        unit.OnStartCallback += static actor => actor.WakeUp();
        unit.SetControlType(control);
        unit.Node.Add<StatClock>();
        return unit;
    }

    /// <summary>Updates the stats and buffs of an owned unit, as its team does in a battle scene.</summary>
    private sealed class StatClock : Component
    {
        protected override void OnUpdate() => Get<Actor>()!.StatController?.Update(GameTime.Delta);
    }

    /// <summary>Adds a computer-controlled unit, as its group would release it.</summary>
    public static Actor AddNpc(string id, Vector3 place)
    {
        // Unlike Add, this sets no layers, masks or control type and adds no StatClock.
        var node = Template("npc:" + id).Instantiate();
        node.WorldPosition = place;
        var unit = node.Get<Actor>()!;
        unit.Appearance(true, 0);
        unit.OnStartCallback += static actor => actor.WakeUp();
        return unit;
    }

    /// <summary>
    /// Without a condition it runs for the full time.
    /// </summary>
    public static bool Run(float seconds, Func<bool>? until = null) => Loop.RunUntil(until ?? (static () => false), seconds, Tick);
}
