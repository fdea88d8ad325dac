/*
 * Runs iterators step by step, each step yielding the Wait that must pass before the next. Start
 * takes the first step at once and lists the routine in s_all; RunDue and RunEndOfFrame resume the
 * listed ones through Advance, which also records the new wait. A stopped routine is only marked
 * as done and stays listed until Tidy, so indexes hold while steps start or stop other routines
 * during a pass.
 */
namespace OVMod.Engine;

internal static class Routines
{
    private static readonly List<Routine> s_all = [];

    public static Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        var routine = new Routine { Owner = owner, Steps = steps };
        if (!owner.Alive() || !owner.Node.IsActive)
        {
            Log.Warning($"{owner} is not active and starts no routine");
            // Returned as done, so a routine that waits for this one goes on instead of hanging.
            routine.IsDone = true;
            return routine;
        }
        owner.HasRoutines = true;
        // The code up to the first yield has run when Start returns; a routine that ends there is
        // never listed.
        Advance(routine);
        if (!routine.IsDone)
            s_all.Add(routine);
        return routine;
    }

    public static void StopAll(Component owner)
    {
        for (var i = 0; i < s_all.Count; i++)
            if (s_all[i].Owner == owner)
                s_all[i].Stop();
    }

    public static void RunDue()
    {
        // Routines that are added during the pass lie beyond this count and are left for a later
        // one.
        var count = s_all.Count;
        for (var i = 0; i < count && i < s_all.Count; i++)
        {
            var routine = s_all[i];
            // Advance sets StartedIn at every step, so a routine that stepped in tick 10 is
            // resumed here in tick 11 at the earliest.
            if (routine.IsDone || routine.StartedIn == GameTime.Tick)
                continue;
            if (IsDue(routine))
                Advance(routine);
        }
        Tidy();
    }

    public static void RunEndOfFrame()
    {
        var count = s_all.Count;
        // StartedIn is not tested, so a wait for the end of the frame can be over in the tick that
        // began it.
        for (var i = 0; i < count && i < s_all.Count; i++)
            if (!s_all[i].IsDone && s_all[i].Now.What == Wait.Kind.EndOfFrame)
                Advance(s_all[i]);
        Tidy();
    }

    public static void Clear() => s_all.Clear();

    private static void Tidy()
    {
        // Moves the live routines forward in place, which keeps their running order.
        var to = 0;
        for (var i = 0; i < s_all.Count; i++)
            if (!s_all[i].IsDone)
                s_all[to++] = s_all[i];
        if (to < s_all.Count)
            s_all.RemoveRange(to, s_all.Count - to);
    }

    private static bool IsDue(Routine routine)
    {
        var wait = routine.Now;
        switch (wait.What)
        {
            case Wait.Kind.Frame:
                return true;
            case Wait.Kind.Seconds:
                return GameTime.Now >= routine.Due;
            case Wait.Kind.RealSeconds:
                return GameTime.RealNow >= routine.Due;
            case Wait.Kind.Routine:
                return ((Routine)wait.For_!).IsDone;
            case Wait.Kind.Until:
                try
                { return ((Func<bool>)wait.For_!)(); }
                catch (Exception e)
                {
                    Log.Error($"{routine.Owner} waiting", e);
                    // Stopped, or the failing condition would be asked and logged again on later
                    // passes.
                    routine.Stop();
                    return false;
                }
            // EndOfFrame lands here, which leaves it to RunEndOfFrame.
            default:
                return false;
        }
    }

    private static void Advance(Routine routine)
    {
        try
        {
            if (routine.Steps!.MoveNext())
            {
                // The step may have stopped its own routine; Steps is then null and Current must
                // not be read.
                if (routine.IsDone)
                    return;
                routine.StartedIn = GameTime.Tick;
                routine.Now = routine.Steps.Current;
                // Counted from the moment of this step: a wait of 0.5 seconds that begins at 12 is
                // due at 12.5.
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
        // Reached when the iterator has ended or thrown.
        routine.IsDone = true;
    }
}
