/*
 * Lists the kinds of units for the arena and turns a pick into a unit on either side. Mechs go
 * through the game's own inventory: Outfit writes a record with equipment and techniques, Own
 * loads it into a player, and SpawnMech creates the unit from the result. Foes come directly from
 * a template. Both ways end in Enlist, which decides whom the unit fights, so the kind of a unit
 * and its side are independent.
 */
using OVMod.Data;
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Entity;
using OVMod.Instance;

namespace OVMod.Tools.Arena;

/// <summary>A kind of unit that can fight in the arena: a mech, or an enemy of the stages.</summary>
public sealed record ArenaPick(string Id, string Name, string Vocation, uint Level)
{
    /// <summary>
    /// Takes the place of a vocation for enemies of the stages. It marks the kind, not the side:
    /// such a unit can also fight as a friend.
    /// </summary>
    public const string Foe = "FOE";

    public bool IsFoe => Vocation == Foe;
}

/// <summary>Lists the units for the arena and creates them.</summary>
public static class ArenaRoster
{
    public static readonly int Player = Layers.Index("Player"), Enemy = Layers.Index("Enemy");

    private const string NpcBundle = "npc";

    /// <summary>
    /// Counts up for each outfit, so that ids of units and their items do not collide, even when
    /// several units share one list of items.
    /// </summary>
    private static int s_lastId;

    /// <summary>All mechs of a grade, followed by all enemies that have a template.</summary>
    public static List<ArenaPick> All(uint grade, uint level)
    {
        var picks = new List<ArenaPick>();
        foreach (var row in CharacterTable.GetList())
            if (row.Grade == grade && row.IsPublic && row.Category == "NORMAL")
                picks.Add(new ArenaPick(row.Id, row.Name, row.Vocation, level));
        // Each file name without its extension is tried as an id, and files without stats at this
        // level are skipped. Without the bundle the list holds only mechs.
        if (Boot.Settings.Content.Open(NpcBundle) is { } bundle)
            foreach (var file in bundle.Files)
                if (Path.GetFileNameWithoutExtension(file) is var id && NPCTable.Instance.Find(id, 0, (int)level) is { } stats)
                    picks.Add(new ArenaPick(id, TextTable.Localization(stats.Name), ArenaPick.Foe, level));
        return picks;
    }

    /// <summary>Creates a unit, which sleeps until it is woken up.</summary>
    public static Actor? Spawn(ArenaPick pick, bool isFriend, Vector3 place, Quaternion turn, Node? parent) =>
        pick.IsFoe ? SpawnFoe(pick, isFriend, place, turn, parent) : SpawnMech(pick, isFriend, place, turn, parent);

    private static Actor? SpawnMech(ArenaPick pick, bool isFriend, Vector3 place, Quaternion turn, Node? parent)
    {
        if (Own(pick) is not { } owned)
            return null;
        var unit = isFriend ? Entity.Character.InstantiateCharacter(owned, place, turn, parent)
            : Entity.Character.InstantiateCharacterForOpponent(owned, place, turn, parent);
        if (unit is null)
            return null;
        Enlist(unit, isFriend);
        // A mech looks the same on both sides, so opponents get other tones. If the set is not
        // found, they keep their own.
        if (!isFriend && Assets.Load<ToneSet>(new AssetName("", "foe")) is { } tones)
            foreach (var view in unit.Node.GetAllBelow<ModelView>(true))
                view.Tones = tones;
        return unit;
    }

    private static Actor? SpawnFoe(ArenaPick pick, bool isFriend, Vector3 place, Quaternion turn, Node? parent)
    {
        if (Assets.Load<NodeTemplate>(new AssetName(NpcBundle, pick.Id))?.Instantiate(parent) is not { } node)
            return null;
        (node.Position, node.Rotation) = (place, turn);
        node.Jump();
        // A template without an Actor cannot fight; its node is destroyed so that it does not stay
        // in the scene.
        if (node.Get<Actor>() is not { } unit)
        {
            node.Destroy();
            return null;
        }
        // Mechs get their level through Outfit, but a foe gets it here.
        if (node.GetBelow<NpcBooster>(true) is { } booster)
            booster.m_refLevel = (int)pick.Level;
        Enlist(unit, isFriend);
        return unit;
    }

