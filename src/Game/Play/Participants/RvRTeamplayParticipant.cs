using OVMod.Data;

namespace OVMod.Participant;

/// <summary>A team in the realm war. The battleship behind it is only scenery.</summary>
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
