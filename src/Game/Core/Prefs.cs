namespace OVMod;

/// <summary>
/// Settings saved on this device, in groups: a sign-out clears those of the player and keeps those of the device. Each group
/// also saves a list of its keys, by which it is cleared.
/// </summary>
public static class Prefs
{
    public enum Type
    {
        System = 0,
        Player = 1,
        Server = 2,
        Tutorial = 3,

        /// <summary>Shares its keys with <see cref="System"/>.</summary>
        StorePopup = 4,
    }

    private static readonly string[] s_prefixes = ["OPS_", "OPP_", "OPR_", "OPT_", "OPS_"];
    private static readonly Dictionary<string, SortedSet<string>> s_table = [];

    // Battles read options at every hit, so the full keys are kept.
    private static readonly Dictionary<(Type, string), string> s_fullKeys = [];

    /// <summary>Holds all settings. They are in memory only until the program names a file.</summary>
    public static PreferenceStore Store { get; private set; } = new();

    public static void Initialize(PreferenceStore? store = null)
    {
        Store = store ?? Store;
        s_table.Clear();
        foreach (var prefix in s_prefixes)
            s_table[prefix] = new SortedSet<string>(
                Store.GetString(prefix + "KEYS").Split(',', StringSplitOptions.RemoveEmptyEntries), StringComparer.Ordinal);
    }

    public static int GetInt(Type group, string name, int defvalue = 0) => Store.GetInt(Register(group, name), defvalue);

    public static float GetFloat(Type group, string name, float defvalue = 0) => Store.GetFloat(Register(group, name), defvalue);

    public static string GetString(Type group, string name, string defvalue = "") => Store.GetString(Register(group, name), defvalue);

    public static bool HasKey(Type group, string name) => Store.Has(Register(group, name));

    public static void SetInt(Type group, string name, int value)
    {
        Store.Set(Register(group, name), value);
        Store.Save();
    }

    public static void SetFloat(Type group, string name, float value)
    {
        Store.Set(Register(group, name), value);
        Store.Save();
    }

    public static void SetString(Type group, string name, string value)
    {
        Store.Set(Register(group, name), value);
        Store.Save();
    }

    public static void Delete(Type group, string name) => Store.Delete(Register(group, name));

    /// <summary>Deletes everything that the group has ever held.</summary>
    public static void Clear(Type group)
    {
        foreach (var key in Keys(s_prefixes[(int)group]))
            Store.Delete(key);
        Store.Save();
    }

    private static SortedSet<string> Keys(string prefix)
    {
        if (s_table.Count == 0)
            Initialize();
        return s_table[prefix];
    }

    private static string Register(Type group, string name)
    {
        var prefix = s_prefixes[(int)group];
        if (!s_fullKeys.TryGetValue((group, name), out var key))
            s_fullKeys[(group, name)] = key = prefix + name;
        var keys = Keys(prefix);
        if (keys.Add(key))
        {
            Store.Set(prefix + "KEYS", string.Join(',', keys));
            Store.Save();
        }
        return key;
    }
}
