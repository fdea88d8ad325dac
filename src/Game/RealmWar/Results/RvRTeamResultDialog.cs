namespace OVMod.UI.RvR;

public sealed class RvRTeamResultDialog : RvRResultDialog
{
    /// <summary>A quicker victory than this many seconds is explained, since hardly anything was to be seen of it.</summary>
    private const double QuickSeconds = 10;

    /// <summary>A place's grade sets the level of its defenders, whatever team comes.</summary>
    protected override string DescribeDefenders(Instance.BattlePoint point, ERESULT_TYPE result) =>
        TextTable.Format(result == ERESULT_TYPE.Win && m_playScene.OrNull()?.PlayTime < QuickSeconds ? "REALM_QUICK_VICTORY" : "RVR_DEFENDER_LEVEL", point.Reference?.DefenderLevel);
}
