using OVMod.Engine.Ui;

namespace OVMod.UI.SiegeWar;

/// <summary>The plate over one of the player's ships, with the time left while it sails. It is destroyed with the ship's marker.</summary>
public sealed class SiegeWarShipPlate : Floater
{
    private Node? m_movingGroup;
    private Label? m_remainedTime;
    private SiegeWarCarrier? m_carrier;

    public void SetCarrier(SiegeWarCarrier carrier)
    {
        (m_carrier, Anchor) = (carrier, carrier.Node);
        carrier.SetTimeLabel(m_remainedTime);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (m_carrier.Alive())
            m_movingGroup.Reveal(m_carrier.IsMoving);
        else
            Node.Destroy();
    }
}
