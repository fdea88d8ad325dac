/*
 * Builds the whole list once in OnStart: for each grade that has ships, a heading and then rows of
 * cards cloned from the two patterns.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>All models, class by class, each class under its heading.</summary>
public sealed class ShipListPanel : Panel
{
    private ScrollView? m_scrollView;
    private Node? m_gradePrefab, m_rowPrefab;
    private Arrangement? m_table;
    private int m_refIndex;

    protected override void OnStart()
    {
        base.OnStart();
        for (var grade = 1; grade <= Data.Ship.MAX_GRADE; grade++)
        {
            var ships = ShipTable.Instance.GetList(grade);
            if (ships.Count > 0)
                Add(m_gradePrefab!).Get<GradeInfo>()?.SetGrade((ShipGrade)grade);
            // Starts empty for each grade, so a new class never continues the row of the last one.
            var free = new Queue<InstanceInfo>();
            foreach (var ship in ships)
            {
                // The row pattern must hold at least one InstanceInfo, or Dequeue throws. With
                // four cards to a row, five ships make two rows.
                if (free.Count == 0)
                    free = new(Add(m_rowPrefab!).GetAllBelow<InstanceInfo>());
                free.Dequeue().Show(ship);
            }
            // Hides the unused cards of the last row, three in that example.
            foreach (var card in free)
                card.Node.SetActive(false);
        }
        // Only after all clones are in place, so that the layout covers them all.
        m_table?.Reposition();
        m_scrollView?.ResetPosition();
    }

    private Node Add(Node pattern)
    {
        var child = pattern.Clone(m_table?.Node, Utils.Format("ELEMENT_{0:00}", m_refIndex++));
        child.SetActive(true);
        return child;
    }
}
