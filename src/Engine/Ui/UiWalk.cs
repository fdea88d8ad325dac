/*
 * Lists what a view draws or what can be touched, in drawing order. Run picks the outermost
 * panels, and Visit descends from each, handing down panel and tint; Open and OpenLayer record
 * panels, and Add records items with a sort key. Sort then completes the keys with the layer's
 * rank and orders the indices, not the entries. Entries and panels refer to each other by index
 * and hold only until the next Run, which reuses the arrays.
 */
namespace OVMod.Engine.Ui;

internal struct WalkEntry
{
    public Component Item;
    public int Panel;
    public Color Tint;
}

/// <summary>
/// Goes through the trees of a view and lists its widgets, or its touch boxes, from the lowest to the topmost. It reads
/// the trees as they are, so nobody has to tell it about moves, new parents or changed depths.
/// </summary>
internal sealed class UiWalk(bool forTouch)
{
    private PanelEntry[] m_panels = new PanelEntry[16];
    private WalkEntry[] m_entries = new WalkEntry[256];
    /// <summary>
    /// The last keys let Sort notice an unchanged order; the sorted keys are a copy, because
    /// sorting rearranges them together with m_order.
    /// </summary>
    private ulong[] m_keys = new ulong[256], m_lastKeys = new ulong[256], m_sortedKeys = new ulong[256];
    private int[] m_order = new int[256], m_ranks = new int[16];
    private int m_panelCount, m_lastCount = -1;

    public int Count { get; private set; }

    /// <summary>The entries from the lowest (0) to the topmost.</summary>
    public ref WalkEntry this[int place] => ref m_entries[m_order[place]];

    public ref PanelEntry Panel(int index) => ref m_panels[index];

    public void Run(int? sceneMask)
    {
        Count = m_panelCount = 0;
        var panels = UiPanel.All;
        for (var i = 0; i < panels.Count; i++)
        {
            var panel = panels[i];
            // The screen's view starts at the root alone, a scene view at panels on its layers
            // with none above. Panels further down are reached by Visit, so starting there too
            // would list them twice.
            var wanted = panel is UiRoot ? sceneMask == null : sceneMask is { } mask && (mask & 1 << panel.Node.Layer) != 0 && panel.Above == null;
            if (wanted)
                Visit(panel.Node, -1, Color.White);
        }
        Sort();
    }

    private void Visit(Node node, int panel, Color tint)
    {
        var components = node.ComponentList;
        var first = Count;
        for (var i = 0; i < components.Count; i++)
        {
            var component = components[i];
            if (component is Widget widget)
            {
                if (widget is UiPanel own)
                {
                    // Leaves out the children as well, since the descent ends here.
                    if (!own.IsRunning || (forTouch && !own.TakesTouches))
                        return;
                    panel = Open(own, panel);
                }
                if (widget.Tint != Color.White)
                {
                    tint *= widget.Tint;
                    if (tint.A <= 0.001f)
                    {
                        // An invisible tint takes back what this object has added, and its
                        // children are not visited.
                        Count = first;
                        return;
                    }
                    // Components that come before the tinted one were added with the older tint.
                    for (var e = first; e < Count; e++)
                        m_entries[e].Tint = tint;
                }
                if (!forTouch && widget.IsRunning && widget is not UiPanel)
                    Add(widget, panel, tint, widget.Depth);
            }
            else if (forTouch && component is TouchBox { IsRunning: true } box)
                Add(box, panel, tint, box.Depth);
        }
        var children = node.ChildList;
        // The node is compared too, because the copies made by OpenLayer still name the root as
        // their panel: only its direct children become layers.
        var holdsScreens = panel >= 0 && m_panels[panel].Panel is UiRoot root && root.Node == node;
        for (var i = 0; i < children.Count; i++)
            if (children[i].IsActive)
                Visit(children[i], holdsScreens ? OpenLayer(panel) : panel, tint);
    }

    /// <summary>Each object right below the root is a screen of its own: its depths do not mix with another one's.</summary>
    private int OpenLayer(int root)
    {
        MakeRoom();
        m_panels[m_panelCount] = m_panels[root] with { Layer = m_panelCount };
        return m_panelCount++;
    }

    private void MakeRoom()
    {
        if (m_panelCount < m_panels.Length)
            return;
        Array.Resize(ref m_panels, m_panelCount * 2);
        Array.Resize(ref m_ranks, m_panelCount * 2);
    }

