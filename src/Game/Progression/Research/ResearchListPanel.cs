/*
 * Fills the panel with the researches of one grade, giving each to a ResearchInfo card through
 * SetResearch. Without a ResearchSystem the list is empty.
 */
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.Research;

/// <summary>The cards of a tier, row by row.</summary>
public class ResearchListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;
    private int m_slotCount = 1;

    public void SetGrade(uint grade) => UpdateList(grade);

    public void UpdateList(uint grade) =>
        m_wrapContent.OrNull()?.ShowCards(Manager.GetSystem<ResearchSystem>()?.GetTechList(grade) ?? [], m_slotCount, static (ResearchInfo card, SubSystem.Research research) => card.SetResearch(research));
}
