using OVMod.Engine.Ui;
using OVMod.Template;

namespace OVMod.Data;

/// <summary>The atlases with the icons of items, units and so on, by category, and methods that show such an icon in a sprite.</summary>
public sealed class IconTable : SystemSingleton<IconTable>
{
    private const string Unknown = "UNKNOWN";

    /// <summary>Lies on a unit's picture and gives its painted parts the colour of a skin.</summary>
    private sealed class PaintLayer : Sprite;

    public sealed class Element
    {
        public string m_type = "";
        public Atlas? m_atlas;
    }

    /// <summary>Icons with words in them, by language code.</summary>
    public sealed class Language
    {
        public string m_language = "";
        public Atlas? m_atlas;
    }

    public List<Element> m_elements = [];
    public List<Language> m_language = [];

    private readonly Dictionary<string, Atlas?> m_table = new(StringComparer.Ordinal);
    private Atlas? m_languageAtlas;

    public static Atlas? LanguageAtlas => IsValidInstance ? Instance!.m_languageAtlas : null;

    public static void SetLanguage(string language)
    {
        if (IsValidInstance)
            Instance!.m_languageAtlas = Instance.m_language.Find(entry => entry.m_language == language)?.m_atlas;
    }

    /// <summary>Loads the atlases again by their names, after a patch.</summary>
    public static void ReloadAtlases()
    {
        foreach (var element in IsValidInstance ? Instance!.m_elements : [])
            if (element.m_atlas is { } atlas && AssetName.TryParse(atlas.Picture, out var picture))
                Instance!.m_table[element.m_type] = element.m_atlas = AssetManager.Load<Atlas>(picture.Bundle, atlas.Name);
    }

    public static Atlas? GetAtlas(string type) => IsValidInstance ? Instance!.m_table.GetValueOrDefault(type) : null;

    /// <summary>Shows an icon of a category or, if it is missing, the category's icon "UNKNOWN". Returns false when there is neither.</summary>
    public static bool SetIconToUISprite(Sprite? sprite, string category, string? name)
    {
        if (!sprite.Alive() || !IsValidInstance)
            return false;
        if (string.IsNullOrEmpty(name))
        {
            Logger.Error("Invalid icon name");
            return false;
        }
        if (category.Length > 0)
            sprite.Atlas = GetAtlas(category);
        if (sprite.Atlas is null)
        {
            Logger.Warning("Invalid icon atlas - category: " + category);
            return false;
        }
        if (!sprite.Has(name))
        {
            Logger.Warning($"Invalid sprite - category: {category}, name: {name}");
            if (!sprite.Has(Unknown))
                return false;
            name = Unknown;
        }
        sprite.Name = name;
        return true;
    }

    public static bool SetIconToUISprite(Sprite? sprite, Item? item)
    {
        if (item is not null)
            return SetIconToUISprite(sprite, item is { Category: "PROMOTE", Type.Length: > 0 } ? item.Type : item.Category, item.Icon);
        Logger.Error("Invalid item");
        return false;
    }

    public static bool SetIconToUISprite(Sprite? sprite, Character? unit) => Show(sprite, "CHARACTER", unit?.Implement);

    public static bool SetIconToUISprite(Sprite? sprite, Instance.Character? unit)
    {
        var isShown = SetIconToUISprite(sprite, unit?.Reference);
        Paint(sprite, unit?.Skin);
        return isShown;
    }

    /// <summary>Shows the painted parts of a unit's picture in the skin's colour. The picture's own atlas has them under "paint-" and its name.</summary>
    public static void Paint(Sprite? sprite, CharacterSkin? skin)
    {
        if (!sprite.Alive())
            return;
        var parts = "paint-" + sprite.Name;
        if (skin is not { IsOwnColours: false } || !sprite.Has(parts))
        {
            sprite.Node.Get<PaintLayer>()?.Name = "";
            return;
        }
        var layer = sprite.Node.GetOrAdd<PaintLayer>();
        (layer.Atlas, layer.Name, layer.Color) = (sprite.Atlas, parts, skin.Color);
        (layer.KeepsShape, layer.Depth) = (sprite.KeepsShape, sprite.Depth);
    }

    public static bool SetIconToUISprite(Sprite? sprite, Buff? buff) => Show(sprite, "BUFF", buff?.Icon);

    public static bool SetIconToUISprite(Sprite? sprite, Stats.Buff? buff) => SetIconToUISprite(sprite, buff?.Reference);

    public static bool SetIconToUISprite(Sprite? sprite, Technique? technique) => Show(sprite, "TECHNIQUE", technique?.Icon);

    public static bool SetIconToUISprite(Sprite? sprite, Stats.Technique? technique) => SetIconToUISprite(sprite, technique?.Reference);

    public static bool SetIconToUISprite(Sprite? sprite, RealmTech? tech) => Show(sprite, "RVR", tech?.Icon);

    public static bool SetIconToUISprite(Sprite? sprite, Decal? decal) => Show(sprite, "DECAL", decal?.Icon);

    public static bool SetIconToUISprite(Sprite? sprite, ShipModule? module) => Show(sprite, "SHIP", module?.Icon);

    public static bool SetIconToUISprite(Sprite? sprite, Research? research) => Show(sprite, "RESEARCH", research?.Icon);

    protected override void Initialize()
    {
        base.Initialize();
        foreach (var element in m_elements)
            m_table[element.m_type] = element.m_atlas;
    }

    private static bool Show(Sprite? sprite, string category, string? name) => name is not null && SetIconToUISprite(sprite, category, name);
}
