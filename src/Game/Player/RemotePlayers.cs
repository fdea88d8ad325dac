namespace OVMod.Instance;

/// <summary>A participant of a real-time battle. It has no teams.</summary>
public sealed class RtBRemotePlayer : RemotePlayer
{
    public override void Initialize(SPlayerInfo? Info)
    {
        if (TryTake(Info, out _))
            base.Initialize(Info);
    }
}

/// <summary>The computer-controlled side of the realm war.</summary>
public sealed class GaussPlayer : RvRRemotePlayer
{
    public override EREALM_TYPE AssignedRealm => EREALM_TYPE.REALM_GAUSS;

    public override void Initialize(SPlayerInfo? Info) => InitializeForBot(TextTable.Localization("GAUSS"));
}

public sealed class SiegeWarRemotePlayer : RemotePlayer
{
    public override void Initialize(SPlayerInfo? Info)
    {
        if (TryTake(Info, out _))
            base.Initialize(Info);
    }
}
