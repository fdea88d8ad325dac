using OVMod.Entity;
using OVMod.UI;

namespace OVMod.Field;

/// <summary>
/// While no enemy is on the field, tells the player what the phase waits for: a switch, a teleport pad, a step towards an
/// ambush, or the way through the gate. It names one thing at a time, the one to which the arrow leads.
/// </summary>
public sealed class WayHint : Component
{
    /// <summary>Seconds until a hint appears, seconds that it stays, and seconds until it appears again.</summary>
    private const float Patience = 1.6f, NoticeSeconds = 3, RepeatSeconds = 10;

    /// <summary>How far from an ambush a switch may lie that triggers it.</summary>
    private const float SwitchReach = 1.5f;

    private const string WayOpen = "CLEAR_CURRENT_PHASE";

    private Phase m_phase = null!;

    /// <summary>The light that marks a waiting ambush.</summary>
    private Node m_beacon = null!;
    private (string TextId, int Switches)? m_hint;
    private float m_timeLeft, m_noticeLeft;

    protected override void OnDisable() => RadarDialog.RemoveTarget(m_beacon);

    protected override void OnUpdate()
    {
        m_noticeLeft -= GameTime.Delta;
        var hint = FindHint();
        if (hint != m_hint)
        {
            // A hint that has been followed gives way to the next one at once. That the way is open, the phase itself says first.
            m_timeLeft = hint is (WayOpen, _) && m_hint is null ? RepeatSeconds : m_hint is not null ? 0 : Patience;
            m_hint = hint;
            ShowBeacon(null);
            m_phase.LeadPlayer();
            if (hint is null && m_noticeLeft > 0)
                DialogManager.CloseNotification();
        }
        if (hint is not var (textId, switches) || (m_timeLeft -= GameTime.Delta) > 0)
            return;
        if (Scene.Play.Instance!.Participant?.ControlType == ControlType.AI)
            return;
        (m_timeLeft, m_noticeLeft) = (RepeatSeconds, NoticeSeconds);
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
        var (switches, hasPad, ambush) = (0, false, m_phase.WaitingAmbush);
        foreach (var device in m_phase.Devices)
        {
            if (device is DoorController { IsWaiting: true } && (device.Node.IsActive || m_phase.IsWayOpen))
            {
                switches++;
                if (ambush is { } place && Vector3.Distance(place, device.Node.WorldPosition) < SwitchReach)
                    ambush = null;
            }
            hasPad |= device is Mover { IsOneWay: true };
        }
        return ambush is not null ? ("WAY_SCOUT", 0) : switches > 0 ? ("WAY_SWITCHES", switches) : !m_phase.IsWayOpen ? null : hasPad ? ("WAY_PAD", 0) : (WayOpen, 0);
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
