using OVMod.Entity;
using OVMod.UI;

namespace OVMod.Field;

/// <summary>The gate at the end of a phase. It opens when all enemies are dead.</summary>
public sealed class PhaseGate : Interactional
{
    public AudioClip? m_sfxOpen;

    private Phase? m_phase;
    private bool m_isOpen;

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
        RadarDialog.AddTarget(Node, RadarDialog.WayColor);
        if (m_sfxOpen is not null)
            Audio.Manager.Instance?.PlayUISfx(m_sfxOpen);
        Opened.Call(this);
    }

    protected override void OnDisable()
    {
        RadarDialog.RemoveTarget(Node);
        base.OnDisable();
    }

    protected override void OnTouched(Actor actor)
    {
        base.OnTouched(actor);
        if (m_phase.OrNull()?.OnArrivedAtGate(actor) == true)
            Enabled = false;
        else
            Logger.Error("SSSSSSSSSSSSSSSSSSSSSSS");
    }
}
