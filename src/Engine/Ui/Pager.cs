namespace OVMod.Engine.Ui;

/// <summary>Lets a scroll view rest only with one of this object's children in its middle: pages, cards to leaf through.</summary>
public sealed class Pager : Component
{
    private ScrollView? _scroll;

    /// <summary>The child in the middle.</summary>
    public Node? Centered { get; private set; }

    /// <summary>After another child has been chosen for the middle.</summary>
    public Handlers Change { get; } = new();

    /// <summary>Units a second from which letting go leafs on, however short the way was.</summary>
    public float FlickSpeed { get; set; } = 300;

    protected override void OnStart()
    {
        _scroll = Node.GetAbove<ScrollView>();
        if (_scroll == null) return;
        _scroll.DragEnded += Settle;
        Layout.Run(_scroll.Node);
        if (Centered == null) Choose(Nearest(Vector2.Zero));
    }

    protected override void OnDestroy()
    {
        if (_scroll != null) _scroll.DragEnded -= Settle;
    }

    public void Next() => Leaf(1);
    public void Previous() => Leaf(-1);

    /// <summary>Brings a child into the middle.</summary>
    public void CenterOn(Node child, bool instant = false)
    {
        if (!_scroll.Alive())
        {
            Choose(child);
            return;
        }
        Vector2 way = WayTo(child);
        Vector3 target = _scroll.Node.Position + new Vector3(way, 0);
        if (instant)
        {
            _scroll.Stop();
            _scroll.MoveRelative(way);
        }
        else Spring.Begin(_scroll.Node, target);
        Choose(child);
    }

    private void Leaf(int by)
    {
        List<Node> children = Node.ChildList;
        int at = Centered == null ? 0 : children.IndexOf(Centered);
        for (int i = at + by; i >= 0 && i < children.Count; i += by)
        {
            if (!children[i].IsActive) continue;
            CenterOn(children[i]);
            return;
        }
    }

    private void Settle()
    {
        Vector2 speed = _scroll!.Momentum;
        _scroll.Stop();
        Node? nearest = Nearest(Vector2.Zero);
        float along = _scroll.Movement == ScrollMovement.Horizontal ? -speed.X : speed.Y;
        if (nearest != null && nearest == Centered && MathF.Abs(along) > FlickSpeed) Leaf(Math.Sign(along));
        else if (nearest != null) CenterOn(nearest);
    }

    private Node? Nearest(Vector2 ahead)
    {
        Node? nearest = null;
        float least = float.MaxValue;
        foreach (Node child in Node.ChildList)
        {
            if (!child.IsActive) continue;
            float distance = (WayTo(child) - ahead).LengthSquared();
            if (distance >= least) continue;
            (least, nearest) = (distance, child);
        }
        return nearest;
    }

    private Vector2 WayTo(Node child)
    {
        Box view = _scroll!.Panel.ClipBox;
        Vector2 middle = child.Get<Widget>()?.Box.Center ?? Vector2.Zero;
        Vector3 at = _scroll.Node.ToLocal(child.ToWorld(new Vector3(middle, 0)));
        Vector2 way = view.Center - new Vector2(at.X, at.Y);
        return _scroll.Movement switch { ScrollMovement.Horizontal => way with { Y = 0 }, ScrollMovement.Vertical => way with { X = 0 }, _ => way };
    }

    private void Choose(Node? child)
    {
        if (child == Centered) return;
        Centered = child;
        Change.Call(child);
    }
}
