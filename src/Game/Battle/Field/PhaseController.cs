namespace OVMod.Field;

/// <summary>Leads a stage from phase to phase.</summary>
public partial class PhaseController : Component
{
    public void StartFirstPhase() => NotBuilt.Yet();
}
