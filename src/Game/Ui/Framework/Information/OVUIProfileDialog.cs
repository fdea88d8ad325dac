/*
 * Keeps a player's card above a node of the scene. Each late update adds 2.5 units of height to
 * the anchor's world position and converts the sum to a screen position; once the anchor is gone,
 * the card is no longer moved.
 */
using OVMod.Instance;
using OVMod.UI;

namespace OVMod;

/// <summary>A player's card that floats above an object of the scene.</summary>
public class OVUIProfileDialog : Dialog
{
    private PlayerInfo? m_playerInfo;
    private Vector3 m_offset = new(0, 2.5f, 0);
    private Node? m_anchor;

    public void SetPlayer(Player? player, Node anchor)
    {
        m_anchor = anchor;
        m_playerInfo.OrNull()?.SetPlayer(player);
    }

    public static Vector3 CalcPosition(Vector3 world) => FloatingManager.ToScreen(world);

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (m_anchor.Alive())
            Node.WorldPosition = CalcPosition(m_anchor.WorldPosition + m_offset);
    }
}
