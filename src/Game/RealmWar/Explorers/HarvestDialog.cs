using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The explorers who are done and wait with what they have found.</summary>
public class HarvestDialog : Dialog
{
    private const int InRow = 4;

    private OVUIWrapContent? m_wrapContent;
    private Node? m_emptyGuide;

    protected override void OnStart()
    {
        base.OnStart();
        Bus.ListenFor(this, Message.UPDATE_CHARACTER_LIST, UpdateList);
        UpdateList();
    }

    private void UpdateList()
    {
        var done = PlayerManager.LocalPlayer?.CharacterInventory.GetList().FindAll(unit => unit.IsCompletedExplore) ?? [];
        m_emptyGuide.Reveal(done.Count == 0);
        m_wrapContent.OrNull()?.ShowCards(done, InRow, static (CharInstanceInfo card, Character unit) => card.SetCharacter(unit));
    }
}
