namespace OVMod.Participant;

/// <summary>A side of one unit.</summary>
public partial class SingleParticipant : Participant
{
    /// <summary>The unit that the next such battle deploys.</summary>
    public static void SetCharacter(string id) => NotBuilt.Yet();
}
