using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A battle between two captains: a card for each.</summary>
public partial class PlayerPlayHud : PlayHud
{
    public void SetPlayerInfo(Player? local, Player? opponent) => NotBuilt.Yet();
}
