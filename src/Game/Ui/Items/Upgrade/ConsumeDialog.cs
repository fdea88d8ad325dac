/*
 * Keeps a list of required materials and shows each on a card cloned from a template. Callers fill
 * the list through AddMaterial and SubMaterial, then call UpdateMaterialList, which creates
 * missing cards, redraws them and reports whether the player has enough. The static overloads hold
 * the rules and take the list as an argument, so ConsumePanel applies them to its own list.
 */
using System.Diagnostics.CodeAnalysis;
using OVMod.Data;

namespace OVMod.UI;

/// <summary>A dialog that lists required materials, with a card for each.</summary>
public abstract class ConsumeDialog : Dialog
{
    private Node? m_materialGroup, m_materialPrefab, m_materialBasePosition;
    /// <summary>
    /// The step from one card to the next; the centred start position is derived from it too.
    /// </summary>
    private Vector3 m_materialSlotOffset = new(0, 100, 0);
    private bool m_centersMaterials = true;
    protected readonly List<ConsumePanel.MaterialInfo> m_materialList = [];

    public virtual void ClearMaterials()
    {
        // Cards go before the list is cleared, because the dialog reaches them only through its
        // entries.
        foreach (var material in m_materialList)
            material.m_itemInfo.OrNull()?.Node.Destroy();
        m_materialList.Clear();
        m_materialGroup.Reveal(false);
    }

    public bool AddMaterial(string itemId, uint count) => AddMaterial(m_materialList, itemId, count);

    public bool AddMaterial(Item? item, uint count) => AddMaterial(m_materialList, item, count);

    public static bool AddMaterial(List<ConsumePanel.MaterialInfo> list, string itemId, uint count) => AddMaterial(list, ItemTable.Instance.Find(itemId), count);

    /// <summary>
    /// False means only that the item was null. Amounts of the same item are merged: adding 2 and
    /// then 3 leaves one entry of 5.
    /// </summary>
    public static bool AddMaterial(List<ConsumePanel.MaterialInfo> list, Item? item, uint count)
    {
        if (!IsMaterial(item))
            return false;
        if (list.Find(material => material.m_reference.Id == item.Id) is { } known)
            known.count += count;
        else
            list.Add(new ConsumePanel.MaterialInfo(item, count));
        return true;
    }

    public static bool SubMaterial(List<ConsumePanel.MaterialInfo> list, string itemId, uint count) => SubMaterial(list, ItemTable.Instance.Find(itemId), count);

    /// <summary>Lowers the amount of a material. At 0 the material leaves the list.</summary>
    public static bool SubMaterial(List<ConsumePanel.MaterialInfo> list, Item? item, uint count)
    {
        if (!IsMaterial(item))
            return false;
        // A material that is not listed still counts as success, as there is nothing to lower.
        if (list.Find(material => material.m_reference.Id == item.Id) is not { } known)
            return true;
        // The count is unsigned, so the subtraction is capped: taking 5 from 3 removes 3 and
        // leaves 0 instead of wrapping round to a huge number.
        known.count -= Math.Min(count, known.count);
        if (known.count == 0)
            list.Remove(known);
        return true;
    }

    /// <summary>Shows the materials. Returns whether the player has all of them.</summary>
    public virtual bool UpdateMaterialList()
    {
        // When centred, three cards at an offset of 100 start at 100 * (0.5 - 1.5) = -100 and so
        // stand at -100, 0 and 100.
        var position = CalculateStartOffset();
        m_materialGroup.Reveal(m_materialList.Count > 0);
        foreach (var material in m_materialList)
        {
            // An entry keeps its card between calls, so repeated updates do not pile up clones.
            if (!material.m_itemInfo.Alive() && m_materialPrefab.Alive())
            {
                var card = m_materialPrefab.Clone(m_materialBasePosition ?? Node);
                card.Position = position;
                // The template is hidden in OnCreate, so each clone is switched on explicitly.
                card.SetActive(true);
                material.m_itemInfo = card.Get<ItemInfo>();
                position += m_materialSlotOffset;
            }
            // Runs for old cards as well, because owned and required amounts may have changed.
            material.Draw();
        }
        return IsEnoughMaterials();
    }

    public bool IsEnoughMaterials() => IsEnoughMaterials(m_materialList);

    /// <summary>
    /// An empty list counts as enough, so a recipe without materials is not held back here.
    /// </summary>
    public static bool IsEnoughMaterials(List<ConsumePanel.MaterialInfo> list) => list.TrueForAll(material => material.IsEnough);

    /// <summary>
    /// Logs a null item. The attribute lets callers use the item without a further null check once
    /// this returns true.
    /// </summary>
    private static bool IsMaterial([NotNullWhen(true)] Item? item)
    {
        if (item is null)
            Logger.Error("INVALID MATERIAL ITEM");
        return item is not null;
    }

    /// <summary>The position of the first card.</summary>
    protected virtual Vector3 CalculateStartOffset() => m_centersMaterials ? m_materialSlotOffset * (0.5f - m_materialList.Count * 0.5f) : Vector3.Zero;

    /// <summary>Shows again what the player has and can pay. Called when the dialog returns from under a page, such as the store.</summary>
    protected virtual void Renew() => UpdateMaterialList();

    protected override void OnEnable()
    {
        base.OnEnable();
        Renew();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The group stays hidden until UpdateMaterialList finds at least one material.
        m_materialGroup.Reveal(false);
        m_materialPrefab.Reveal(false);
    }
}
