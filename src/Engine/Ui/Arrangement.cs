namespace OVMod.Engine.Ui;

/// <summary>Common to grids and tables: which children take part, and in what order.</summary>
public abstract class Arrangement : Component, IArranger
{
    private readonly List<Node> m_members = [];

    /// <summary>Alphabetic goes by the objects' names.</summary>
    public Sorting Sorting { get; set; }

    /// <summary>Leaves no gap for inactive children.</summary>
    public bool HideInactive { get; set; } = true;

    void IArranger.Arrange()
    {
        if (Enabled)
            Reposition();
    }

    /// <summary>Lays out the children now. While the component is enabled, this also happens before each picture.</summary>
    public void Reposition()
    {
        m_members.Clear();
        var children = Node.ChildList;
        var sorted = true;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].IsDestroyed || (HideInactive && !children[i].ActiveSelf))
                continue;
            if (m_members.Count > 0 && string.CompareOrdinal(m_members[^1].Name, children[i].Name) > 0)
                sorted = false;
            m_members.Add(children[i]);
        }
        if (Sorting == Sorting.Alphabetic && !sorted)
            SortByName();
        var size = Arrange(m_members, Node.Get<Widget>());
        if (Node.Get<Widget>() is { } widget)
            widget.ContentSize = size;
    }

    /// <summary>Places the members and gives the size of all together.</summary>
    protected abstract Vector2 Arrange(List<Node> members, Widget? own);

    /// <summary>Aligns a member with its cell at the given pivot. The member keeps its size.</summary>
    private protected static void Put(Node member, in Box cell, Pivot pivot)
    {
        var share = pivot.Share();
        var at = new Vector2(cell.Left + cell.Width * share.X, cell.Bottom + cell.Height * share.Y);
        if (member.Get<Widget>() is { } widget)
        {
            Vector2 size = widget.Size, own = widget.Pivot.Share();
            widget.RestAt(new Vector3(at + (own - share) * size, member.Position.Z));
        }
        else
            member.Position = new Vector3(at, member.Position.Z);
    }

    // An insertion sort is stable and allocates nothing. Lists are short and nearly in order.
    private void SortByName()
    {
        for (var i = 1; i < m_members.Count; i++)
        {
            var member = m_members[i];
            var at = i;
            for (; at > 0 && string.CompareOrdinal(m_members[at - 1].Name, member.Name) > 0; at--)
                m_members[at] = m_members[at - 1];
            m_members[at] = member;
        }
    }
}
