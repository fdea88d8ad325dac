using OVMod.Entity;

namespace OVMod.Field;

/// <summary>A switch that opens its doors, or closes them; they start the other way.</summary>
public sealed class DoorController : Interactional
{
    /// <summary>A touch works the doors.</summary>
    public bool m_auto;
    public Door[] m_targetDoorArray = [];
    public bool m_open = true;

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