    private void Add(Component item, int panel, Color tint, int depth)
    {
        // The index is still -1 for a component that stands before the outermost panel on the same
        // object.
        if (panel < 0)
            return;
        if (Count == m_entries.Length)
        {
            var size = Count * 2;
            Array.Resize(ref m_entries, size);
            Array.Resize(ref m_keys, size);
            Array.Resize(ref m_lastKeys, size);
            Array.Resize(ref m_sortedKeys, size);
            Array.Resize(ref m_order, size);
        }
        m_entries[Count] = new WalkEntry { Item = item, Panel = panel, Tint = tint };
        // The low 24 bits hold the place in the tree, the next 24 the depth, moved up so that
        // negative ones sort first: -1 becomes 0x7FFFFF and 0 becomes 0x800000. The top 16 stay
        // free for the rank that Sort adds.
        m_keys[Count] = (ulong)(Math.Clamp(depth, -0x7FFFFF, 0x7FFFFF) + 0x800000) << 24 | (uint)Count;
        Count++;
    }

    private int Open(UiPanel panel, int above)
    {
        // Room is made before the reference is taken, as resizing would leave it pointing into the
        // old array.
        MakeRoom();
        ref var entry = ref m_panels[m_panelCount];
        var isLayer = above < 0 || panel.HasOwnDepth;
        // Clipper is the index of the panel whose window cuts the content, inherited unless this
        // panel clips. OuterClipper keeps the inherited one for children that lie outside.
        var clipper = above < 0 ? -1 : panel.LiesOutside ? m_panels[above].OuterClipper : m_panels[above].Clipper;
        entry = new PanelEntry { Panel = panel, Depth = panel.Depth, Layer = isLayer ? m_panelCount : m_panels[above].Layer, Clipper = clipper, OuterClipper = clipper };
        if (panel.Clip && Matrix4x4.Invert(forTouch ? panel.Node.World : panel.Node.Drawn, out entry.Back))
        {
            var window = panel.ClipBox;
            var soft = new Vector4(panel.SoftLeft, panel.SoftTop, panel.SoftRight, panel.SoftBottom) * panel.SoftShare;
            if (entry.Clipper >= 0)
            {
                ref var outer = ref m_panels[entry.Clipper];
                // Brings the outer window into this panel's space and keeps the tighter edge on
                // each side, with the fading that belongs to it: -100 here and -60 outside give
                // -60 with the outer softness. One window thus stands for all those above.
                var limit = outer.Window.Under((forTouch ? outer.Panel.Node.World : outer.Panel.Node.Drawn) * entry.Back);
                if (limit.Left > window.Left)
                    (window, soft.X) = (window with { Left = limit.Left }, outer.Soft.X);
                if (limit.Top < window.Top)
                    (window, soft.Y) = (window with { Top = limit.Top }, outer.Soft.Y);
                if (limit.Right < window.Right)
                    (window, soft.Z) = (window with { Right = limit.Right }, outer.Soft.Z);
                if (limit.Bottom > window.Bottom)
                    (window, soft.W) = (window with { Bottom = limit.Bottom }, outer.Soft.W);
            }
            entry.Window = window;
            entry.Soft = soft;
            entry.Clipper = m_panelCount;
        }
        return m_panelCount++;
    }

    /// <summary>By panel, then by depth, then by place in the tree. Nothing is sorted while the order stays as it was.</summary>
    private void Sort()
    {
        // Insertion sort of the panel indices by depth. The strict comparison leaves equal depths
        // in the order of opening: depths 0, 5, 0 give the indices 0, 2, 1.
        for (var i = 0; i < m_panelCount; i++)
        {
            var at = i;
            for (; at > 0 && m_panels[m_ranks[at - 1]].Depth > m_panels[i].Depth; at--)
                m_ranks[at] = m_ranks[at - 1];
            m_ranks[at] = i;
        }
        for (var i = 0; i < m_panelCount; i++)
            m_panels[m_ranks[i]].Rank = i;
        // Uses the rank of the layer, not of the panel itself, so the widgets of all panels in one
        // layer are ordered together by their own depths.
        for (var i = 0; i < Count; i++)
            m_keys[i] |= (ulong)m_panels[m_panels[m_entries[i].Panel].Layer].Rank << 48;
        ReadOnlySpan<ulong> keys = m_keys.AsSpan(0, Count);
        // Equal keys mean that m_order still fits, although the entries behind it are new.
        if (Count == m_lastCount && keys.SequenceEqual(m_lastKeys.AsSpan(0, Count)))
            return;
        keys.CopyTo(m_lastKeys);
        keys.CopyTo(m_sortedKeys);
        m_lastCount = Count;
        for (var i = 0; i < Count; i++)
            m_order[i] = i;
        // Each key contains its place in the tree, so no two are equal and the unstable sort
        // cannot swap equals.
        Array.Sort(m_sortedKeys, m_order, 0, Count);
    }
}
