/*
 * Checks how the screen size and the distances, tables and grids of the layout turn into
 * positions. Each test sets up widgets, lets Frames run the layout and compares rectangles in
 * screen units, counted from the top left corner by OnScreen. Several then change the window, a
 * size or a text and check again, because a layout that is right once may still fail to follow a
 * change.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;

namespace OVMod.Tests.Engine.Ui;

public class LayoutTests : UiTest
{
    /// <summary>
    /// The shape decides which side grows beyond 1280 by 720. A window of 2340 by 1080 is wider
    /// than 16:9, so the height stays 720 and the width becomes 1560. One of 1080 by 1920 keeps the
    /// width and gets 2275.56 units of height, cut to 2275.
    /// </summary>
    [Theory]
    [InlineData(1920, 1080, 1280, 720)]
    [InlineData(2560, 1600, 1280, 800)]
    [InlineData(2048, 1536, 1280, 960)]
    [InlineData(1080, 1920, 1280, 2275)]
    [InlineData(2340, 1080, 1560, 720)]
    [InlineData(1920, 1017, 1359, 720)]
    public void The_screen_has_the_windows_shape_and_at_least_1280_by_720_units(int width, int height, int wide, int high)
    {
        Screen.Resize(width, height);
        Frames();
        Assert.Equal(new Vector2(wide, high), Root.Size);
        Screen.Resize(0, 0); // the window is minimised
        Frames();
        Assert.Equal(new Vector2(wide, high), Root.Size);
        // Pixels count from the bottom left and units from the middle, so the upper left corner of
        // 1920 by 1080 becomes (-640, 360).
        Assert.Equal(new Vector2(-wide / 2f, high / 2f), UiRoot.ToUnits(new Vector2(0, height)));
    }

    [Fact]
    public void Distances_to_the_parent_hold_when_it_changes_and_code_may_move_what_has_none()
    {
        var panel = Make<Widget>("panel", null, w => (w.Left, w.Right, w.Top, w.Height) = (24, 24, 80, 200));
        var corner = Make<Widget>("corner", panel.Node, w => (w.Pivot, w.Right, w.Bottom, w.Size) = (Pivot.TopLeft, 10, 20, new Vector2(50, 30)));
        var middle = Make<Widget>("middle", panel.Node, w => (w.CenterX, w.CenterY, w.Size) = (5, 0, new Vector2(40, 40)));
        var loose = Make<Widget>("loose", panel.Node, w => w.Size = new Vector2(10, 10));
        loose.Node.Position = new Vector3(7, 8, 0);
        Frames();
        Assert.Equal((24, 80, 1232, 200), OnScreen(panel));
        // The panel ends at 1256 and 280, so the left edge is 1256 - 10 - 50 and the top is 280 -
        // 20 - 30. The pivot at the top left does not shift the rectangle.
        Assert.Equal((1196, 230, 50, 30), OnScreen(corner));
        // The middle of the panel is (640, 180); the offset of 5 and half the size give 625 and
        // 160.
        Assert.Equal((625, 160, 40, 40), OnScreen(middle));

        // A 4:3 window is again 1280 wide, so the corner moves because of the new sizes: 1256 - 10
        // - 60 and 380 - 20 - 30.
        Screen.Resize(1024, 768);
        panel.Height = 300;
        corner.Width = 60;
        Frames();
        Assert.Equal((1186, 330, 60, 30), OnScreen(corner));
        Assert.Equal(new Vector3(7, 8, 0), loose.Node.Position);

        corner.Node.Position += new Vector3(5, 0, 0); // the new place stays until the layout changes
        Frames();
        Assert.Equal((1191, 330, 60, 30), OnScreen(corner));
    }

    [Fact]
    public void A_second_widget_on_an_object_takes_the_rectangle_of_the_first()
    {
        var plate = Make<Sprite>("plate", null, s => (s.Left, s.Right, s.Top, s.Height) = (100, 100, 0, 60));
        var panel = new UiPanel { Clip = true };
        plate.Node.Add(panel);
        Frames();
        // The panel was given no size of its own, so its clipping area has to come from the sprite
        // beside it.
        Assert.Equal(plate.Box, panel.ClipBox);
        Screen.Resize(1280, 960);
        plate.Height = 80;
        Frames();
        Assert.Equal((100, 0, 1080, 80), OnScreen(panel));
    }

    [Fact]
    public void A_text_carries_what_stands_round_it()
    {
        var row = Make<Table>("row", null, t => (t.Columns, t.GapX) = (0, 8));
        var box = row.Node.Add<Widget>();
        box.CenterX = 0;
        Make<Widget>("icon", row.Node, w => w.Size = new Vector2(20, 20));
        var label = Make<Label>("text", row.Node, l => l.Text = "OK");
        Frames(2);
        // The icon of 20 and the gap of 8 make 28; the rest is the printed width of the text.
        Assert.Equal(28 + label.PrintedSize.X, box.Width, 0.01f);
        Assert.Equal(0, box.Node.Position.X, 0.01f);

        label.Text = "A longer caption";
        Frames(2);
        Assert.Equal(28 + label.PrintedSize.X, box.Width, 0.01f);
        // The row grows to both sides: its middle stays at 640, so its left edge lies half its
        // width before that.
        Assert.Equal(640 - box.Width / 2, OnScreen(box).Item1, 0.01f);
    }

    [Fact]
    public void Grids_sort_by_name_and_leave_out_what_is_hidden()
    {
        // A width of 300 holds three cells of 100, and positions are those of the cell centres,
        // with y falling.
        var box = Make<Widget>("grid", null, w => (w.Pivot, w.Left, w.Top, w.Width) = (Pivot.TopLeft, 0, 0, 300));
        var grid = box.Node.Add<Grid>();
        (grid.CellWidth, grid.CellHeight, grid.Sorting) = (100, 50, Sorting.Alphabetic);
        foreach (var name in (string[])["Row_10", "Row_01", "Row_100", "Row_00", "Row_02"])
            Make<Widget>(name, grid.Node);
        grid.Node.Child("Row_02")!.SetActive(false);
        Frames();
        Assert.Equal(new Vector3(50, -25, 0), grid.Node.Child("Row_00")!.Position);
        // The order is 00, 01, 10, 100. If the hidden Row_02 kept its cell, Row_10 would slip into
        // the second line.
        Assert.Equal(new Vector3(250, -25, 0), grid.Node.Child("Row_10")!.Position);
        Assert.Equal(new Vector3(50, -75, 0), grid.Node.Child("Row_100")!.Position);
    }
}
