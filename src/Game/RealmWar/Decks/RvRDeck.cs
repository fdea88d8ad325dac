using OVMod.Instance;

namespace OVMod.UI.RvR;

/// <summary>Before a battle for a place of the realm war.</summary>
public abstract partial class RvRDeck : DeckDialog
{
    protected BattlePoint? m_battlePoint;

    public virtual void SetInfo(BattlePoint? battlePoint) => NotBuilt.Yet();
}
