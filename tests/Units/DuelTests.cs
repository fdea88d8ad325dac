/*
 * Stages one-on-one fights on a simulated battlefield and writes what happens to the test output,
 * for a person to read. Both tests subscribe to the log, place two opponents, hook their hit and
 * death callbacks, and then advance the battle step by step until one side is out or the step
 * limit is reached. Nothing is asserted, so a case fails only when something throws.
 */
using OVMod.Engine;

namespace OVMod.Tests.Units;

public class DuelTests(Xunit.Abstractions.ITestOutputHelper output)
{
    [Theory]
    [InlineData("unit-shrikeG1", "unit-terrapinG1")]
    [InlineData("unit-piledriverG1", "unit-mistralG1")]
    [InlineData("unit-fletcherG1", "unit-lynxG1")]
    [InlineData("unit-thunderboxG1", "unit-cindermothG1")]
    public void Explore(string a, string b)
    {
        // The handler stays subscribed after its test ends, and xUnit's output helper throws when
        // no test is active. The catch keeps that exception from reaching the code that logs.
        Log.Written += (l, t) => { try { output.WriteLine($"{GameTime.Now:0.00} {l} {t}"); } catch { } };
        var field = new Battlefield(7);
        var one = field.Add(a, new(-5, 0, 0));
        var two = field.Add(b, new(5, 0, 0), true);
        foreach (var u in new[] { one, two })
        {
            u.AddHitCallback((x, d) => output.WriteLine($"{GameTime.Now:0.00} {x.Node.Name} -{d} life {x.Life}/{x.MaxLife}"));
            u.OnDeathCallback += x => output.WriteLine($"{GameTime.Now:0.00} {x.Node.Name} dies");
        }
        for (int i = 0; i < 60 && one.IsLive() && two.IsLive(); i++)
        {
            Battlefield.Run(1);
            output.WriteLine($"{GameTime.Now:0.00} {one.Node.WorldPosition:0.0} {one.Controller?.CurState?.Node.Name} {one.ActionTable?.CurAction?.m_name} vs {two.Node.WorldPosition:0.0} {two.Controller?.CurState?.Node.Name} {two.ActionTable?.CurAction?.m_name} t={one.Target is not null}");
        }
    }

    [Theory]
    [InlineData("npc-scrapper")]
    [InlineData("npc-harvester")]
    [InlineData("npc-skitter")]
    [InlineData("npc-gunner")]
    [InlineData("npc-mortar")]
    [InlineData("npc-sniper")]
    [InlineData("npc-bomber")]
    [InlineData("npc-shieldman")]
    [InlineData("npc-turret")]
    [InlineData("npc-wasp")]
    [InlineData("npc-mender")]
    [InlineData("npc-brute")]
    [InlineData("npc-rogue")]
    [InlineData("boss-gatekeeper")]
    [InlineData("boss-tidemother")]
    [InlineData("boss-redforeman")]
    [InlineData("boss-organist")]
    [InlineData("boss-gauss")]
    [InlineData("npc-ally")]
    public void Npc(string id)
    {
        Log.Written += (l, t) => { try { output.WriteLine($"{GameTime.Now:0.00} {l} {t}"); } catch { } };
        var field = new Battlefield(7);
        var one = field.Add("unit-shrikeG1", new(-4, 0, 0));
        var two = Battlefield.AddNpc(id, new(4, 0, 0));
        int hits1 = 0, hits2 = 0, d1 = 0, d2 = 0;
        one.AddHitCallback((x, d) => { hits1++; d1 += d; });
        two.AddHitCallback((x, d) => { hits2++; d2 += d; });
        var died = "";
        foreach (var u in new[] { one, two })
            u.OnDeathCallback += x => died += $"{GameTime.Now:0.00} {x.Node.Name} dies;";
        // The foe's state counts only from the third pass: at i = 0 and 1 the loop goes on even if
        // the foe is not live, so long as the unit is.
        for (int i = 0; i < 30 && one.IsLive() && (i < 2 || two.IsLive()); i++)
            Battlefield.Run(1);
        // Runs on after the loop, so hits and deaths in this stretch still enter the totals, and
        // IsDestroyed is read only afterwards.
        Battlefield.Run(3);
        output.WriteLine($"{id}: unit took {hits1} hits {d1} of {one.MaxLife}, foe took {hits2} hits {d2} of {two.MaxLife}; {died} gone {two.IsDestroyed}");
    }
}
