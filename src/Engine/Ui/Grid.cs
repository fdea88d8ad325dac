namespace OVMod.Engine.Ui;

public enum Sorting { None, Alphabetic }

/// <summary>Arranges children in cells of one size, from the upper left corner of the object's widget (or from the object itself).</summary>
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
        var count = members.Count;
        var columns = Columns > 0 ? Columns : Rows > 0 ? (count + Rows - 1) / Rows : own is { HasOwnWidth: true } ? (int)((own.Width + 0.5f) / CellWidth) : count;
        columns = Math.Max(1, columns);
        var rows = Rows > 0 ? Rows : (count + columns - 1) / columns;
        var size = new Vector2(Math.Min(columns, count) * CellWidth, Math.Min(rows, count) * CellHeight);
        if (own != null)
            own.ContentSize = size;
        var box = own?.Box ?? new Box(0, 0, 0, 0);
        for (var i = 0; i < count; i++)
        {
            int column = Rows > 0 ? i / Rows : i % columns, row = Rows > 0 ? i % Rows : i / columns;
            float left = box.Left + column * CellWidth, top = box.Top - row * CellHeight;
            Put(members[i], new Box(left, top - CellHeight, left + CellWidth, top), CellPivot);
        }
        return size;
    }
}
