using System.Collections.Concurrent;
using OVMod.Engine.Content;
using OVMod.Engine.Text;

namespace OVMod.Engine.Ui;

/// <summary>Loads fonts, atlases and textures for widgets.</summary>
public static class UiAssets
{
    private static readonly ConcurrentDictionary<string, Atlas?> s_atlases = [];
    private static readonly ConcurrentDictionary<string, Texture?> s_textures = [];

    public static FontLibrary? Fonts { get; private set; }

    /// <summary>The font of all texts that name none.</summary>
    public static FontFace? DefaultFont { get; set; }

    /// <summary>Lets templates name fonts ("condensed-bold"), atlases and textures ("bundle:name").</summary>
    public static void Use(ContentFolder content)
    {
        s_atlases.Clear();
        s_textures.Clear();
        Fonts = new FontLibrary(content);
        DefaultFont = Fonts.Get("regular");
        Assets.Register<FontFace>(name => Fonts.Get(name.Name), name => content.Has("program/fonts:" + name.Name, ".ttf"));
        Assets.Register(name => s_atlases.GetOrAdd(name.ToString(), key => LoadAtlas(content, key)), name => content.Has(name.ToString(), ".atlas"));
        Assets.Register(name => s_textures.GetOrAdd(name.ToString(), key => Texture.Load(content, key)), name => content.Has(name.ToString(), ".png", ".jpg"));
    }

    /// <summary>Drops the atlases and textures of all bundles but the program's own, so that they are read again.</summary>
    public static void ForgetPatchable()
    {
        foreach (var name in s_atlases.Keys.Concat(s_textures.Keys).Where(name => !ContentFolder.IsProgramBundle(name)))
        {
            s_atlases.TryRemove(name, out _);
            s_textures.TryRemove(name, out _);
        }
    }

    private static Atlas? LoadAtlas(ContentFolder content, string reference)
    {
        if (Atlas.Load(content, reference) is not { } atlas)
            return null;
        atlas.Texture = Texture.Load(content, atlas.Picture);
        return atlas;
    }
}
