/*
 * Checks two helpers that rewrite the text of a label: OVUILabelTypingHelper types it out frame by
 * frame, and OVLocalize replaces a text id by its entry in the current language. Each is added
 * after the label has its text, which it then takes over.
 */
using OVMod.Engine.Ui;

namespace OVMod.Tests.Engine.Ui;

public class TypingTests : UiTest
{
    /// <summary>
    /// Follows the typed part until the end. It switches to another colour for the mark and then to
    /// white.
    /// </summary>
    private const string Cursor = " [FFFF00]_[FFFFFF]";

    [Fact]
    public void A_label_is_typed_with_whole_colour_codes_after_a_delay()
    {
        var label = Make<Label>(fill: made => made.Text = "a[FF0000]bc[-]");
        var helper = label.Node.Add<OVUILabelTypingHelper>();
        var ends = 0;
        helper.SetCompletedHandler(() => ends++);

        Frames(24);
        Assert.Equal("", label.Text);
        var seen = new List<string>();
        for (var i = 0; i < 40; i++)
        {
            Frames();
            // Keeps each change once, however many frames it stays. The opening code arrives
            // together with the letter after it, but [-] comes in character by character.
            if (seen.Count == 0 || seen[^1] != label.Text)
                seen.Add(label.Text);
        }
        Assert.Equal(["", "a" + Cursor, "a[FF0000]b" + Cursor, "a[FF0000]bc" + Cursor, "a[FF0000]bc[" + Cursor, "a[FF0000]bc[-" + Cursor, "a[FF0000]bc[-]"], seen);
        Assert.Equal((true, 1), (helper.IsCompleted, ends));

        // A new start empties the label at once. Completing it then calls the handler a second
        // time.
        helper.StartTyping("new words");
        Assert.Equal(("", false), (label.Text, helper.IsCompleted));
        helper.CompleteText();
        Assert.Equal(("new words", 2), (label.Text, ends));
    }

    [Fact]
    public void A_text_id_becomes_its_text_once()
    {
        Language.SetData(new() { ["en"] = new() { ["!skip"] = "Skip it" } });
        // The id is found though its case differs from that in the table.
        var label = Make<Label>(fill: made => made.Text = "!SKIP");
        label.Node.Add<OVLocalize>();
        Assert.Equal("Skip it", label.Text);

        label.Text = "by code";
        // Switching the node off and on must not look the id up again, or it would overwrite the
        // newer text.
        label.Node.SetActive(false);
        label.Node.SetActive(true);
        Assert.Equal("by code", label.Text);
    }
}
