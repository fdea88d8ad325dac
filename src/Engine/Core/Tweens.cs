/*
 * Steps the running tweens once per Run; a removed one leaves a null in its slot, so that indices
 * hold while the loop runs, and Run drops the nulls at its end.
 */
namespace OVMod.Engine;

internal static class Tweens
{
    private static readonly List<Tween?> s_all = [];

    public static void Add(Tween tween) => s_all.Add(tween);

    public static void Remove(Tween tween)
    {
        var at = s_all.IndexOf(tween);
        if (at >= 0)
            s_all[at] = null;
    }

    public static void Run()
    {
        // Tweens added during the loop wait for the next run.
        var count = s_all.Count;
        for (var i = 0; i < count; i++)
        {
            if (s_all[i] is not { } tween)
                continue;
            try
            { tween.Step(); }
            catch (Exception e) { Log.Error($"{tween}", e); }
        }
        s_all.RemoveAll(static t => t == null);
    }

    public static void Clear() => s_all.Clear();
}
