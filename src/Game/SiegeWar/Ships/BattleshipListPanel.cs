/*
 * Lists the ship models of a class and remembers the one picked. Every pick goes through
 * SetBattleship, which stores it, refreshes the rows and tells OnFocusedCallback. SetGrade only
 * stores the filter that UpdateList reads.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Ship;

/// <summary>The models of a class as a list, from which the player picks one.</summary>
public sealed class BattleshipListPanel : Panel
{
    public Action<Data.Ship?>? OnFocusedCallback;

    private int m_gradeFilter = -1;
    private bool m_focusToFirstItem, m_includeBelowGrade;
    private OVUIWrapContent? m_wrapContent;
    private Data.Ship? m_battleShip;

    public void SetGrade(int grade) => m_gradeFilter = grade;

    public bool IsFocused(Data.Ship battleship) => m_battleShip?.Id == battleship.Id;

    public void SetBattleship(Data.Ship? battleShip)
    {
        m_battleShip = battleShip;
        // Must follow the assignment, because rows that ask IsFocused while refreshing need the
        // new pick.
        m_wrapContent?.Refresh();
        OnFocusedCallback?.Invoke(battleShip);
    }

    public void UpdateList()
    {
        var ships = ShipTable.Instance.GetList(m_gradeFilter);
        // With filter 3 and lower grades included, the list holds grade 3, then 2, then 1; the
        // loop stops before 0.
        for (var grade = m_gradeFilter - 1; m_includeBelowGrade && grade > 0; grade--)
            ships = [.. ships, .. ShipTable.Instance.GetList(grade)];
        m_wrapContent?.Show(ships.Count, (row, number) => row.Get<InstanceInfo>()?.Show(ships[number], this));
        // The first entry comes from the filter's own grade if that has any models. Picking it
        // also fires the callback.
        if (m_focusToFirstItem && ships.Count > 0)
            SetBattleship(ships[0]);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }
}
