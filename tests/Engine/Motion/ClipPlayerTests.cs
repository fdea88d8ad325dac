/*
 * Tests how keyed clips are read from XML, advanced, blended and turned into node positions,
 * member values and method calls. Gate builds a small tree with a Lamp and a ClipAnimation; the
 * tests then drive it through Loop.Frame, which lets time pass, or through Sample, which applies
 * the times and weights as they stand. The event test uses a bare ClipPlayer and calls Advance
 * itself. Loop is static, so the constructor resets it before each test case.
 */
using OVMod.Engine;
using OVMod.Engine.Motion;

namespace OVMod.Tests.Engine.Motion;

public class ClipPlayerTests
{
    public ClipPlayerTests() => Loop.Reset();

    private sealed class Lamp : Component
    {
        /// <summary>
        /// The clip's "Lamp.glow" must end up in this private field, because Glow has no setter.
        /// "Lamp.tint" goes through a property instead, so both kinds of member are covered.
        /// </summary>
        private float m_glow = 1;
        public readonly List<string> Heard = [];

        public float Glow => m_glow;
        public Color Tint { get; set; }

        /// <summary>
        /// Nothing here calls these private methods directly: a clip's "do" names them, and the
        /// argument comes from its text, sound or float attribute.
        /// </summary>
        private void Ring(string text) => Heard.Add($"ring {text}");
        private void Knock() => Heard.Add("knock");
        private void PlaySound(object sound) => Heard.Add($"sound {(sound as AudioClip)?.Name}");
        private void Weigh(float weight) => Heard.Add($"weigh {weight}");
    }

    /// <summary>
    /// Builds gate with the children left, which holds bolt and rests at (0, 1, 0), and right. The
    /// rest height of 1 shows in the tests whether a clip adds to the resting place or replaces it.
    /// </summary>
    private static ClipAnimation Gate(out Node gate, params (string Name, string Text)[] clips)
    {
        gate = new Node("gate");
        _ = new Node("bolt", new Node("left", gate) { Position = new Vector3(0, 1, 0) });
        _ = new Node("right", gate);
        gate.Add<Lamp>();
        var animation = gate.Add<ClipAnimation>();
        foreach (var (name, text) in clips)
            animation.AddClip(ClipXml.Read(name, name + ".xml", text));
        Loop.Frame(0);
        return animation;
    }

    private const string Moves = """<clip wrap="hold"><move part="left" keys="0: 0,0,0; 1: 10,0,0 linear"/></clip>""";

    /// <summary>
    /// Ring stands at .25 of a one-second clip, so four seconds of a loop pass it four times, in
    /// either direction. The backward "once" row sets no start time and still expects one Ring.
    /// </summary>
    [Theory]
    [InlineData("once", 1, 4, 1, 1)]
    [InlineData("hold", 1, 4, 1, 1)]
    [InlineData("loop", 1, 4, 4, 4)]
    [InlineData("loop", -1, 4, 4, 4)]
    [InlineData("once", -1, 4, 1, 1)]
    public void Events_happen_once_each_time_the_clip_passes_them(string wrap, float speed, float seconds, int rings, int ends)
    {
        // Steps of .0625 and .25 land exactly on the Ring, which must count once and not for both
        // neighbouring steps. The step of 4 crosses four rounds in a single Advance and must still
        // report four Rings.
        foreach (var step in new[] { .01f, .0625f, .3f, .25f, 4f })
        {
            var player = new ClipPlayer();
            var clip = ClipXml.Read("c", "c.xml", $"""<clip length="1" wrap="{wrap}"><call at="0" do="Start"/><call at=".25" do="Ring"/><call at="1" do="End"/></clip>""");
            var state = player.Add(clip, new ClipTarget(clip.NewPose(), [], [], []));
            var heard = new List<string>();
            player.Happened = (_, e) => heard.Add(e.Function);
            player.Play("c");
            state.Speed = speed;
            // Half a step of slack keeps rounding in t from adding a step. With .3 it makes 13
            // steps, 3.9 seconds, which is still past the last Ring at 3.25.
            for (float t = 0; t < seconds - step / 2; t += step)
                player.Advance(step);
            Assert.Equal(rings, heard.Count(name => name == "Ring"));
            // End lies on the seam of the clip, where rounding and the last step decide whether
            // one more or one fewer is passed, so the count may differ by one.
            Assert.InRange(heard.Count(name => name == "End"), ends - 1, ends + 1);
            Assert.Equal(wrap != "once", state.Enabled);
        }
    }

