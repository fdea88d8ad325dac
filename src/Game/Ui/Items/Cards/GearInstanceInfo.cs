namespace OVMod.UI;

/// <summary>The card of a unit's gear slot.</summary>
public sealed class GearInstanceInfo : ItemInstanceInfo
{
    /// <summary>The mark that points at the slot. Hidden until the gear panel shows it.</summary>
    private Node? m_activatorObject;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_activatorObject.Reveal(false);
    }
}
