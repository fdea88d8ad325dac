namespace OVMod.Engine;

/// <summary>What a routine waits for. Yield one of these; <c>default</c> waits for the next frame.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { Frame, Seconds, RealSeconds, EndOfFrame, Routine, Until }

    internal readonly Kind What;
    internal readonly float Length;
    internal readonly object? For_;

    private Wait(Kind what, float length = 0, object? waited = null)
    {
        What = what;
        Length = length;
        For_ = waited;
    }

    public static Wait Frame => default;

    /// <summary>After update, tweens and late update of this frame.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// <summary>Scaled seconds; 0 means a later frame.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);

    /// <summary>Real seconds, also while the game is paused.</summary>
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds);

    public static Wait For(Routine routine) => new(Kind.Routine, 0, routine);

    /// <summary>Asked once a frame.</summary>
    public static Wait Until(Func<bool> holds) => new(Kind.Until, 0, holds);
}

/// <summary>A running routine: a handle to stop it or to wait for its end.</summary>
public sealed class Routine
{
    internal Component? Owner;
    internal IEnumerator<Wait>? Steps;
    internal Wait Now;
    internal double Due;
    internal int StartedIn;

    public bool IsDone { get; internal set; }

    public void Stop()
    {
        if (IsDone) return;
        IsDone = true;
        Steps?.Dispose();
        Steps = null;
    }
}

internal static class Routines
{
    private static readonly List<Routine> s_all = [];

    public static Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine { Owner = owner, Steps = steps };
        if (!owner.Alive() || !owner.Node.IsActive)
        {
            Log.Warning($"{owner} is not active and starts no routine");
            routine.IsDone = true;
            return routine;
        }
        owner.HasRoutines = true;
        Advance(routine);
        if (!routine.IsDone) s_all.Add(routine);
        return routine;
    }

    public static void StopAll(Component owner)
    {
        for (int i = 0; i < s_all.Count; i++)
            if (s_all[i].Owner == owner) s_all[i].Stop();
    }

    public static void RunDue()
    {
        int count = s_all.Count;
        for (int i = 0; i < count && i < s_all.Count; i++)
        {
            Routine routine = s_all[i];
            if (routine.IsDone || routine.StartedIn == GameTime.Tick) continue;
            if (IsDue(routine)) Advance(routine);
        }
        Tidy();
    }

    public static void RunEndOfFrame()
    {
        int count = s_all.Count;
        for (int i = 0; i < count && i < s_all.Count; i++)
            if (!s_all[i].IsDone && s_all[i].Now.What == Wait.Kind.EndOfFrame) Advance(s_all[i]);
        Tidy();
    }

    public static void Clear() => s_all.Clear();

    private static void Tidy()
    {
        int to = 0;
        for (int i = 0; i < s_all.Count; i++)
            if (!s_all[i].IsDone) s_all[to++] = s_all[i];
        if (to < s_all.Count) s_all.RemoveRange(to, s_all.Count - to);
    }

    private static bool IsDue(Routine routine)
    {
        Wait wait = routine.Now;
        switch (wait.What)
        {
            case Wait.Kind.Frame: return true;
            case Wait.Kind.Seconds: return GameTime.Now >= routine.Due;
            case Wait.Kind.RealSeconds: return GameTime.RealNow >= routine.Due;
            case Wait.Kind.Routine: return ((Routine)wait.For_!).IsDone;
            case Wait.Kind.Until:
                try { return ((Func<bool>)wait.For_!)(); }
                catch (Exception e)
                {
                    Log.Error($"{routine.Owner} waiting", e);
                    routine.Stop();
                    return false;
                }
            default: return false;
        }
    }

    private static void Advance(Routine routine)
    {
        try
        {
            if (routine.Steps!.MoveNext())
            {
                if (routine.IsDone) return;
                routine.StartedIn = GameTime.Tick;
                routine.Now = routine.Steps.Current;
                routine.Due = routine.Now.What switch
                {
                    Wait.Kind.Seconds => GameTime.Now + routine.Now.Length,
                    Wait.Kind.RealSeconds => GameTime.RealNow + routine.Now.Length,
                    _ => 0,
                };
                return;
            }
        }
        catch (Exception e)
        {
            Log.Error($"{routine.Owner} routine", e);
        }
        routine.IsDone = true;
    }
}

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
        for (int i = 0; i < s_all.Count; i++)
            if (s_all[i].Owner == owner && (call == null || call == s_all[i].Do)) s_all[i] = s_all[i] with { Do = null };
    }

    public static bool Has(Component owner, Action call)
    {
        foreach (Call c in s_all)
            if (c.Owner == owner && c.Do == call) return true;
        return false;
    }

    public static void RunDue()
    {
        int count = s_all.Count;
        for (int i = 0; i < count && i < s_all.Count; i++)
        {
            Call call = s_all[i];
            if (call.Do == null || GameTime.Now < call.Due) continue;
            s_all[i] = call.Every > 0 ? call with { Due = call.Due + call.Every } : call with { Do = null };
            try { call.Do(); }
            catch (Exception e) { Log.Error($"{call.Owner} delayed call", e); }
        }
        s_all.RemoveAll(static c => c.Do == null);
    }

    public static void Clear() => s_all.Clear();
}
