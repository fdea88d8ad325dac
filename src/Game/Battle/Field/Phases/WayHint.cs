using OVMod.Entity;
using OVMod.UI;

namespace OVMod.Field;

/// <summary>
/// While no enemy is on the field, tells the player what the phase waits for: a switch, a teleport pad, a step towards an
/// ambush, or the way through the gate.
/// </summary>
public sealed class WayHint : Component
{
    /// <summary>Seconds until a hint appears, seconds that it stays, and seconds until it appears again.</summary>
    private const float Patience = 1.6f, NoticeSeconds = 3, RepeatSeconds = 10;

    private const string WayOpen = "CLEAR_CURRENT_PHASE";

    private Phase m_phase = null!;

    /// <summary>The light that marks a waiting ambush.</summary>
    private Node m_beacon = null!;
    private (string TextId, int Switches)? m_hint;
    private float m_timeLeft;

    protected override void OnDisable() => RadarDialog.RemoveTarget(m_beacon);

    protected override void OnUpdate()
    {
        var hint = FindHint();
        if (hint != m_hint)
        {
            (m_hint, m_timeLeft) = (hint, hint is (WayOpen, _) && m_hint is null ? RepeatSeconds : Patience); // the phase itself has said that the way is open
            ShowBeacon(null);
        }
        if (hint is not var (textId, switches) || (m_timeLeft -= GameTime.Delta) > 0)
            return;
        if (Scene.Play.Instance!.Participant?.ControlType == ControlType.AI)
            return;
        m_timeLeft = RepeatSeconds;
        ShowBeacon(switches == 0 ? m_phase.WaitingAmbush : null);
        DialogManager.NotificationIndirect(TextTable.Format(textId, switches), NoticeSeconds);
    }

    private (string, int)? FindHint()
    {
        if (Scene.Play.Instance.OrNull() is not { IsPlaying: true, IsPhasePlaying: true } || m_phase.IsCompleted)
            return null;
        foreach (var foe in m_phase.Enemies)
            if (foe.Node.IsActive)
                return null;
        var (switches, hasPad) = (0, false);
        foreach (var device in m_phase.Devices)
        {
            switches += device.Node.IsActive && device is DoorController { IsWaiting: true } ? 1 : 0;
            hasPad |= device.Node.IsActive && device is Mover { IsOneWay: true };
        }
        return switches > 0 ? ("WAY_SWITCHES", switches) : m_phase.WaitingAmbush is not null ? ("WAY_SCOUT", 0) : hasPad ? ("WAY_PAD", 0)
            : m_phase.IsWayOpen ? (WayOpen, 0) : null;
    }

    private void ShowBeacon(Vector3? place)
    {
        m_beacon.SetActive(place is not null);
        RadarDialog.RemoveTarget(m_beacon);
        if (place is not { } spot)
            return;
        m_beacon.WorldPosition = spot with { Y = Node.WorldPosition.Y };
        RadarDialog.AddTarget(m_beacon, RadarDialog.WayColor);
    }
}
