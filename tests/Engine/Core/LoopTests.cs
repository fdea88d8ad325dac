/*
 * Tests the core of the engine: the hooks of components, routines and delayed calls, time,
 * messages, places of nodes, scenes and stored settings. Nothing moves by itself here; a test
 * calls Loop.Frame for each tick and looks at what happened since. The loop is static and is reset
 * before each test.
 */
using OVMod.Engine;

namespace OVMod.Tests.Engine.Core;

public class LoopTests
{
    public LoopTests() => Loop.Reset();

    /// <summary>
    /// Static, so that components can reach it without knowing the test. It outlives a test, which
    /// is why those that read it clear it first.
    /// </summary>
    private static readonly List<string> s_seen = [];

    private class Teller : Component
    {
        protected override void OnCreate() => s_seen.Add($"{Node.Name} create");
        protected override void OnEnable() => s_seen.Add($"{Node.Name} enable");
        protected override void OnStart() => s_seen.Add($"{Node.Name} start");
        protected override void OnUpdate() => s_seen.Add($"{Node.Name} update");
        protected override void OnLateUpdate() => s_seen.Add($"{Node.Name} late");
        protected override void OnDisable() => s_seen.Add($"{Node.Name} disable");
        protected override void OnDestroy() => s_seen.Add($"{Node.Name} destroy");
    }

    /// <summary>
    /// The lower order brings its update and late update before those of a plain Teller. Create,
    /// enable and start still go from parent to child, as the first test shows.
    /// </summary>
    [Order(-5)]
    private sealed class EarlyTeller : Teller;

    private sealed class Broken : Component
    {
        protected override void OnUpdate() => throw new InvalidOperationException("broken");
    }

    /// <summary>
    /// Does nothing itself; it serves as the owner of routines, delayed calls and listeners.
    /// </summary>
    private sealed class Idle : Component;

    /// <summary>
    /// Empties the list as well, so each assertion sees only what came since the last one.
    /// </summary>
    private static string Take()
    {
        var all = string.Join(", ", s_seen);
        s_seen.Clear();
        return all;
    }

    [Fact]
    public void Hooks_run_in_their_order_through_a_whole_life()
    {
        s_seen.Clear();
        var above = new Node("a");
        // Switched off before it gets a component, so that no hook runs yet, not even create, and
        // the child is born inactive too.
        above.SetActive(false);
        above.Add<Teller>();
        var below = new Node("b", above);
        below.Add<EarlyTeller>();
        Loop.Frame();
        Assert.Equal("", Take());

        above.SetActive(true);
        // Activation calls the hooks at once, without a frame, and every create comes before the
        // first enable.
        Assert.Equal("a create, b create, a enable, b enable", Take());
        Loop.Frame();
        // Start waits for the first frame and comes before any update in it.
        Assert.Equal("a start, b start, b update, a update, b late, a late", Take());

        below.Get<Teller>()!.Enabled = false;
        Loop.Frame();
        Assert.Equal("b disable, a update, a late", Take());

        // Destruction waits for the end of the frame: the node is still alive and gets one more
        // update and late update. Then b is only destroyed, not disabled, because its component
        // was off already.
        above.Destroy();
        Assert.True(above.Alive());
        Loop.Frame();
        Assert.Equal("a update, a late, a disable, a destroy, b destroy", Take());
        Assert.False(above.Alive());
        Assert.False(below.Alive());
    }

    [Fact]
    public void An_exception_in_one_hook_leaves_the_rest_running()
    {
        s_seen.Clear();
        // The broken node is made first, so a loop that stopped at its exception would miss the
        // good one.
        new Node("bad").Add<Broken>();
        new Node("good").Add<Teller>();
        Loop.Frame();
        Loop.Frame();
        Assert.Equal(2, s_seen.Count(s => s == "good update"));
    }

