/*
 * Carries new totals into the level, points, items, tickets, units, decals and realm rank of the
 * player. The set from BeginMessageGroup passes through the update methods, which add the keys of
 * the lists they changed, and EndMessageGroup sends them. A null set suppresses these list
 * messages. The level, the marks of new things and the realm rank bypass the group and send at
 * once.
 */
using OVMod.SubSystem;

namespace OVMod.Instance;

// Applies the server's answers to the player. A decoder begins a message group, applies its records and ends the group,
// which sends each message on the bus once.
public sealed partial class LocalPlayer
{
    public HashSet<string> BeginMessageGroup() => [];

    public void EndMessageGroup(HashSet<string> messageList)
    {
        // A set has no promised order, so listeners must not rely on one message arriving before
        // another.
        foreach (var key in messageList)
            Bus.Send(key);
    }

    public void UpdateAssets(in SAsset reward, HashSet<string>? messageList)
    {
        // Two zeros mean that the reward brings no level. If either is set, both replace the
        // player's values, so they have to come as a full pair.
        if (reward.Lev != 0 || reward.Exp != 0)
            UpdatePlayerLevel(reward.Lev, reward.Exp);
        UpdatePoints(reward.SetPointInfo, messageList, true);
        // Items go before units: AddCharacter links a unit to its worn items through the inventory
        // and skips ids that it does not find there.
        UpdateItems(reward.SetItemInfo, messageList);
        UpdateTickets(reward.SetTicketInfo, messageList);
        UpdateCharacters(reward.SetUnitInfo, messageList);
        AddDecal(reward.SetDecalInfo);
    }

    /// <summary>
    /// Differs from the next overload only in the type of the third list, so a bare null there
    /// would be ambiguous.
    /// </summary>
    public void UpdateAssets(List<POINT_INFO>? PointInfo, List<TICKET_INFO>? TicketInfo, List<ITEM_INFO>? ItemInfo,
        List<SUnitInfo>? UnitInfo, List<DECAL_INFO>? DecalInfo, HashSet<string>? messageList) =>
        UpdateAssets(PointInfo, TicketInfo, ItemInfo, null, UnitInfo, DecalInfo, messageList);

    public void UpdateAssets(List<POINT_INFO>? PointInfo, List<TICKET_INFO>? TicketInfo, List<USEITEM_INFO>? UseItemInfo,
        List<SUnitInfo>? UnitInfo, List<DECAL_INFO>? DecalInfo, HashSet<string>? messageList) =>
        UpdateAssets(PointInfo, TicketInfo, null, UseItemInfo, UnitInfo, DecalInfo, messageList);

    public void UpdateAssets(List<POINT_INFO>? PointInfo, List<TICKET_INFO>? TicketInfo, List<ITEM_INFO>? ItemInfo,
        List<USEITEM_INFO>? UseItemInfo, List<SUnitInfo>? UnitInfo, List<DECAL_INFO>? DecalInfo, HashSet<string>? messageList)
    {
        UpdatePoints(PointInfo, messageList, true);
        UpdateTickets(TicketInfo, messageList);
        // Used items come first, so ITEM_INFO has the last word on an item in both lists. Units
        // follow once the items they wear are present.
        UpdateItems(UseItemInfo, messageList);
        UpdateItems(ItemInfo, messageList);
        UpdateCharacters(UnitInfo, messageList);
        AddDecal(DecalInfo);
    }

    public void UpdatePlayerLevel(uint level, uint exp)
    {
        // Has to compare before Level is overwritten. Going from 5 to 6 reports
        // captain_lv6_complete; more experience within level 5 reports nothing. BefLevel is left
        // alone, so a rise makes IsLevelUp true.
        if (level != Level)
            IgawrksManager.Retention($"captain_lv{level}_complete");
        (Level, Exp) = (level, exp);
        // Neither call passes the level, so whoever reads it from the player needs the assignment
        // done first.
        AchievementManager.Counters?.PLAYER_LEVEL();
        Bus.Send(Message.UPDATE_PLAYER_LEVEL);
    }

    public void UpdateItems(List<ITEM_INFO>? itemList, HashSet<string>? messageList)
    {
        if (itemList is not { Count: > 0 })
            return;
        foreach (var info in itemList)
        {
            // An amount of 0 of an item that the player does not have needs no entry.
            if (Inventory.Update(info.Idx, info.Amount) || info.Amount == 0)
                continue;
            // Reached only for an item without an entry and with an amount above 0. Unlike
            // PrepareItemInven, which loads the whole inventory, this marks the item as new and
            // counts it as collected.
            var item = Item.Create(info, this);
            Inventory.Add(item);
            item.IsNew = true;
            AchievementManager.Counters?.ITEM_COLLECT(item);
            CompareEquipItem.CHECK_ITEM_EQUIP(item);
        }
        messageList?.Add(Message.UPDATE_ITEM_LIST);
    }