    [Fact]
    public void A_clip_moves_its_parts_and_leaves_all_else_alone()
    {
        var animation = Gate(out var gate,
            ("open", """
                <clip length="1" wrap="hold">
                  <move part="left" keys="0: 0,0,0; 1: 2,0,0 linear" relative="true"/>
                  <turn part="left/bolt" keys="0: 0,0,0; 1: 0,90,0 linear"/>
                  <value of="Lamp.glow" keys="0: 0; 1: 4 linear"/>
                  <value of="Lamp.tint" keys="0: 1,0,0,1; 1: 0,0,1,1 linear"/>
                  <value part="right" of="active" keys="0: 1; .5: 0 jump"/>
                  <call at=".1" do="Ring" text="open"/>
                  <call at=".2" do="Knock" int="3"/>
                  <call at=".3" do="Weigh" float="2.5"/>
                  <call at=".35" do="PlaySound" sound="sounds:clang"/>
                  <call at=".4" do="NobodyHasThis"/>
                </clip>
                """));
        // The loader is registered after Gate has read the clip, but before the frames reach the
        // PlaySound call at .35.
        Assets.Register(name => new AudioClip(name.Name, AudioKind.Effect, false, [new AudioTake("", 1, 1)]));
        var lamp = gate.Get<Lamp>()!;
        gate.Find("right")!.Position = new Vector3(7, 7, 7);
        Assert.False(animation.Play("close"));
        Assert.True(animation.Play("open"));
        // Five frames of .1 bring the clip to its middle. The relative move gives (0, 1, 0) + (1,
        // 0, 0), the turn 45 degrees and the glow 2, and the jump key at .5 switches right off.
        for (var i = 0; i < 5; i++)
            Loop.Frame(.1f);
        Assert.Equal(new Vector3(1, 1, 0), gate.Find("left")!.Position);
        Assert.Equal(45, gate.Find("bolt")!.Euler.Y, .01f);
        Assert.Equal(2, lamp.Glow, .001f);
        Assert.Equal(.5f, lamp.Tint.B, .001f);
        Assert.False(gate.Find("right")!.ActiveSelf);
        Assert.Equal(new Vector3(7, 7, 7), gate.Find("right")!.Position);
        // Knock is called although its call carries an int it doesn't take, and NobodyHasThis
        // passes without an error.
        Assert.Equal(["ring open", "knock", "weigh 2.5", "sound clang"], lamp.Heard);

        // Plays backwards from the clip's end, as a door does when it closes.
        Loop.Frame(.1f);
        animation.Play("open");
        (animation["open"]!.Speed, animation["open"]!.Time) = (-1, 1);
        // Two seconds backwards through a one-second clip run past its start. The hold keeps it
        // playing there, and left is back at its first resting place, not at one shifted by the
        // earlier play.
        for (var i = 0; i < 20; i++)
            Loop.Frame(.1f);
        Assert.Equal(new Vector3(0, 1, 0), gate.Find("left")!.Position);
        Assert.True(animation.IsPlaying);
        animation.Stop();
        // Once stopped, the animation must no longer write the position, so a value set by code
        // survives the next frame.
        gate.Find("left")!.Position = Vector3.One;
        Loop.Frame(.1f);
        Assert.Equal(Vector3.One, gate.Find("left")!.Position);
    }

