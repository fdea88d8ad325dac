namespace OVMod.UI;

/// <summary>How the team chooses its targets.</summary>
public partial class TacticsInfo : Component
{
    public OVTactics.Type Type { get; private set; } = OVTactics.Type.NONE;

    public void SetTactics(OVTactics.Type type, Action<OVTactics.Type>? callback) => NotBuilt.Yet();
}
