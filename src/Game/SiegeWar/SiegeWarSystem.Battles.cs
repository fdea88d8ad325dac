using ERROR;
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

    /// <summary>A planet's own garrison has no account, and comes under the attacker's.</summary>
    public bool IsOpponentGarrison => Opponent is { } opponent && opponent.Id == PlayerManager.LocalPlayer?.Id;

    public bool SiegeWarBattleStart(string shipRefId, uint siegeWarId, uint pointId, Action? callback, Action? failed = null) =>
        Http?.ReqSiegeWarBattleStart(shipRefId, pointId, result =>
        {
            if (result is SSiegeWarBattelStartRecv { isSuccess: true } answer && PrepareBattle(shipRefId, siegeWarId, answer))
            {
                callback?.Invoke();
                return;
            }
            // Worn units have been told of already.
            if (result is not SSiegeWarBattelStartRecv { DataRtn: DEF.NOTENOUGH_UNIT_DURBILITY })
                DialogManager.Notice("SIEGE_NO_ATTACK");
            failed?.Invoke();
        }) == true;

    public bool SiegeWarBattleEnd(byte result, string shipRefId, uint playTime, Action<IRecv>? callback, Func<int, bool>? errCall) =>
        Http?.ReqSiegeWarBattleEnd(result, shipRefId, playTime, Answer<IRecv>(answer => callback?.Invoke(answer), null, () => errCall?.Invoke(0))) == true;

    public bool SiegeWarRankList(EPOINT_RANK_TYPE type, Action<List<SGW_RANKER_INFO>?>? callback) =>
        Http?.ReqSiegeWarRankList((byte)type, Answer<SSiegeWarRankListRecv>(answer => callback?.Invoke(answer.RankList), "SIEGE_NO_ANSWER")) == true;

    /// <summary>The player's own places.</summary>
    public bool SiegeWarRankReward(Action<List<SGW_RANK_INFO>?>? callback) =>
        Http?.ReqSiegeWarRankReward(Answer<SSiegeWarRankRewardRecv>(answer => callback?.Invoke(answer.RankList), "SIEGE_NO_ANSWER")) == true;

    private void ForgetBattle() => (Opponent, CurStartBattleWar, CurStartBattlePoint) = (null, null, null);

    /// <summary>An answer without a defender is no battle, and no fault either.</summary>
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
        Opponent.RepresentImage = Opponent.CharacterInventory.GetShipUnitList(Opponent.SiegeWarBattleShip.RefId).FirstOrDefault()?.RefId;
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
