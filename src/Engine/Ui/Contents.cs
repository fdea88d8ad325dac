namespace OVMod.Engine.Ui;

/// <summary>Content of which only a part exists as objects, such as a long list, but which knows its whole size.</summary>
internal interface IVirtualContent
{
    /// <summary>The box of the whole content, in the object's own space.</summary>
    Box Whole { get; }
}

internal static class Contents
{
    /// <summary>The box round the widgets below an object, in its own space. What lies on a widget is taken to lie inside its box.</summary>
    public static Box BoxOf(Node node, bool activeOnly = true)
    {
        var all = Box.Nothing;
        var children = node.ChildList;
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[i];
            if (activeOnly ? !child.IsActive : !child.ActiveSelf)
                continue;
            var own = child.Get<IVirtualContent>()?.Whole ?? (child.Get<Widget>() is { } widget && widget.Size != Vector2.Zero ? widget.ViewBox : BoxOf(child, activeOnly));
            if (!own.IsEmpty)
                all = all.And(child.Rotation.IsIdentity && child.Scale == Vector3.One ? own.Moved(new Vector2(child.Position.X, child.Position.Y)) : own.Under(child.Local));
        }
        return all;
    }
}
