namespace OVMod.UI;

/// <summary>Icons of what works on a unit.</summary>
public partial class BuffList : Component
{
    public enum AlignmentType { CENTER = 0, LEFT = 1, RIGHT = 2 }

    public void AddBuff(IEnumerable<Stats.Buff> list) => NotBuilt.Yet();

    public void AddBuff(Data.Buff buff) => NotBuilt.Yet();
}
