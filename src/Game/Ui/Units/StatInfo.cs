namespace OVMod.UI;

/// <summary>Shows stats, if wanted beside others.</summary>
public partial class StatInfo : Component
{
    public virtual void SetStatList(Stats.Collection? statList, Stats.Collection? defStatList = null) => NotBuilt.Yet();
}
