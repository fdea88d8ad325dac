using OVMod.Data;
using static OVMod.Tools.Captain.Bridge;
using Thing = OVMod.Instance.Item;
using Unit = OVMod.Instance.Character;

namespace OVMod.Tools.Captain;

/// <summary>Looks after the team between two battles: opens packages, and equips, upgrades, promotes, trains and repairs the units.</summary>
public sealed class Yard(Bridge bridge)
{
    private const string Coins = nameof(EPOINT_TYPE.GAME_POINTS), Tape = "REPAIR", Healing = "TQ_MEND";

    /// <summary>The durability at which units are repaired. A little lower it would reduce their stats.</summary>
    private const float MendBelow = 0.42f;

    /// <summary>Gear is upgraded only with the alloy beyond this amount, because the units need alloy themselves.</summary>
    private const uint SpareAlloy = 25;

    private static readonly string[] s_slots =
        ["WEAPON", "CORE", "BACKPACK", "GEAR_0", "GEAR_1", "GEAR_2", "GEAR_3", "GEAR_4", "GEAR_5", "SKILL0", "SKILL1", "ULTIMATE"];

    private static readonly string[] s_boxes = ["BOX_SUPPLY", "BOX_UNIT"], s_manuals = ["EXP_LARGE", "EXP_MEDIUM", "EXP_SMALL"];

    private readonly HashSet<string> m_lacking = [], m_kinds = [];

    /// <summary>The materials that were missing for the last upgrades; coins count as one.</summary>
    public IReadOnlySet<string> Lacking => m_lacking;

    /// <summary>Whether blueprints of machines that the captain never had, and manuals, count as missing, too.</summary>
    public bool IsCollecting { get; set; }

    /// <summary>The number of upgrades so far.</summary>
    public int Upgrades { get; private set; }

    /// <summary>The number of machines that were built from blueprints.</summary>
    public int Built { get; private set; }

    /// <summary>The number of kinds of machines that were owned so far, also those sold since.</summary>
    public int Kinds => m_kinds.Count;

    public int UnitPromotions { get; private set; }

    public int GearPromotions { get; private set; }

    public int Repairs { get; private set; }

    public void Work()
    {
        m_lacking.Clear();
        foreach (var id in s_boxes)
            while (Me.Inventory.FindWithRef(id) is { } box && Try(done => Http.ReqItemPackage(box, done)) is not null)
                Tidy();
        Build();
        Choose();
        foreach (var unit in Crew)
        {
            Dress(unit);
            Train(unit);
        }
        for (var isGrowing = Me.IsUnlockUpgradeSystem; isGrowing;)
            isGrowing = GrowUnit(out var saving) || GrowGear(saving);
        if (IsCollecting)
            m_lacking.UnionWith([s_manuals[0], .. NewKinds.Select(kind => CombinationTable.Instance.Find(kind.Id)?.MaterialList[0].id).OfType<string>()]);
        Mend();
        Tidy();
    }

    /// <summary>The machines that the captain never had, each in its lowest grade.</summary>
    private IEnumerable<Data.Character> NewKinds =>
        CharacterTable.GetList().Where(kind => !m_kinds.Contains(kind.Implement)).GroupBy(kind => kind.Implement).Select(kinds => kinds.MinBy(kind => kind.Grade)!);

    /// <summary>Builds a machine of each kind that the captain never had, as soon as its blueprints are there and it costs no more than a third of the coins.</summary>
    private void Build()
    {
        m_kinds.UnionWith(Me.CharacterInventory.GetList().Where(unit => !unit.isShip).Select(unit => unit.Reference!.Implement));
        foreach (var kind in CharacterTable.GetList().Where(kind => !m_kinds.Contains(kind.Implement)))
            if (CombinationTable.Instance.Find(kind.Id) is { } plan && Me.GamePoints > 3 * plan.Cost && plan.MaterialList.All(part => Have(part.id) >= part.count)
                && Ask($"building {kind.Id}", done => Http.ReqUnitCombin(kind, done)))
            {
                Built++;
                m_kinds.Add(kind.Implement);
            }
    }

