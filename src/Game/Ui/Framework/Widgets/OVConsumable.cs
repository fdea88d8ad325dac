/*
 * Describes an amount of one item, whose name, comment and type are looked up by m_type on every
 * call instead of being stored.
 */
namespace OVMod;

/// <summary>An amount of a consumable item. Its type is the id of its row in the item table.</summary>
public sealed class OVConsumable
{
    public string m_type = "", m_icon = "", m_category = "", m_consumableType = "";
    public uint m_grade, m_count = 1;

    public static string Name(string type) => Row(type)?.Name ?? "";

    public static string Comment(OVConsumable consumable) => Row(consumable.m_type)?.Desc ?? "";

    public static string Type(OVConsumable consumable) => Row(consumable.m_type)?.Type ?? "";

    /// <summary>
    /// An id without a row still gives an object, with no icon or category and grade 0.
    /// </summary>
    public static OVConsumable Build(string type, uint count) =>
        new() { m_type = type, m_count = count, m_icon = Row(type)?.Icon ?? "", m_grade = Row(type)?.Grade ?? 0, m_category = Row(type)?.Category ?? "" };

    /// <summary>
    /// Uses the caller's values without a lookup. A count of 120 with a max of 99 becomes 99.
    /// </summary>
    public static OVConsumable Build(string type, string name, string icon, uint count, uint max, uint grade) =>
        new() { m_type = type, m_icon = icon, m_count = Math.Min(count, max), m_grade = grade };

    private static Data.Item? Row(string id) => Data.ItemTable.Instance.Find(id);
}
