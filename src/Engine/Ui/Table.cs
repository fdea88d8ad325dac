/*
 * Works in two passes: the first finds the widest member of each column and the highest of each
 * row, the second gives each member its cell, row by row from the top left. Between them the total
 * goes to the table's own widget, before the box that the cells start from is read. The size
 * arrays are kept between calls and only grow.
 */
namespace OVMod.Engine.Ui;

/// <summary>
/// Arranges children of any size in rows and columns, each as large as its largest member. One column makes a list, 0 puts
/// all in one row.
/// </summary>
public sealed class Table : Arrangement
{
    private float[] m_widths = new float[4], m_heights = new float[8];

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
        // Rounds up: 7 members in 3 columns make (7 + 2) / 3 = 3 rows. Without members, the 1
        // prevents a division by zero.
        int columns = Columns > 0 ? Columns : Math.Max(1, members.Count), rows = (members.Count + columns - 1) / columns;
        if (m_widths.Length < columns)
            m_widths = new float[columns * 2];
        if (m_heights.Length < rows)
            m_heights = new float[rows * 2];
        // Sizes left from the last call would win in Math.Max below, and no column could shrink.
        Array.Clear(m_widths);
        Array.Clear(m_heights);
        for (var i = 0; i < members.Count; i++)
        {
            var size = SizeOf(members[i]);
            m_widths[i % columns] = Math.Max(m_widths[i % columns], size.X);
            m_heights[i / columns] = Math.Max(m_heights[i / columns], size.Y);
        }
        // Counts gaps only between columns in use: 2 members in 5 columns have one.
        float width = Padding * 2 + GapX * Math.Max(0, Math.Min(columns, members.Count) - 1), height = Padding * 2 + GapY * Math.Max(0, rows - 1);
        for (var i = 0; i < columns; i++)
            width += m_widths[i];
        for (var i = 0; i < rows; i++)
            height += m_heights[i];
        if (own != null)
            own.ContentSize = new Vector2(width, height);
        var box = own?.Box ?? default;
        // Y grows upwards, so each row is subtracted.
        var top = box.Top - Padding;
        for (var row = 0; row < rows; row++)
        {
            var left = box.Left + Padding;
            // The second condition ends a last row that is not full.
            for (var column = 0; column < columns && row * columns + column < members.Count; column++)
            {
                Put(members[row * columns + column], new Box(left, top - m_heights[row], left + m_widths[column], top), CellPivot);
                left += m_widths[column] + GapX;
            }
            top -= m_heights[row] + GapY;
        }
        return new Vector2(width, height);
    }

    private static Vector2 SizeOf(Node member)
    {
        if (member.Get<Widget>() is { } widget)
            return widget.Size;
        var content = Contents.BoxOf(member, false);
        // An empty member measures zero but keeps its cell and gaps.
        return content.IsEmpty ? default : content.Size;
    }
}
