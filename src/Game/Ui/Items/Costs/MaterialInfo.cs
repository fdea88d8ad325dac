namespace OVMod.UI;

/// <summary>So much of a material, and how much of it the player has.</summary>
public sealed class MaterialInfo(Data.Item reference, uint count)
{
    public readonly Data.Item m_reference = reference;
    public uint count = count;
    internal ItemInfo? m_itemInfo;

    /// <summary>The count of the one stack that would pay; several stacks are not added up.</summary>
    public uint HasCount => PlayerManager.LocalPlayer?.Inventory.FindWithRef(m_reference.Id)?.Count ?? 0;

    public bool IsEnough => HasCount >= count;

    /// <summary>Shows the material on its card, owned against needed.</summary>
    internal void Draw()
    {
        m_itemInfo.OrNull()?.SetDBItem(m_reference);
        m_itemInfo.OrNull()?.SetCount(HasCount, count);
    }
}
