using OVMod.UI;

namespace OVMod.Field;

/// <summary>While the player has nobody to fight, tells him the next step of the phase: a switch, a pad, an ambush to scout, or the gate.</summary>
[Order(1)] // after its phase, which has found the step by then
public sealed class WayHint : Component
{
    /// <summary>Seconds until a hint appears, seconds that it stays, and seconds until it appears again.</summary>
    private const float Patience = 1.6f, NoticeSeconds = 3, RepeatSeconds = 10;

    private Phase m_phase = null!;

    /// <summary>The light that marks a waiting ambush.</summary>
    private Node m_beacon = null!;
    private (string TextId, int Switches) m_hint = ("", 0);
    private float m_timeLeft, m_noticeLeft;

    protected override void OnLateUpdate()
    {
        m_noticeLeft -= GameTime.Delta;
        var step = Phase.PlayersStep;
        (string TextId, int Switches) hint = step.Kind switch
        {
            StepKind.Scout => ("WAY_SCOUT", 0),
            StepKind.Switch => ("WAY_SWITCHES", m_phase.WaitingSwitches),
            StepKind.Pad => ("WAY_PAD", 0),
            StepKind.Gate => ("CLEAR_CURRENT_PHASE", 0),
            _ => ("", 0),
        };
        if (hint != m_hint)
        {
            // A hint that has been followed gives way to the next one at once. That the way is open, the phase itself says first.
            m_timeLeft = m_hint.TextId.Length > 0 ? 0 : step.Kind == StepKind.Gate ? RepeatSeconds : Patience;
            m_hint = hint;
            ShowBeacon(null);
            if (hint.TextId.Length == 0 && m_noticeLeft > 0)
                DialogManager.CloseNotification();
        }
        if (hint.TextId.Length == 0 || (m_timeLeft -= GameTime.Delta) > 0 || Scene.Play.Instance!.Participant?.ControlType == Entity.ControlType.AI)
            return;
        (m_timeLeft, m_noticeLeft) = (RepeatSeconds, NoticeSeconds);
        ShowBeacon(step.Kind == StepKind.Scout ? step.Place : null);
        DialogManager.NotificationIndirect(TextTable.Format(hint.TextId, hint.Switches), NoticeSeconds);
    }

    private void ShowBeacon(Vector3? place)
    {
        m_beacon.SetActive(place is not null);
        if (place is { } spot)
            m_beacon.WorldPosition = spot with { Y = Node.WorldPosition.Y };
    }
}