    [Fact]
    public void Higher_layers_cover_lower_ones_where_they_move_the_same_and_weights_are_shares()
    {
        var animation = Gate(out var gate, ("low", Moves),
            ("high", """<clip length="1" wrap="hold"><move part="left" keys="0: 0,4,0"/></clip>"""),
            ("other", """<clip length="1" wrap="hold"><move part="left" keys="0: 0,0,8"/><move part="right" keys="0: 0,0,8"/></clip>"""),
            ("wobble", """<clip length="1" wrap="hold" additive="true"><move part="left" keys="0: 5,5,5; 1: 5,5,6 linear"/><move part="right" keys="0: 1,0,0; 1: 2,0,0 linear"/></clip>"""));
        Vector3 Left() => gate.Find("left")!.Position;
        animation["high"]!.Layer = animation["other"]!.Layer = 5;
        animation.Play("low");
        animation["low"]!.Time = 1;
        animation.Sample();
        Assert.Equal(new Vector3(10, 0, 0), Left());

        animation.Play("high");
        animation.Sample();
        Assert.Equal(new Vector3(0, 4, 0), Left());
        // A layer with a total weight below 1 lets the lower one through: .25 * (0, 4, 0) + .75 *
        // (10, 0, 0) = (7.5, 1, 0).
        animation["high"]!.Weight = .25f;
        animation.Sample();
        Assert.Equal(new Vector3(7.5f, 1, 0), Left());

        // Weights 3 and 1 in one layer add up to more than 1, so they become shares of 3/4 and
        // 1/4, giving (0, 3, 2), and nothing is left for "low".
        animation["other"]!.Enabled = true;
        (animation["high"]!.Weight, animation["other"]!.Weight) = (3, 1);
        animation.Sample();
        Assert.Equal(new Vector3(0, 3, 2), Left());

        // Starting a clip stops the others of its layer, and only those.
        animation.Play("other");
        Assert.False(animation["high"]!.Enabled);
        Assert.True(animation["low"]!.Enabled);
        // From here "other" moves only right, so left shows "low" again.
        animation.Limit(animation["other"]!, gate.Find("right"));
        animation["wobble"]!.Layer = 3;
        animation.Play("wobble");
        // An additive clip adds its change since its first key: (5, 5, 5.5) - (5, 5, 5) = (0, 0,
        // .5) for left. Right gets its (.5, 0, 0) although "other" covers it from the higher layer
        // 5.
        animation["wobble"]!.Time = .5f;
        animation.Sample();
        Assert.Equal(new Vector3(10, 0, .5f), Left());
        Assert.Equal(new Vector3(.5f, 0, 8), gate.Find("right")!.Position);
    }

    [Fact]
    public void A_cross_fade_goes_from_one_clip_to_the_next_and_may_be_asked_for_every_frame()
    {
        var animation = Gate(out var gate, ("a", """<clip length="9"><move part="left" keys="0: 0,0,0"/></clip>"""),
            ("b", """<clip length="9"><move part="left" keys="0: 8,0,0"/><call at=".05" do="Ring" text="b"/></clip>"""));
        animation.DefaultFade = .4f;
        animation.Play("a");
        var seen = new List<float>();
        for (var i = 0; i < 6; i++)
        {
            // Asking again each frame must restart neither the fade nor the clip; a restart would
            // hold back the position and could repeat the Ring at .05.
            animation.CrossFade("b");
            Loop.Frame(.1f);
            seen.Add(gate.Find("left")!.Position.X);
        }
        // The fade is eased, not linear: after a quarter of the time the share is 3 * .25² - 2 *
        // .25³ = .15625, and 8 times that is 1.25.
        Assert.Equal([1.25f, 4, 6.75f, 8, 8, 8], seen);
        Assert.False(animation["a"]!.Enabled);
        Assert.Equal(["ring b"], gate.Get<Lamp>()!.Heard);
    }

    [Theory]
    [InlineData("<clip>\n<move part=\"a\" keys=\"0: 1,2\"/></clip>", 2)]
    [InlineData("<clip length=\"1\">\n\n<spin keys=\"0: 1\"/></clip>", 3)]
    [InlineData("<clip length=\"1\">\n<move keys=\"0: 1,2,3; 2: 1,2,3\"/></clip>", 1)]
    [InlineData("<clip length=\"1\">\n<move keys=\"0: 1,2,3; 1: 1,2,3 wobbly\"/></clip>", 2)]
    [InlineData("<clip length=\"1\">\n<call at=\"0\"/></clip>", 2)]
    [InlineData("<clip\n<", 2)]
    public void A_mistake_is_told_with_its_line(string text, int line)
        => Assert.Equal(line, Assert.Throws<ClipException>(() => ClipXml.Read("c", "c.xml", text)).Line);
}
