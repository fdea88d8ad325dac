/*
 * Checks scrolling lists: the few rows that a WrapList reuses for any number of entries, the
 * scroll bar, dragging with momentum, and pages that snap into place. MakeList builds a view that
 * is four rows high from markup; a test then calls Show with a count and a filler, moves the
 * content and reads the visible texts with Read. The view sits at the top left of the window and
 * pixels count upwards, so its rows lie between 520 and 720. Waits of several frames let springs
 * and momentum come to rest.
 */
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.Tests.Engine.Ui;

public class ListTests : UiTest
{
    /// <summary>
    /// What the filler was asked for, in order, so that a test can tell reused rows from rows
    /// filled anew.
    /// </summary>
    private readonly List<string> m_filled = [];

    /// <summary>A list 200 high with rows of 50, written as in a screen's template.</summary>
    private (ScrollView Scroll, WrapList List) MakeList(string pivot = "TopLeft")
    {
        // The reader ignores the name and returns this text. Each visible row is a label, which
        // Fill and Read rely on.
        var reader = new MarkupReader(_ => $"""
            <List is="ScrollView UiPanel" contentPivot="{pivot}" width="300" height="200" left="0" top="0">
              <Rows is="WrapList" itemSize="50"><Row is="Label" width="300" height="50" /></Rows>
            </List>
            """);
        var list = TemplateCompiler.Compile("list", reader.Read("list")!, reader.Faults).Instantiate(Root.Node);
        Assert.Empty(reader.Faults);
        Frames();
        return (list.Get<ScrollView>()!, list.GetBelow<WrapList>()!);
    }

    /// <summary>The visible texts from top to bottom.</summary>
    private static string Read(ScrollView scroll) => string.Join(" ", scroll.Node.GetAllBelow<Label>()
        .Where(l => scroll.Panel.Shows(l)).OrderByDescending(l => l.Node.WorldPosition.Y).Select(l => l.Text));

    private void Fill(Node row, int number)
    {
        // Rows are reused, so the filler has to set the whole content for the number it is given.
        row.Get<Label>()!.Text = number.ToString();
        m_filled.Add(number.ToString());
    }

    [Fact]
    public void The_bar_shows_and_sets_the_place_and_hides_when_all_fits()
    {
        (var scroll, var list) = MakeList();
        list.Show(100, Fill);
        Frames(3);
        var (bar, thumb) = (scroll.Node.Find("ScrollBar")!, scroll.Node.Find("Thumb")!);
        // The drag goes 300 pixels down, further than the view is high, so the thumb must stop at
        // the end of the bar.
        Pointer.Drag(Pointer.PixelOf(thumb), Pointer.PixelOf(thumb) - new Vector2(0, 300));
        Frames(3);
        Assert.Equal("96 97 98 99", Read(scroll));
        Assert.True(thumb.WorldPosition.Y < bar.WorldPosition.Y);

        // Clicks the middle of the bar, which sets a share of 0.5.
        Pointer.Click(bar);
        Frames(3);
        Assert.Equal(0.5f, scroll.Share.Y, 0.01f);

        // Four rows of 50 fill the 200 exactly, which already counts as fitting.
        list.Show(4, Fill);
        Frames(3);
        Assert.False(bar.IsActive);
    }

