namespace OVMod.Engine.Ui;

/// <summary>
/// A list of any length with only as many rows as can be seen: a row that leaves the view comes back at the other end and is
/// filled anew. Its children are the rows. They are numbered by place: 0, -1, -2 … downwards; 0, 1, 2 … to the right and in
/// lists that begin at the bottom.
/// </summary>
[Order(50)]
public class WrapList : Component, IVirtualContent
{
    private readonly List<Node> m_rows = [];
    private ScrollView? m_scroll;
    private bool m_endIsHidden = true;

    /// <summary>Units from one row to the next.</summary>
    public float ItemSize { get; set; } = 100;

    public bool Horizontal { get; set; }

    /// <summary>
    /// The lowest row number. In a list that goes downwards, minus the count of rows: that is one too many, which
    /// <see cref="FillRow"/> hides.
    /// </summary>
    public int MinIndex { get; set; }

    /// <summary>The highest row number.</summary>
    public int MaxIndex { get; set; }

    /// <summary>The list has no end; its numbers go on in both directions.</summary>
    public bool Endless { get; set; }

    /// <summary>Fills a row: the row, its place among the rows, and its number in the list.</summary>
    public Action<Node, int, int>? FillRow { get; set; }

    /// <summary>Copies the first row when the view has room for more rows than there are.</summary>
    public bool AddRows { get; set; } = true;

    /// <summary>While no code fills the list: the number of rows to show as written in the template. For previews of a screen.</summary>
    public int Samples { get; set; }

    public IReadOnlyList<Node> Rows => m_rows;

    public ScrollView? Scroll => m_scroll ??= Node.GetAbove<ScrollView>();

    private bool StandsOnFoot => Scroll?.ContentPivot is Pivot.Bottom or Pivot.BottomLeft or Pivot.BottomRight;
    private int Direction => Horizontal || StandsOnFoot ? 1 : -1;

    protected override void OnCreate() => FindRows();

    protected override void OnStart()
    {
        if (Samples > 0 && FillRow == null)
            Show(Samples, static (_, _) => { });
    }

    /// <summary>Hides the rows and the list.</summary>
    public void Clear()
    {
        FindRows();
        foreach (var row in m_rows)
            row.SetActive(false);
        Node.SetActive(false);
    }

    /// <summary>Shows the list again and lays its rows out from the start.</summary>
    public void ResetPositions()
    {
        if (!Node.ActiveSelf)
            Node.SetActive(true);
        ResetChildPositions();
    }

    /// <summary>Places all rows from the start of the list and fills them.</summary>
    public virtual void ResetChildPositions()
    {
        FindRows();
        m_endIsHidden = true;
        for (var i = 0; i < m_rows.Count; i++)
        {
            var at = i * ItemSize * Direction;
            Place(m_rows[i], at);
            UpdateRow(m_rows[i], i);
            foreach (var box in m_rows[i].EachBelow<TouchBox>())
                box.SeenSince = Reading.Now; // it may belong to another entry now
        }
    }

    /// <summary>Fills every row anew where it stands.</summary>
    public void Refresh()
    {
        for (var i = 0; i < m_rows.Count; i++)
            UpdateRow(m_rows[i], i);
    }

    /// <summary>Shows a list of so many rows. The filler gets the row's number from 0.</summary>
    public void Show(int count, Action<Node, int> fill)
    {
        FillRow = (row, _, number) =>
        {
            var at = Math.Abs(number);
            row.SetActive(at < count);
            if (at < count)
                fill(row, at);
        };
        MinIndex = -count;
        MaxIndex = 0;
        ResetPositions();
        Scroll?.ResetPosition();
    }

    /// <summary>Fills one row by its present place, or hides it when its number is out of range.</summary>
    protected void UpdateRow(Node row, int wrapIndex)
    {
        var number = NumberOf(row);
        if (!IsOffered(number))
        {
            row.SetActive(false);
            return;
        }
        if (FillRow == null)
            return;
        try
        { FillRow(row, wrapIndex, number); }
        catch (Exception e) { Log.Error($"{row} row {number}", e); }
        if (Math.Abs(number) == Last)
            m_endIsHidden = !row.ActiveSelf;
    }

    protected override void OnDisplay()
    {
        if (m_rows.Count > 0 && Scroll is { } scroll && scroll.Node.IsActive)
            FollowView(scroll);
    }

