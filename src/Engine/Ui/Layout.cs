namespace OVMod.Engine.Ui;

/// <summary>Lays out its children. Called after they have got their own sizes.</summary>
internal interface IArranger
{
    void Arrange();
}

/// <summary>
/// Puts widgets in their places, from the root downwards. It runs after every tick and before every picture. Where nothing
/// has changed, it costs one comparison per widget.
/// </summary>
internal static class Layout
{
    public static void Run()
    {
        var panels = UiPanel.All;
        for (var i = 0; i < panels.Count; i++)
        {
            var panel = panels[i];
            if (panel is UiRoot root)
                root.Fit();
            else if (panel.Above != null)
                continue;
            Visit(panel.Node, default);
        }
    }

    /// <summary>Lays out one object and what is below it.</summary>
    public static void Run(Node node) => Visit(node, BoxOf(node.Parent));

    /// <summary>The box that children of an object are placed in, in the object's own space.</summary>
    private static Box BoxOf(Node? node)
    {
        if (node == null)
            return default;
        return node.Get<Widget>() is { } widget ? widget.Box : Within(BoxOf(node.Parent), node);
    }

    private static Box Within(in Box box, Node node)
    {
        var at = node.Position;
        return box.Moved(new Vector2(-at.X, -at.Y));
    }

    private static void Visit(Node node, in Box parent)
    {
        var components = node.ComponentList;
        Widget? first = null;
        IArranger? arranger = null;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is Widget widget)
            {
                if (first != null)
                    widget.Follow(first);
                widget.PlaceIn(parent);
                first ??= widget;
            }
            else if (components[i] is IArranger found)
                arranger = found;
        }
        if (node.ChildList.Count == 0)
            return;
        Below(node, first?.Box ?? Within(parent, node));
        if (arranger == null)
            return;
        arranger.Arrange();
        first?.PlaceIn(parent); // it may have taken the size of its content
    }

    private static void Below(Node node, in Box box)
    {
        var children = node.ChildList;
        for (var i = 0; i < children.Count; i++)
            if (children[i].IsActive)
                Visit(children[i], box);
    }
}
