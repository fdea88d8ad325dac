using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Life, magazine and state of one unit of the team.</summary>
public partial class CharInstanceStatusPanel : Panel
{
    public void SetCharacter(Player? player, Character? unit) => NotBuilt.Yet();
}