    /// <summary>Takes the blueprints of a machine that the captain never had out of each package from which he may choose.</summary>
    private void Choose()
    {
        while (Me.Inventory.FindWithRef("BOX_CHOICE") is { } box
            && PackageSelectionTable.Instance.FindPack(box.Reference!.Implement)?.ResultList.FirstOrDefault(choice => NewKinds.Any(kind => choice.Article == "PART_" + kind.Implement)) is { Article: { } wanted }
            && Try(done => Http.ReqItemPackage_Select(box, wanted, done)) is not null)
            Build();
    }

    private void Mend()
    {
        foreach (var unit in Crew)
            while (unit.DurabilityCharger.Percentage < MendBelow && (Have(Tape) > 0 || Purser.Buy("TAPE"))
                && Ask("a repair", done => Http.ReqItemUseRepair(unit, Some(Me.Inventory.FindWithRef(Tape)!, 1), done)))
                Repairs++;
    }

    /// <summary>Sells or disassembles spare items and units before the inventory or the hangar is full, and buys room if that is not enough.</summary>
    public void Tidy()
    {
        if (Me.Inventory.Count >= Me.ItemInvenSize - 8 || (Me.IsUnlockDisassembleSystem && m_lacking.Count > 0))
        {
            // The best twenty spare items are kept, because a unit may need them later.
            var spare = Me.Inventory.GetList().Where(item => item is { IsEquipped: false, Reference.IsDisassembleType: true }).OrderBy(Worth).SkipLast(20).ToList();
            var pieces = spare.SelectMany(item => Some(item, 1)).ToList();
            if (pieces.Count > 0 && Me.IsUnlockDisassembleSystem && !m_lacking.Contains(Coins) && Me.GamePoints > 2 * spare.Sum(item => item.Reference!.DisassembleCost))
                bridge.AskAndAgree("scrapping", done => Http.ReqItemDisassemble(pieces, done));
            else if (pieces.Count > 0)
                bridge.AskAndAgree("a sale", done => Http.ReqItemSell(pieces, done));
        }
        // What many grown machines wear fills the inventory by itself.
        if (Me.Inventory.Count >= Me.ItemInvenSize - 8)
            Try(done => Http.ReqExpansionInven(true, done));
        if (Me.CharacterInventory.Count >= Me.CharInvenSize - 3)
            bridge.AskAndAgree("a sale of units", done => Http.ReqUnitSell([.. Me.CharacterInventory.GetList().Where(unit => !unit.IsAssignedTeam && !unit.isShip).Take(20)], done));
    }

    private static uint Have(string id) => Me.Inventory.CountWithRef(id);

    private static List<USEITEM_INFO> Some(Thing item, uint count) => [new() { Idx = item.Id, ItemRefId = item.RefId, Amount = count }];

    /// <summary>The value of an item. One grade counts more than all upgrades.</summary>
    private static uint Worth(Thing? item) => item is null ? 0 : (item.Reference!.Grade * 20) + item.Upgrade;

    private static void Dress(Unit unit)
    {
        foreach (var slot in s_slots.Where(unit.IsValidTechSlot))
        {
            var worn = unit.GetEquippedItem(slot);
            var isSkill = slot.StartsWith("SKILL", StringComparison.Ordinal);
            var best = Me.Inventory.GetList().Where(item => !item.IsEquipped && item.Reference!.Parts == (isSkill ? "TECHNIQUE" : slot) && Fits(unit, item)).MaxBy(Liking);
            if (isSkill && worn is not null && (worn.RefId == Healing || best?.RefId != Healing))
                continue;
            if (Liking(best) > Liking(worn))
                Ask($"{best!.RefId} for {unit.RefId}", done => Http.ReqItemEquip(unit, best, slot, done));

            // Prefer the healing technique and, of two equal items, the one that belongs to the unit's set.
            long Liking(Thing? item) => Worth(item) + (item is not null && unit.Reference!.IsSetItem(item.RefId) ? 6 : 0) + (item?.RefId == Healing ? 100 : 0);
        }
    }

