/*
 * Checks how buttons, hot keys, toggles, sliders, text fields, draggable cards and tweeners answer
 * simulated input. A test builds its controls with Make or from markup, sends presses through
 * Pointer or Keyboard, and calls Frames so that the engine can take them in before the asserts.
 * Handlers write short texts into m_told, and comparing that list checks which handlers ran, how
 * often and in which order. TestCard keeps a similar log of its drag hooks in a static list. Many
 * of the expected results depend on how many frames lie between two steps, so a frame count is
 * part of what a test states.
 */
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.Tests.Engine.Ui;

/// <summary>
/// Logs the drag hooks in the order in which they are called. The list is static because the engine
/// creates both the card and its copy, so the test has no instance to ask. It also outlives the
/// test, so another test that drags such cards would have to clear it first.
/// </summary>
public sealed class TestCard : DragItem
{
    public static readonly List<string> Told = [];
    protected override void OnClone(Node source) => Told.Add($"copy of {source.Name}");
    protected override void OnDragDropStart() => Told.Add("start");

    protected override void OnDragDropRelease(Node? surface)
    {
        // A release over no surface passes null and is logged as "on nothing".
        Told.Add($"on {surface?.Name ?? "nothing"}");
        base.OnDragDropRelease(surface);
    }
}

/// <summary>
/// A bare INews for the "box" rows of the press theory. Setting SeenSince to the reading clock when
/// the box opens is the one thing that sets those rows apart from the "page" rows.
/// </summary>
public sealed class TestBox : Component, INews
{
    public double? SeenSince { get; set; }
}

public class ControlTests : UiTest
{
    /// <summary>Frames until something new takes presses.</summary>
    private const int Read = 25;

    /// <summary>
    /// xUnit makes a new instance of the class for each test case, so this starts empty; within a
    /// case it grows until the test clears it.
    /// </summary>
    private readonly List<string> m_told = [];
    /// <summary>
    /// Counts pointer presses, so that each one lands a little beside the one before.
    /// </summary>
    private int m_clicks;

    private Button MakeButton(string name, Vector2 at, Node? parent = null)
    {
        var button = Make<Button>(name, parent);
        button.Node.Add(new Sprite { Width = 100, Height = 40 });
        button.Node.Position = new Vector3(at, 0);
        // Logs the name given here and the name found in Button.Current, so "a by a" proves both
        // that the right handler ran and that Current pointed to its button meanwhile.
        button.Click.Add(() => m_told.Add($"{name} by {Button.Current?.Node.Name}"));
        return button;
    }

    /// <summary>Presses Enter, or clicks on the button in the middle with a hand that drifts over it.</summary>
    private void Press(bool byKey)
    {
        if (byKey)
        {
            Keyboard.Tap(Key.Enter);
        }
        else
        {
            // The places run 600, 612 and so on to 672 and then start over. A button in the middle
            // of a 1280 wide window spans 590 to 690, so each of them hits it.
            var place = new Vector2(600 + 12 * (m_clicks++ % 7), 360);
            Pointer.Down(place);
            Pointer.Up(place);
        }
        Frames();
    }

    [Fact]
    public void A_button_that_was_switched_while_hidden_looks_like_it_afterwards()
    {
        var button = MakeButton("collect", default);
        var text = Make<Widget>("text", button.Node);
        text.Node.Add(new StateStyle { Disabled = new Color(0.25f, 0.25f, 0.25f) });
        Frames();
        // The button starts enabled, so each of the three values is a change made while the node
        // is inactive: off, on, and off once more.
        foreach (var isEnabled in (bool[])[false, true, false])
        {
            button.Node.SetActive(false);
            button.Enabled = isEnabled;
            button.Node.SetActive(true);
            Frames();
            Assert.Equal(isEnabled ? ButtonState.Normal : ButtonState.Disabled, button.State);
            // The label is a child with its own StateStyle, so this also proves that the state
            // reaches below the button itself. Untinted red is 1, disabled red is 0.25.
            Assert.Equal(isEnabled ? 1 : 0.25f, text.Color.R, 0.01f);
        }
    }