    [Fact]
    public void A_list_of_any_length_lives_on_the_rows_that_are_seen()
    {
        (var scroll, var list) = MakeList();
        list.Show(5000, Fill);
        Frames();
        // Four rows are seen and two more are kept in reserve, however long the list is.
        Assert.Equal((6, "0 1 2 3"), (list.Rows.Count, Read(scroll)));

        m_filled.Clear();
        // 75 units show the stretch from 75 to 275: rows 2 to 4 whole, and rows 1 and 5 in part.
        scroll.MoveRelative(new Vector2(0, 75));
        Frames();
        Assert.Equal("1 2 3 4 5", Read(scroll));
        // Rows that stay in view keep their texts; the ones moved to the other end are the ones
        // filled again.
        Assert.True(m_filled.Count <= 2, string.Join(" ", m_filled));

        // The rows measure 250000 units, of which 249800 can be scrolled. Half of that is 124900,
        // the top of row 2498.
        scroll.SetShare(0, 0.5f);
        Frames();
        Assert.Equal("2498 2499 2500 2501", Read(scroll));
        scroll.SetShare(0, 1);
        Frames(3);
        Assert.Equal("4996 4997 4998 4999", Read(scroll));
        Assert.Equal(1, scroll.Share.Y);

        m_filled.Clear();
        list.Refresh();
        Assert.Equal("4996 4997 4998 4999", Read(scroll));
        // The view stands at the very end when the list shrinks, so it must return to rows that
        // still exist.
        list.Show(2, Fill);
        Frames(3);
        Assert.Equal("0 1", Read(scroll));
        list.Show(0, Fill);
        Frames(3);
        Assert.Equal("", Read(scroll));

        list.Show(5000, Fill);
        scroll.MoveRelative(new Vector2(0, 1000));
        Frames();
        scroll.Panel.Height = 400; // a larger window shows more
        Frames(3);
        // 400 units hold eight rows of 50, so the list had to make more than its first six.
        Assert.Equal(8, Read(scroll).Split(' ').Length);
    }

    [Fact]
    public void Fillers_get_falling_numbers_and_one_past_the_end_to_hide()
    {
        (var scroll, var list) = MakeList();
        // Numbers fall from 0 while places rise. With MinIndex at -3 the filler is also asked for
        // -3, which it answers by hiding the row; the places after that are hidden without a call.
        list.FillRow = (row, place, number) =>
        {
            m_filled.Add($"{place}:{number}");
            row.SetActive(Math.Abs(number) < 3);
        };
        list.Clear();
        // Clearing hides the list, and ResetPositions then fills it. No call may come before that,
        // as the exact log below shows.
        Assert.False(list.Node.ActiveSelf);
        list.MinIndex = -3;
        list.ResetPositions();
        scroll.ResetPosition();
        Assert.Equal(["0:0", "1:-1", "2:-2", "3:-3"], m_filled);
        Assert.Equal([true, true, true, false, false, false], list.Rows.Select(r => r.ActiveSelf));

        (scroll, list) = MakeList("Bottom");
        list.Show(3, Fill);
        Frames();
        Assert.Equal("2 1 0", Read(scroll));
        // With its pivot at the bottom the list grows upwards: row 0 stands lowest, and reading
        // from the top gives "2 1 0".
        Assert.Equal([0, 50, 100], list.Rows.Take(3).Select(r => (int)r.Position.Y));
        Assert.Equal(150, scroll.Content.Height);
    }

    [Fact]
    public void A_double_click_on_an_entry_that_vanishes_does_not_reach_the_next_one()
    {
        (var scroll, var list) = MakeList();
        var entries = Enumerable.Range(0, 10).ToList();
        var vanishes = true;
        void Show() => list.Show(entries.Count, (row, at) => row.Get<Label>()!.Text = entries[at].ToString());
        foreach (var row in list.Rows)
            row.Add<Button>().Click.Add(() =>
            {
                // The number is read from the label at the click, because the row may show another
                // entry by then.
                entries.Remove(int.Parse(row.Get<Label>()!.Text));
                if (vanishes)
                    Show();
                else
                    list.Refresh();
            });
        void Press()
        {
            // The first row spans 670 to 720 and the third 570 to 620.
            Pointer.Down(new Vector2(100, 600)); // the third row
            Pointer.Up(new Vector2(100, 600));
            Frames(5);
        }

        Show();
        Frames(25);
        // The two presses are 5 frames apart. The first removes entry 2 and shows a new list; the
        // second would hit entry 3, which the player had no time to read, and is ignored.
        Press();
        Press();
        Assert.Equal("0 1 3 4", Read(scroll));
        // With the 5 frames in Press this makes 25 since the last press, enough for the rows to
        // take presses again.
        Frames(20);
        Press();
        Assert.Equal("0 1 4 5", Read(scroll));

        vanishes = false; // the same rows, filled anew: each press counts
        Frames(20);
        Press();
        Press();
        // Refresh leaves the rows as known as before, so both quick presses count and remove 4 and
        // 5.
        Assert.Equal("0 1 6 7", Read(scroll));
    }

