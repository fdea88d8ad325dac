namespace OVMod.UI;

/// <summary>A number that counts to its goal.</summary>
public partial class ProgressivePoint : Component
{
    public void InitPoint(uint value) => NotBuilt.Yet();

    public void SetPoint(uint value) => NotBuilt.Yet();
}
