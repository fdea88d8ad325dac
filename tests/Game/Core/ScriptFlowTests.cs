/*
 * Checks the small state machine that runs scripted flows: when a state gives way to the next, and
 * which flows a shared variable switches on. A flow's states are child nodes with actions and
 * transitions on them, and they are built before the ScriptFlow is added. The loop is reset before
 * and after every test, because nodes live in it beyond the test that made them.
 */
using OVMod.Engine;

namespace OVMod.Tests.Game.Core;

public sealed class ScriptFlowTests : IDisposable
{
    public ScriptFlowTests() => Loop.Reset();

    public void Dispose() => Loop.Reset();

    /// <summary>
    /// Makes the inherited Finish and Send callable, so that a test decides when an action ends or
    /// raises an event.
    /// </summary>
    private sealed class Work : ScriptAction
    {
        public void Done() => Finish();
        public void Tell(string name) => Send(name);
    }

    [Fact]
    public void A_state_ends_with_its_last_action_or_by_an_event_that_it_knows()
    {
        var flow = new Node("Flow");
        var states = new[] { "Begin", "Middle", "End" }.Select(name => new Node(name, flow)).ToArray();
        Work first = states[0].Add<Work>(), second = states[0].Add<Work>(), middle = states[1].Add<Work>();
        // Without an event name, this transition is taken once all actions of the state are
        // finished.
        states[0].Add(new ScriptTransition { m_state = "Middle" });
        states[1].Add(new ScriptTransition { m_event = "skip", m_state = "End" });
        var script = flow.Add<ScriptFlow>();
        Assert.All(states, state => Assert.False(state.IsActive));

        // Adding the flow leaves all states inactive. The first one is entered with this frame, so
        // actions may be finished only after it.
        Loop.Frame();
        first.Done();
        Assert.Equal("Begin", script.CurrentState);
        second.Done();
        Assert.Equal("Middle", script.CurrentState);
        Assert.False(states[0].IsActive);
        middle.Done(); // this event leads to no other state
        middle.Tell("unknown");
        Assert.Equal("Middle", script.CurrentState);
        middle.Tell("skip");
        Assert.Equal("End", script.CurrentState);
    }

    [Fact]
    public void A_shared_variable_chooses_which_flows_run()
    {
        var flows = Enumerable.Range(0, 3).Select(i => new Node($"Flow {i}").Add<ScriptFlow>()).ToArray();
        // The variables are static, so a "chapter" left by another test could make the first
        // activation succeed.
        ScriptFlow.GlobalVariables.Clear();
        var activator = new Node("Activator");
        var component = new OVFsmActivator
        {
            m_fsmArray =
            [
                new() { m_group = "chapter", m_trigger = "one", m_fsm = flows[0] },
                new() { m_group = "chapter", m_trigger = "one", m_fsm = flows[1] },
                new() { m_group = "missing", m_trigger = "one", m_fsm = flows[2] },
            ],
        };
        activator.Add(component);
        Assert.False(component.ActivateValidFSM());
        ScriptFlow.GlobalVariables["chapter"] = "one";
        Assert.True(component.ActivateValidFSM());
        // Every entry whose group holds the trigger value is switched on, not just the first. The
        // third stays off because no variable "missing" exists.
        Assert.Equal([true, true, false], flows.Select(flow => flow.Node.IsActive));
    }
}
