/*
 * Lists the technologies of the local realm as TechInfo cards and opens the donation dialog for a
 * chosen one. UpdateList refills the same list object each time, so it is cleared first to avoid
 * doubles.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The technologies of the player's realm.</summary>
public class RealmTechListDialog : Dialog
{
    private OVUIWrapContent? m_wrapContent;
    private int m_slotCount = 1;
    private readonly List<Technology> m_technologyList = [];

    public void UpdateList()
    {
        m_technologyList.Clear();
        RvRSystem.Instance?.LocalRealm.GetTechList(m_technologyList);
        m_wrapContent.OrNull()?.ShowCards(m_technologyList, m_slotCount, static (TechInfo card, Technology technology) => card.SetTech(technology));
    }

    public void OnSelectedElement(object? card)
    {
        // The selected node may lie inside a card, so the card is sought upwards. A technology
        // without a next level opens nothing.
        if ((card as Node)?.GetAbove<TechInfo>()?.Technology is { NextReference: not null } technology)
            DialogManager.Open<RealmTechInfoDialog>("REALM_TECH_INFO_DIALOG")?.SetTechnology(technology);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }
}
