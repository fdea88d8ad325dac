using HttpRecvData;
using OVMod.Instance;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.SubSystem;

// Battles for a point: their start, what the battle's scene needs to know, and their end.
public sealed partial class RvRSystem
{
    public delegate bool ErrorCallback(int errorCode);

    /// <summary>The opponent of the battle started last.</summary>
    public static RvRRemotePlayer? Opponent { get; private set; }

    /// <summary>The point of the battle started last.</summary>
    public static BattlePoint? BattlePoint { get; private set; }

    /// <summary>Whether the player had a warrant when that battle began, if it is one of teams.</summary>
    public static bool HadWarrant { get; private set; } = true;

    public static RvRConfigure.AttrBonusType LocalAttrBonusType { get; set; }
    public static RvRConfigure.AttrBonusType OpponentAttrBonusType { get; set; }

    /// <summary>The point for which a battle is being prepared.</summary>
    public BattlePoint? CurBattlePoint { get; set; }

    public Data.Buff? LocalAttrBonus => RvRConfigure.Instance?.GetAttrBonusBuff(LocalAttrBonusType);
    public Data.Buff? OpponentAttrBonus => RvRConfigure.Instance?.GetAttrBonusBuff(OpponentAttrBonusType);

    /// <summary>Starts a team battle. The server uses the active team, whatever team is passed.</summary>
    public void StartTeamBattle(uint pointId, Team? team, Action? callback, ErrorCallback? errCallback) =>
        StartBattle((http, answer) => http.ReqRvRTeamplayStart(pointId, answer), callback, errCallback);

    public void StartShipBattle(uint pointId, Action? callback, ErrorCallback? errCallback) =>
        StartBattle((http, answer) => http.ReqRvRShipBattleStart(pointId, answer), callback, errCallback);

    public void EndTeamBattle(uint pointId, ERESULT_TYPE result, uint playTime, uint remained, ReceiveCallback? responseCallback, ErrorCallback? errCallback) =>
        EndBattle((http, answer) => http.ReqRvRTeamplayEnd(pointId, (byte)result, playTime, answer), responseCallback, errCallback);

    public void EndShipBattle(uint pointId, ERESULT_TYPE result, uint playTime, ReceiveCallback? responseCallback, ErrorCallback? errCallback) =>
        EndBattle((http, answer) => http.ReqRvRShipBattleEnd(pointId, (byte)result, playTime, answer), responseCallback, errCallback);

    public void ResetBattleInfo() => (BattlePoint, Opponent) = (null, null);

    /// <summary>Creates the opponent: a captain of the other realm, or the invader in a ship that it has captured.</summary>
    public static RvRRemotePlayer BuildRvRRemotePlayer(BattlePoint? battlePoint, SPlayerInfo Info)
    {
        if (Info.RealmInfo?.Type != (byte)EREALM_TYPE.REALM_GAUSS)
        {
            var captain = new RvRRemotePlayer();
            captain.Initialize(Info);
            return captain;
        }

        var grade = battlePoint?.Reference?.Grade ?? 0;
        var invader = new GaussPlayer { Level = grade is >= 1 and <= 3 ? 20 + 20 * grade : 0 };
        invader.PrepareShipInven(Info.BattleShipInfo);
        invader.ActivateRvRShip(Info.ShipRefId);
        if (invader.RvRShip is null)
            invader.MakeShip(RvRConfigure.Instance?.GetEnemyShip(grade));
        invader.Initialize(null);
        return invader;
    }

    private void StartBattle(ServerRequest send, Action? callback, ErrorCallback? errCallback) => Order<SRvRStartRecv>(send, answer =>
    {
        if (answer.PlayerInfo is null)
        {
            DialogManager.Message("RVR_NOT_MATCH");
            errCallback?.Invoke(0);
            return;
        }
        BattlePoint = GetBattlePoint(answer.PointId);
        Opponent = BuildRvRRemotePlayer(BattlePoint, answer.PlayerInfo.Value);
        HadWarrant = PlayerManager.LocalPlayer?.RvRTicketCharger is { Current: >= 1 };
        callback?.Invoke();
    }, () => errCallback?.Invoke(0), "RVR_NOT_MATCH");

    private void EndBattle(ServerRequest send, ReceiveCallback? responseCallback, ErrorCallback? errCallback) => ServerCall.Load<SRvREndRecv>(send, answer =>
    {
        Map.UpdateBattlePoint(answer.Point);
        responseCallback?.Invoke(answer);
    }, () => errCallback?.Invoke(0), refusalText: null);
}
