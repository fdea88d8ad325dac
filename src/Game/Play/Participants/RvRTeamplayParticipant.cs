using OVMod.Data;

namespace OVMod.Participant;

/// <summary>A team of the realm war. The battleship that has brought it lies behind it and only watches.</summary>
public sealed class RvRTeamplayParticipant : TeamplayParticipant
{
    public Node? m_battleShipAnchor;

    public void SetBattlePoint(Instance.BattlePoint? point)
    {
        var row = Player?.RvRShip?.Reference ?? RvRConfigure.Instance?.GetEnemyShip(point?.Reference?.Grade ?? 0);
        if (m_battleShipAnchor.Alive())
            ShipTable.Instantiate(row)?.Attach(m_battleShipAnchor);
    }
}
