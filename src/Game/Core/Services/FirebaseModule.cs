namespace OVMod.ThirdParty;

/// <summary>The analytics of the sign-in service; here a part of the local event log.</summary>
public sealed class FirebaseModule : Module
{
    public override void OnEvent(SystemEvent systemEvent, Dictionary<string, string>? eventParams) => OnEvent(systemEvent.ToString(), eventParams);

    public override void OnEvent(string name, Dictionary<string, string>? eventParams) => EventLog.Write("analytics", name, eventParams);
}
