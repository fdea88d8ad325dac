/*
 * Measures what a crowded battle costs: 40 units fight for about a minute of game time, and the
 * test prints allocated bytes, milliseconds and hits for each stretch of five seconds. Meanwhile a
 * listener samples which types are allocated. Nothing is asserted, so the printed lines are the
 * result.
 */
using System.Diagnostics;
using OVMod.Engine;

namespace OVMod.Tests.Units;

file sealed class Listener : System.Diagnostics.Tracing.EventListener
{
    public readonly Dictionary<string, long> Types = [];
    protected override void OnEventSourceCreated(System.Diagnostics.Tracing.EventSource source)
    {
        // Keyword 1 selects the GC events, and the allocation ticks among them arrive only at the
        // verbose level.
        if (source.Name == "Microsoft-Windows-DotNETRuntime")
            EnableEvents(source, System.Diagnostics.Tracing.EventLevel.Verbose, (System.Diagnostics.Tracing.EventKeywords)1);
    }
    protected override void OnEventWritten(System.Diagnostics.Tracing.EventWrittenEventArgs e)
    {
        // The runtime raises this event after roughly each 100 KB allocated, so the counts are
        // samples and not objects. Payload entry 5 is the type name.
        if (e.EventName?.StartsWith("GCAllocationTick") == true)
        {
            string stack = "";
            lock (Types) { var k = (string)e.Payload![5]! + stack; Types[k] = Types.GetValueOrDefault(k) + 1; }
        }
    }
}

public class CrowdTests(Xunit.Abstractions.ITestOutputHelper output)
{
    [Fact]
    public void Crowd()
    {
        var field = new Battlefield(3);
        string[] rows = ["unit-shrikeG1", "unit-lynxG1", "unit-piledriverG1", "unit-mistralG1", "unit-fletcherG1", "unit-thunderboxG1", "unit-terrapinG1", "unit-lamplighterG1", "unit-cindermothG1", "unit-mammothG1"];
        for (int i = 0; i < 40; i++)
        {
            // Puts equal units opposite each other: 0 and 1 are both rows[0], at x -6 and 6 and z
            // -14. With 20 pairs and ten rows, each row serves two pairs.
            var unit = field.Add(rows[i / 2 % 10], new(i % 2 == 0 ? -6 : 6, 0, i / 2 * 1.4f - 14), i % 2 == 1);
            unit.IsSimulating = true;
        }
        int hits = 0;
        foreach (var u in Loop.FindAll<OVMod.Entity.Actor>())
            u.AddHitCallback((_, _) => hits++);
        Battlefield.Run(4);
        using var listener = new Listener();
        for (int s = 0; s < 12; s++)
        {
            hits = 0;
            long before = GC.GetAllocatedBytesForCurrentThread();
            var watch = Stopwatch.StartNew();
            Battlefield.Run(5);
            // 125 is the number of ticks in 5 seconds at 0.04 each, so it has to change together
            // with Run(5).
            output.WriteLine($"{GameTime.Now:0} s: {(GC.GetAllocatedBytesForCurrentThread() - before) / 125} bytes a tick, {watch.Elapsed.TotalMilliseconds / 125:0.00} ms {hits} hits");
        }
        foreach (var (t, n) in listener.Types.OrderByDescending(x => x.Value).Take(25))
            output.WriteLine($"{n} {t}");
        foreach (var u in Loop.FindAll<OVMod.Entity.Actor>())
            output.WriteLine($"{u.Node.Name} {u.Node.WorldPosition:0.0} {u.Controller?.CurState?.Node.Name} {u.ActionTable?.CurAction?.m_name} awake {u.IsWakeUp} live {u.Life} target {u.Target?.Node.WorldPosition:0.0} moving {u.IsMoving} {u.AbnormalType} speed {u.MovementSpeed} ctl {u.IsControlable}");
    }
}
