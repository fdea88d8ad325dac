using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.SubSystem;

// Battles for planets, and the rankings.
public sealed partial class SiegeWarSystem
{
    /// <summary>The defender in the last battle that was started; it stays until the next one.</summary>
    public SiegeWarRemotePlayer? Opponent { get; private set; }

    public Siegewar? CurStartBattleWar { get; private set; }

    public SiegewarPoint? CurStartBattlePoint { get; private set; }

    /// <summary>True when the opponent is a planet's own garrison. It has no account, so the server sends it under the attacker's id.</summary>
    public bool IsOpponentGarrison => Opponent is { } opponent && opponent.Id == PlayerManager.LocalPlayer?.Id;

    public void SiegeWarBattleStart(string shipRefId, uint siegeWarId, uint pointId, Action? callback, Action? failed = null) =>
        ServerCall.Send<SSiegeWarBattelStartRecv>((http, answer) => http.ReqSiegeWarBattleStart(shipRefId, pointId, answer), answer =>
        {
            if (PrepareBattle(shipRefId, siegeWarId, answer))
            {
                callback?.Invoke();
                return;
            }
            DialogManager.Notice("SIEGE_NO_ATTACK");
            failed?.Invoke();
        }, failed, "WAR_MAP_WAS_OLD");

    /// <summary>Reports the end of a battle. errCall must tell the player of a failure.</summary>
    public void SiegeWarBattleEnd(byte result, string shipRefId, uint playTime, Action<IRecv>? callback, Func<int, bool>? errCall) =>
        ServerCall.Load((http, answer) => http.ReqSiegeWarBattleEnd(result, shipRefId, playTime, answer), callback, () => errCall?.Invoke(0), refusalText: null);

    public void SiegeWarRankList(EPOINT_RANK_TYPE type, Action<List<SGW_RANKER_INFO>?>? callback, Action? failed = null) =>
        ServerCall.Load<SSiegeWarRankListRecv>((http, answer) => http.ReqSiegeWarRankList((byte)type, answer), answer => callback?.Invoke(answer.RankList), failed);

    /// <summary>Loads the player's own places in the rankings.</summary>
    public void SiegeWarRankReward(Action<List<SGW_RANK_INFO>?>? callback) =>
        ServerCall.Load<SSiegeWarRankRewardRecv>((http, answer) => http.ReqSiegeWarRankReward(answer), answer => callback?.Invoke(answer.RankList));

    private void ForgetBattle() => (Opponent, CurStartBattleWar, CurStartBattlePoint) = (null, null, null);

    /// <summary>False when the answer names something that the game lacks. An answer without a defender starts no battle, and gives true.</summary>
    private bool PrepareBattle(string shipRefId, uint siegeWarId, SSiegeWarBattelStartRecv answer)
    {
        ForgetBattle();
        if (answer.PlayerInfo is not { } defender)
            return true;
        CurStartBattlePoint = SiegewarPointTable.Instance.Find(answer.PointId);
        CurStartBattleWar = SiegewarTable.Instance.Find(siegeWarId);
        if (CurStartBattlePoint is null || CurStartBattleWar is null)
            return Lacks("SiegewarTable");
        if (PlayerManager.LocalPlayer is not { } player || (player.SiegeWarBattleShip = player.ShipInventory.Find(shipRefId)) is null)
            return Lacks("CurBattleLocalShip");
        if (StageTable.Instance.Find(SiegeRules.Stage) is not { } stage)
            return Lacks("stage");
        Scene.Play.Stage = stage;
        Opponent = new SiegeWarRemotePlayer();
        Opponent.Initialize(defender);
        if ((Opponent.SiegeWarBattleShip = Opponent.ShipInventory.GetList().FirstOrDefault()) is null)
            return Lacks("CurBattleOpponentShip");
        if (IsOpponentGarrison)
            Opponent.Name = TextTable.Localization("SIEGEWAR_BATTLE_GAUSS");
        Bus.Send(Message.SGW_BATTLE_START);
        return true;

        static bool Lacks(string what)
        {
            Logger.Warning($"SiegeWar {what} NULL");
            return false;
        }
    }
}
