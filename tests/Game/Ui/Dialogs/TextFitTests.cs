/*
 * Checks that texts fit their places, in two ways. TextFitCheck measures small screens given as
 * markup, in both languages, and its complaints are compared with the expected ones. TextFit looks
 * at each common dialog as it runs, filled by its own code, over several frames and screen widths.
 * Both tests rely on static state such as the loop, the language and the screen size, which is set
 * up at the start or put back at the end.
 */
using OVMod.ContentBuilder.Templates;
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Tools.Gallery;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class TextFitTests
{
    /// <summary>
    /// At a height of 720 these are 4:3, 16:9 and 21:9.
    /// </summary>
    private static readonly int[] s_widths = [960, 1280, 1680];

    /// <summary>
    /// An empty complaint means that the screen must pass. In the case with "hangs 36", the row
    /// starts at 700 and is 56 high, so it ends at 756 on a screen of 720.
    /// </summary>
    [Theory]
    [InlineData("""<A is="Sprite" width="300" height="40"><T is="Label OVLocalize" text="LONG" centerX="0"/></A>""", "")]
    [InlineData("""<A is="Sprite" width="90" height="40"><T is="Label OVLocalize" text="LONG" centerX="0"/></A>""", "over the edge of A")]
    [InlineData("""<A is="Sprite" width="90" height="40" active="false"><T is="Label OVLocalize" text="LONG_IN_KOREAN" centerX="0"/></A>""", "over the edge of A")]
    [InlineData("""<A><T is="Label OVLocalize" text="LONG" width="60" lines="1"/></A>""", "is cut")]
    [InlineData("""<A><T is="Label OVLocalize" text="LONG" width="140" shrink="true"/></A>""", "")]
    [InlineData("""<A><T is="Label OVLocalize" text="LONG" width="70" height="24" wrap="true"/></A>""", "needs a height")]
    [InlineData("""<A left="0" right="0"><T is="Label OVLocalize" text="LONG" left="1150"/></A>""", "over the edge of Screen")]
    [InlineData("""<A is="UiPanel" clip="true" width="90" height="40"><T is="Label OVLocalize" text="LONG"/></A>""", "")]
    [InlineData("""<A><T is="Label OVLocalize" text="LONG" left="0"/><U is="Label OVLocalize" text="LONG_IN_KOREAN" left="400"/></A>""", "")]
    [InlineData("""<A><T is="Label OVLocalize" text="LONG" left="0"/><U is="Label OVLocalize" text="LONG_IN_KOREAN" left="100"/></A>""", "lies over")]
    [InlineData("""<A><T is="Label OVLocalize" text="LONG"/><U active="false"><V is="Label OVLocalize" text="LONG_IN_KOREAN"/></U></A>""", "")]
    [InlineData("""<A left="0" right="0" top="0" bottom="0"><R left="0" right="0" top="700" height="56"><T is="Label OVLocalize" text="LONG" left="0"/></R></A>""", "hangs 36 out of A")]
    [InlineData("""<A><C type="Dialog" blocker="#T"/><T is="Label OVLocalize" text="LONG"/><U active="false" is="Label OVLocalize" text="LONG_IN_KOREAN"/></A>""", "")]
    [InlineData("""<A><T is="Label OVLocalize" text="LONG"/><U is="Sprite" width="300" height="40"><V is="Label OVLocalize" text="LONG_IN_KOREAN"/></U></A>""", "")]
    public void The_content_check_measures_named_texts_in_both_languages(string screen, string complaint)
    {
        // Clears what earlier tests left in the loop; the component types and the content must be
        // known before the markup is read.
        Loop.Reset();
        ComponentTypes.Add(typeof(Dialog).Assembly);
        UiAssets.Use(HeadlessGame.Content);
        // One text is long in English, the other only in Korean, so a check that measured a single
        // language would miss some of the cases.
        var texts = new Dictionary<string, string[]> { ["LONG"] = ["Leave the battle at once", ""], ["LONG_IN_KOREAN"] = ["Go", "전투에서 지금 바로 나가기"] };

        var found = TextFitCheck.Run(new MarkupReader(_ => screen).Read("screen")!, new(texts)).ToList();

        // Needed beside the next check, which passes on an empty list and so would not notice a
        // missing complaint.
        Assert.Equal(complaint.Length > 0, found.Count > 0);
        Assert.All(found, misfit => Assert.Contains(complaint, misfit.Message));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("kr")]
    public void Every_common_dialog_is_whole_with_what_its_code_puts_in_from_4_3_to_21_9(string language)
    {
        using var game = new HeadlessGame();
        var found = new List<string>();
        try
        {
            game.Start("show/dialogs");
            HeadlessGame.Until(() => Loop.FindFirst<DialogShow>() is not null);
            Language.Code = language;
            foreach (var (name, open) in DialogShow.SamplesFor(GalleryPlace.Screen))
            {
                // The scene is loaded afresh for each sample, so that one dialog can't lie over
                // the next or change the count of children.
                Scenes.Load("show/dialogs");
                // The condition never holds, so this simply runs the game for 0.2 seconds.
                HeadlessGame.Until(() => false, 0.2f);
                var before = UiRoot.Current!.Node.Children.Count;
                open();
                Loop.Frame();
                Assert.True(UiRoot.Current.Node.Children.Count > before, $"{name} did not open");
                // Checked during the opening animation and afterwards, because some dialogs close by themselves.
                for (var frame = 0; frame < 18; frame++)
                {
                    // The width changes with each frame: 18 frames give each of the three widths
                    // six turns, spread over the opening animation.
                    Screen.Resize(s_widths[frame % s_widths.Length], 720);
                    Loop.Frame();
                    found.AddRange(TextFit.Find(UiRoot.Current.Node).Select(misfit => $"{name}: {misfit}"));
                }
            }
        }
        finally
        {
            // Language and screen size outlive this game, so they are put back even after a
            // failure.
            Language.Code = "en";
            Screen.Resize(1280, 720);
        }
        // Misfits are gathered from all dialogs before the test fails. Distinct is needed because
        // the same one turns up in many frames.
        Assert.True(found.Count == 0, string.Join('\n', found.Distinct()));
    }
}
