using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A place for a team: held, free or locked.</summary>
public partial class TeamInfo : Component
{
    public void SetTeam(Player? player, int index, Action<int>? activeCallback, Action<int>? expandCallback) => NotBuilt.Yet();
}
