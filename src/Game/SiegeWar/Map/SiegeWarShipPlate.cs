using OVMod.Engine.Ui;

namespace OVMod.UI.SiegeWar;

/// <summary>The time that is left of a voyage, over the ship.</summary>
public sealed class SiegeWarShipPlate : SiegeWarPlate
{
    private Node? m_group;
    private Label? m_remainedTime;

    public SiegeWarCarrier? Carrier { get; set; }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        m_group.Reveal(Carrier is { IsMoving: true });
        if (Carrier is { IsMoving: true })
            m_remainedTime.PrintMinutes(UCTime.CalcRemainedSecondsTo(Carrier.EndTime));
    }
}