    [Fact]
    public void A_click_reaches_the_topmost_object_only()
    {
        var screen = Make<Widget>("screen").Node;
        // Both buttons have the same place and size, so clicking either node sends the pointer to
        // the same spot. What decides is the drawing order, and at equal depth the later one lies
        // on top.
        var below = MakeButton("below", default, screen);
        var above = MakeButton("above", default, screen);
        Frames();
        Pointer.Click(below.Node);
        Frames();
        Assert.Equal(["above by above"], m_told);

        // A greater depth outweighs the order of creation, so the click aimed at "above" now
        // arrives at "below".
        below.Node.Get<Widget>()!.Depth = 5;
        Pointer.Click(above.Node);
        Frames();
        Assert.Equal("below by below", m_told[^1]);

        // A panel made later lies over the earlier widgets, even over one of depth 5, because the
        // depth of a widget does not lift it above another panel.
        var cover = Make<UiPanel>("cover");
        MakeButton("covered", default, cover.Node);
        Pointer.Click(below.Node);
        Frames();
        Assert.Equal("covered by covered", m_told[^1]);

        // Depth -1 sends the whole panel beneath the others, which leaves "below" on top again.
        cover.Depth = -1;
        below.Enabled = false; // still under the pointer, but it accepts no drop
        Pointer.Click(below.Node);
        Frames();
        // The disabled button swallows the click: the count stays at 3, so neither "above" nor
        // "covered" got it instead.
        Assert.Equal((3, ButtonState.Disabled), (m_told.Count, below.State));
        Assert.Null(Button.Current);

        Pointer.MouseOn = false;
        below.Enabled = true;
        Pointer.Click(below.Node);
        Frames();
        Pointer.MouseOn = true; // nothing is kept for later
        Frames();
        Assert.Equal(3, m_told.Count);
    }

    [Fact]
    public void An_object_that_appears_under_a_resting_mouse_shows_its_hint_only_when_the_mouse_moves()
    {
        Make<Tooltip>("tip");
        // The mouse has to rest there before the button exists; otherwise its arrival would count
        // as the movement that calls up the hint.
        Pointer.Move(new Vector2(640, 360));
        Frames(5);
        var home = MakeButton("home", default);
        home.Node.Add(new Hint { Text = "Back to the lobby" });
        Frames(60);
        Assert.False(Tooltip.IsVisible);
        // Five units are enough to count as a movement and stay well inside the button, which
        // spans 590 to 690.
        Pointer.Move(new Vector2(645, 360));
        Frames(60);
        Assert.True(Tooltip.IsVisible);
        // A key press hides the hint, and it stays hidden for 60 more frames although the mouse
        // still rests on the button.
        Keyboard.Tap(Key.W);
        Frames(60);
        Assert.False(Tooltip.IsVisible);
    }

    [Fact]
    public void A_press_that_ends_elsewhere_is_no_click_and_the_ticks_see_each_touch_once()
    {
        var button = MakeButton("b", default);
        var phases = new List<TouchPhase>();
        // Without this wait the button would still be too new to take a press.
        Frames(Read);
        Pointer.Down(Pointer.PixelOf(button.Node));
        Tick();
        Assert.True(button.IsHeld);
        Pointer.Move(new Vector2(1200, 700));
        Tick();
        Assert.NotEqual(ButtonState.Pressed, button.State);
        Pointer.Up(new Vector2(1200, 700));
        Tick();
        Assert.False(button.IsHeld);
        // Both halves of this click arrive before the next tick, yet Began and Ended must come in
        // separate ticks, or code that looks once per tick would miss the press. The third tick
        // then adds nothing.
        Pointer.Click(button.Node); // pressed and released between two ticks
        Tick();
        Tick();
        Tick();
        Assert.Equal([TouchPhase.Began, TouchPhase.Moved, TouchPhase.Ended, TouchPhase.Began, TouchPhase.Ended], phases);
        // Two presses were made, but the first was released far from the button, so one click is
        // left.
        Assert.Single(m_told);

        // Runs one frame and notes the phases seen in it. A touch that was reported twice, or
        // skipped, would show up as a wrong list.
        void Tick()
        {
            Frames();
            phases.AddRange(Pointer.Touches.Select(t => t.Phase));
        }
    }

