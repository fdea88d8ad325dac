using OVMod.Template;

namespace OVMod.Social;

/// <summary>The player's friends.</summary>
public sealed partial class FriendSystem : SystemSingleton<FriendSystem>
{
    /// <summary>The id of a player whose lobby is to be shown as soon as the own one stands.</summary>
    public string? VisitTarget { get; set; }
}
