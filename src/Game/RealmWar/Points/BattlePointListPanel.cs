/*
 * Shows points in a wrap list whose callback fills a row by its index. The points come from the
 * map in OnCreate or from a caller through UpdateList, and OnStart draws whichever list is
 * current.
 */
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.UI.RvR;

/// <summary>A list of points. Each row has a <see cref="BattlePointInfo"/>.</summary>
public sealed class BattlePointListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;

    /// <summary>Begins with all points of the map.</summary>
    private bool m_autoListUp = true;
    /// <summary>
    /// Holds the caller's own list, not a copy, so later changes to it reach a row when that row is
    /// next filled.
    /// </summary>
    private List<BattlePoint> m_battlePointList = [];

    public void UpdateList(List<BattlePoint> list)
    {
        m_battlePointList = list;
        UpdateList();
    }

    public void UpdateList() => m_wrapContent?.Show(m_battlePointList.Count, (row, index) => row.Get<BattlePointInfo>()?.SetBattlePoint(m_battlePointList[index]));

    protected override void OnCreate()
    {
        base.OnCreate();
        if (m_autoListUp)
            m_battlePointList = RvRSystem.Instance?.Map.GetBattlePointList() ?? [];
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }
}