    [Fact]
    public void Toggles_report_once_at_first_and_then_each_change()
    {
        var screen = Make<UiPanel>("screen").Node;
        var a = Make<Toggle>("a", screen, t => (t.Group, t.Value) = (1, true));
        var b = Make<Toggle>("b", screen, t => t.Group = 1);
        // Has the same group number under another panel. It must keep its value while a and b
        // switch each other off, which shows that the number alone does not join toggles.
        var elsewhere = Make<Toggle>("c", Make<UiPanel>("dialog").Node, t => (t.Group, t.Value) = (1, true));
        foreach (var toggle in (Toggle[])[a, b])
        {
            toggle.Node.Add(new Widget { Size = new Vector2(50, 50) });
            // The handlers are added before the first frame, because the first report comes during
            // the frames that follow and would be missed later.
            toggle.Change.Add(() => m_told.Add($"{Toggle.Current!.Node.Name} {Toggle.Current.Value}"));
        }
        // The widgets are 50 wide, so 100 units apart they do not overlap and a click on b cannot
        // hit a.
        b.Node.Position = new Vector3(100, 0, 0);
        Frames(3);
        Assert.Equal("a True, b False", Take());

        Pointer.Click(b.Node);
        Frames();
        // The toggle that is switched off reports before the one that is switched on.
        Assert.Equal("a False, b True", Take());
        Pointer.Click(b.Node); // the last toggle of a group cannot be switched off
        Frames();
        a.Value = true;
        // The quiet change leaves no entry: the next result ends with "a True" and has no "a
        // False" after it.
        a.Set(false, quietly: true);
        Assert.Equal("b False, a True", Take());
        Assert.True(elsewhere.Value);

        // Returns what was told since the last call and empties the list, so each assert sees the
        // reports of its own step.
        string Take()
        {
            var told = string.Join(", ", m_told);
            m_told.Clear();
            return told;
        }
    }

    [Fact]
    public void Only_the_player_makes_a_slider_speak()
    {
        var slider = Make<Slider>("s");
        slider.Node.Add(new Widget { Size = new Vector2(200, 20) });
        slider.Foreground = Make<Widget>("bar", slider.Node, w => w.Height = 10);
        // Five steps allow the values 0, 0.25, 0.5, 0.75 and 1.
        slider.Steps = 5;
        slider.Change.Add(() => m_told.Add($"{slider.Value}"));
        Frames();
        slider.Value = 0.5f;
        Frames();
        Assert.Empty(m_told);
        // The slider spans 540 to 740, so a value of 0.5 makes the bar 100 wide. It follows a
        // value set by code although no handler is called.
        Assert.Equal((540, 355, 100, 10), OnScreen(slider.Foreground));

        // The drag starts at 640, which is the present value of 0.5 and tells nothing. It passes
        // 0.75 and ends far beyond the right end at 740, where the value stops at 1.
        Pointer.Drag(new Vector2(640, 360), new Vector2(900, 360));
        Frames();
        Assert.Equal(["0.75", "1"], m_told);
    }

    [Fact]
    public void A_text_field_takes_the_keys_before_the_game()
    {
        var field = Make<TextInput>("field");
        field.Node.Add(new Widget { Size = new Vector2(200, 30) });
        field.Label = Make<Label>("text", field.Node, l => (l.Pivot, l.Left, l.CenterY) = (Pivot.Left, 8, 0));
        field.MaxLength = 8;
        field.Submit.Add(() => m_told.Add(field.Value));
        Frames();
        Pointer.Click(field.Node);
        Frames();
        Assert.True(field.IsFocused);
        // Eight characters fit, so "Ines [ff" stays and the rest is dropped. The bracket counts as
        // plain text and not as a colour mark.
        Keyboard.Type("Ines [ff0000]Ok");
        // The value goes from "Ines [ff" to "Ines [f". Home and Shift+Right then select the "I",
        // which the next typed character replaces.
        Keyboard.Tap(Key.Backspace);
        Keyboard.Tap(Key.Home);
        Keyboard.Press(Key.Shift);
        Keyboard.Tap(Key.Right);
        Keyboard.Release(Key.Shift);
        Keyboard.Type("😀한"); // no font contains the first character
        // A key tap without typed text adds no letter, and while the field has the focus the game
        // does not see the key as down either.
        Keyboard.Tap(Key.W);
        Frames();
        Assert.Equal("한nes [f", field.Value);
        Assert.False(Keyboard.IsDown(Key.W));

        Keyboard.Tap(Key.Escape); // closes the text field
        Frames();
        Assert.False(field.IsFocused);
        Assert.False(Keyboard.WentDown(Key.Escape));
        // The same key once more, now without a focused field. WentDown holds for one frame and is
        // false in the next.
        Keyboard.Tap(Key.Escape); // goes to the game
        Frames();
        Assert.True(Keyboard.WentDown(Key.Escape));
        Frames();
        Assert.False(Keyboard.WentDown(Key.Escape));

        // Escape took the focus but kept the text, so Enter submits the same value as before.
        field.IsFocused = true;
        Keyboard.Tap(Key.Enter);
        Frames();
        Assert.Equal(["한nes [f"], m_told);
    }