    /// <summary>Moves the rows that have left the view to its other end.</summary>
    private void FollowView(ScrollView scroll)
    {
        var view = scroll.Panel.ClipBox;
        var offset = OffsetIn(scroll.Node);
        var middle = Horizontal ? view.Center.X - offset.X : view.Center.Y - offset.Y;
        if (WantedRows > m_rows.Count && CanAddRows)
            AddMissingRows(middle);
        var extent = m_rows.Count * ItemSize;
        // A row's position is that of its pivot, but what must be in view is its middle.
        for (var i = 0; i < m_rows.Count; i++)
        {
            var row = m_rows[i];
            var at = Horizontal ? row.Position.X : row.Position.Y;
            var turns = MathF.Round((middle - at - MiddleOf(row)) / extent);
            if (turns == 0)
                continue;
            var to = at + turns * extent;
            if (!IsOffered((int)MathF.Round(to / ItemSize)))
                continue;
            Place(row, to);
            UpdateRow(row, i);
        }
    }

    private float MiddleOf(Node row)
    {
        if (row.Get<Widget>() is not { } widget)
            return 0;
        return Horizontal ? widget.Box.Center.X : widget.Box.Center.Y;
    }

    /// <summary>The number of the last row as a positive value, also in lists whose rows have negative numbers.</summary>
    private int Last => Math.Max(-MinIndex, MaxIndex);

    private bool IsOffered(int number) => Endless || (number * Direction >= 0 && number * Direction <= Last);

    private int NumberOf(Node row) => (int)MathF.Round((Horizontal ? row.Position.X : row.Position.Y) / ItemSize);

    private void Place(Node row, float at)
    {
        var place = row.Position;
        if (Horizontal)
            place.X = at;
        else
            place.Y = at;
        row.Position = place;
        row.Jump();
    }

    private Vector2 OffsetIn(Node panel)
    {
        Vector3 offset = default;
        for (var node = Node; node != null && node != panel; node = node.Parent)
            offset += node.Position;
        return new Vector2(offset.X, offset.Y);
    }

    private void FindRows()
    {
        var children = Node.ChildList;
        m_rows.Clear();
        for (var i = 0; i < children.Count; i++)
            if (!children[i].IsDestroyed)
                m_rows.Add(children[i]);
        if (CanAddRows)
            MakeRows();
    }

    private bool CanAddRows => AddRows && m_rows.Count > 0 && ItemSize > 0 && m_rows[0].IsFromTemplate;
    private int WantedRows => Scroll is { } scroll ? (int)MathF.Ceiling((Horizontal ? scroll.Panel.Width : scroll.Panel.Height) / ItemSize) + 2 : 0;

    private void MakeRows()
    {
        var wanted = WantedRows;
        while (m_rows.Count < wanted)
            m_rows.Add(m_rows[0].Clone(Node, $"{m_rows[0].Name}_{m_rows.Count:00}"));
    }

    /// <summary>Adds rows after the view has grown, and places all rows round its middle.</summary>
    private void AddMissingRows(float middle)
    {
        MakeRows();
        var first = (int)(middle * Direction / ItemSize) - m_rows.Count / 2;
        first = Math.Max(0, Math.Min(first, Last + 1 - m_rows.Count));
        for (var i = 0; i < m_rows.Count; i++)
        {
            Place(m_rows[i], (first + i) * ItemSize * Direction);
            UpdateRow(m_rows[i], i);
        }
    }

    Box IVirtualContent.Whole
    {
        get
        {
            if (m_rows.Count == 0)
                return Box.Nothing;
            var count = Last + (m_endIsHidden ? 0 : 1);
            if (count <= 0)
                return Box.Nothing;
            var row = m_rows[0].Get<Widget>()?.Box ?? Box.Around(default, new Vector2(ItemSize));
            var last = Horizontal ? new Vector2((count - 1) * ItemSize, 0) : new Vector2(0, (count - 1) * ItemSize * Direction);
            var across = m_rows[0].Position;
            var aside = Horizontal ? new Vector2(0, across.Y) : new Vector2(across.X, 0);
            if (Endless)
                return row.Moved(aside).Grown(float.MaxValue / 8);
            return row.And(row.Moved(last)).Moved(aside);
        }
    }
}
