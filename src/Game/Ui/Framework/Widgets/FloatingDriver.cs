/*
 * Recycles floating widgets between a pool and an active list. Activate takes a pooled widget or
 * instantiates the template, and Release or ReleaseAll hides it and puts it back. Each late update
 * sorts the active widgets, deals out depths in that order and releases those that are no longer
 * valid. A derived driver that uses a template must set m_prefabName before Initialize loads it.
 */
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Template;

namespace OVMod.UI;

/// <summary>Manages the floating widgets of one kind: takes them from a pool, sets their depths, and returns them to the pool when they are done.</summary>
[Order(Orders.FloatingWidgets + 1)]
public abstract class FloatingDriver<T, D> : Singleton<T> where T : FloatingDriver<T, D> where D : Floating
{
    private const string Bundle = "uipack";

    /// <summary>The name of the widget's template. Empty for a driver that creates its widgets in its own way.</summary>
    protected string m_prefabName = "";
    /// <summary>
    /// Parent of new widgets while it is alive, otherwise the manager's TargetPanel. Without a
    /// TargetPanel, AddElement creates nothing in either case.
    /// </summary>
    protected UiPanel? m_panel;
    protected NodeTemplate? m_prefab;
    protected readonly List<D> m_poolList = [], m_activeList = [], m_checkList = [];
    protected bool m_enable = true;

    /// <summary>
    /// Compares b with a, so the highest order value comes first: 1, 5, 3 become 5, 3, 1, and 5
    /// starts at depth 0.
    /// </summary>
    private static readonly Comparison<D> s_order = static (a, b) => b.GetOrderValue().CompareTo(a.GetOrderValue());

    public IReadOnlyList<D> Active => m_activeList;

    public virtual D? Activate()
    {
        D? widget;
        if (m_poolList.Count > 0)
        {
            widget = m_poolList[0];
            m_poolList.RemoveAt(0);
        }
        else
            widget = AddElement(m_prefab)?.Get<D>();
        // Happens if the template or target panel is missing, or the new node has no D.
        if (widget is null)
            return null;
        widget.Node.SetActive(m_enable);
        m_activeList.Add(widget);
        return widget;
    }

    public virtual void Release(D floatingInstance)
    {
        floatingInstance.Node.SetActive(false);
        // Only a widget that was active goes to the pool. A second Release would otherwise pool it
        // twice, and Activate would hand it to two users.
        if (m_activeList.Remove(floatingInstance))
            m_poolList.Add(floatingInstance);
    }

    /// <summary>Shows or hides all widgets, including those activated later.</summary>
    public void Enable(bool isEnable)
    {
        m_enable = isEnable;
        foreach (var widget in m_activeList)
            widget.Node.SetActive(isEnable);
    }

    public void ReleaseAll()
    {
        // Does not call Release, which would change the list during the loop.
        foreach (var widget in m_activeList)
        {
            widget.ResetStatus();
            widget.Node.SetActive(false);
            m_poolList.Add(widget);
        }
        m_activeList.Clear();
    }

    public void DestroyAll()
    {
        foreach (var widget in m_activeList.Concat(m_poolList))
            widget.Node.Destroy();
        m_activeList.Clear();
        m_poolList.Clear();
    }

    public Vector3 WorldToScreenPosition(Vector3 worldPosition) => FloatingManager.ToScreen(worldPosition);

    protected Node? AddElement(NodeTemplate? template) =>
        FloatingManager.TargetPanel is { } target && template is not null ? template.Instantiate((m_panel.OrNull() ?? target).Node) : null;

    protected override void Initialize()
    {
        base.Initialize();
        if (m_prefabName.Length > 0)
            m_prefab = AssetManager.Load<NodeTemplate>(Bundle, m_prefabName);
    }

    protected override void OnDestroy()
    {
        if (m_prefab is not null && AssetManager.IsValidInstance)
            AssetManager.Instance!.UnloadAsset(m_prefab, Bundle);
        m_prefab = null;
        base.OnDestroy();
    }

    protected override void OnLateUpdate()
    {
        if (m_activeList.Count == 0)
            return;
        m_activeList.Sort(s_order);
        var depth = 0;
        for (var i = 0; i < m_activeList.Count; i++)
        {
            // The returned depth is where the next widget starts.
            depth = m_activeList[i].UpdateDepth(depth);
            if (!m_activeList[i].IsValid)
                m_checkList.Add(m_activeList[i]);
        }
        // Released after the loop above, because removing entries there would shift the list and
        // skip widgets.
        for (var i = 0; i < m_checkList.Count; i++)
            Release(m_checkList[i]);
        m_checkList.Clear();
    }
}
