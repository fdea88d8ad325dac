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
    private PanelEntry[] _panels = new PanelEntry[16];
    private WalkEntry[] _entries = new WalkEntry[256];
    private ulong[] _keys = new ulong[256], _lastKeys = new ulong[256], _sortedKeys = new ulong[256];
    private int[] _order = new int[256], _ranks = new int[16];
    private int _panelCount, _lastCount = -1;

    public int Count { get; private set; }

    /// <summary>The entries from the lowest (0) to the topmost.</summary>
    public ref WalkEntry this[int place] => ref _entries[_order[place]];

    public ref PanelEntry Panel(int index) => ref _panels[index];

    public void Run(int? sceneMask)
    {
        Count = _panelCount = 0;
        List<UiPanel> panels = UiPanel.All;
        for (int i = 0; i < panels.Count; i++)
        {
            UiPanel panel = panels[i];
            bool wanted = panel is UiRoot ? sceneMask == null : sceneMask is { } mask && (mask & 1 << panel.Node.Layer) != 0 && panel.Above == null;
            if (wanted) Visit(panel.Node, -1, Color.White);
        }
        Sort();
    }

    public void Forget()
    {
        Array.Clear(_entries, 0, Math.Min(_entries.Length, Count));
        Array.Clear(_panels, 0, _panelCount);
        Count = _panelCount = 0;
    }

    private void Visit(Node node, int panel, Color tint)
    {
        List<Component> components = node.ComponentList;
        int first = Count;
        for (int i = 0; i < components.Count; i++)
        {
            Component component = components[i];
            if (component is Widget widget)
            {
                if (widget is UiPanel own)
                {
                    if (!own.IsRunning || (forTouch && !own.TakesTouches)) return;
                    panel = Open(own, panel);
                }
                if (widget.Tint != Color.White)
                {
                    tint *= widget.Tint;
                    if (tint.A <= 0.001f)
                    {
                        Count = first;
                        return;
                    }
                    for (int e = first; e < Count; e++) _entries[e].Tint = tint;
                }
                if (!forTouch && widget.IsRunning && widget is not UiPanel) Add(widget, panel, tint, widget.Depth);
            }
            else if (forTouch && component is TouchBox { IsRunning: true } box) Add(box, panel, tint, box.Depth);
        }
        List<Node> children = node.ChildList;
        bool holdsScreens = panel >= 0 && _panels[panel].Panel is UiRoot root && root.Node == node;
        for (int i = 0; i < children.Count; i++)
            if (children[i].IsActive) Visit(children[i], holdsScreens ? OpenLayer(panel) : panel, tint);
    }

    /// <summary>Each object right below the root is a screen of its own: its depths do not mix with another one's.</summary>
    private int OpenLayer(int root)
    {
        MakeRoom();
        _panels[_panelCount] = _panels[root] with { Layer = _panelCount };
        return _panelCount++;
    }

    private void MakeRoom()
    {
        if (_panelCount < _panels.Length) return;
        Array.Resize(ref _panels, _panelCount * 2);
        Array.Resize(ref _ranks, _panelCount * 2);
    }

    private void Add(Component item, int panel, Color tint, int depth)
    {
        if (panel < 0) return;
        if (Count == _entries.Length)
        {
            int size = Count * 2;
            Array.Resize(ref _entries, size);
            Array.Resize(ref _keys, size);
            Array.Resize(ref _lastKeys, size);
            Array.Resize(ref _sortedKeys, size);
            Array.Resize(ref _order, size);
        }
        _entries[Count] = new WalkEntry { Item = item, Panel = panel, Tint = tint };
        _keys[Count] = (ulong)(Math.Clamp(depth, -0x7FFFFF, 0x7FFFFF) + 0x800000) << 24 | (uint)Count;
        Count++;
    }

    private int Open(UiPanel panel, int above)
    {
        MakeRoom();
        ref PanelEntry entry = ref _panels[_panelCount];
        bool isLayer = above < 0 || panel.HasOwnDepth;
        entry = new PanelEntry { Panel = panel, Depth = panel.Depth, Layer = isLayer ? _panelCount : _panels[above].Layer, Clipper = above < 0 ? -1 : _panels[above].Clipper };
        if (panel.Clip && Matrix4x4.Invert(forTouch ? panel.Node.World : panel.Node.Drawn, out entry.Back))
        {
            Box window = panel.ClipBox;
            var soft = new Vector4(panel.SoftLeft, panel.SoftTop, panel.SoftRight, panel.SoftBottom) * panel.SoftShare;
            if (entry.Clipper >= 0)
            {
                ref PanelEntry outer = ref _panels[entry.Clipper];
                Box limit = outer.Window.Under((forTouch ? outer.Panel.Node.World : outer.Panel.Node.Drawn) * entry.Back);
                if (limit.Left > window.Left) (window, soft.X) = (window with { Left = limit.Left }, outer.Soft.X);
                if (limit.Top < window.Top) (window, soft.Y) = (window with { Top = limit.Top }, outer.Soft.Y);
                if (limit.Right < window.Right) (window, soft.Z) = (window with { Right = limit.Right }, outer.Soft.Z);
                if (limit.Bottom > window.Bottom) (window, soft.W) = (window with { Bottom = limit.Bottom }, outer.Soft.W);
            }
            entry.Window = window;
            entry.Soft = soft;
            entry.Clipper = _panelCount;
        }
        return _panelCount++;
    }

    /// <summary>By panel, then by depth, then by place in the tree. Nothing is sorted while the order stays as it was.</summary>
    private void Sort()
    {
        for (int i = 0; i < _panelCount; i++)
        {
            int at = i;
            for (; at > 0 && _panels[_ranks[at - 1]].Depth > _panels[i].Depth; at--) _ranks[at] = _ranks[at - 1];
            _ranks[at] = i;
        }
        for (int i = 0; i < _panelCount; i++) _panels[_ranks[i]].Rank = i;
        for (int i = 0; i < Count; i++) _keys[i] |= (ulong)_panels[_panels[_entries[i].Panel].Layer].Rank << 48;
        ReadOnlySpan<ulong> keys = _keys.AsSpan(0, Count);
        if (Count == _lastCount && keys.SequenceEqual(_lastKeys.AsSpan(0, Count))) return;
        keys.CopyTo(_lastKeys);
        keys.CopyTo(_sortedKeys);
        _lastCount = Count;
        for (int i = 0; i < Count; i++) _order[i] = i;
        Array.Sort(_sortedKeys, _order, 0, Count);
    }
}