    /// <summary>
    /// True when the unit can use the item. The technique that removes debuffs is excluded, because automatic control does
    /// not use it.
    /// </summary>
    private static bool Fits(Unit unit, Thing item) => unit.IsEquipable(item)
        && (!item.IsTechnique || (!unit.HasItemGroup(item.Reference!.SetId) && item.RefId != "TQ_PURGE"));

    /// <summary>Uses training manuals for the unit with the lowest level.</summary>
    private static void Train(Unit unit)
    {
        foreach (var id in s_manuals)
            while (unit.Level == Crew.Min(each => each.Level) && Me.Inventory.FindWithRef(id) is { } manual && unit.Exp + manual.Reference!.OptionalValue1 <= unit.Reference!.MaxExp)
                if (!Ask("a manual", done => Http.ReqItemUseEXP(unit, Some(manual, 1), done)))
                    return;
    }

    /// <summary>Upgrades or promotes one unit, beginning with the leader. Returns false when nothing can be paid.</summary>
    /// <param name="saving">The coins that must be kept for the next promotion</param>
    private bool GrowUnit(out uint saving)
    {
        saving = 0;
        foreach (var unit in Crew)
        {
            if (unit.IsUpgradable && CanPay(UpgradeTable.Instance.Find(unit, unit.Upgrade), saving))
                return Ask($"an upgrade of {unit.RefId}", done => Http.ReqUnitUpgrade(unit, unit.Upgrade + 1, done)) && ++Upgrades > 0;
            if (!unit.IsPromotable || !Me.IsUnlockPromoteSystem || PromotionTable.Instance.Find(unit.Reference!.PromotionRef) is not { } recipe)
                continue;
            if (CanPay(recipe, 0))
                return Ask($"the promotion of {unit.RefId}", done => Http.ReqUnitPromote(unit, done)) && ++UnitPromotions > 0;
            saving = Math.Max(saving, recipe.Cost);
        }
        return false;
    }

    /// <summary>Upgrades or promotes one item that a unit wears. Weapons come before other items, and the leader before the others.</summary>
    private bool GrowGear(uint saving)
    {
        var steps = Crew
            .SelectMany((unit, place) => unit.GetEquippedItems().Select(id => Me.Inventory.Find(id)!).Select(item => (Item: item, Recipe: NextStep(unit, item), Place: place)))
            .Where(step => step.Recipe is not null)
            .OrderBy(step => step.Recipe!.Cost * (step.Place == 0 ? 1 : 2) * (step.Item.IsWeapon ? 1 : step.Item.IsGear ? 8 : 3));
        if (steps.FirstOrDefault(step => CanPay(step.Recipe, saving)).Item is not { } item)
            return false;
        return item.IsUpgradable
            ? Ask($"an upgrade of {item.RefId}", done => Http.ReqItemUpgrade(item, item.Upgrade + 1, done)) && ++Upgrades > 0
            : Ask($"the promotion of {item.RefId}", done => Http.ReqItemPromote(item, done)) && ++GearPromotions > 0;
    }

    /// <summary>The next upgrade or promotion of an item, which is promoted only up to its unit's grade; null for none.</summary>
    private static Reproduce? NextStep(Unit unit, Thing item)
    {
        Reproduce? recipe = item.IsUpgradable ? UpgradeTable.Instance.Find(item, item.Upgrade)
            : Me.IsUnlockPromoteSystem && item.Reference!.Grade < unit.Reference!.Grade ? PromotionTable.Instance.Find(item.Reference.PromotionRef) : null;
        return item.IsGear && recipe?.MaterialList.Any(part => Have(part.id) < part.count + SpareAlloy) == true ? null : recipe;
    }

    private bool CanPay(Reproduce? recipe, uint saving)
    {
        if (recipe is null)
            return false;
        var missing = recipe.MaterialList.Where(part => Have(part.id) < part.count).Select(part => part.id).ToList();
        if (missing.Count == 0 && Me.GamePoints < recipe.Cost + saving)
            missing.Add(Coins);
        m_lacking.UnionWith(missing);
        return missing.Count == 0;
    }
}
