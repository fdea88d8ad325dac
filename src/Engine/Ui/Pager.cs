/*
 * Snaps the scroll view above this object to its children. OnStart finds that view and subscribes
 * Settle to the end of its drags; Settle halts it and picks a child, either the nearest or,
 * through Leaf, a neighbour. CenterOn then moves the view by the offset from WayTo, which Nearest
 * also measures with, and Choose records the child and raises Change.
 */
namespace OVMod.Engine.Ui;

/// <summary>Makes a scroll view stop only where one of this object's children is in the middle. For pages and cards.</summary>
public sealed class Pager : Component
{
    private ScrollView? m_scroll;

    /// <summary>The child in the middle.</summary>
    public Node? Centered { get; private set; }

    /// <summary>Raised after another child has been chosen for the middle.</summary>
    public Handlers Change { get; } = new();

    /// <summary>Speed in units per second from which a release turns to the next page, however short the drag was.</summary>
    public float FlickSpeed { get; set; } = 300;

    protected override void OnStart()
    {
        m_scroll = Node.GetAbove<ScrollView>();
        if (m_scroll == null)
            return;
        m_scroll.DragEnded += Settle;
        Layout.Run(m_scroll.Node);
        // A child given to CenterOn before the start is kept. Choose only records the nearest one
        // and moves nothing.
        if (Centered == null)
            Choose(Nearest());
    }

    protected override void OnDestroy()
    {
        if (m_scroll != null)
            m_scroll.DragEnded -= Settle;
    }

    public void Next() => Leaf(1);
    public void Previous() => Leaf(-1);

    /// <summary>Brings a child into the middle.</summary>
    public void CenterOn(Node child, bool instant = false)
    {
        // Before OnStart, or once the scroll view is gone, the choice is recorded without
        // movement.
        if (!m_scroll.Alive())
        {
            Choose(child);
            return;
        }
        var way = WayTo(child);
        var target = m_scroll.Node.Position + new Vector3(way, 0);
        if (instant)
        {
            m_scroll.Stop();
            m_scroll.MoveRelative(way);
        }
        else
            Spring.Begin(m_scroll.Node, target);
        Choose(child);
    }

    private void Leaf(int by)
    {
        var children = Node.ChildList;
        var at = Centered == null ? 0 : children.IndexOf(Centered);
        // Inactive children are skipped: from 1 with 2 inactive, Next reaches 3. Past either end
        // nothing happens.
        for (var i = at + by; i >= 0 && i < children.Count; i += by)
        {
            if (!children[i].IsActive)
                continue;
            CenterOn(children[i]);
            return;
        }
    }

    private void Settle()
    {
        // Read before Stop, which ends the movement.
        var speed = m_scroll!.Momentum;
        m_scroll.Stop();
        var nearest = Nearest();
        var along = m_scroll.Movement == ScrollMovement.Horizontal ? -speed.X : speed.Y;
        // A flick counts only while the old child is still nearest, so a long drag doesn't turn
        // two pages. Horizontally, a speed.X of -400 gives 400, above 300, hence Leaf(1).
        if (nearest != null && nearest == Centered && MathF.Abs(along) > FlickSpeed)
            Leaf(Math.Sign(along));
        else if (nearest != null)
            CenterOn(nearest);
    }

    private Node? Nearest()
    {
        Node? nearest = null;
        var least = float.MaxValue;
        foreach (var child in Node.ChildList)
        {
            if (!child.IsActive)
                continue;
            var distance = WayTo(child).LengthSquared();
            // On a tie the earlier child stays.
            if (distance >= least)
                continue;
            (least, nearest) = (distance, child);
        }
        return nearest;
    }

    private Vector2 WayTo(Node child)
    {
        var view = m_scroll!.Panel.ClipBox;
        var middle = child.Get<Widget>()?.Box.Center ?? Vector2.Zero;
        var at = m_scroll.Node.ToLocal(child.ToWorld(new Vector3(middle, 0)));
        var way = view.Center - new Vector2(at.X, at.Y);
        // The locked axis is zeroed, so it affects neither distance nor movement: (-300, 20)
        // becomes (-300, 0) horizontally.
        return m_scroll.Movement switch { ScrollMovement.Horizontal => way with { Y = 0 }, ScrollMovement.Vertical => way with { X = 0 }, _ => way };
    }

    private void Choose(Node? child)
    {
        if (child == Centered)
            return;
        // Set before the call, so handlers already read the new child.
        Centered = child;
        Change.Call(child);
    }
}
