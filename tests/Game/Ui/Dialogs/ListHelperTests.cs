/*
 * Tests lists that show many records with few rows, and a grid that leafs by pages. Each test
 * writes a template, instantiates it under the root and fills the list through its helper. Both
 * row lists then go through Scroll, which reads the numbers off the visible labels; the rows show
 * their own data index, so the text alone proves which record a row holds.
 */
using System.Globalization;
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.Tests.Game.Ui.Dialogs;

/// <summary>Scrolls long lists by random steps. The visible rows must always be the right part of the data.</summary>
public sealed class ListHelperTests : DialogTest
{
    /// <summary>
    /// The window is 330 high, so 8 rows of 40 fit completely and a part of a ninth shows.
    /// </summary>
    private const int Count = 500, RowHeight = 40;

    /// <summary>
    /// The endless list names NumberItem in its template, so the component types of this assembly
    /// must be registered before a template is instantiated.
    /// </summary>
    static ListHelperTests() => ComponentTypes.Add(typeof(ListHelperTests).Assembly);

    /// <summary>
    /// The tag stays open here; each template that uses it adds its rows and the closing tag.
    /// </summary>
    private const string View = """<Window is="UiPanel ScrollView" width="300" height="330" clip="true">""";

    [Fact]
    public void A_wrap_list_shows_its_window_of_the_data()
    {
        Write("wrap", $"""{View}<Rows is="OVUIWrapContent" itemSize="{RowHeight}"><Row is="Label" width="300" height="{RowHeight}" pivot="TopLeft"/></Rows></Window>""");
        var window = Assets.Load<NodeTemplate>(new AssetName("", "wrap"))!.Instantiate(Root.Node);
        var list = window.Get<OVUIWrapContent>() ?? window.GetBelow<OVUIWrapContent>()!;
        // The wrap list counts downwards from 0, so row 3 arrives as -3. Number -500 would be
        // record 500, which does not exist, and its row is hidden.
        list.FillRow = (row, _, number) =>
        {
            row.SetActive(-number < Count);
            row.Get<Label>()!.Text = (-number).ToString(CultureInfo.InvariantCulture);
        };
        list.Clear();
        list.MinIndex = -Count;
        list.ResetPositions();
        window.Get<ScrollView>()!.ResetPosition();
        Scroll(window);
    }

    /// <summary>
    /// Starting at 497 would leave empty space below the last record. The list stops at its end
    /// instead, where the nine records 491 to 499 touch the window.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(300, 300)]
    [InlineData(497, Count - 9)]
    public void An_endless_list_shows_its_window_of_the_data(int start, int first)
    {
        Write("endless", $"""
            {View}<C type="OVUIScrollViewEndlessHelper" scrollView="#." table="#Items" cellHeight="{RowHeight}" itemPrefab="#Item"/>
            <Items is="Table"><Item is="Sprite NumberItem" defBackground="#Item" width="300" height="{RowHeight}" active="false"><Text left="0" is="Label" height="{RowHeight}"/></Item></Items></Window>
            """);
        var window = Assets.Load<NodeTemplate>(new AssetName("", "endless"))!.Instantiate(Root.Node);
        var list = window.Get<OVUIScrollViewEndlessHelper>()!;
        list.Init(Enumerable.Range(0, Count).Select(number => new NumberRecord(number)).ToList(), start);
        // The 500 records share 13 items: the 8 that fit and 5 more.
        Assert.Equal(5 + 330 / RowHeight, list.Items.Count);
        Frames(3);
        Assert.Equal(first, list.Items.Where(item => item.IsVisible).Min(item => item.DataIndex));
        Scroll(window);
    }

    [Theory]
    [InlineData("Horizontal", "rows")]
    [InlineData("Vertical", "columns")]
    public void A_grid_leafs_by_whole_cells_and_quick_steps_add_up(string movement, string line)
    {
        Write("grid" + line, $"""
            <Window is="UiPanel ScrollView OVUIScrollViewGridHelper" width="500" height="500" clip="true" movement="{movement}" elementPrefab="#Card">
            <Cards is="Grid" cellWidth="120" cellHeight="120" {line}="1"><Card width="120" height="120"/></Cards></Window>
            """);
        var list = Assets.Load<NodeTemplate>(new AssetName("", "grid" + line))!.Instantiate(Root.Node).Get<OVUIScrollViewGridHelper>()!;
        for (var i = 0; i < 24; i++)
            list.Add(false);
        list.ResetPosition();
        list.Initialize();
        Assert.Equal("Card_10", list.Elements[10].Node.Name);
        list.MoveToNextPage();
        Frames(3);
        // The second step comes three frames after the first. Page 2 at the end shows that it
        // counts from the page being headed for and not from where the list stands.
        list.MoveToNextPage();
        Frames(200);
        Assert.Equal(2, list.GetPage());
        list.MoveToPrevPage();
        Frames(200);
        Assert.Equal(1, list.GetPage());
        list.SetPage(3);
        // SetPage names a page rather than a distance, so calling it twice still gives 3.
        list.SetPage(3);
        Assert.Equal(3, list.GetPage());
        list.Clear();
        Assert.Empty(list.Elements);
    }

    private static void Scroll(Node window)
    {
        Frames(3);
        var scroll = window.Get<ScrollView>()!;
        var random = new Random(7);
        for (var step = 0; step < 120; step++)
        {
            // About one step in four is a jump of up to 12,000, far more than the window, so no
            // visible row can simply stay. The others move by up to three rows. Moves past an end
            // are pulled back by the next line, which brings both ends into the test.
            scroll.MoveRelative(new Vector2(0, random.Next(4) == 0 ? random.Next(-9000, 12000) : random.Next(-90, 120)));
            scroll.RestrictWithinBounds(true);
            Frames(2);
            var seen = window.GetAllBelow<Label>().Where(label => scroll.Panel.Shows(label))
                .OrderByDescending(label => label.Node.WorldPosition.Y).Select(label => int.Parse(label.Text, CultureInfo.InvariantCulture)).ToArray();
            // Depending on the offset, 8 to 10 rows count as visible. An empty window fails here,
            // before seen[0] is read.
            Assert.InRange(seen.Length, 330 / RowHeight, 330 / RowHeight + 2);
            // From top to bottom the numbers must rise by one, so a missing, repeated or stale row
            // breaks the sequence.
            Assert.Equal(Enumerable.Range(seen[0], seen.Length), seen);
            Assert.InRange(seen[0], 0, Count - 1);
        }
    }
}

public sealed class NumberRecord(int number) : OVUIScrollViewEndlessItem.Data
{
    public readonly int Number = number;
}

public sealed class NumberItem : OVUIScrollViewEndlessItem
{
    /// <summary>
    /// Without a record the text is empty, and int.Parse in Scroll would throw if such a row were
    /// visible.
    /// </summary>
    public override void UpdateData() => Node.GetBelow<Label>()!.Text = m_dataSource is NumberRecord record ? record.Number.ToString(CultureInfo.InvariantCulture) : "";
}
