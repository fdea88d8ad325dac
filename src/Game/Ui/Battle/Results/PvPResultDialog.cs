namespace OVMod.UI;

/// <summary>The end of a battle against another captain.</summary>
public partial class PvPResultDialog : RecordResultDialog
{
    /// <summary>Remembers the opponent for a visit from the lobby.</summary>
    public void OnSelectedViewOpponentInfo() => NotBuilt.Yet();
}