    [Fact]
    public void Routines_wait_end_with_their_object_and_delayed_calls_survive_a_deactivation()
    {
        var node = new Node("n");
        var idle = node.Add<Idle>();
        int steps = 0, calls = 0;
        IEnumerator<Wait> Steps()
        {
            steps++;
            yield return default;
            steps++;
            yield return Wait.Seconds(1);
            steps++;
            yield return Wait.EndOfFrame;
            steps++;
            yield return Wait.Seconds(100);
            steps++;
        }
        var routine = idle.Run(Steps());
        // Run goes to the first yield at once, without waiting for a frame.
        Assert.Equal(1, steps);
        Loop.Frame(0.1f);
        Assert.Equal(2, steps);
        // Eleven frames of 0.1 make 1.1 seconds, a little more than the wait of 1. The third step
        // then runs, and the fourth at the end of a frame; the wait of 100 seconds holds back the
        // fifth.
        for (var i = 0; i < 11; i++)
            Loop.Frame(0.1f);
        Assert.Equal(4, steps);

        idle.Delay(0.5f, () => calls++);
        node.SetActive(false);
        // Deactivation ends the routine for good, while the delayed call keeps counting and comes
        // once.
        Assert.True(routine.IsDone);
        for (var i = 0; i < 10; i++)
            Loop.Frame(0.1f);
        Assert.Equal(1, calls);

        idle.Delay(0.5f, () => calls++);
        // A destroyed owner takes its delayed calls with it, so the count stays at 1.
        node.DestroyNow();
        for (var i = 0; i < 10; i++)
            Loop.Frame(0.1f);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void Time_stops_in_a_pause_but_real_time_goes_on()
    {
        GameTime.Scale = 0;
        Loop.Frame(0.05f);
        Assert.Equal(0, GameTime.Now);
        Assert.Equal(0.05, GameTime.RealNow, 4);
        GameTime.Scale = 1;
        Loop.Frame(3);
        // A frame of 3 seconds is cut to the longest step. The paused frame added nothing, so that
        // step is all there is.
        Assert.Equal(GameTime.LongestStep, GameTime.Now, 4);
    }

    [Fact]
    public void Messages_reach_a_snapshot_of_live_listeners()
    {
        var node = new Node("n");
        var owner = node.Add<Idle>();
        var heard = new List<string>();
        Action second = () => heard.Add("second");
        // The first listener changes the list while a message is being sent: it takes one listener
        // away, adds another and destroys the owner of a third.
        Bus.Listen("KEY", () =>
        {
            heard.Add("first");
            Bus.Unlisten("KEY", second);
            Bus.Listen("KEY", () => heard.Add("late"));
            node.DestroyNow();
        });
        Bus.Listen("KEY", second);
        Bus.ListenFor(owner, "KEY", () => heard.Add("dead"));
        Bus.Send("KEY");
        // Those removed or dead are passed over although they were listening when the sending
        // began, and the one just added has to wait for the next message.
        Assert.Equal(["first"], heard);
        Bus.Send("KEY");
        // The second sending adds one more late listener, which is again not heard yet; so "late"
        // stands here once.
        Assert.Equal(["first", "first", "late"], heard);

        // Starts with a text, so that null proves the handler was called.
        var got = "x";
        Bus.Listen<string?>("ONE", t => got = t);
        Bus.Send<string?>("ONE", null);
        Assert.Null(got);
    }

    [Fact]
    public void Places_follow_the_parents_and_pictures_stand_between_two_ticks()
    {
        var above = new Node("a") { Position = new Vector3(10, 0, 0), Rotation = Angles.FromEuler(0, 90, 0) };
        var below = new Node("b", above) { Position = new Vector3(0, 0, 2) };
        // A turn of 90 degrees about Y takes the child's (0, 0, 2) to (2, 0, 0); with the parent
        // at 10 that makes 12.
        Assert.True(Vector3.Distance(new Vector3(12, 0, 0), below.WorldPosition) < 1e-4f);
        // With true the world place is kept, although the new parent doubles the scale and lies
        // elsewhere.
        above.SetParent(new Node("c") { Scale = new Vector3(2), Position = new Vector3(1, 2, 3) }, true);
        Assert.True(Vector3.Distance(new Vector3(12, 0, 0), below.WorldPosition) < 1e-4f);

        var mover = new Node("m");
        Loop.Frame();
        mover.Position = new Vector3(4, 0, 0);
        Loop.Display(0.01f, 0.25f);
        // The picture stands a quarter of the way from the last tick's 0 to 4.
        Assert.Equal(1, mover.Drawn.Translation.X, 4);
        Loop.Frame();
        mover.Position = new Vector3(100, 0, 0);
        // Without the jump the picture would glide from 4 and stand at 28.
        mover.Jump();
        Loop.Display(0.01f, 0.25f);
        Assert.Equal(100, mover.Drawn.Translation.X, 4);
    }

    private sealed class Place(string name) : ISceneContent
    {
        public void Prepare() { }
        public void Build() => new Node(name).Add<Idle>();
    }

    [Fact]
    public void The_last_scene_asked_for_wins_and_only_persistent_roots_stay()
    {
        Scenes.Register("One", () => new Place("one"));
        Scenes.Register("Two", () => new Place("two"));
        new Node("kept").Persist();
        new Node("old");
        Scenes.Load("one");
        // Names are found whatever their case. Loading waits for the next frame, so the old root
        // is still there and the first request is never built.
        Scenes.Load("TWO");
        Assert.NotNull(Loop.Find("old"));
        Loop.Frame();
        Assert.Equal(["kept", "two"], Loop.Roots.Select(r => r.Name));

        var held = Scenes.LoadBeside("One");
        held.Activate = false;
        // No frame runs during this wait; the scene gets ready without being built.
        Assert.True(SpinWait.SpinUntil(() => held.IsReady, 10000));
        Loop.Frame();
        // A held scene stops at 0.9, and the current one stays until it is let go.
        Assert.Equal(0.9f, held.Progress);
        Assert.Equal("Two", Scenes.Current);
        held.Activate = true;
        Loop.Frame();
        Assert.True(held.IsDone);
        Assert.Equal("One", Scenes.Current);
    }

    [Fact]
    public void A_frame_of_a_busy_world_allocates_nothing()
    {
        s_seen.Clear();
        for (var i = 0; i < 500; i++)
        {
            var node = new Node("n");
            node.Add<Mover>();
            // The tween is long enough to be still at work while the frames are measured.
            Tween.MoveBy(node, Vector3.One, 100);
        }
        // The first frames may allocate for starts and growing lists, so they run before the
        // measurement.
        for (var i = 0; i < 5; i++)
            Loop.Frame();
        // Counts this thread only, so work on others does not disturb the result.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            Loop.Frame();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private sealed class Mover : Component
    {
        protected override void OnUpdate() => Node.Rotation *= Angles.FromEuler(0, 90 * GameTime.Delta, 0);
    }

    [Fact]
    public void Settings_survive_and_a_broken_file_is_no_crash()
    {
        var path = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        var store = new PreferenceStore(path);
        store.Set("n", 7);
        store.Set("f", 0.35f);
        store.Set("t", "ÄÖ한");
        store.Save();
        // A second store has only the file to read from, so the values must have been written out.
        store = new PreferenceStore(path);
        Assert.Equal((7, 0.35f, "ÄÖ한", 3), (store.GetInt("n"), store.GetFloat("f"), store.GetString("t"), store.GetInt("none", 3)));
        // JSON that breaks off in the middle must read as no settings at all: the number falls
        // back to 0.
        File.WriteAllText(path, "{ \"n\": ");
        Assert.Equal(0, new PreferenceStore(path).GetInt("n"));
        File.Delete(path);
    }
}
