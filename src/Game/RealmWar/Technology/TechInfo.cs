/*
 * Draws one technology of the realm. SetTech stores it and prints what stays the same across
 * levels, then UpdateStatus prints level, effects and donations. UPDATE_REALM_TECHNOLOGY calls
 * UpdateStatus alone, which does nothing until a technology is set.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A technology of the realm as a card: its level, what it gives, and how much of the next one has been donated.</summary>
public class TechInfo : Component
{
    private Label? m_nameLabel, m_commentLabel, m_levelLabel, m_nextLevelLabel, m_statLabel, m_nextStatLabel, m_supplyProgressLabel;
    private Sprite? m_iconSprite, m_supplySprite;
    private ProgressBar? m_supplyProgress;

    public Technology? Technology { get; private set; }

    public void SetTech(Technology? technology)
    {
        // Before the first level there is no current row, so the next one gives name and icon.
        // With neither, the card keeps what it showed.
        if ((technology?.CurReference ?? technology?.NextReference) is not { } row)
            return;
        Technology = technology;
        m_nameLabel.Print(row.Name);
        m_commentLabel.Print(row.Comment);
        IconTable.SetIconToUISprite(m_iconSprite, row);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        if (Technology is not { } technology)
            return;
        // The text is a pattern for the value: Id 3 reads REALMTECH_3_STAT, filled once for this
        // level and once for the next.
        var effect = TextTable.Localization($"REALMTECH_{technology.Id}_STAT");
        m_levelLabel.PrintNumber(technology.Level);
        m_nextLevelLabel.Print(technology.NextReference is null ? "-" : Utils.Format("{0}", technology.Level + 1));
        // Without a current row the effect is shown as 0.
        m_statLabel.Print(Utils.SafeFormat(effect, technology.CurReference?.Value ?? 0));
        m_nextStatLabel.Print(technology.NextReference is { } next ? Utils.SafeFormat(effect, next.Value) : "");
        m_supplyProgress.Fill(technology.ExpProgress);
        m_supplyProgressLabel.Print(Utils.Format("{0:f1}", technology.ExpProgress * 100));
        if (technology.GetSupplyItem() is { } supply)
            IconTable.SetIconToUISprite(m_supplySprite, supply);
    }

    protected override void OnCreate() => Bus.ListenFor(this, Message.UPDATE_REALM_TECHNOLOGY, UpdateStatus);
}
