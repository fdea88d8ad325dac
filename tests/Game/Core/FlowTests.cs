/*
 * Checks the order in which Machine calls its states and Sequencer its steps. The callbacks write
 * short marks into m_told, and the tests compare the joined marks with the expected sequence.
 * Loop.Frame drives the machine's time, while the sequencer moves on by return values and the
 * callback it hands out.
 */
using OVMod.Engine;
using OVMod.StateMachine;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests the state machine and the sequencer.</summary>
public sealed class FlowTests : IDisposable
{
    private readonly List<string> m_told = [];

    public FlowTests() => Loop.Reset();

    public void Dispose() => Loop.Reset();

    private sealed class Phases : Machine;

    [Fact]
    public void States_are_left_before_the_next_is_entered_and_the_stack_leads_back()
    {
        var machine = new Node("Machine").Add<Phases>();
        double time = 0;
        // The callback receives the time spent in the state, not the length of the frame: two
        // frames of 0.05 give 0.1.
        machine.AddState("wait", t => { time = t; return false; }, () => m_told.Add("+wait"), () => m_told.Add("-wait"));
        // Entering this state switches on to another at once, so SetState has to cope with being
        // called from within itself.
        machine.AddState("fight", null, () => { m_told.Add("+fight"); machine.SetState("end"); }, () => m_told.Add("-fight"));
        machine.AddState("end", null, () => m_told.Add("+end"), () => m_told.Add("-end"));
        Assert.Null(machine.AddState("end", null));
        Assert.Null(machine.SetState("unknown"));

        machine.SetState("wait");
        Loop.Frame(0.05f);
        Loop.Frame(0.05f);
        Assert.Equal(0.1, time, 3);
        Assert.Null(machine.SetState("wait")); // the state's time continues
        // Remembers "wait", so that PopState can lead back to it after two other states.
        machine.PushState();
        Assert.Equal("end", machine.SetState("fight")?.Name); // the enter callback has switched to the next state
        machine.PopState();
        Assert.Equal("+wait -wait +fight -fight +end -end +wait", string.Join(' ', m_told));

        // Removing the current state also leaves it, which writes the last "-wait".
        Assert.True(machine.RemoveState("wait"));
        Assert.Null(machine.CurState);
        // With no state and nothing on the stack, a pop and a frame must both pass without a call
        // or an exception.
        machine.PopState();
        Loop.Frame(0.05f);
        Assert.Equal("-wait", m_told[^1]);
    }

    [Fact]
    public void Steps_run_in_order_and_may_bring_others_along()
    {
        var sequencer = new Node("Sequencer").Add<Sequencer>();
        Sequencer.NextTriggerCallback? waiting = null;
        sequencer.Initialize(() => m_told.Add("end"));
        sequencer.AddProcessor((_, _) => Tell("a"));
        sequencer.AddProcessor((s, next) =>
        {
            Tell("b");
            // A step added while the sequence runs goes to the end, after "c". Returning false
            // halts the sequence until the kept callback is called.
            s.AddProcessor((_, _) => Tell("d"));
            waiting = next;
            return false;
        });
        sequencer.AddProcessor((_, _) => Tell("c"));

        sequencer.Run();
        sequencer.Run(); // already running, so this does nothing
        Assert.Equal("a b", string.Join(' ', m_told));
        waiting!();
        Assert.Equal("a b c d end", string.Join(' ', m_told));
        sequencer.Run();
        Assert.Equal("end", m_told[^1]);
        // Finished steps are not repeated. The third run only reports the end again, so five marks
        // become six.
        Assert.Equal(6, m_told.Count);

        bool Tell(string step)
        {
            m_told.Add(step);
            return true;
        }
    }
}
