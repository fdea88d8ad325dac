using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;

namespace OVMod.Tools.Driving;

/// <summary>Reports slow frames and the use of memory.</summary>
public static class FrameWatch
{
    private const int ThreadClock = 3;

    /// <summary>Wraps the function that runs a frame, and prints each frame whose processor time is above the limit.</summary>
    public static Action<float> Around(Action<float> frame, float limit, TextWriter output) => seconds =>
    {
        long bytes = GC.GetAllocatedBytesForCurrentThread(), methods = JitInfo.GetCompiledMethodCount(currentThread: true);
        var start = Milliseconds();
        frame(seconds);
        var cost = Milliseconds() - start;
        if (cost <= limit)
            return;
        output.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"  long frame: {cost:0} ms, {(GC.GetAllocatedBytesForCurrentThread() - bytes) >> 10} KB, {JitInfo.GetCompiledMethodCount(currentThread: true) - methods} methods compiled, in {Scenes.Current}"));
    };

    public static string Memory()
    {
        var held = GC.GetTotalMemory(forceFullCollection: true);
        return $"  memory: {held >> 10} KB held, {Environment.WorkingSet >> 20} MB in all, {Loop.Roots.Sum(Count)} objects";
    }

    private static int Count(Node node) => 1 + node.Children.Sum(Count);

    /// <summary>The processor time of this thread, which other programs do not influence. Only Linux offers it.</summary>
    public static unsafe double Milliseconds()
    {
        var time = stackalloc nint[2];
        return OperatingSystem.IsLinux() && ReadClock(ThreadClock, time) == 0 ? time[0] * 1e3 + time[1] / 1e6 : Stopwatch.GetElapsedTime(0).TotalMilliseconds;
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern unsafe int ReadClock(int clock, nint* time);
}
