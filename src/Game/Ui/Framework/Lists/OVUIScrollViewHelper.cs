using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Marks each element that an <see cref="OVUIScrollViewHelper"/> has created.</summary>
public sealed class OVUIScrollViewElementHelper : Component;

/// <summary>The base of scrolling lists that have a node for each entry, copied from a hidden template node.</summary>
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

    /// <summary>
    /// Adds an element. If <paramref name="isDynamic"/> is set, the list is laid out at once. To add many, leave it off and
    /// call <see cref="ResetPosition()"/> at the end.
    /// </summary>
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

    /// <summary>Scrolls smoothly by an offset. The rest of a running move is added, so that quick clicks add up.</summary>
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
