namespace OVMod.Engine;

/// <summary>An asset by bundle and name, as templates write it: "bundle:name".</summary>
public readonly record struct AssetName(string Bundle, string Name)
{
    public static bool TryParse(string text, out AssetName name)
    {
        var colon = text.IndexOf(':');
        name = colon < 0 ? new AssetName("", text) : new AssetName(text[..colon], text[(colon + 1)..]);
        return name.Name.Length > 0;
    }

    public override string ToString() => Bundle.Length == 0 ? Name : $"{Bundle}:{Name}";
}

/// <summary>Loads the pictures, models, sounds and other assets that templates name. Each class of asset is registered once.</summary>
public static class Assets
{
    public sealed record Kind(Func<AssetName, object?> Load, Func<AssetName, bool> Exists);

    private static readonly Dictionary<Type, Kind> s_kinds = [];

    /// <summary>
    /// Registers how assets of a class are loaded, and how a name is checked without loading. The loader itself keeps what it
    /// has loaded.
    /// </summary>
    public static void Register<T>(Func<AssetName, T?> load, Func<AssetName, bool>? exists = null) where T : class =>
        s_kinds[typeof(T)] = new Kind(load, exists ?? (name => load(name) != null));

    public static bool IsKind(Type type) => s_kinds.ContainsKey(type);

    public static bool Exists(Type type, AssetName name) => s_kinds.TryGetValue(type, out var kind) && kind.Exists(name);

    public static object? Load(Type type, AssetName name)
    {
        if (!s_kinds.TryGetValue(type, out var kind))
        {
            Log.Error($"Nobody loads a {type.Name} ({name})");
            return null;
        }
        var asset = kind.Load(name);
        if (asset == null)
            Log.Error($"No {type.Name} \"{name}\"");
        return asset;
    }

    public static T? Load<T>(AssetName name) where T : class => (T?)Load(typeof(T), name);
}
