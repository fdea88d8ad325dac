namespace OVMod.Engine;

/// <summary>
/// Counts the work that is under way outside the game: requests, downloads, files read beside the frame. A headless or
/// driven run lets game time race, but not past an answer that is still on its way.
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

    /// <summary>Counts the work until its task reads as completed: who waits for idleness finds the result there.</summary>
    public static Task<T> Track<T>(Task<T> work)
    {
        Begin();
        work.ContinueWith(static _ => End(), CancellationToken.None, TaskContinuationOptions.ExecuteSynchronously, TaskScheduler.Default);
        return work;
    }

    /// <summary>Waits in real time until nothing is under way, at most so many seconds.</summary>
    public static bool WaitIdle(float seconds) => s_idle.Wait(TimeSpan.FromSeconds(seconds));
}
