/*
 * Follows a node on the board by projecting its world position plus an offset through the main
 * camera on each late update, and destroys its own node once the target is gone.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.SiegeWar;

/// <summary>A plate on the screen that stays with something on the board.</summary>
[Order(Orders.FloatingWidgets)]
public class SiegeWarPlate : Component
{
    private Node? m_target;
    private Vector3 m_offset;

    public Node? Target => m_target.OrNull();

    public void Follow(Node target, Vector3 offset)
    {
        (m_target, m_offset) = (target, offset);
        OnLateUpdate();
        Node.Jump();
    }

    protected override void OnLateUpdate()
    {
        // A depth of 0 or less means the target is behind the camera; viewport (-1, -1) lies
        // outside the visible range of 0 to 1, so the plate leaves the screen.
        if (!m_target.Alive())
            Node.Destroy();
        else if (DisplayGroup.IsValidInstance && DisplayGroup.Instance!.m_mainCamera.OrNull()?.ToViewport(m_target.WorldPosition + m_offset) is { } seen)
            Node.Position = new Vector3(UiRoot.FromViewport(seen.Z > 0 ? new Vector2(seen.X, seen.Y) : -Vector2.One), 0);
    }
}
