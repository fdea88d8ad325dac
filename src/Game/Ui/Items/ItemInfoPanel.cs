using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Describes an item, and how it would suit a unit.</summary>
public partial class ItemInfoPanel : Panel
{
    public Character? TargetCharacter { get; private set; }

    /// <summary>The place of the unit that the item is meant for; null: any.</summary>
    public string? TargetSlot { get; private set; }

    public void SetTargetCharacter(Character? unit, string? slot) => (TargetCharacter, TargetSlot) = (unit, slot);
}
