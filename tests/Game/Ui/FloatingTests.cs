/*
 * Checks what floats over the scene or is written on it: radar dots, stacked words, formatted
 * figures and numbers that pop up. The parts are built by hand on bare nodes, without a dialog or
 * a running battle. Positions follow at once from the call under test, while the life of a
 * popped-up number advances only as the test ticks the loop.
 */
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui;

public sealed class FloatingTests : UiTest
{
    /// <summary>One unit of the scene is ten radar units, and the radar's rim is at 50.</summary>
    [Theory]
    [InlineData(2, 3, 20, 30, false)]
    [InlineData(6, 0, 50, 0, true)]
    [InlineData(0, -8, 0, -50, true)]
    public void The_radar_shows_near_units_in_their_place_and_far_ones_on_its_rim(float x, float z, float right, float up, bool isOver)
    {
        // The unit is placed relative to the centre (1, 1, 1) that UpdatePosition gets, and its
        // height of 5 must not matter. An offset of (2, 3) times 10 gives (20, 30); an offset of 6
        // would give 60 and is held at the rim of 50.
        var target = new Node("Unit") { Position = new Vector3(1 + x, 5, 1 + z) };
        var dot = new Node("Dot");
        var (near, far) = (new Node("Near", dot), new Node("Far", dot));
        var indicator = new RadarIndicator { m_normalIndicator = near.Add<Widget>(), m_overIndicator = far.Add<Widget>() };
        dot.Add(indicator);
        indicator.SetTarget(target, Color.White, 0);

        Assert.True(indicator.UpdatePosition(Vector3.One, 10, 50));
        Assert.Equal(new Vector2(right, up), new Vector2(MathF.Round(dot.Position.X), MathF.Round(dot.Position.Y)));
        // Exactly one of the two marks is visible, so a dot on the rim looks different from a near
        // one.
        Assert.Equal((!isOver, isOver), (near.ActiveSelf, far.ActiveSelf));

        target.DestroyNow();
        // False tells the caller that the target is gone.
        Assert.False(indicator.UpdatePosition(Vector3.One, 10, 50));
    }

    [Fact]
    public void Words_at_one_place_take_a_line_each_and_the_oldest_gives_way_when_none_is_free()
    {
        var words = new List<FloatingText>();
        for (var serial = 1; serial <= 3; serial++)
        {
            var word = new Node("Word", Root.Node).Add<FloatingText>();
            // The two places lie one and two lines of 24 up, at 24 and 48. The list holds only the
            // earlier words, since a word is added after it has taken its place. The third finds
            // both taken, so the word with the lowest serial becomes invalid and its line at 24 is
            // used again.
            word.TakePlace(Vector3.Zero, new Vector2(80, 24), [new(0, 1), new(0, 2)], serial, words);
            word.Activate(Vector3.Zero);
            words.Add(word);
        }

        Assert.Equal([(false, 24f), (true, 48f), (true, 24f)], words.Select(word => (word.IsValid, word.Node.WorldPosition.Y)));
    }

    /// <summary>
    /// A format may leave the second figure unused, and a brace that opens no figure stays as text,
    /// where string.Format would throw.
    /// </summary>
    [Theory]
    [InlineData("{0:n0}m", 1234.4, 0, "1,234m")]
    [InlineData("for {0:00}:{1:00}", 2, 7, "for 02:07")]
    [InlineData("{0} / {1:p0} {", 12, 0.5, "12 / 50% {")]
    public void Figures_are_written_by_their_formats(string format, double first, double second, string text)
    {
        var label = new Node("Figures", Root.Node).Add<Label>();
        label.SetNumbers(format, first, second);
        Assert.Equal(text, label.Text);
    }

    [Fact]
    public void A_number_pops_up_stands_and_makes_room_for_the_next()
    {
        new Node("Eye").Add<Camera>();
        var label = new Label();
        var digit = new FloatingDigit { m_valueLabel = label };
        var node = new Node("Number", Root.Node);
        node.Add(label);
        node.Add(digit);
        digit.Activate(new Vector3(0, 0, 5), -1640, Color.White, 2, 1);

        Assert.Equal("-1,640", label.Text);
        // The number starts at three times its final scale of 2 and has shrunk to it after 0.3 s.
        Assert.Equal(6, node.Scale.X);
        Run(0.3f);
        Assert.Equal(2, node.Scale.X);
        Run(0.4f);
        // At 0.7 s it is still opaque, at 1 s it is fading but valid, and at 1.4 s it has expired.
        Assert.Equal(1, label.Alpha);
        Run(0.3f);
        Assert.InRange(label.Alpha, 0.1f, 0.9f);
        Assert.True(digit.IsValid);
        Run(0.4f);
        Assert.False(digit.IsValid);

        // Ticks in steps of 0.02 s, so 0.3 s takes 15 ticks. The margin of 0.001 keeps a rounding
        // remainder from adding another.
        static void Run(float seconds)
        {
            for (var left = seconds; left > 0.001f; left -= 0.02f)
                Loop.Tick(0.02f);
        }
    }
}
