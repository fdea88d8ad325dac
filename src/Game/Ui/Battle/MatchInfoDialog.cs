using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Both captains before the battle.</summary>
public partial class MatchInfoDialog : Dialog
{
    protected Node? m_opponentGroup;

    public virtual void UpdateLocalPlyerInfo(LocalPlayer? localPlayer) => NotBuilt.Yet();

    /// <summary>Without an opponent, the group is hidden.</summary>
    public virtual void UpdateOpponentPlayerInfo(Player? opponentPlayer) => NotBuilt.Yet();

    public void SetMatchingInfo(LocalPlayer? local, Player? opponent)
    {
        UpdateLocalPlyerInfo(local);
        UpdateOpponentPlayerInfo(opponent);
    }
}