    private static void Enlist(Actor unit, bool isFriend)
    {
        // Layers are indices, while the masks need bits: an index of 8 would become 1 << 8 = 256.
        // The unit's own layer is friendly and the other one hostile, so both sides must pass
        // through here to fight each other.
        var (own, other) = isFriend ? (Player, Enemy) : (Enemy, Player);
        unit.Node.SetLayer(own);
        (unit.m_amicableLayerMask, unit.m_hostileLayerMask, unit.m_primaryHostileLayerMask) = (1 << own, 1 << other, 0);
        if (unit.Controller is { } controller)
            controller.m_obstacleLayer = Layers.Mask("Static");
        unit.SetControlType(ControlType.AI);
    }

    /// <summary>Creates a unit as a player would own it, with equipment from its set.</summary>
    public static Instance.Character? Own(ArenaPick pick)
    {
        if (CharacterTable.Instance.Find(pick.Id) is not { } row)
            return null;
        var items = new List<ITEM_INFO>();
        var unit = Outfit(row, pick.Level, items);
        var owner = new RtBRemotePlayer();
        // The player holds only this unit, so the first entry of its inventory is the one wanted.
        // The items must already be filled by Outfit, because the worn equipment refers to them by
        // id.
        owner.Initialize(new SPlayerInfo { PlayerId = $"arena-{unit.UnitInfo.Idx}", Name = "Arena", ItemInfo = items, UnitInfo = [unit] });
        return owner.CharacterInventory.GetList().FirstOrDefault();
    }

    /// <summary>Creates the record of such a unit, and adds its equipment to the items.</summary>
    public static SUnitInfo Outfit(Data.Character row, uint level, List<ITEM_INFO> items)
    {
        var id = ++s_lastId;
        var worn = new List<EQUIP_INFO>();
        // The first unit's weapon gets the id 1-WEAPON, for example. A slot for which the set
        // names no gear stays empty.
        foreach (var slot in (string[])["WEAPON", "CORE", "BACKPACK"])
            if (row.SetInfo?.GetElement(slot) is { Length: > 0 } gear)
            {
                var itemId = $"{id}-{slot}";
                items.Add(new ITEM_INFO { Idx = itemId, ItemRefId = gear, Amount = 1, UpgradeRefId = "" });
                worn.Add(new EQUIP_INFO { Slot = slot, EquipId = itemId });
            }
        // Only techniques up to the mech's own grade that suit its vocation are offered.
        var techniques = ItemTable.Instance.GetItemList("TECHNIQUE", "", 0, "").FindAll(item => item.Grade <= row.Grade && item.IsValidVocation(row.Vocation));
        for (var slot = 0; slot < row.MaxTechSlots; slot++)
            Learn(techniques.FindAll(static item => item.Parts != "ULTIMATE"), slot, "SKILL" + slot);
        if (row.HasUltimateTech)
            Learn(techniques.FindAll(static item => item.Parts == "ULTIMATE"), 0, "ULTIMATE");
        // Built last, because EquipInfoNum must count everything worn. The level is capped: 20
        // becomes 15 for a mech whose highest level is 15.
        return new SUnitInfo
        {
            UnitInfo = new UNIT_INFO
            {
                Idx = id.ToString(Utils.Culture),
                UnitRefId = row.Id,
                Lev = Math.Min(level, row.MaxLevel),
                UpgradeRefId = "",
                DurValue = row.LevelInfo(1)?.Durability ?? 0,
                DurUpdatedTime = UCTime.ToString(UCTime.AfterSeconds(0)),
                ExploreCompletionTime = "",
                DecalRefId = "",
                SkinRef = "",
                ShipRef = "",
                EquipInfoNum = (ushort)worn.Count,
            },
            EquipInfo = worn,
        };

        // Units of the same vocation get different techniques.
        void Learn(List<Data.Item> offer, int number, string slot)
        {
            // The slot stays empty; the remainder below would also fail with a count of zero.
            if (offer.Count == 0)
                return;
            var itemId = $"{id}-{slot}";
            // The choice is fixed for a mech, with no random part. If Implement has 7 characters
            // and 5 techniques are offered, slot 0 takes index 2 and slot 1 index 3. Techniques
            // repeat only when there are more slots than offers.
            items.Add(new ITEM_INFO { Idx = itemId, ItemRefId = offer[(row.Implement.Length + number) % offer.Count].Id, Amount = 1, UpgradeRefId = "" });
            worn.Add(new EQUIP_INFO { Slot = slot, EquipId = itemId });
        }
    }
}
