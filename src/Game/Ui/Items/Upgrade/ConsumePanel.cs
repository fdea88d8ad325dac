namespace OVMod.UI;

/// <summary>A panel that lists required materials on the cards of its template.</summary>
public abstract class ConsumePanel : Panel
{
    /// <summary>A required material, its required amount, and how much of it the player has.</summary>
    public sealed class MaterialInfo(Data.Item reference, uint count)
    {
        public readonly Data.Item m_reference = reference;
        public uint count = count;
        internal ItemInfo? m_itemInfo;

        /// <summary>The count of the player's first stack of the material. Further stacks are not added.</summary>
        public uint HasCount => PlayerManager.LocalPlayer?.Inventory.FindWithRef(m_reference.Id)?.Count ?? 0;

        public bool IsEnough => HasCount >= count;

        /// <summary>Shows the material on its card, with the owned and the required amount.</summary>
        internal void Draw()
        {
            m_itemInfo.OrNull()?.SetDBItem(m_reference);
            m_itemInfo.OrNull()?.SetCount(HasCount, count);
        }
    }

    private ItemInfo[] m_materialSlotArray = [];
    protected readonly List<MaterialInfo> m_materialList = [];

    public virtual void ClearMaterials() => m_materialList.Clear();

    public bool AddMaterial(string itemId, uint count) => ConsumeDialog.AddMaterial(m_materialList, itemId, count);

    public bool IsEnoughMaterials() => ConsumeDialog.IsEnoughMaterials(m_materialList);

    /// <summary>Shows as many materials as there are cards. Returns whether the player has all that are shown.</summary>
    public virtual bool UpdateMaterialList()
    {
        for (var i = 0; i < m_materialSlotArray.Length; i++)
        {
            m_materialSlotArray[i].Reveal(i < m_materialList.Count);
            if (i >= m_materialList.Count)
                continue;
            m_materialList[i].m_itemInfo = m_materialSlotArray[i];
            m_materialList[i].Draw();
        }
        return m_materialList.Take(m_materialSlotArray.Length).All(static material => material.IsEnough);
    }
}
