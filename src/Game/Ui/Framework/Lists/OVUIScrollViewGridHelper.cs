using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>A scrolling grid of elements, sorted by name, which can be moved page by page.</summary>
public sealed class OVUIScrollViewGridHelper : OVUIScrollViewHelper
{
    private Grid? m_grid;
    private Vector2 m_defClipOffset;

    protected override Arrangement? Layout => m_grid;

    private bool IsHorizontal => m_scrollView.Movement == ScrollMovement.Horizontal;

    /// <summary>How far the view has come since <see cref="Initialize"/>.</summary>
    private float Way
    {
        get
        {
            var way = m_scrollView.Panel.ClipOffset - m_defClipOffset;
            return IsHorizontal ? way.X : -way.Y;
        }
    }

    /// <summary>The length of the whole cells that fit into the view.</summary>
    private int CalculatePageSize()
    {
        if (!m_grid.Alive())
            return 0;
        var cell = IsHorizontal ? m_grid.CellWidth : m_grid.CellHeight;
        var clip = IsHorizontal ? m_scrollView.Panel.Width : m_scrollView.Panel.Height;
        return cell > 0 ? (int)((int)(clip / cell) * cell) : 0;
    }

    public override void Initialize() => m_defClipOffset = m_scrollView.Panel.ClipOffset;

    public override void ResetPosition(int index)
    {
        ResetPosition();
        m_scrollView.MoveRelative(new Vector2(0, index * (m_grid?.CellHeight ?? 0)));
        m_scrollView.RestrictWithinBounds(true);
    }

    public override void SetPage(int page)
    {
        if (page < m_elements.Count)
            m_scrollView.MoveRelative(Along(Way - page * CalculatePageSize()));
    }

    public override int GetPage() => CalculatePageSize() > 0 ? (int)(Way / CalculatePageSize()) : 0;

    public override void MoveToPrevPage()
    {
        if (GetPage() > 0)
            SmoothMoveTo(new Vector3(Along(CalculatePageSize()), 0));
    }

    public override void MoveToNextPage()
    {
        if (GetPage() + 1 < m_elements.Count)
            SmoothMoveTo(new Vector3(Along(-CalculatePageSize()), 0));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_grid = m_scrollView.Node.GetBelow<Grid>(true);
        if (m_grid is not null)
            (m_grid.Sorting, m_grid.HideInactive) = (Sorting.Alphabetic, true);
    }

    /// <summary>The way of the content; positive leads back to the first page.</summary>
    private Vector2 Along(float way) => IsHorizontal ? new Vector2(way, 0) : new Vector2(0, -way);
}
