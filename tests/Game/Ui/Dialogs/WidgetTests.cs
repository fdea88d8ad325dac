/*
 * Builds single widgets from a few lines of XML and checks what they show: rows of digit sprites,
 * a countdown with its bar, and the rule for player names. Make turns the XML into live nodes
 * below the root that the base class supplies. Time passes only as the tests let it, by Frames for
 * animation and by the offset of UCTime for the countdown.
 */
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class WidgetTests : DialogTest
{
    /// <summary>
    /// Writes the XML under the same asset name that it then loads, so the template must be written
    /// before Load is called.
    /// </summary>
    private Node Make(string xml)
    {
        Write("widget", xml);
        return Assets.Load<NodeTemplate>(new AssetName("", "widget"))!.Instantiate(Root.Node);
    }

    [Fact]
    public void Digits_stand_side_by_side_are_reused_and_count_to_the_end()
    {
        Assets.Register(_ => Atlas.Read("a:a", "a 99 99\nD1 0 0 8 8 10 20 0 0 0 0 0 0 0 0\nD2 0 0 8 8 12 20 0 0 0 0 0 0 0 0\nDSLASH 0 0 8 8 6 20 0 0 0 0 0 0 0 0\nD, 0 0 8 8 4 20 0 0 0 0 0 0 0 0"));
        var node = Make("""<Digits><C type="OVUIDigit" digitPrefix="D" alignType="CENTER" spriteSample="#Sample"/><Sample is="Sprite" atlas="a:a"/></Digits>""");
        var digit = node.Get<OVUIDigit>()!;
        digit.SetString("12/9");
        // The glyphs are 10, 12, 6 and 4 wide, 32 together, so the centred row begins at -16 and
        // each glyph starts where the one before ends: -6, 6, 12.
        Assert.Equal([("D1", -16f), ("D2", -6f), ("DSLASH", 6f), ("D,", 12f)], Shown());
        digit.SetString("2");
        // One glyph of width 12 begins at -6, and the sprites left over from the longer text must
        // no longer turn up.
        Assert.Equal([("D2", -6f)], Shown());

        digit.SetNumber(40, true);
        digit.SetNumber(100, true);
        Frames(25);
        // No frame runs between the two calls, so the count goes to 100. After 25 frames it is
        // still under way, after 65 it must have arrived.
        Assert.InRange(int.Parse(digit.Text), 30, 70);
        Frames(40);
        Assert.Equal("100", digit.Text);

        (string, float)[] Shown() => [.. node.GetAllBelow<Sprite>().Select(sprite => (sprite.Name, sprite.Node.Position.X))];
    }

    [Fact]
    public void A_countdown_ends_once_and_may_begin_anew_from_its_end()
    {
        var node = Make("""<Time is="RemainedTimeDisplayer" timeLabel="#Text" timeSlider="#Bar" reverse="true"><Text is="Label"/><Bar is="Widget ProgressBar"/></Time>""");
        var time = node.Get<RemainedTimeDisplayer>()!;
        var ends = 0;
        UCTime.SetOffsetTime(0);
        // The callback starts a second countdown from inside the end of the first, which must not
        // be switched off afterwards.
        time.SetInfo(90, () =>
        {
            if (++ends == 1)
                time.SetInfo(50, () => ends++);
        });
        UCTime.SetOffsetTime(60);
        Frames(2);
        // 60 of 90 seconds have passed, and 60 / 90 is 0.667: this bar grows with the time gone
        // by.
        Assert.Equal(0.667f, node.Find("Bar")!.Get<ProgressBar>()!.Value, 0.01f);
        UCTime.SetOffsetTime(100);
        Frames(3);
        // At 100 the first 90 seconds are over, and 50 new ones run until 150. At 200 these have
        // ended too, so the count is 2 and the text is hidden.
        Assert.Equal((1, true), (ends, time.Enabled));
        UCTime.SetOffsetTime(200);
        Frames(3);
        Assert.Equal((2, false, false), (ends, time.Enabled, node.Find("Text")!.ActiveSelf));
        UCTime.SetOffsetTime(0);
    }

    /// <summary>
    /// Null means that the name is accepted. The limit depends on the script: 17 Latin letters are
    /// too many, but so are six Hangul syllables, while five pass.
    /// </summary>
    [Theory]
    [InlineData("Ace1", null)]
    [InlineData("abc", "OV_MESSAGE_NAME_LENGTH_ERROR")]
    [InlineData("abcdefghijklmnopq", "OV_MESSAGE_NAME_LENGTH_ERROR")]
    [InlineData("다섯글자임", null)]
    [InlineData("여섯글자이름", "OV_MESSAGE_NAME_LENGTH_ERROR")]
    [InlineData("1abc", "THIS_NAME_CANNOT_BE_USED")]
    [InlineData("[FF0000]", "THIS_NAME_CANNOT_BE_USED")]
    public void Names_are_checked_before_they_are_sent(string name, string? refusal) => Assert.Equal(refusal, PlayerNameDialog.Refusal(name));
}
