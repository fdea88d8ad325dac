namespace OVMod.UI.RvR;

/// <summary>Team against team.</summary>
public partial class RvRTeamplayDeck : RvRDeck
{
    protected override void Request() => NotBuilt.Yet();
}
