namespace OVMod.Engine.Ui;

public enum Sorting { None, Alphabetic }

/// <summary>Common to grids and tables: which children take part, and in what order.</summary>
public abstract class Arrangement : Component, IArranger
{
    private readonly List<Node> _members = [];

    /// <summary>Alphabetic goes by the objects' names.</summary>
    public Sorting Sorting { get; set; }

    /// <summary>Leaves no gap for inactive children.</summary>
    public bool HideInactive { get; set; } = true;

    /// <summary>Lays out now. It happens by itself before the next picture, too.</summary>
    public void Reposition() => ((IArranger)this).Arrange();

    void IArranger.Arrange()
    {
        _members.Clear();
        List<Node> children = Node.ChildList;
        bool sorted = true;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].IsDestroyed || (HideInactive && !children[i].ActiveSelf)) continue;
            if (_members.Count > 0 && string.CompareOrdinal(_members[^1].Name, children[i].Name) > 0) sorted = false;
            _members.Add(children[i]);
        }
        if (Sorting == Sorting.Alphabetic && !sorted) SortByName();
        Vector2 size = Arrange(_members, Node.Get<Widget>());
        if (Node.Get<Widget>() is { } widget) widget.ContentSize = size;
    }

    /// <summary>Places the members and gives the size of all together.</summary>
    protected abstract Vector2 Arrange(List<Node> members, Widget? own);

    /// <summary>Puts a member into a cell: its box fills none of it, but stands at the cell's pivot.</summary>
    private protected static void Put(Node member, in Box cell, Pivot pivot)
    {
        Vector2 share = pivot.Share();
        var at = new Vector2(cell.Left + cell.Width * share.X, cell.Bottom + cell.Height * share.Y);
        if (member.Get<Widget>() is { } widget)
        {
            Vector2 size = widget.Size, own = widget.Pivot.Share();
            widget.RestAt(new Vector3(at + (own - share) * size, member.Position.Z));
        }
        else member.Position = new Vector3(at, member.Position.Z);
    }

    // Stable, and without a comparer's allocations: lists are short and nearly in order.
    private void SortByName()
    {
        for (int i = 1; i < _members.Count; i++)
        {
            Node member = _members[i];
            int at = i;
            for (; at > 0 && string.CompareOrdinal(_members[at - 1].Name, member.Name) > 0; at--) _members[at] = _members[at - 1];
            _members[at] = member;
        }
    }
}

/// <summary>Children in cells of one size, from the upper left corner of the object's widget (or from the object itself).</summary>
public sealed class Grid : Arrangement
{
    public float CellWidth { get; set; } = 100;
    public float CellHeight { get; set; } = 100;

    /// <summary>Cells in a row. 0: as many as the widget's width takes, or all in one row without a width.</summary>
    public int Columns { get; set; }

    /// <summary>Fills columns of so many cells downwards instead of rows.</summary>
    public int Rows { get; set; }

    /// <summary>Where a child stands in its cell.</summary>
    public Pivot CellPivot { get; set; } = Pivot.Center;

    protected override Vector2 Arrange(List<Node> members, Widget? own)
    {
        int count = members.Count;
        int columns = Columns > 0 ? Columns : Rows > 0 ? (count + Rows - 1) / Rows : own is { HasOwnWidth: true } ? (int)((own.Width + 0.5f) / CellWidth) : count;
        columns = Math.Max(1, columns);
        int rows = Rows > 0 ? Rows : (count + columns - 1) / columns;
        var size = new Vector2(Math.Min(columns, count) * CellWidth, Math.Min(rows, count) * CellHeight);
        if (own != null) own.ContentSize = size;
        Box box = own?.Box ?? new Box(0, 0, 0, 0);
        for (int i = 0; i < count; i++)
        {
            int column = Rows > 0 ? i / Rows : i % columns, row = Rows > 0 ? i % Rows : i / columns;
            float left = box.Left + column * CellWidth, top = box.Top - row * CellHeight;
            Put(members[i], new Box(left, top - CellHeight, left + CellWidth, top), CellPivot);
        }
        return size;
    }
}
