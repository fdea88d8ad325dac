using OVMod.Entity;

namespace OVMod.Field;

/// <summary>A switch that opens or closes its doors. At the start they are in the opposite state.</summary>
public sealed class DoorController : Interactional
{
    /// <summary>Works when a unit touches the switch. Otherwise only code opens and closes the doors.</summary>
    public bool m_auto;
    public Door[] m_targetDoorArray = [];
    public bool m_open = true;

    /// <summary>True while a touch would still open or close one of the doors.</summary>
    public bool IsWaiting
    {
        get
        {
            foreach (var door in m_targetDoorArray)
                if (m_auto && door.IsOpen != m_open)
                    return true;
            return false;
        }
    }

    public void Open() => Array.ForEach(m_targetDoorArray, static door => door.Open());

    public void Close() => Array.ForEach(m_targetDoorArray, static door => door.Close());

    protected override void OnCreate()
    {
        m_switchOnAtStart = true;
        foreach (var door in m_targetDoorArray)
            door.SetDefaultStatus(!m_open);
        base.OnCreate();
    }

    protected override void OnTouched(Actor actor)
    {
        base.OnTouched(actor);
        if (m_auto && m_open)
            Open();
        else if (m_auto)
            Close();
    }
}
