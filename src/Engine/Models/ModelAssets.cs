/*
 * Connects the asset loader to a content folder. Use reads the tone sets and registers two
 * loaders, one for models and one for tone sets, and Find asks for a model through the asset
 * loader. Load turns the name into a path, looks under a lock in a cache of weak references and
 * parses the file only if no live model is there.
 */
using System.Text;
using OVMod.Engine.Content;

namespace OVMod.Engine.Models;

/// <summary>Lets templates name models ("shooter") and tone sets ("foe"). A loaded model is shared for as long as anything uses it.</summary>
public static class ModelAssets
{
    public const string Bundle = "program/models";

    private static readonly Dictionary<string, WeakReference<Model>> s_models = [];
    private static ToneSets? s_tones;

    public static void Use(ContentFolder content)
    {
        lock (s_models)
            s_models.Clear();
        s_tones = content.TryRead($"{Bundle}:tones", out var text, ".xml") ? ToneSets.Parse(Encoding.UTF8.GetString(text.Span), "tones") : null;
        Assets.Register(name => Load(content, name), name => content.Has(Path(name), ".mesh"));
        Assets.Register(name => s_tones?.Find(name.Name));
    }

    public static Model? Find(string name) => Assets.Load<Model>(new AssetName("", name));

    /// <summary>
    /// A name without a bundle is sought in the default one: "shooter" becomes
    /// "program/models:shooter".
    /// </summary>
    private static string Path(AssetName name) => $"{(name.Bundle.Length > 0 ? name.Bundle : Bundle)}:{name.Name}";

    private static Model? Load(ContentFolder content, AssetName name)
    {
        var path = Path(name);
        lock (s_models)
        {
            if (s_models.TryGetValue(path, out var known) && known.TryGetTarget(out var model))
                return model;
            if (!content.TryRead(path, out var bytes, ".mesh"))
                return null;
            model = ModelFile.Read(bytes.Span);
            s_models[path] = new(model);
            return model;
        }
    }
}
