/*
 * Lists the contested battle points, ordered by Id, once when the component starts. FrontList
 * filters and sorts the points and gives each to a FrontInfo row, which prints the name, grade and
 * both realms' status. Without an RvRSystem the list is empty.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>Every place that is fought over, with what each realm holds of it.</summary>
public class FrontList : Component
{
    private OVUIWrapContent? m_wrapContent;
    private int m_slotCount = 1;

    protected override void OnStart() => m_wrapContent.OrNull()?.ShowCards(
        RvRSystem.Instance?.Map.GetBattlePointList().Where(point => point.Reference is { IsContested: true }).OrderBy(point => point.Id).ToList() ?? [],
        m_slotCount, static (FrontInfo row, BattlePoint point) => row.SetPoint(point));
}

/// <summary>A row of the <see cref="FrontList"/>.</summary>
public class FrontInfo : Component
{
    private Label? m_nameLabel, m_redLabel, m_blueLabel;
    private OVUIGrade? m_grade;
    private ProgressBar? m_redSlider, m_blueSlider;

    public void SetPoint(BattlePoint point)
    {
        // The point must have a Reference; the filter in FrontList lets no other through.
        m_nameLabel.Print(point.Reference!.Name);
        m_grade.OrNull()?.SetGrade(point.Reference!.Grade);
        m_redSlider.OrNull()?.Value = point.RedStatus;
        m_blueSlider.OrNull()?.Value = point.BlueStatus;
        // The status is a fraction: 0.25 fills a quarter of the bar and prints 25%.
        m_redLabel.Print(Utils.Format("{0:0}%", point.RedStatus * 100));
        m_blueLabel.Print(Utils.Format("{0:0}%", point.BlueStatus * 100));
    }
}