    [Fact]
    public void A_field_shows_the_syllable_in_progress_and_has_the_keyboard_again_after_a_box()
    {
        var field = Make<TextInput>("field");
        field.Node.Add(new Widget { Size = new Vector2(200, 30) });
        field.Label = Make<Label>("text", field.Node);
        var button = MakeButton("send", new Vector2(0, -100));
        button.Click.Add(() => m_told.Add(field.Value));
        Frames();
        Pointer.Click(field.Node);
        Frames();
        Keyboard.Type("홍");
        Keyboard.Compose("ㄱ");
        // Each Compose call replaces the syllable in progress: "ㄱ" becomes "길" instead of standing
        // before it. The label shows it at once, while Value waits until it is finished.
        Keyboard.Compose("길");
        Frames();
        Assert.Equal(("홍", "홍길"), (field.Value, field.Label.Text));
        Pointer.Click(button.Node);
        Frames();
        // Clicking elsewhere finishes the syllable, and that has to happen before the button's
        // handler reads Value. Contains is used because MakeButton logs an entry of its own for
        // the same click.
        Assert.Contains("홍길", m_told);

        // Comes before the box is made, while the field still has the focus, so that the field can
        // get it back once the box is gone.
        TextInput.Interrupt();
        var box = Make<TouchBox>("box", null, t => t.BoxSize = new Vector2(1280, 1280));
        Frames();
        Assert.False(field.IsFocused);
        box.Node.DestroyNow();
        Frames();
        Keyboard.Type("김");
        Frames();
        Assert.Equal("김", field.Value); // in place of the refused name
    }

    [Fact]
    public void A_key_presses_its_button_only_if_that_is_on_the_screen_and_nothing_covers_it()
    {
        var button = MakeButton("attack", default);
        button.Node.Add(new HotKey { Key = Key.E });
        Frames(Read);
        Keyboard.Press(Key.E);
        Frames();
        // A key works like a finger: pressing it holds the button down and letting go makes the
        // click.
        Assert.True(button.IsHeld);
        Keyboard.Release(Key.E);
        Frames();
        Assert.Equal((false, 1), (button.IsHeld, m_told.Count));

        // The screen ends 640 units from its middle, and the button now spans 850 to 950.
        button.Node.Position = new Vector3(900, 0, 0); // beside the screen
        Frames(Read);
        Keyboard.Tap(Key.E);
        Frames();
        Assert.Single(m_told);
        button.Node.Position = default;

        var cover = Make<TouchBox>("cover", null, t => t.BoxSize = new Vector2(1280, 1280));
        Keyboard.Tap(Key.E);
        Frames();
        Assert.Single(m_told);

        var key = button.Node.Get<HotKey>()!;
        (key.Waits, button.Enabled) = (true, false);
        // With Waits, a key pressed too early stays pending as long as it is held. It takes hold
        // of the button once nothing covers it and it is enabled, and the release then makes the
        // click, so the count goes from 1 to 2.
        Keyboard.Press(Key.E);
        Frames();
        cover.Node.DestroyNow();
        Frames();
        Assert.False(button.IsHeld); // it is still off
        button.Enabled = true;
        Frames(2);
        Assert.Equal((true, 1), (button.IsHeld, m_told.Count));
        Keyboard.Release(Key.E);
        Frames();
        Assert.Equal((false, 2), (button.IsHeld, m_told.Count));

        (key.Waits, key.IsQuick, button.Enabled) = (false, true, false);
        Keyboard.Press(Key.E);
        Frames(3);
        button.Enabled = true;
        Frames(2);
        Keyboard.Release(Key.E);
        Frames(2);
        Assert.Equal((false, 2), (button.IsHeld, m_told.Count)); // such a key acts at once or not at all
        // A quick key clicks when it goes down: the count is 3 while the button is still held, and
        // the release adds nothing.
        Keyboard.Press(Key.E);
        Frames();
        Assert.Equal((true, 3), (button.IsHeld, m_told.Count));
        Keyboard.Release(Key.E);
        Frames();
        Assert.Equal((false, 3), (button.IsHeld, m_told.Count));
    }

