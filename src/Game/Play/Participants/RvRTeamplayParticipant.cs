using OVMod.Data;
using OVMod.Engine.Models;

namespace OVMod.Participant;

/// <summary>A team in the realm war. The battleship behind it is only scenery.</summary>
public sealed class RvRTeamplayParticipant : TeamplayParticipant
{
    public Node? m_battleShipAnchor;

    /// <summary>Repaints the side's ship; null keeps its own colours.</summary>
    public ToneSet? m_livery;
    public Color m_flameColor = new(3.6f, 1.1f, 0.35f);

    public void SetBattlePoint(Instance.BattlePoint? point)
    {
        var row = Player?.RvRShip?.Reference ?? RvRConfigure.Instance?.GetEnemyShip(point?.Reference?.Grade ?? 0);
        if (!m_battleShipAnchor.Alive() || ShipTable.Instantiate(row) is not { } model)
            return;
        model.Attach(m_battleShipAnchor);
        if (m_livery is not null)
            model.Get<Entity.Ship>()?.Repaint(m_livery, m_flameColor);
    }
}