    [Fact]
    public void Dragging_wheel_and_springs_keep_the_content_in_the_view()
    {
        (var scroll, var list) = MakeList();
        list.Show(20, Fill);
        var clicks = 0;
        foreach (var row in list.Rows)
            row.Add<Button>().Click.Add(() => clicks++);
        Frames();

        var start = scroll.Panel.ClipOffset.Y;
        // The drag begins on a row's button, so this also checks that scrolling takes the press
        // away from it.
        Pointer.Down(new Vector2(100, 600));
        for (var i = 0; i <= 10; i++)
        {
            Pointer.Move(new Vector2(100, 600 + i * 10));
            Frames();
        }
        Assert.Equal(start - 92, scroll.Panel.ClipOffset.Y, 0.1f); // the first 8 units only distinguish a drag from a click
        Pointer.Up(new Vector2(100, 700));
        Frames(5);
        Pointer.Click(new Vector2(100, 600)); // only stops the movement
        Frames(60);
        // The drag itself moved the list by 92, so at least 18 more came from the momentum after
        // the release.
        Assert.True(scroll.Panel.ClipOffset.Y < start - 110); // the list has moved on by itself
        Assert.Equal(0, clicks);

        // Drag and wheel both push back beyond the first row, and the spring has to return the
        // list to it.
        Pointer.Drag(new Vector2(100, 550), new Vector2(100, 719));
        for (var i = 0; i < 8; i++)
            Pointer.Scroll(new Vector2(0, 5));
        Frames(100);
        Assert.Equal("0 1 2 3", Read(scroll));
        Pointer.Move(new Vector2(100, 600));
        Pointer.Scroll(new Vector2(0, -100));
        Frames(100);
        Assert.Equal("16 17 18 19", Read(scroll));

        list.Show(2, Fill); // nothing to scroll, so a small drag stays a click
        Frames();
        // The 15 pixels would start a drag in a longer list. Both ends lie in the first row, so
        // its button gets the click.
        Pointer.Drag(new Vector2(100, 690), new Vector2(100, 675));
        Frames(60);
        Assert.Equal(("0 1", 1), (Read(scroll), clicks));
    }

    [Fact]
    public void Pages_come_to_rest_one_at_a_time()
    {
        var scroll = Make<ScrollView>("pages", null, s => s.Movement = ScrollMovement.Horizontal);
        scroll.Panel.Size = new Vector2(300, 100);
        var pager = Make<Pager>("row", scroll.Node);
        // The pages stand 300 apart, as wide as the view, so one page fills it when it is centred.
        for (var i = 0; i < 4; i++)
            Make<Widget>($"{i}", pager.Node, w => w.Size = new Vector2(300, 100)).Node.Position = new Vector3(i * 300, 0, 0);
        Frames(2);
        // 200 of 300 units is more than half a page, so the list comes to rest on page 1, with its
        // middle at that of the window, 640.
        Pointer.Drag(new Vector2(640, 360), new Vector2(440, 360));
        Frames(60);
        Assert.Equal(("1", 640), (pager.Centered!.Name, (int)MathF.Round(Pointer.PixelOf(pager.Centered).X)));
        // Three steps without a wait: from 1 to 2, to 3, and the last one stays at 3, because
        // there is no further page.
        pager.Next();
        pager.Next();
        pager.Next();
        Frames(60);
        Assert.Equal(("3", 640), (pager.Centered!.Name, (int)MathF.Round(Pointer.PixelOf(pager.Centered).X)));
    }
}
