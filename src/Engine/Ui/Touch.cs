namespace OVMod.Engine.Ui;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>A finger, or the mouse while its button is down, as one tick of the game sees it. Pixels, origin bottom left.</summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta);

/// <summary>A component that is told when a press on its object begins, and when the press ends, wherever the finger is by then.</summary>
public interface IPressable
{
    void OnPress(bool down);
}

/// <summary>A component that is told of each press that ended on its object and was no drag.</summary>
public interface IClickable
{
    void OnClick();
}

/// <summary>Is told when the mouse enters and leaves its object.</summary>
public interface IHoverable
{
    void OnHover(bool over);
}

/// <summary>Takes drags that began on its object or on one below it.</summary>
public interface IDraggable
{
    /// <summary>Called once, when a press has become a drag. Returning false leaves the drag to the objects above.</summary>
    bool TakesDrag(Vector2 way) => true;
    void OnDragStart() { }

    /// <param name="by">Pixels since the last call</param>
    void OnDrag(Vector2 by);
    void OnDragEnd() { }
}

/// <summary>Takes the mouse wheel over its object or over one below it.</summary>
public interface IScrollable
{
    /// <summary>Handles the mouse wheel. Returning false passes it on to the objects above.</summary>
    bool OnScroll(Vector2 notches);
}

/// <summary>Lets templates and other objects listen to the pointer on this object.</summary>
public sealed class TouchEvents : Component, IPressable, IClickable, IHoverable, IDraggable
{
    public Handlers Press { get; } = new();
    public Handlers Release { get; } = new();
    public Handlers Click { get; } = new();
    public Handlers HoverOver { get; } = new();
    public Handlers HoverOut { get; } = new();

    /// <summary>Called with the pixels of each movement in a drag. While it is null, drags go to the objects above.</summary>
    public Action<Vector2>? Dragged { get; set; }

    void IPressable.OnPress(bool down) => (down ? Press : Release).Call(Node);
    void IClickable.OnClick() => Click.Call(Node);
    void IHoverable.OnHover(bool over) => (over ? HoverOver : HoverOut).Call(Node);
    bool IDraggable.TakesDrag(Vector2 way) => Dragged != null;
    void IDraggable.OnDrag(Vector2 by) => Dragged?.Invoke(by);
}
