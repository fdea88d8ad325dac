/*
 * Offers three views of the models in ShipTable. ShipListPanel builds all classes once at its
 * start, BattleshipListPanel fills a wrapping list and keeps the chosen model, and
 * BattleshipHorListPanel clones a card for each model of one class. In the latter two SetGrade
 * only stores the class: UpdateList does the drawing and runs by itself only in OnStart, so a
 * later change of class needs another call.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>All models, class by class, each class under its head.</summary>
public sealed class ShipListPanel : Panel
{
    private ScrollView? m_scrollView;
    private Node? m_gradePrefab, m_rowPrefab;
    private Arrangement? m_table;
    /// <summary>
    /// Runs on through heads and rows of all classes, so the names are unique: ELEMENT_00,
    /// ELEMENT_01 and so on.
    /// </summary>
    private int m_refIndex;

    protected override void OnStart()
    {
        base.OnStart();
        for (var grade = 1; grade <= Data.Ship.MAX_GRADE; grade++)
        {
            var ships = ShipTable.Instance.GetList(grade);
            // A class without models gets no head, and no row either, as rows are added only on
            // demand.
            if (ships.Count > 0)
                Add(m_gradePrefab!).Get<GradeInfo>()?.SetGrade((ShipGrade)grade);
            // A new queue for each class, so that no class continues in the row of the one before.
            var free = new Queue<InstanceInfo>();
            foreach (var ship in ships)
            {
                // A row is added only when the last is used up. With three cards to a row, four
                // ships take two rows and leave two cards, which are hidden below. The row pattern
                // must hold at least one card, or the Dequeue that follows throws.
                if (free.Count == 0)
                    free = new(Add(m_rowPrefab!).GetAllBelow<InstanceInfo>());
                free.Dequeue().Show(ship);
            }
            foreach (var card in free)
                card.Node.SetActive(false);
        }
        // Laid out once, after all heads and rows are in place.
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

/// <summary>The models of a class as a list of which one is chosen.</summary>
public sealed class BattleshipListPanel : Panel
{
    /// <summary>
    /// Must be set before OnStart to hear of the first ship, which may be focused there.
    /// </summary>
    public Action<Data.Ship?>? OnFocusedCallback;

    private int m_gradeFilter = -1;
    private bool m_focusToFirstItem, m_includeBelowGrade;
    private WrapList? m_wrapContent;
    private Data.Ship? m_battleShip;

    public void SetGrade(int grade) => m_gradeFilter = grade;

    /// <summary>
    /// Compares ids, so different objects for the same model count as one.
    /// </summary>
    public bool IsFocused(Data.Ship battleship) => m_battleShip?.Id == battleship.Id;

    public void SetBattleship(Data.Ship? battleShip)
    {
        // Stored before the refresh, so that rows which ask IsFocused see the new choice. The
        // callback comes last and also receives null.
        m_battleShip = battleShip;
        m_wrapContent?.Refresh();
        OnFocusedCallback?.Invoke(battleShip);
    }

    public void UpdateList()
    {
        var ships = ShipTable.Instance.GetList(m_gradeFilter);
        // With the lower classes included, a filter of 3 lists classes 3, 2 and 1 in that order.
        // Each step makes a new list, so the table's own list is not changed.
        for (var grade = m_gradeFilter - 1; m_includeBelowGrade && grade > 0; grade--)
            ships = [.. ships, .. ShipTable.Instance.GetList(grade)];
        m_wrapContent?.Show(ships.Count, (row, number) => row.Get<InstanceInfo>()?.Show(ships[number], this));
        // Follows Show, so that the rows exist when the focus refreshes them. An empty list leaves
        // the earlier choice as it is.
        if (m_focusToFirstItem && ships.Count > 0)
            SetBattleship(ships[0]);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }
}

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
        // Old cards go first, or a second call would add the new ones behind them.
        m_grid!.Node.DestroyChildren();
        // Sorted by class and then by subgrade; the position in that order gives each card its
        // name.
        foreach (var (i, ship) in ShipTable.Instance.GetList(m_gradeFilter).OrderBy(ship => (ship.GradeIndex, ship.SubGrade)).Index())
        {
            var card = m_cardPrefab!.Clone(m_grid.Node, Utils.Format("Element {0:00}", i));
            card.SetActive(true);
            card.Get<ReferenceInfo>()?.SetReference(ship);
        }
        m_grid.Reposition();
        m_scrollView?.ResetPosition();
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }
}
