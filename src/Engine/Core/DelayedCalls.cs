/*
 * Holds the delayed and repeating calls of all components in one list, timed by the scaled clock
 * GameTime.Now. Cancelled and finished calls only lose their Do; RunDue sweeps them out at its
 * end, so indexes hold while handlers add or cancel calls.
 */
namespace OVMod.Engine;

internal static class DelayedCalls
{
    private struct Call
    {
        public Component Owner;
        public Action? Do;
        public double Due;
        public float Every;
    }

    private static readonly List<Call> s_all = [];

    public static void Add(Component owner, float seconds, Action call, float repeatEvery)
    {
        owner.HasDelays = true;
        s_all.Add(new Call { Owner = owner, Do = call, Due = GameTime.Now + Math.Max(0, seconds), Every = repeatEvery });
    }

    public static void Cancel(Component owner, Action? call)
    {
        for (var i = 0; i < s_all.Count; i++)
            if (s_all[i].Owner == owner && (call == null || call == s_all[i].Do))
                s_all[i] = s_all[i] with { Do = null };
    }

    public static void RunDue()
    {
        // Calls added by a handler wait for the next run; the second test covers a Clear from
        // inside one.
        var count = s_all.Count;
        for (var i = 0; i < count && i < s_all.Count; i++)
        {
            var call = s_all[i];
            if (call.Do == null || GameTime.Now < call.Due)
                continue;
            // Stored before the call, so that a handler can cancel its own repeat.
            s_all[i] = call.Every > 0 ? call with { Due = call.Due + call.Every } : call with { Do = null };
            try
            { call.Do(); }
            catch (Exception e) { Log.Error($"{call.Owner} delayed call", e); }
        }
        s_all.RemoveAll(static c => c.Do == null);
    }

    public static void Clear() => s_all.Clear();
}
