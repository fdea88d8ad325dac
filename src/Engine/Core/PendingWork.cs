namespace OVMod.Engine;

/// <summary>
/// Counts work that runs outside the game's ticks: requests, downloads, files read on other threads. Headless and driven runs
/// let game time race, but wait for such work.
/// </summary>
public static class PendingWork
{
    private static readonly Lock s_gate = new();
    private static readonly ManualResetEventSlim s_idle = new(true);
    private static int s_count;

    public static bool IsBusy => Volatile.Read(ref s_count) > 0;

    /// <summary>Call from any thread; every begin needs one end.</summary>
    public static void Begin()
    {
        // Count and event change together: otherwise an end could wake waiters after the next begin.
        lock (s_gate)
            if (++s_count > 0)
                s_idle.Reset();
    }

    public static void End()
    {
        lock (s_gate)
            if (--s_count <= 0)
                s_idle.Set();
    }

    /// <summary>Counts the work as pending until its task is completed: after <see cref="WaitIdle"/> the result can be read.</summary>
    public static Task<T> Track<T>(Task<T> work)
    {
        Begin();
        work.ContinueWith(static _ => End(), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return work;
    }

    /// <summary>Waits in real time until no work is pending. Returns false when the given seconds ran out first.</summary>
    public static bool WaitIdle(float seconds) => s_idle.Wait(TimeSpan.FromSeconds(seconds));
}
