using OVMod.Engine.Content;
using OVMod.Engine.Text;

namespace OVMod.Engine.Ui;

/// <summary>Where widgets get their fonts, atlases and textures.</summary>
public static class UiAssets
{
    private static readonly Dictionary<string, Atlas?> s_atlases = [];
    private static readonly Dictionary<string, Texture?> s_textures = [];

    public static FontLibrary? Fonts { get; private set; }

    /// <summary>The face of all texts that name none.</summary>
    public static FontFace? DefaultFont { get; set; }

    /// <summary>Lets templates name fonts ("condensed-bold"), atlases and textures ("bundle:name").</summary>
    public static void Use(ContentFolder content)
    {
        s_atlases.Clear();
        s_textures.Clear();
        Fonts = new FontLibrary(content);
        DefaultFont = Fonts.Get("regular");
        Assets.Register<FontFace>(name => Fonts.Get(name.Name), name => content.TryRead("program/fonts:" + name.Name, out _, ".ttf"));
        Assets.Register(name => Known(s_atlases, name.ToString(), key => LoadAtlas(content, key)), name => Exists(content, name, ".atlas"));
        Assets.Register(name => Known(s_textures, name.ToString(), key => Texture.Load(content, key)), name => Exists(content, name, ".png", ".jpg"));
    }

    private static Atlas? LoadAtlas(ContentFolder content, string reference)
    {
        if (Atlas.Load(content, reference) is not { } atlas) return null;
        atlas.Texture = Texture.Load(content, atlas.Picture);
        return atlas;
    }

    private static bool Exists(ContentFolder content, AssetName name, params ReadOnlySpan<string> endings) => content.TryRead(name.ToString(), out _, endings);

    private static T? Known<T>(Dictionary<string, T?> known, string name, Func<string, T?> load) where T : class
    {
        if (!known.TryGetValue(name, out T? found)) known[name] = found = load(name);
        return found;
    }
}