    /// <summary>
    /// Changes entries only; unlike the ITEM_INFO overload, it creates none here.
    /// </summary>
    public void UpdateItems(List<USEITEM_INFO>? itemList, HashSet<string>? messageList)
    {
        if (itemList is not { Count: > 0 })
            return;
        foreach (var info in itemList)
            Inventory.Update(info);
        messageList?.Add(Message.UPDATE_ITEM_LIST);
    }

    /// <summary>A record of level 0 removes its unit; a unit that the player holds already stays as it is.</summary>
    public void UpdateCharacters(List<SUnitInfo>? characterList, HashSet<string>? messageList)
    {
        if (characterList is not { Count: > 0 })
            return; // the play-time report brings an empty reward every ten seconds; it must not reset selections and previews
        // Collects the ids of consecutive level 0 records until Dismiss removes them in one call.
        var leaving = new List<string>();
        foreach (var info in characterList)
        {
            if (info.UnitInfo.Lev == 0)
            {
                leaving.Add(info.UnitInfo.Idx);
                continue;
            }
            // Removals take effect before the next unit is added, which keeps the order of the
            // records. Remove A, remove B, add C, remove D becomes: remove A and B, add C, remove
            // D.
            Dismiss();
            // Passes no set, because the message is added once after the loop.
            if (IsKnown(info))
                AddCharacter(Character.Create(info), null);
        }
        // Handles removals at the end of the list, which no added unit follows.
        Dismiss();
        messageList?.Add(Message.UPDATE_CHARACTER_LIST);

        // Units that follow each other leave together, because every removal redraws the lists of units.
        void Dismiss()
        {
            // Hands over a copy, so that clearing the buffer cannot empty the list that Remove was
            // given.
            if (leaving.Count > 0)
                CharacterInventory.Remove([.. leaving]);
            leaving.Clear();
        }
    }

    public void AddCharacter(Character character, HashSet<string>? messageList)
    {
        character.IsNew = true;
        character.Initialize(this);
        // Items are linked only if the inventory took this instance; otherwise they would point to
        // a unit that the player does not hold.
        if (CharacterInventory.Add(character))
            LinkWornItems(character);
        messageList?.Add(Message.UPDATE_CHARACTER_LIST);
        AchievementManager.Counters?.CHARACTER_COLLECT(character);
    }

    /// <summary>
    /// Adds every record that has a row, without treating level 0 as a removal. An empty list still
    /// adds the message; null does not.
    /// </summary>
    public void AddCharacters(List<SUnitInfo>? characterList, HashSet<string>? messageList)
    {
        if (characterList is null)
            return;
        foreach (var info in characterList)
            if (IsKnown(info))
                AddCharacter(Character.Create(info), null);
        messageList?.Add(Message.UPDATE_CHARACTER_LIST);
    }

    public void AddDecal(List<DECAL_INFO>? decalList)
    {
        // Without a running decal system the list is dropped.
        if (decalList is { Count: > 0 })
            Manager.GetSystem<DecalColletionSystem>()?.Add(decalList);
    }

    public void ClearNewCharacterInstanceFlags(string? id)
    {
        CharacterInventory.ClearNewInstanceFlags(id);
        // Sent on every call, whereas the item versions below send only when the inventory returns
        // true.
        Bus.Send(Message.UPDATE_NEW_INSTANCE_MARK);
    }

    public void ClearNewCharacterInstanceFlag(Character character) => ClearNewCharacterInstanceFlags(character.Id);

    public void ClearNewItemFlag(string? category, string? type, string? parts)
    {
        if (Inventory.ClearNewInstanceFlags(category, type, parts))
            Bus.Send(Message.UPDATE_NEW_INSTANCE_MARK);
    }

    public void ClearNewItemFlag(Item item)
    {
        if (Inventory.ClearNewInstanceFlags(item.Id))
            Bus.Send(Message.UPDATE_NEW_INSTANCE_MARK);
    }

    public void UpdateRvRRank(CRanking ranking)
    {
        if (Realm is not { } realm)
            return;
        // Kept from before the assignment, as the message says whether the rank changed. The same
        // league with a new score sends false.
        var before = realm.Rank;
        realm.Rank = ranking.league;
        realm.Exp = ranking.score;
        realm.Tier = ranking.tier;
        Bus.Send<Player, bool>(Message.RVR_UPDATE_RANK, this, realm.Rank != before);
    }
}
