using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.UI;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.SubSystem;

// The battleship's position and its voyages. Positions are computed from the server's times when they are needed.
public sealed partial class RvRSystem
{
    public List<Point> GetPathNodes(Point start, Point dest) => Map.PathNodeLine(start, dest);

    public Point GetLocation(uint point) => GetBattlePoint(point)?.Location ?? default;

    /// <summary>Seconds from one point to another. timeDecrese is not used, since nothing shortens a voyage.</summary>
    public double CalculateTime(uint start, uint dest, float timeDecrese) => Map.CalculateMovingTime(start, dest, 0);

    public bool IsItPossibleToMove(BattlePoint battlePoint, out BattlePoint? blockedPoint)
    {
        blockedPoint = Map.FindBlockade(GetPathNodes(GetLocation(LocalInfo.CurPoint), battlePoint.Location), point => point.LocalStatus);
        return blockedPoint is null;
    }

    public void MoveToBattlePoint(BattlePoint fromPoint, BattlePoint toPoint, Action? callback, Action? failed = null) => Order<SRvRMoveRecv>(
        (http, answer) => http.ReqRvRMove(toPoint.Id, RvR.Map.TimePerTile, Map.CalculateMovingTime(fromPoint, toPoint, 0), answer),
        answer =>
        {
            // The server knows best where the ship lay: the answer to an earlier voyage may have been lost.
            if (answer.Info.CurPoint != 0)
                LocalInfo.SetPoint(answer.Info.CurPoint, 0);
            LocalInfo.MoveTo(answer.Info.DstPoint, answer.Info.MoveSpeed, answer.Info.DepartureTime, answer.Info.TimeOfArrival);
            callback?.Invoke();
        }, failed);

    /// <summary>The realm must hold enough of a point before a ship can teleport there. Returns the text that says so, or null.</summary>
    public string? TeleportHindrance(BattlePoint toPoint)
    {
        var leastShare = TutorialManager.IsProgressing ? 0 : Configure.Instance.GetSingle("RVR_TELEPORT_BASE_VALUE", 0.5f);
        return toPoint.LocalStatus < leastShare ? TextTable.Format("CANNOT_TELEPORT_BECAUSE_OF_LOW_SHARE", Utils.Format("{0:p1}", leastShare)) : null;
    }

    public void TeleportToBattlePoint(BattlePoint toPoint, bool useCashPoint, Action? callback, Action? failed = null)
    {
        if (TeleportHindrance(toPoint) is { } hindrance)
        {
            DialogManager.MessageIndirect(hindrance);
            failed?.Invoke();
            return;
        }
        Order<SRvRTeleportRecv>((http, answer) => http.ReqRvRTeleport(toPoint.Id, useCashPoint, answer), answer =>
        {
            LocalInfo.SetPoint(answer.PointId, 0);
            callback?.Invoke();
        }, failed);
    }

    /// <summary>Reports the ship's arrival. The callback gets the id of what happened on the way (empty: nothing) and the reward.</summary>
    public void ArrivalReport(Action<string, SAsset?>? callback, Action? failed = null) =>
        ServerCall.Load<SRvRReportRecv>((http, answer) => http.ReqRvRReport(answer), answer => callback?.Invoke(answer.EventId, answer.Reward), failed, refusalText: null);

    public Point CalcRvRLocation(RealmInfo info) => info.IsMoving
        ? CalculateLocation(info.CurPoint, info.DstPoint, UCTime.Parse(info.TimeOfDeparture), UCTime.Parse(info.TimeOfArrival), info.MoveSpeed)
        : GetLocation(info.CurPoint);

    /// <summary>The cell that a ship is moving into now.</summary>
    public Point CalculateLocation(uint startPoint, uint destPoint, DateTime startTime, DateTime endTime, double timePerGrid)
    {
        if (GetBattlePoint(startPoint) is not { } start || GetBattlePoint(destPoint) is not { } dest)
            return default;
        var now = UCTime.Now;
        if (endTime <= now)
            return dest.Location;
        var path = GetPathNodes(start.Location, dest.Location);
        var index = Math.Max(0, (now - startTime).TotalSeconds) / timePerGrid;
        return index < path.Count ? path[(int)index] : start.Location;
    }
}
