using OVMod.Entity;

namespace OVMod.Field;

/// <summary>
/// The gate at the end of a phase. It opens when all enemies are dead. Its lights wait until every switch has been used, so
/// that they never lead to a closed door.
/// </summary>
public sealed class PhaseGate : Interactional
{
    public AudioClip? m_sfxOpen;

    private Phase? m_phase;
    private bool m_isOpen, m_isLit;

    /// <summary>Called when the gate opens, to open its doors and bridges.</summary>
    public Handlers Opened { get; } = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        m_phase = Node.Parent?.Get<Phase>();
        m_oneShot = false;
    }

    protected override void OnReadyForInteraction()
    {
        base.OnReadyForInteraction();
        if (m_isOpen)
            return;
        m_isOpen = true;
        m_activateTarget?.SetActive(false);
        if (m_sfxOpen is not null)
            Audio.Manager.Instance?.PlayUISfx(m_sfxOpen);
        Opened.Call(this);
        LightWay();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        LightWay();
    }

    private void LightWay()
    {
        if (!m_isOpen || m_isLit || m_phase.OrNull() is { NextStep.Kind: StepKind.Switch or StepKind.Pad })
            return;
        m_isLit = true;
        m_activateTarget?.SetActive(true);
    }

    protected override void OnTouched(Actor actor)
    {
        base.OnTouched(actor);
        if (m_phase.OrNull()?.OnArrivedAtGate(actor) == true)
            Enabled = false;
        else
            Logger.Error("SSSSSSSSSSSSSSSSSSSSSSS"); // the sign of a gate that was touched before its phase was clear
    }
}
