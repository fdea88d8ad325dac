namespace OVMod.Engine.Ui;

/// <summary>Children of any size in rows and columns, each as large as its largest member. One column is a list, 0 puts all in one row.</summary>
public sealed class Table : Arrangement
{
    private float[] _widths = new float[4], _heights = new float[8];

    public int Columns { get; set; } = 1;

    /// <summary>Units between two columns.</summary>
    public float GapX { get; set; }

    /// <summary>Units between two rows.</summary>
    public float GapY { get; set; }

    /// <summary>Units round everything.</summary>
    public float Padding { get; set; }

    /// <summary>Where a child stands in its cell.</summary>
    public Pivot CellPivot { get; set; } = Pivot.Left;

    protected override Vector2 Arrange(List<Node> members, Widget? own)
    {
        int columns = Columns > 0 ? Columns : Math.Max(1, members.Count), rows = (members.Count + columns - 1) / columns;
        if (_widths.Length < columns) _widths = new float[columns * 2];
        if (_heights.Length < rows) _heights = new float[rows * 2];
        Array.Clear(_widths);
        Array.Clear(_heights);
        for (int i = 0; i < members.Count; i++)
        {
            Vector2 size = SizeOf(members[i]);
            _widths[i % columns] = Math.Max(_widths[i % columns], size.X);
            _heights[i / columns] = Math.Max(_heights[i / columns], size.Y);
        }
        float width = Padding * 2 + GapX * Math.Max(0, Math.Min(columns, members.Count) - 1), height = Padding * 2 + GapY * Math.Max(0, rows - 1);
        for (int i = 0; i < columns; i++) width += _widths[i];
        for (int i = 0; i < rows; i++) height += _heights[i];
        if (own != null) own.ContentSize = new Vector2(width, height);
        Box box = own?.Box ?? default;
        float top = box.Top - Padding;
        for (int row = 0; row < rows; row++)
        {
            float left = box.Left + Padding;
            for (int column = 0; column < columns && row * columns + column < members.Count; column++)
            {
                Put(members[row * columns + column], new Box(left, top - _heights[row], left + _widths[column], top), CellPivot);
                left += _widths[column] + GapX;
            }
            top -= _heights[row] + GapY;
        }
        return new Vector2(width, height);
    }

    private static Vector2 SizeOf(Node member)
    {
        if (member.Get<Widget>() is { } widget) return widget.Size;
        Box content = Contents.BoxOf(member, false);
        return content.IsEmpty ? default : content.Size;
    }
}
