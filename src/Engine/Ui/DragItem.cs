namespace OVMod.Engine.Ui;

/// <summary>
/// An object that can be dragged onto another one. A copy of it follows the pointer and learns on release what lies below.
/// The mouse drags it in any direction, since lists have a wheel and a bar for scrolling. A finger inside a list drags it
/// only across the list's direction, or after holding it for a moment.
/// </summary>
public class DragItem : Component, IDraggable
{
    private const float HoldSeconds = 0.25f;

    private DragItem? m_copy;

    /// <summary>The object that this copy was made of.</summary>
    public Node? Source { get; private set; }

    bool IDraggable.TakesDrag(Vector2 way)
    {
        if (!IsRunning || Source != null || !Node.IsFromTemplate)
            return false;
        return Pointer.CurrentId == 0 || Pointer.HeldSeconds >= HoldSeconds || Node.GetAbove<ScrollView>() is not IDraggable list || !list.TakesDrag(way);
    }

    void IDraggable.OnDragStart()
    {
        var copy = Node.Clone(TopLayer.Over(Node), Node.Name);
        foreach (var box in copy.GetAllBelow<TouchBox>(true))
            box.Enabled = false;
        foreach (var toggle in copy.GetAllBelow<Toggle>(true))
            toggle.Enabled = false;
        copy.Get<Widget>()?.ForgetPlace();
        copy.Position = Node.WorldPosition;
        copy.Jump();
        m_copy = copy.Get<DragItem>()!;
        m_copy.Source = Node;
        m_copy.OnClone(Node);
        m_copy.OnDragDropStart();
        m_copy.Follow();
    }

    void IDraggable.OnDrag(Vector2 by)
    {
        if (!m_copy.Alive())
            return;
        m_copy.Follow();
        m_copy.OnDragDropMove();
    }

    void IDraggable.OnDragEnd() => Release(Picker.PickWidget(Pointer.Position));

    /// <summary>The copy goes with its source.</summary>
    protected override void OnDestroy()
    {
        Release(null);
        base.OnDestroy();
    }

    /// <summary>Called on the copy right after it was made, to take over what the source shows.</summary>
    protected virtual void OnClone(Node source) { }

    /// <summary>Called on the copy when the drag begins.</summary>
    protected virtual void OnDragDropStart() { }

    /// <summary>Called on the copy each time it moves.</summary>
    protected virtual void OnDragDropMove() { }

    /// <summary>Called on the copy when it is released over an object, or over nothing (null). The base method destroys the copy.</summary>
    protected virtual void OnDragDropRelease(Node? surface) => Node.Destroy();

    private void Release(Node? surface)
    {
        var copy = m_copy;
        m_copy = null;
        if (copy.Alive())
            copy.OnDragDropRelease(surface);
    }

    private void Follow()
    {
        var middle = Node.Get<Widget>()?.Box.Center ?? Vector2.Zero;
        Node.Position = new Vector3(UiRoot.ToUnits(Pointer.Position) - middle, 0);
    }
}

/// <summary>A layer above all panels of a screen, for dragged copies and tooltips.</summary>
internal static class TopLayer
{
    private const int Depth = 9_000; // below the cover between two scenes

    public static Node Over(Node node)
    {
        var root = node.GetAbove<UiRoot>()?.Node ?? node.Root;
        if (root.Child("TopLayer") is { } known)
            return known;
        var layer = new Node("TopLayer", root);
        layer.Add(new UiPanel { Depth = Depth });
        return layer;
    }
}
