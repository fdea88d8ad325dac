using OVMod.Template;

namespace OVMod.Data;

/// <summary>Colours by name: "RARITY_" with an item's rarity, "BATTLESHIP_G" with a battleship's grade.</summary>
public sealed class ColorTable : SystemSingleton<ColorTable>
{
    public sealed class RefColor
    {
        public string m_name = "";
        public Color m_color = Color.White;
    }

    public List<RefColor> m_colorReferences = [];

    private readonly Dictionary<string, Color> m_colorTable = new(StringComparer.Ordinal);

    public static Color Get(string name) => IsValidInstance ? Instance!.Find(name) : Color.White;

    /// <summary>The colour of a name; white for an unknown one.</summary>
    public Color Find(string name) => m_colorTable.TryGetValue(name, out var color) ? color : Color.White;

    protected override void Initialize()
    {
        base.Initialize();
        foreach (var reference in m_colorReferences)
            if (!m_colorTable.TryAdd(reference.m_name, reference.m_color))
                Logger.Error("Already exist in table - " + reference.m_name);
    }
}
