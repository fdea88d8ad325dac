/*
 * Drives the dialog manager through openings, answers, back keys and pauses and checks which
 * dialog stands, whose callback ran and who holds the input. The constructor writes the page
 * templates that the tests then open by name. Time moves on through Frames, so the number of
 * frames between two actions decides whether the second one meets a transition still under way. A
 * time scale of 0 stands for a pause, in which dialogs must still close and answer.
 */
using Common;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class DialogLifeTests : DialogTest
{
    /// <summary>Three pages with the real navigation bar, and one that hides it.</summary>
    public DialogLifeTests()
    {
        // The three pages differ in name alone. Their usingStack flag puts them under the one-page
        // rule of AssertOnePage, while "alone" lacks it and is not counted there as a page.
        foreach (var name in (string[])["page_a", "page_b", "page_c"])
            Write(name, """
                <Page left="0" right="0" top="0" bottom="0">
                  <C type="UiPanel"/><C type="Dialog" usingStack="true" navigationPanelPrefab="uipack:navigation_bar"/>
                  <C type="TweenAlpha" from="0" to="1" duration="0.2"/>
                </Page>
                """);
        Write("alone", """
            <Alone left="0" right="0" top="0" bottom="0"><C type="UiPanel"/><C type="Dialog" exclusive="true"/><C type="TweenAlpha" from="0" to="1" duration="0.1"/></Alone>
            """);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void Whatever_the_order_one_page_shows_every_answer_comes_once_and_the_back_key_leads_out(float timeScale)
    {
        // The seed fixes the whole sequence of actions, so a failing run can be repeated. A seed
        // starts without dialogs because the one before it ended by checking that none is left
        // under the root.
        for (var seed = 0; seed < 40; seed++)
        {
            var random = new Random(seed);
            var open = new List<Dialog>();
            var answers = new Dictionary<int, int>();
            var asked = 0;
            GameTime.Scale = timeScale;
            for (var step = 0; step < 30; step++)
            {
                // Cases 5 and 6 pick from this list at random, so dialogs that are gone or already
                // closing must leave it first.
                open.RemoveAll(dialog => !dialog.Alive() || dialog.IsClosing);
                // The callbacks need a copy of the number. If they captured asked itself, they
                // would read its value at the time of the answer, after later questions have
                // raised it.
                var id = asked;
                // Next(8) gives 0 to 7. A 7 presses the back key, and so does a case whose guard
                // fails, such as a 2 while "alone" is open or a 5 with an empty list.
                switch (random.Next(8))
                {
                    case 0 or 1:
                        var name = $"page_{(char)('a' + random.Next(3))}";
                        // Open may return null. Such a page is not watched and takes no number,
                        // otherwise the final count would wait for an answer that cannot come.
                        if (!DialogManager.IsOpen(name) && DialogManager.Open(name, "TITLE") is { } page)
                            Watch(page);
                        break;
                    case 2 when !DialogManager.IsOpen("alone"):
                        Watch(DialogManager.Open("alone")!);
                        break;
                    case 3:
                        asked++;
                        // Both answers count under the same number, so the total is one whichever
                        // of them is given.
                        DialogManager.OptionalMessageIndirect("?", () => Count(id), () => Count(id));
                        break;
                    case 4:
                        asked++;
                        DialogManager.MessageIndirect("!", () => Count(id));
                        break;
                    case 5 when open.Count > 0:
                        open[random.Next(open.Count)].Close();
                        break;
                    case 6 when open.Count > 0:
                        open[random.Next(open.Count)].OnBack();
                        break;
                    default:
                        Manager.BackKeyProcessing();
                        break;
                }
                // Between 0 and 11 frames pass, so the next action may come in the same frame or
                // in the middle of a transition.
                Frames(random.Next(12));
                AssertOnePage();
            }

            // BackKeyProcessing returns false once nothing takes the key, which ends the loop. The
            // limit of 100 turns a dialog that swallows the key without closing into a failure
            // instead of an endless loop.
            for (var presses = 0; Manager.BackKeyProcessing(); presses++)
            {
                Assert.True(presses < 100, "the back key leads nowhere");
                Frames(1);
                AssertOnePage();
            }
            GameTime.Scale = 1; // everything that the pause has delayed ends now
            Frames(40);
            // With asked at 3 the answers must read 1, 1, 1. A callback that was lost shows as 0
            // and one that ran twice as 2.
            Assert.Equal(Enumerable.Repeat(1, asked), Enumerable.Range(0, asked).Select(id => answers.GetValueOrDefault(id)));
            Assert.DoesNotContain(Root.Node.Children, child => child.Get<Dialog>() is not null);

            void Watch(Dialog dialog)
            {
                var id = asked++;
                dialog.AddCloseCallback(() => Count(id));
                open.Add(dialog);
            }

            void Count(int id) => answers[id] = answers.GetValueOrDefault(id) + 1;
        }

        void AssertOnePage()
        {
            // The order of the children under the root is the order of the stack, so the last page
            // that is not closing is the one that must show.
            var pages = Root.Node.Children.Select(child => child.Get<Dialog>()).Where(dialog => dialog is { UsingStack: true, IsClosing: false }).ToArray();
            var shown = pages.Where(page => page!.Node.IsActive).ToArray();
            var isCovered = Root.Node.Children.Any(child => child.Get<Dialog>() is { IsClosing: false, Name: "alone" });
            Assert.True(shown.Length <= 1, "two pages at once");
            // While "alone" is open, the top page may be hidden, so just the limit of one shown
            // page holds. Otherwise an empty list of shown pages fails here too, because shown[0]
            // throws.
            if (pages.Length > 0 && !isCovered)
                Assert.Same(pages[^1], shown[0]);
        }
    }

    [Fact]
    public void A_page_that_is_covered_while_it_opens_still_tells_that_it_opened()
    {
        var told = new List<string>();
        Bus.Listen<string>(Message.UI_DIALOG_OPENED, told.Add);
        DialogManager.Open("page_a");
        Frames(4);
        // Four frames are too few for page_a to finish opening. Its message must therefore wait
        // until page_b is gone and page_a shows again, which gives the order page_b, page_a.
        var cover = DialogManager.Open("page_b")!;
        Frames(20);
        Assert.Equal(["page_b"], told);
        cover.OnBack();
        Frames(20);
        Assert.Equal(["page_b", "page_a"], told);
    }

    [Fact]
    public void In_a_pause_a_closed_question_no_longer_takes_clicks()
    {
        var clicks = 0;
        var resume = Make<Button>("Resume", fill: button => button.Node.Add(new Widget { Width = 60, Height = 40 }));
        resume.Click.Add(() => clicks++);
        GameTime.Scale = 0;
        DialogManager.OptionalMessageIndirect("?", null);
        Frames(20);
        Click(resume.Node);
        Assert.Equal(0, clicks);
        // The test lets no frames pass between the answer and the next click, so the question must
        // give up the input at once and not at the end of a transition.
        Click(Loop.Find("No")!);
        Click(resume.Node);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void In_a_pause_a_message_still_ends()
    {
        var hasEnded = false;
        GameTime.Scale = 0;
        DialogManager.MessageIndirect("The connection was lost", () => hasEnded = true);
        Frames(20);
        Click(Loop.Find("Confirm")!);
        Frames(20);
        Assert.True(hasEnded);
    }

    [Fact]
    public void An_answer_may_ask_the_next_question_of_the_same_kind()
    {
        var answers = new List<string>();
        DialogManager.ConsumeMessageIndirect("first", EPOINT_TYPE.GAME_POINTS, 1200,
            () => DialogManager.ConsumeMessageIndirect("second", EPOINT_TYPE.GAME_POINTS, 5, () => answers.Add("second"), () => answers.Add("no")));
        Frames(20);
        Assert.Equal("1,200", Loop.Find("Amount")!.Get<Label>()!.Text);
        Click(Loop.Find("Yes")!);
        Frames(20);
        Assert.True(DialogManager.IsOpen("consume_message_box"));
        Assert.Equal("second", Loop.Find("Box/Text")!.Get<Label>()!.Text);
        // The back key counts as a refusal, so the second question answers "no".
        Assert.True(Manager.BackKeyProcessing());
        Frames(20);
        Assert.Equal(["no"], answers);
    }

    [Fact]
    public void Covers_take_the_input_and_give_it_back_even_when_their_scene_ends()
    {
        DialogManager.ShowProgress("first");
        // Covers are not counted: the second call leaves the first text in place, and a single
        // HideProgress gives the input back. The back key returns true because the cover swallows
        // it.
        DialogManager.ShowProgress("second");
        Assert.Equal((false, true), (OVUISystem.EnableInput, Manager.BackKeyProcessing()));
        Assert.Equal("first", ProgressDialog.Instance!.Node.Find("Text")!.Get<Label>()!.Text);
        DialogManager.HideProgress();
        Assert.True(OVUISystem.EnableInput);
        DialogManager.ShowProgress();
        // The cover is destroyed without HideProgress, so its destruction has to restore the input
        // by itself.
        Root.Node.DestroyNow();
        Assert.Equal((true, false), (OVUISystem.EnableInput, ProgressDialog.IsVisible));
    }

    [Fact]
    public void Notices_go_by_themselves_and_a_banner_is_replaced()
    {
        var closed = 0;
        DialogManager.NoticeIndirect("one", () => closed++);
        DialogManager.NoticeIndirect("two", () => closed++);
        Frames(100);
        Assert.Equal(0, closed);
        Frames(100);
        Assert.Equal(2, closed);

        DialogManager.NotiIndirectViweTime("{0:0}", 2);
        Frames(50);
        DialogManager.NotificationIndirect("new", 2);
        // The first banner would now be 110 frames old, and the second one, 60 frames old, must
        // still stand with its own text.
        Frames(60);
        Assert.Equal("new", Loop.FindFirst<Notification>()!.Node.Find("Text")!.Get<Label>()!.Text);
        Frames(60);
        Assert.Null(Loop.FindFirst<Notification>());
    }
}
