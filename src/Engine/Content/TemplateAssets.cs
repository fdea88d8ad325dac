using System.Collections.Concurrent;
using OVMod.Engine.Templates;

namespace OVMod.Engine.Content;

/// <summary>Loads templates from bundles. The content builder has already inserted their fragments and checked their names.</summary>
public static class TemplateAssets
{
    /// <summary>Lets templates and code name others as "bundle:name".</summary>
    public static void Use(ContentFolder content)
    {
        var known = new ConcurrentDictionary<AssetName, NodeTemplate?>();
        Assets.Register(
            name => known.GetOrAdd(name, key => content.Open(key.Bundle) is { } bundle ? Read(bundle, key.Name) : null),
            name => content.Open(name.Bundle)?.Find(name.Name, ".xml") != null);
    }

    /// <summary>Null when the bundle has no such template.</summary>
    public static NodeTemplate? Read(Bundle bundle, string asset)
    {
        if (bundle.Find(asset, ".xml") is not { } file)
            return null;
        var reader = new MarkupReader(_ => bundle.ReadText(file));
        var faults = reader.Faults;
        var template = reader.Read($"{bundle.Name}:{file}") is { } markup ? TemplateCompiler.Compile(asset, markup, faults) : null;
        foreach (var fault in faults)
            Log.Error(fault.ToString());
        return template;
    }
}
