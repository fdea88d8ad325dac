namespace OVMod;

/// <summary>Something that is used up: its kind, its picture, how many.</summary>
public sealed class OVConsumable
{
    public string m_type = "", m_icon = "", m_category = "", m_consumableType = "";
    public uint m_grade, m_count = 1;

    public static string Name(string type) => "";

    public static string Comment(OVConsumable consumable) => "";

    public static string Type(OVConsumable consumable) => "";

    public static OVConsumable Build(string type, uint count) => new();

    public static OVConsumable Build(string type, string name, string icon, uint count, uint max, uint grade) => new();
}
