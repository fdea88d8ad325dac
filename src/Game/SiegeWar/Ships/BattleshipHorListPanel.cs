/*
 * Rebuilds a grid of cards for the models of one class, ordered by class and then by sub-grade.
 * SetGrade only stores the filter, so a change made after OnStart needs a call of UpdateList to
 * show.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>The models of a class side by side.</summary>
public sealed class BattleshipHorListPanel : Panel
{
    private int m_gradeFilter = -1;
    private ScrollView? m_scrollView;
    private Grid? m_grid;
    private Node? m_cardPrefab;

    public void SetGrade(int grade) => m_gradeFilter = grade;

    public void UpdateList()
    {
        m_grid!.Node.DestroyChildren();
        foreach (var (i, ship) in ShipTable.Instance.GetList(m_gradeFilter).OrderBy(ship => (ship.GradeIndex, ship.SubGrade)).Index())
        {
            var card = m_cardPrefab!.Clone(m_grid.Node, Utils.Format("Element {0:00}", i));
            card.SetActive(true);
            card.Get<ReferenceInfo>()?.SetReference(ship);
        }
        // The grid is laid out after the last card is added, and only then is the scroll position
        // reset.
        m_grid.Reposition();
        m_scrollView?.ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }
}
