/*
 * Stages an arena fight of twenty mechs a side and times one simulation step of .04 seconds, and
 * one display step followed by gathering the drawables into a reused list. Setup has to come
 * first: it starts the engine and begins the fight, and both measurements then reach that fight
 * through the global Loop.
 */
using BenchmarkDotNet.Attributes;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Rendering;
using OVMod.Tools.Arena;

namespace OVMod.Benchmarks;

/// <summary>Measures a tick and the drawing data of a frame, with forty mechs that fight in the arena and never die. Needs built content.</summary>
[MemoryDiagnoser]
public class BattleBenchmarks
{
    private readonly RenderList m_list = new();

    [GlobalSetup]
    public void Setup()
    {
        Log.ToConsole = false;
        var content = ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first");
        Tools.ToolComponents.Register();
        Boot.Start(new BootSettings { Content = content, DataPath = Path.Combine(Path.GetTempPath(), "ovmod-benchmark") }, "Arena");
        var field = ArenaFights.Open() ?? throw new InvalidOperationException("No arena");
        var mechs = ArenaRoster.All(3, 20).FindAll(pick => !pick.IsFoe);
        // Steps of 5 wrap around the list, so a short one still fills twenty places: with 12 mechs
        // and first 3 the picks are 3, 8, 1, 6.
        List<ArenaPick> Side(int first) => [.. Enumerable.Range(0, 20).Select(i => mechs[(i * 5 + first) % mechs.Count])];
        GameRandom.Seed(4);
        (field.m_gap, field.m_timeLimit) = (1.2f, float.MaxValue);
        field.Begin(Side(0), Side(3));
        foreach (var unit in field.Friends.Concat(field.Foes))
            unit.IsSimulating = true;
        // 500 ticks are 20 seconds of battle, so its opening is not measured.
        for (var i = 0; i < 500; i++)
            Loop.Tick(.04f);
    }

    [Benchmark]
    public void Tick() => Loop.Tick(.04f);

    [Benchmark]
    public void Picture()
    {
        Loop.Display(.016f, .5f);
        Drawables.Gather(m_list);
    }
}
