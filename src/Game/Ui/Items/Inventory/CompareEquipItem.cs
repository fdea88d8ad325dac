using OVMod.Instance;
using OVMod.Template;

namespace OVMod;

/// <summary>Finds items that would improve members of the player's teams.</summary>
public sealed class CompareEquipItem : SystemSingleton<CompareEquipItem>
{
    /// <summary>An item and the units that it would improve.</summary>
    public sealed class HighEquipItem(Item item, Character first)
    {
        private readonly List<Character> m_characterList = [first];

        public Item GetItem() => item;
        public List<Character> GetCharacters() => m_characterList;
        public void AddCharacterList(Character character) => m_characterList.Add(character);
    }

    private readonly List<HighEquipItem> m_highEquipItem = [];
    private readonly List<Data.Character> m_character = [];

    /// <summary>Called for each newly received item. Does nothing, because no screen shows such hints.</summary>
    public static void CHECK_ITEM_EQUIP(Item item) { }

    public void AddCharacter(Item item, Character character)
    {
        if (m_highEquipItem.Find(entry => entry.GetItem() == item) is { } known)
            known.AddCharacterList(character);
        else
            m_highEquipItem.Add(new(item, character));
    }

    public void CheckHighEquipItemCharacter(Item item)
    {
        foreach (var unit in Members)
            AddSkillItem(item.Reference?.Category ?? "", item, unit);
    }

    /// <summary>
    /// Records that the item would improve the unit, and returns false. Returns true when the unit cannot wear it or
    /// already has one of that grade or higher.
    /// </summary>
    public bool AddSkillItem(string slotName, Item item, Character character)
    {
        if (character.GetEquippedItem(slotName)?.Reference?.Grade >= item.Reference?.Grade || !character.IsEquipable(item))
            return true;
        AddCharacter(item, character);
        return false;
    }

    public void CheckEquipUseUltimate(Item item)
    {
        foreach (var unit in Members)
            if (unit.IsValidTechSlot("ULTIMATE") && unit.GetEquippedItem("ULTIMATE") is null)
                AddCharacter(item, unit);
    }

    public List<HighEquipItem> GetHighEquipItemList() => m_highEquipItem.FindAll(IsEquipment);

    public List<HighEquipItem> GetHighEquipSkillList() => m_highEquipItem.FindAll(IsSkill);

    public List<HighEquipItem> GetHighEquipGearList() => m_highEquipItem.FindAll(IsGear);

    public void ResetHighEquipItemList() => Reset(IsEquipment);

    public void ResetHighEquipSkillList() => Reset(IsSkill);

    public void ResetHighEquipGearList() => Reset(IsGear);

    /// <summary>Units that could be promoted. Nothing in the game adds any.</summary>
    public List<Data.Character> GetPromoteCharacter() => m_character;

    public void ResetPromoteCharacter() => m_character.Clear();

    /// <summary>Also empties the removed entries, which a screen may still hold.</summary>
    private void Reset(Predicate<HighEquipItem> which)
    {
        foreach (var entry in m_highEquipItem.FindAll(which))
            entry.GetCharacters().Clear();
        m_highEquipItem.RemoveAll(which);
    }

    private static List<Character> Members => PlayerManager.LocalPlayer?.TeamTable?.GetTeamMemberList() ?? [];

    private static bool IsEquipment(HighEquipItem entry) => entry.GetItem().Reference?.Parts is "WEAPON" or "BACKPACK" or "CORE";

    private static bool IsGear(HighEquipItem entry) => entry.GetItem().IsGear;

    private static bool IsSkill(HighEquipItem entry) => entry.GetItem().Reference?.Parts is "TECHNIQUE" or "ULTIMATE";
}
