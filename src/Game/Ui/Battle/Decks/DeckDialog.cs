using OVMod.Data;

namespace OVMod.UI;

/// <summary>The last look at team and stage; the fight button is here.</summary>
public abstract partial class DeckDialog : Dialog
{
    protected Stage? m_stage;

    protected DeckRewardListPanel? m_rewardListPanel;

    public virtual void SetStageInfo(Stage? stage) => NotBuilt.Yet();

    /// <summary>Says what still stands against a fight.</summary>
    protected virtual bool Check() => NotBuilt.Yet(false);

    /// <summary>Asks the server for the battle.</summary>
    protected abstract void Request();

    protected virtual void EnterToBattleField() => NotBuilt.Yet();

    protected void ReadyToFight() => NotBuilt.Yet();

    protected virtual void UpdateStatus() => NotBuilt.Yet();

    protected virtual List<Article> GetRewardList() => NotBuilt.Yet(new List<Article>());

    protected void PrepareCharacter(Instance.Character? unit) => Bus.Send(Message.UPDATE_PREPARED_CHARACTER, unit);
}
