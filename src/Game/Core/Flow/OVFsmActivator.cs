using OVMod.UI;

namespace OVMod;

/// <summary>Switches flows on by the value of a variable that all flows share.</summary>
public sealed class OVFsmActivator : Component
{
    public sealed class FSMInfo
    {
        /// <summary>The variable's name.</summary>
        public string m_group = "";

        /// <summary>The value that switches this flow on.</summary>
        public string m_trigger = "";
        public ScriptFlow? m_fsm;
    }

    public FSMInfo[] m_fsmArray = [];

    /// <summary>True when at least one flow runs now. A missing variable leaves its flows as they are.</summary>
    public bool ActivateValidFSM()
    {
        var isAny = false;
        foreach (var info in m_fsmArray)
        {
            if (!ScriptFlow.GlobalVariables.TryGetValue(info.m_group, out var value))
                continue;
            var isOn = value == info.m_trigger;
            info.m_fsm.Reveal(isOn);
            isAny |= isOn;
        }
        return isAny;
    }

    protected override void OnCreate()
    {
        foreach (var info in m_fsmArray)
            info.m_fsm.Reveal(false);
    }
}
