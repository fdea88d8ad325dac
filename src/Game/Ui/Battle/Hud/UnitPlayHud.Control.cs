using OVMod.Entity;

namespace OVMod.UI;

// The switch between manual and automatic control. The choice is stored for the next battle.
public abstract partial class UnitPlayHud
{
    /// <summary>Shown during automatic control.</summary>
    protected Node? m_controlModeCover;
    private ControlType m_controlType = ControlType.NONE;
    private bool m_enableAutoControl;

    public void SetControlMode(ControlType type)
    {
        m_controlType = type;
        m_playScene.OrNull()?.SetControlMode(type);
        m_playScene.OrNull()?.Participant?.SetControlType(type);
        m_controlModeCover.Reveal(type == ControlType.AI);
    }

    /// <summary>Called by the switch. It does nothing before the stage has started.</summary>
    public void OnToggleControlType()
    {
        if (m_controlType == ControlType.NONE)
            return;
        if (!m_enableAutoControl)
        {
            ControlTypeError();
            return;
        }
        SetControlMode(m_controlType == ControlType.AI ? ControlType.MANUAL : ControlType.AI);
    }

    protected virtual void ControlTypeError() => DialogManager.Notification("UNUSABLE_AUTO_CONTROL", 1.5f);

    /// <summary>
    /// Applies the stored control type, or manual control where the other is not allowed. A HUD whose template has no switch
    /// leaves both the control and the stored choice as they are.
    /// </summary>
    protected void BeginControl(bool isAllowed, bool isAutoAtFirst)
    {
        if (m_controlModeCover is null)
            return;
        m_enableAutoControl = isAllowed;
        SetControlMode(isAllowed && Prefs.GetInt(Prefs.Type.Player, "AUTO_MODE", isAutoAtFirst ? 1 : 0) > 0 ? ControlType.AI : ControlType.MANUAL);
    }
}