    /// <summary>
    /// A press of one button puts another in its place: that of a page, of a box that tells something, or one that pays. Each row
    /// presses there at these seconds after that, and names the presses that reach it.
    /// </summary>
    [Theory]
    [InlineData("page", "0.2 0.4 0.6", "")] // a hand that hammers
    [InlineData("page", "0.3 0.4", "0.3 0.4")]
    [InlineData("page", "0.2 0.5", "0.5")]
    [InlineData("box", "0.1 0.2", "")]
    [InlineData("box", "0.3", "0.3")]
    [InlineData("box", "0.2 0.4 0.6 0.8 1 1.2", "1 1.2")]
    [InlineData("price", "0.5 1 1.4", "1 1.4")]
    [InlineData("price", "0.2 0.4 0.6 0.8 1 1.2 1.4", "")]
    [InlineData("price", "0.7 0.9 1.2", "0.7 1.2")]
    public void A_press_counts_for_what_it_can_be_meant_for(string kind, string presses, string counted)
    {
        // Keys and pointer must follow the same timing. Both rounds share one test instance, so
        // each clears the log first and removes its own buttons at the end.
        foreach (var byKey in (bool[])[true, false])
        {
            m_told.Clear();
            var known = MakeButton("known", default);
            known.Node.Add(new HotKey { Key = Key.Enter });
            // Twice the usual wait, so that "known" is surely no longer new when it is pressed.
            Frames(50);
            Press(byKey);
            Assert.Equal(["known by known"], m_told);

            var cover = Make<TouchBox>("cover", null, t => t.BoxSize = new Vector2(1400, 1400));
            if (kind == "box")
                cover.Node.Add(new TestBox { SeenSince = Reading.Now });
            var button = MakeButton("new", default, cover.Node);
            button.Costs = kind == "price";
            button.Node.Add(new HotKey { Key = Key.Enter });
            var reached = new List<float>();
            var begin = GameTime.RealNow;
            // Rounded to one decimal, so that the times can be compared with the text of the row.
            button.Click.Add(() => reached.Add(MathF.Round((float)(GameTime.RealNow - begin), 1)));
            foreach (var time in presses.Split(' ').Select(float.Parse))
            {
                // The small tolerance keeps a sum of frame times that falls just short of the
                // target from costing a whole extra frame.
                while (GameTime.RealNow < begin + time - 0.001)
                    Frames();
                Press(byKey);
            }
            // For example, "0.2 0.5" on a page gives "0.5": the first press comes too early, the
            // second after a pause of 0.3. With "0.2 0.4 0.6" the pauses stay at 0.2 and nothing
            // counts.
            Assert.Equal(counted, string.Join(' ', reached));

            // The button below is still the one that the player knows.
            m_told.Clear();
            cover.Node.DestroyNow();
            // Fifteen frames are fewer than the 25 that a new button needs, so this press would
            // fail if uncovering made a button new again.
            Frames(15);
            Press(byKey);
            Assert.Single(m_told);
            known.Node.DestroyNow();
        }
    }

    /// <summary>A press takes away a box that lies over a button that pays. Two more presses follow, so many pictures apart.</summary>
    [Theory]
    [InlineData(true, 15, 15)]
    [InlineData(true, 8, 25)]
    [InlineData(false, 15, 15)]
    [InlineData(false, 8, 25)]
    public void The_press_after_the_one_that_closes_a_box_pays_for_nothing_below_it(bool byKey, int second, int third)
    {
        var price = MakeButton("price", default);
        price.Costs = true;
        price.Node.Add(new HotKey { Key = Key.Enter });
        var cover = Make<TouchBox>("cover", null, t => t.BoxSize = new Vector2(1400, 1400));
        var ok = MakeButton("ok", default, cover.Node);
        ok.Node.Add(new HotKey { Key = Key.Enter });
        // Runs after the logging handler from MakeButton, so "ok by ok" is noted before the box
        // goes.
        ok.Click.Add(cover.Node.Destroy);
        Frames(50);

        Press(byKey);
        // Press runs one frame itself, so one less here puts the presses exactly that many frames
        // apart.
        Frames(second - 1);
        Press(byKey);
        // The second press reaches neither the closed box nor the button that pays below it.
        Assert.Equal(["ok by ok"], m_told);
        Frames(third - 1);
        Press(byKey);
        Assert.Equal(["ok by ok", "price by price"], m_told);
    }

    [Fact]
    public void Of_a_lists_buttons_a_key_presses_the_uppermost()
    {
        MakeButton("Other", new Vector2(0, 200)).Node.Add(new HotKey { Key = Key.Enter });
        // The uppermost is made second of three, so neither the first nor the last one made can
        // pass by chance. "Other" stands higher still, at 200, so height alone does not decide
        // either.
        foreach (var height in (int[])[0, 100, 50])
            MakeButton("Collect", new Vector2(0, height)).Node.Add(new HotKey { Key = Key.Enter });
        Frames(Read);

        Assert.Equal(100, Keyboard.ControlOf(Key.Enter)!.Position.Y);
    }

