using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace OVMod.Engine;

/// <summary>Stands in a body whose area does not exist yet: says so once and returns the harmless value.</summary>
public static class NotBuilt
{
    private static readonly ConcurrentDictionary<string, int> s_calls = new();

    public static IEnumerable<KeyValuePair<string, int>> Calls => s_calls;

    public static void Yet([CallerFilePath] string file = "", [CallerMemberName] string member = "")
    {
        string place = $"{Path.GetFileNameWithoutExtension(file)}.{member}";
        if (s_calls.AddOrUpdate(place, 1, (_, n) => n + 1) == 1) Log.Warning($"Not built yet: {place}");
    }

    public static T Yet<T>(T harmless, [CallerFilePath] string file = "", [CallerMemberName] string member = "")
    {
        Yet(file, member);
        return harmless;
    }
}
