/*
 * Keeps what the player takes into the next battle, and works out which buttons an item's panel
 * offers. UseFieldItems empties both lists before it fills the boosters, so HasFieldBooster
 * answers for the latest selection alone. UpdateFunctions does not touch these lists: it reads the
 * item, its reference and IsAlreadyEquip.
 */
using OVMod.Data;

namespace OVMod.Instance;

// Items used for the next battle, and the buttons of an item's panel.
public sealed partial class LocalPlayer
{
    private readonly List<Buff> m_fieldBuffList = [];
    private readonly List<Data.Item> m_fieldBoosterList = [];

    public List<Buff> FieldBuffList => m_fieldBuffList;

    public List<Data.Item> FieldBoosterList => m_fieldBoosterList;

    /// <summary>Uses up the items chosen for the next battle and remembers the boosters among them.</summary>
    public void UseFieldItems(List<Item>? itemList)
    {
        ClearFieldItems();
        foreach (var item in itemList ?? [])
        {
            // An item of another type, or one without a reference, is not remembered but is still
            // consumed below.
            if (item.Reference is { Type: "BOOSTER" } reference)
                m_fieldBoosterList.Add(reference);
            Inventory.Consume(item.Id, 1);
        }
    }

    public void ClearFieldItems()
    {
        m_fieldBuffList.Clear();
        m_fieldBoosterList.Clear();
    }

    /// <summary>
    /// Matches the booster's Tendency, not its Type. An empty type gives false, so it cannot match
    /// a booster without a tendency.
    /// </summary>
    public bool HasFieldBooster(string type) =>
        !string.IsNullOrEmpty(type) && m_fieldBoosterList.Exists(booster => booster.Tendency == type);

    /// <summary>
    /// Buffs add up; one that lacks the stat counts as 0.
    /// </summary>
    public float GetFieldBuffStat(Stats.Type type)
    {
        var sum = 0f;
        foreach (var buff in m_fieldBuffList)
            sum += buff.StatList.Find(type)?.m_curValue ?? 0;
        return sum;
    }

    /// <summary>Hides all buttons of an item's panel and returns those that the player can use on it, in order.</summary>
    public List<T> UpdateFunctions<T>(Character? character, Item? item, T? infoButton, T? useButton, T? equipButton,
        T? unequipButton, T? promoteButton, T? upgradeButton, T? disassembleButton) where T : Component
    {
        foreach (var button in (ReadOnlySpan<T?>)[infoButton, useButton, equipButton, unequipButton, promoteButton, upgradeButton, disassembleButton])
            button?.Node.SetActive(false);
        // The buttons stay hidden here, so the caller has to show the returned ones.
        var list = new List<T>();
        if (item?.Owner != this || item.Reference is not { } reference)
            return list;
        // With a character, a worn item offers unequip and any other offers equip; without one,
        // neither.
        var isWorn = IsAlreadyEquip(item);
        // The order of these calls is the order of the list, and differs from that of the
        // parameters: upgrade comes before use.
        Offer(infoButton, reference.IsWearable());
        Offer(equipButton, character is not null && !isWorn);
        Offer(unequipButton, character is not null && isWorn);
        Offer(upgradeButton, item.IsUpgradable);
        Offer(useButton, reference.Category is "CONSUMABLE" or "PROMOTE");
        Offer(promoteButton, PromotionTable.Instance.Find(reference.PromotionRef) is not null);
        Offer(disassembleButton, reference.IsDisassembleType);
        return list;

        void Offer(T? button, bool can)
        {
            if (can && button is not null)
                list.Add(button);
        }
    }
}
