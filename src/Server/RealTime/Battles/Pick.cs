using OVMod.Data;
using OVMod.Instance;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Units;

namespace OVMod.Server.RealTime.Battles;

/// <summary>The unit that a member takes into a battle: as the data that the players get, and as the unit that the server fights with.</summary>
public sealed class Pick
{
    private static readonly string[] s_vocations = ["INFIGHTER", "SHOOTER", "DEFENDER"];

    /// <summary>The last id given to a unit or item of the computer's pilots. The ids of stored units and items never get so high.</summary>
    private static ulong s_lastId = 1UL << 60;

    private readonly SUnitInfo m_info;
    private readonly List<ITEM_INFO> m_items;

    private Pick(SUnitInfo info, List<ITEM_INFO> items)
    {
        info.UnitInfo = info.UnitInfo with { EquipInfoNum = (ushort)items.Count };
        (m_info, m_items) = (info, items);
        var owner = new RtBRemotePlayer();
        owner.Initialize(new SPlayerInfo { PlayerId = "", Name = "", ItemInfo = items, UnitInfo = [info] });
        Unit = owner.CharacterInventory.GetFirstCharacter()!;
        var stats = Unit.StatController;
        stats.UpdateRegenerator(); // as in the players' games
        Strength = stats.MaxLife / (1.0 - Stats.Controller.ArmorRate(stats.PhyscalArmor)) * stats.TotalAttack * (1 + stats.DamageIncrease);
    }

    public Instance.Character Unit { get; }

    public byte[] Data => PlayData.Pick(m_info, m_items);

    /// <summary>The unit's toughness times its damage, in full condition.</summary>
    public double Strength { get; }

    /// <summary>
    /// Returns a player's unit as the server has stored it, whatever his game says about it. Without an id it returns his
    /// first unit. Returns null when he has no such unit.
    /// </summary>
    public static Pick? Owned(Call call, string? unitIdx)
    {
        var units = call.My<Barracks>().Units;
        var at = units.FindIndex(unit => unitIdx is null || unit.UnitInfo.Idx == unitIdx);
        if (at < 0)
            return null;
        var bag = call.My<Bag>().Items;
        var worn = (units[at].EquipInfo ?? []).FindAll(slot => bag.Exists(item => item.Idx == slot.EquipId));
        var pick = new Pick(units[at] with { EquipInfo = worn }, worn.ConvertAll(slot => bag.Find(item => item.Idx == slot.EquipId)));
        pick.Unit.SetDurability(UnitRules.Durability(call, units[at]), UCTime.ToString(UCTime.Now));
        return pick;
    }

    /// <summary>
    /// Returns a unit of about the given grade whose strength is as close as possible to the given one. The same taste gives
    /// the same model, and each place in a team gets another vocation.
    /// </summary>
    public static Pick Matching(int taste, int pos, uint grade, double strength)
    {
        var models = CharacterTable.GetList("NORMAL", s_vocations[(taste + pos) % s_vocations.Length], 1);
        var model = models[taste % models.Count].Implement;
        return CharacterTable.GetList().Where(row => row.Implement == model && Math.Abs((int)row.Grade - (int)grade) <= 1)
            .SelectMany(row => (Pick[])[Nearest(row, false), Nearest(row, true)])
            .MinBy(pick => Math.Abs(Math.Log(pick.Strength / strength)) + (pick.Unit.Reference!.Grade == grade ? 0 : 0.05))!;

        // Finds the lowest level at which the unit reaches the strength.
        Pick Nearest(Data.Character row, bool isDressed)
        {
            var (low, high) = (1u, row.MaxLevel);
            while (low < high)
            {
                var level = (low + high) / 2;
                (low, high) = Made(row, level, isDressed, taste).Strength < strength ? (level + 1, high) : (low, level);
            }

            return Made(row, low, isDressed, taste);
        }
    }

    /// <summary>
    /// Creates a unit with as many techniques as it can learn. A dressed unit wears its whole set, any other only the weapon
    /// of the set.
    /// </summary>
    private static Pick Made(Data.Character row, uint level, bool isDressed, int taste)
    {
        var (worn, items) = (new List<EQUIP_INFO>(), new List<ITEM_INFO>());
        foreach (var slot in isDressed ? (string[])["WEAPON", "CORE", "BACKPACK"] : ["WEAPON"])
            Wear(slot, row.SetInfo?.GetElement(slot));
        var known = ItemTable.Instance.GetItemList("TECHNIQUE", "", 0, "").FindAll(item => item.Grade <= row.Grade && item.IsValidVocation(row.Vocation));
        var skills = known.FindAll(item => item.Parts != "ULTIMATE");
        for (var slot = 0; slot < Math.Min(row.MaxTechSlots, skills.Count); slot++)
            Wear("SKILL" + slot, skills[(taste + slot) % skills.Count].Id);
        if (row.HasUltimateTech && isDressed)
            Wear("ULTIMATE", known.Find(item => item.Parts == "ULTIMATE")?.Id);
        var unit = new UNIT_INFO
        {
            Idx = NewId(),
            UnitRefId = row.Id,
            Lev = level,
            DurValue = CharacterLevelTable.Instance.GetLevelInfo(level, 0)?.Durability ?? 0,
        };
        return new Pick(new SUnitInfo { UnitInfo = unit, EquipInfo = worn }, items);

        void Wear(string slot, string? item)
        {
            if (string.IsNullOrEmpty(item))
                return;
            items.Add(new ITEM_INFO { Idx = NewId(), ItemRefId = item, Amount = 1 });
            worn.Add(new EQUIP_INFO { Slot = slot, EquipId = items[^1].Idx });
        }
    }

    private static string NewId() => Interlocked.Increment(ref s_lastId).ToString(Utils.Culture);
}