    [Fact]
    public void A_card_is_dragged_out_of_a_list_that_still_scrolls()
    {
        // Makes TestCard known by name to the markup below, so it has to come before the template
        // is compiled.
        ComponentTypes.Add(typeof(TestCard).Assembly);
        var reader = new MarkupReader(_ => """
            <Screen is="UiPanel">
              <List is="ScrollView UiPanel" width="200" height="200">
                <Card is="Sprite Button TestCard" width="200" height="300" click="^OnPicked" />
              </List>
              <Dock is="Sprite TouchBox" width="100" height="100" pos="300,0" />
            </Screen>
            """);
        var screen = TemplateCompiler.Compile("screen", reader.Read("screen")!, reader.Faults).Instantiate(Root.Node);
        Assert.Empty(reader.Faults);
        Frames(2);
        Node card = screen.Find("Card")!, slot = screen.Find("Dock")!;
        var from = new Vector2(640, 360);

        // Touch 1 is a finger. Moving along the list it scrolls and must not lift the card,
        // whereas the mouse, which makes the calls without a number, drags the card in the same
        // direction.
        Pointer.Down(from, 1); // a finger moves along the list
        Pointer.Move(from + new Vector2(0, 30), 1);
        Pointer.Up(from + new Vector2(0, 60), 1);
        Frames();
        Assert.Empty(TestCard.Told);
        Assert.NotEqual(0, screen.Find("List")!.Get<UiPanel>()!.ClipOffset.Y);

        Pointer.Drag(from, Pointer.PixelOf(slot));
        Frames();
        Pointer.Down(from);
        Pointer.Move(from + new Vector2(0, 30)); // the mouse moves along the list
        Pointer.Up(from + new Vector2(0, 250));
        Frames();
        // Each drag makes a copy and moves that. The card itself stays active in the list, and no
        // copy is left in the top layer afterwards.
        Assert.Equal(["copy of Card", "start", "on Dock", "copy of Card", "start", "on nothing"], TestCard.Told);
        Assert.True(card.IsActive);
        Assert.Empty(Root.Node.Child("TopLayer")!.Children);

        // The list goes in the middle of a drag.
        TestCard.Told.Clear();
        Pointer.Down(from);
        Pointer.Move(Pointer.PixelOf(slot));
        Frames();
        Assert.Single(Root.Node.Child("TopLayer")!.Children);
        // Takes away the card while its copy hangs in the top layer. The copy must go too, and the
        // drag ends "on nothing" although the pointer is released over the dock.
        screen.Find("List")!.Destroy();
        Frames(2);
        Assert.Empty(Root.Node.Child("TopLayer")!.Children);
        Pointer.Up(Pointer.PixelOf(slot));
        Frames();
        Assert.Equal(["copy of Card", "start", "on nothing"], TestCard.Told);
    }

    [Fact]
    public void Tweeners_run_in_a_pause_both_ways_and_tell_their_end()
    {
        // Game time stands still, so any movement below shows that the tweens run on real time.
        GameTime.Scale = 0;
        var panel = Make<Widget>("panel", null, w => (w.Left, w.Top, w.Size) = (100, 100, new Vector2(50, 50)));
        var fade = new TweenAlpha { From = 0, Duration = 0.2f, Enabled = false };
        panel.Node.Add(fade);
        var rise = new TweenPosition { From = new Vector3(0, -24, 0), Duration = 0.2f, Curve = "linear" };
        panel.Node.Add(rise);
        fade.Finished.Add(() => m_told.Add($"{panel.Alpha}"));
        Frames();
        // The tween is an offset from the place that the layout gives: 24 units below a top of 100
        // is 124.
        Assert.Equal((100, 124, 50, 50), OnScreen(panel));
        fade.ResetToBeginning();
        fade.PlayForward();
        Frames(5);
        Assert.InRange(panel.Alpha, 0.5f, 0.99f);
        // Together with the 5 frames before, 12 frames cover the duration of 0.2 seconds.
        Frames(7);
        Assert.Equal((100, 100, 50, 50), OnScreen(panel));
        fade.PlayReverse();
        Frames(12);
        // Finished is called at the end of each direction, with the final alpha already set: 1
        // forwards and 0 backwards.
        Assert.Equal(["1", "0"], m_told);
        Assert.False(fade.Enabled);
    }
}
