/*
 * Shows what the next level of a research costs and starts it, or finishes a running one for a
 * price. SetResearch has to come first: until it has stored a research, both button handlers and
 * UpdateInfo do nothing. The display is filled again after a level-update message and after an
 * immediate completion.
 */
using OVMod.SubSystem;

namespace OVMod.UI.Research;

/// <summary>Starts the level-up of a research, or pays to finish it at once.</summary>
public class ResearchUpDialog : Dialog
{
    private ResearchInfo? m_techInfo;
    private Cost? m_levelUpCost;
    private SubSystem.Research? m_research;

    public void SetResearch(SubSystem.Research research)
    {
        m_research = research;
        UpdateInfo();
    }

    public void OnLevelUp()
    {
        if (m_research is not { Reference: var row } research || PlayerManager.LocalPlayer is not { } player || Manager.GetSystem<ResearchSystem>() is not { } system)
            return;
        var price = row.CalculateLevelUpCost(research.CurLevel, out var currency);
        // The player has to reach row.PlayerLevel and also stand above the research's own level.
        // With a PlayerLevel of 5 and a research at level 7, the notice names Math.Max(5, 8) = 8.
        if (player.Level < row.PlayerLevel || player.Level <= research.Level)
            DialogManager.Notice("PLAYER_LEVEL_IS_TOO_LOW_TO_TECH_UP", null, Math.Max(row.PlayerLevel, research.Level + 1));
        else if (!system.IsAvailableTechUp())
            DialogManager.Notice("RESEARCH_PROCESSOR_IS_BUSY");
        else if (research.Level >= row.MaxLevel)
            return;
        else if (!player.HaveAsset(currency, price))
            DialogManager.Message("NOT_ENOUGH_" + currency);
        else
            system.StartResearch(research, started => Bus.Send(Message.RESEARCH_START, started.Id));
    }

    public void OnImmLevelUp()
    {
        if (m_research is not { IsProgress: true } research)
            return;
        var price = research.Reference.CalculateImmLevelUpCost(research.RemainedTime, out var currency);
        // Without a local player the comparison with true fails, so the not-enough notice appears.
        if (PlayerManager.LocalPlayer?.HaveAsset(currency, price) == true)
            Manager.GetSystem<ResearchSystem>()?.CompletionResearch(research, _ => this.OrNull()?.UpdateInfo());
        else
            DialogManager.Notice("NOT_ENOUGH_" + currency);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.ListenFor(this, Message.RESEARCH_LEVEL_UPDATE, (string _) => UpdateInfo());
    }

    private void UpdateInfo()
    {
        if (m_research is not { } research)
            return;
        m_techInfo.OrNull()?.SetResearch(research);
        var price = research.Reference.CalculateLevelUpCost(research.CurLevel, out var currency);
        // An unknown currency leaves the cost display as it was.
        if (currency != EPOINT_TYPE.UNKNOWN)
            m_levelUpCost.OrNull()?.SetCost(price, currency);
    }
}
