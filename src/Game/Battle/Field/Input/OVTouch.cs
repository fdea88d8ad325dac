using OVMod.Engine.Ui;

/// <summary>
/// One slot of the touch manager: it belongs to one finger for as long as that is down. Positions are pixels from the bottom
/// left corner.
/// </summary>
public sealed class OVTouch
{
    public const int FreeSlot = -1;

    public int fingerId = FreeSlot;
    public TouchPhase phase = TouchPhase.Canceled;
    public Vector2 position, deltaPosition;

    /// <summary>The engine has reported this finger in the current frame.</summary>
    public bool visited;

    public bool Active => phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Stationary;

    public void Set(Touch touch) => (visited, fingerId, phase, position, deltaPosition) = (true, touch.Id, touch.Phase, touch.Position, touch.Delta);

    public void Reset() => (visited, fingerId, phase, position, deltaPosition) = (false, FreeSlot, TouchPhase.Ended, Vector2.Zero, Vector2.Zero);
}
