using OVMod.Entity;

namespace OVMod.UI;

/// <summary>A HUD's switch between steering by hand and letting the units fight on their own. The choice is kept for the next battle.</summary>
public sealed class AutoControl : Component
{
    /// <summary>Shown while the units fight on their own.</summary>
    private Node? m_controlModeCover;
    private Scene.Play? m_playScene;
    private ControlType m_controlType = ControlType.NONE;
    private bool m_enableAutoControl;

    /// <summary>Applies the stored control type. Where automatic control is not allowed it sets manual control and keeps the stored type.</summary>
    public void Begin(Scene.Play? playScene, bool isAllowed, bool isAutoAtFirst)
    {
        (m_playScene, m_enableAutoControl) = (playScene, isAllowed);
        if (isAllowed)
            SetControlMode(Prefs.GetInt(Prefs.Type.Player, "AUTO_MODE", isAutoAtFirst ? 1 : 0) > 0 ? ControlType.AI : ControlType.MANUAL);
        else
            Apply(ControlType.MANUAL);
    }

    public void SetControlMode(ControlType type)
    {
        m_playScene.OrNull()?.SetControlMode(type);
        Apply(type);
    }

    /// <summary>Does nothing before the level has begun.</summary>
    public void OnToggleControlType()
    {
        if (m_controlType == ControlType.NONE)
            return;
        if (m_enableAutoControl)
            SetControlMode(m_controlType == ControlType.AI ? ControlType.MANUAL : ControlType.AI);
        else
            ControlTypeError();
    }

    private static void ControlTypeError() => DialogManager.Notification("UNUSABLE_AUTO_CONTROL", 1.5f);

    private void Apply(ControlType type)
    {
        m_controlType = type;
        m_playScene.OrNull()?.Participant?.SetControlType(type);
        m_controlModeCover.Reveal(type == ControlType.AI);
    }
}
