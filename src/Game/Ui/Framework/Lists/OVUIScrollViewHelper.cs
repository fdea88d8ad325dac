using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Sits on each element that a scroll-view list makes.</summary>
public sealed class OVUIScrollViewElementHelper : Component;

/// <summary>A list that makes one object for each entry, from a hidden one below it.</summary>
public abstract class OVUIScrollViewHelper : Component
{
    private const float Strength = 13;

    protected Node? m_elementPrefab;
    protected ScrollView m_scrollView = null!;
    protected readonly List<OVUIScrollViewElementHelper> m_elements = [];
    protected string m_nameTemplate = "";

    public IReadOnlyList<OVUIScrollViewElementHelper> Elements => m_elements;

    /// <summary>The object that lays the elements out.</summary>
    protected abstract Arrangement? Layout { get; }

    public virtual void Initialize() { }

    public virtual void Clear()
    {
        foreach (var element in m_elements)
            element.Node.DestroyNow();
        m_elements.Clear();
        m_scrollView.ResetPosition();
    }

    /// <summary>Dynamic: laid out at once. Many at a time: add them all, then call <see cref="ResetPosition()"/>.</summary>
    public virtual Node? Add(bool isDynamic) => Create(m_elementPrefab, isDynamic);

    public Node? Add() => Add(true);

    public virtual void Remove(OVUIScrollViewElementHelper element)
    {
        if (!m_elements.Remove(element))
            return;
        element.Node.SetActive(false);
        element.Node.Destroy();
        m_scrollView.ResetPosition();
    }

    public virtual void ResetPosition()
    {
        Layout?.Reposition();
        m_scrollView.ResetPosition();
        m_scrollView.UpdatePosition();
    }

    public virtual void ResetPosition(int index)
    {
        ResetPosition();
        m_scrollView.RestrictWithinBounds(true);
    }

    public abstract void SetPage(int page);

    public abstract int GetPage();

    public abstract void MoveToPrevPage();

    public abstract void MoveToNextPage();

    public void ResetScroll() => m_scrollView.ResetPosition();

    public void MoveTo(Vector3 relative)
    {
        m_scrollView.ResetPosition();
        m_scrollView.MoveRelative(new Vector2(relative.X, relative.Y));
        m_scrollView.RestrictWithinBounds(true);
    }

    /// <summary>What a move under way still had to go is added: quick steps add up.</summary>
    public void SmoothMoveTo(Vector3 relative)
    {
        var node = m_scrollView.Node;
        if (node.Get<Spring>() is { IsRunning: true } spring)
        {
            relative += spring.Target - node.Position;
            spring.Stop();
        }
        Spring.Begin(node, node.Position + relative, Strength, OnEndMoving);
    }

    public void OnEndMoving() => m_scrollView.RestrictWithinBounds(false);

    protected override void OnCreate()
    {
        m_scrollView = Node.GetOrAdd<ScrollView>();
        if (!m_elementPrefab.Alive())
            return;
        m_nameTemplate = m_elementPrefab.Name;
        m_elementPrefab.SetActive(false);
    }

    protected Node? Create(Node? template, bool isDynamic)
    {
        if (!template.Alive() || Layout is not { } layout)
            return null;
        var element = template.Clone(layout.Node, Utils.Format("{0}_{1:00}", m_nameTemplate, m_elements.Count));
        element.SetActive(true);
        m_elements.Add(element.GetOrAdd<OVUIScrollViewElementHelper>());
        if (isDynamic)
        {
            layout.Reposition();
            m_scrollView.ResetPosition();
        }
        return element;
    }
}

/// <summary>Elements in cells of one size, by name, which can be leafed through.</summary>
public sealed class OVUIScrollViewGridHelper : OVUIScrollViewHelper
{
    private Grid? m_grid;
    private Vector2 m_defClipOffset;

    protected override Arrangement? Layout => m_grid;

    private bool IsHorizontal => m_scrollView.Movement == ScrollMovement.Horizontal;

    /// <summary>The length of the whole cells that fit into the view.</summary>
    private int PageSize
    {
        get
        {
            if (!m_grid.Alive())
                return 0;
            var cell = IsHorizontal ? m_grid.CellWidth : m_grid.CellHeight;
            var clip = IsHorizontal ? m_scrollView.Panel.Width : m_scrollView.Panel.Height;
            return cell > 0 ? (int)((int)(clip / cell) * cell) : 0;
        }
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
            m_scrollView.MoveRelative(Along(-page * PageSize));
    }

    public override int GetPage()
    {
        var way = m_scrollView.Panel.ClipOffset - m_defClipOffset;
        return PageSize > 0 ? (int)((IsHorizontal ? way.X : way.Y) / PageSize) : 0;
    }

    public override void MoveToPrevPage()
    {
        if (GetPage() > 0)
            SmoothMoveTo(new Vector3(Along(PageSize), 0));
    }

    public override void MoveToNextPage()
    {
        if (GetPage() + 1 < m_elements.Count)
            SmoothMoveTo(new Vector3(Along(-PageSize), 0));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_grid = m_scrollView.Node.GetBelow<Grid>(true);
        if (m_grid is not null)
            (m_grid.Sorting, m_grid.HideInactive) = (Sorting.Alphabetic, true);
    }

    private Vector2 Along(float way) => IsHorizontal ? new Vector2(way, 0) : new Vector2(0, way);
}

/// <summary>Elements of any height below each other, with headers between them.</summary>
public sealed class OVUIScrollViewTableHelper : OVUIScrollViewHelper
{
    private Node? m_headerElementPrefab;
    private Table? m_table;

    protected override Arrangement? Layout => m_table;

    public Node? AddHeader(bool isDynamic) => Create(m_headerElementPrefab, isDynamic);

    public override void SetPage(int page) { }

    public override int GetPage() => 0;

    public override void MoveToPrevPage() { }

    public override void MoveToNextPage() { }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_table = m_scrollView.Node.GetBelow<Table>(true);
        m_headerElementPrefab.OrNull()?.SetActive(false);
    }
}
