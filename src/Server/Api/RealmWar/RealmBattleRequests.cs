using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Stages;

namespace OVMod.Server.Api.RealmWar;

/// <summary>
/// Requests for battles for a point. A team can attack from a distance, a battleship only at the point itself. A battle
/// costs a ticket; a team battle that ends without one pays nothing.
/// </summary>
public static class RealmBattleRequests
{
    private const int Candidates = 4;

    /// <summary>Captains fight better than the invader's units of the same level, so the server looks for them that many levels below a place's own.</summary>
    private const int CaptainsLead = 2;
    private const uint SuppliesEaten = 3;

    /// <summary>The opponent in a battle for a point, with everything that the answer contains about it.</summary>
    private sealed record Defender(ulong User, string Name, uint Level, REALM_INFO Realm, List<ITEM_INFO> Items, List<TEAM_INFO> Teams, List<BATTLESHIP_INFO> Ships, List<SUnitInfo> Units);

    /// <summary>Starts a team battle. This answer has no list of tickets, so the ticket is taken when the battle ends.</summary>
    [Request<ANS_RVRTEAMPLAYSTART>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrStartTeamPlay)]
    public static byte[] StartTeam(Call call)
    {
        var war = new War(call);
        var point = war.Point(call.Read<REQ_RVRTEAMPLAYSTART>().PointId);
        var team = ActiveTeam(call, call.User);
        Refusal.Unless(team.Count > 0 && RealmChart.Distance(war.Mine, point.Id, call.Now) <= RvR.Map.DispatchRange);
        var level = point.Row().DefenderLevel - CaptainsLead;
        if (Begin(war, point, false, user => Math.Abs(call.Ledger.Of<Profile>(user).Lev - level)) is not { } foe)
            return Answer.Of(new ANS_RVRTEAMPLAYSTART { PointId = point.Id });
        Sortie.Begin(call, StageOf(isShipBattle: false), team.ConvertAll(unit => unit.UnitInfo.Idx));
        war.Me.TicketDue = call.My<Wallet>().Count(ETICKET_TYPE.RVR_TICKET, call.Now) > 0 ? call.Now : null;
        return Answer.Of(
            new ANS_RVRTEAMPLAYSTART
            {
                PointId = point.Id,
                UserIdx = foe.User,
                szName = foe.Name,
                Lev = foe.Level,
                RealmInfo = foe.Realm,
                ShipRefId = foe.Ships[0].RefId,
                Rtn = DEF.SUCCESS_WITHINFO,
            },
            foe.Items, foe.Teams, foe.Ships, foe.Units);
    }

    [Request<ANS_RVRSHIPBATTLESTART>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrStartShipBattle)]
    public static byte[] StartShip(Call call)
    {
        var war = new War(call);
        var point = war.Point(call.Read<REQ_RVRSHIPBATTLESTART>().PointId);
        Refusal.Unless(war.Berth(war.Mine) == point.Id);
        var own = ShipClass(call, call.User);
        if (Begin(war, point, true, user => 100 * Math.Abs(ShipClass(call, user) - own)) is not { } foe)
            return Answer.Of(new ANS_RVRSHIPBATTLESTART { PointId = point.Id });
        Sortie.Note(call, StageOf(isShipBattle: true), []);
        var paid = new Delivery(call);
        paid.Spend(ETICKET_TYPE.RVR_TICKET, 1);
        return Answer.Of(
            new ANS_RVRSHIPBATTLESTART
            {
                PointId = point.Id,
                UserIdx = foe.User,
                szName = foe.Name,
                Lev = foe.Level,
                RealmInfo = foe.Realm,
                ShipRefId = foe.Ships[0].RefId,
                Rtn = DEF.SUCCESS_WITHINFO,
            },
            paid.Tickets, foe.Items, foe.Teams, foe.Ships, foe.Units);
    }

    [Request<ANS_RVRTEAMPLAYEND>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrEndTeamPlay)]
    public static byte[] EndTeam(Call call)
    {
        var request = call.Read<REQ_RVRTEAMPLAYEND>();
        var (rank, point, won) = End(call, request.PointId, false, (ERESULT_TYPE)request.Result);
        return Answer.Of(new ANS_RVRTEAMPLAYEND { Result = request.Result, RankInfo = rank, RvRBattlePointInfo = point, Lev = won.Lev, Exp = won.Exp }, won.Lists);
    }

    [Request<ANS_RVRSHIPBATTLEEND>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrEndShipBattle)]
    public static byte[] EndShip(Call call)
    {
        var request = call.Read<REQ_RVRSHIPBATTLEEND>();
        var (rank, point, won) = End(call, request.PointId, true, (ERESULT_TYPE)request.Result);
        return Answer.Of(new ANS_RVRSHIPBATTLEEND { Result = request.Result, RankInfo = rank, RvRBattlePointInfo = point, Lev = won.Lev, Exp = won.Exp }, won.Lists);
    }

    /// <summary>
    /// Finds an opponent that fits the place or the player. It belongs to the other realm or to the third side, at random, in
    /// proportion to what each holds there. Returns null when the other realm has no one with a team.
    /// </summary>
    private static Defender? Begin(War war, Holding point, bool isShipBattle, Func<ulong, double> mismatch)
    {
        var (call, realm) = (war.Call, war.MyRealm);
        Forfeit(call);
        var open = point.Max - point.Of(realm).Points;
        var near = war.Members(War.Enemy(realm)).Where(user => ActiveTeam(call, user).Count > 0)
            .OrderBy(user => mismatch(user) - (war.Berth(war.Ship(user)) == point.Id ? 2 : 0) + Dice.Now.NextDouble())
            .Take(Candidates).ToList();
        if (near.Count == 0)
            return null;
        (war.Me.BattlePoint, war.Me.IsShipBattle) = (point.Id, isShipBattle);

        var other = WeightedDraw.Draw(near, user => (int)(1000 / (1 + mismatch(user))) + 1);
        var isThirdSide = Dice.Now.NextInt64(open) >= point.Against(realm).Points;
        // The third side uses a player's battleship. Its units are part of the game's scene and not of the answer.
        var units = isThirdSide ? [] : ActiveTeam(call, other);
        var worn = units.SelectMany(unit => unit.EquipInfo ?? []).Select(equip => equip.EquipId).ToHashSet();
        var fleet = call.Ledger.Of<Fleet>(other);
        return new Defender(
            isThirdSide ? 0 : other,
            isThirdSide ? "GAUSS" : call.Server.Accounts.Name(other),
            call.Ledger.Of<Profile>(other).Lev,
            isThirdSide ? new REALM_INFO { Type = (byte)EREALM_TYPE.REALM_GAUSS, Rank = point.Row().Grade, Tier = 1, CurPoint = point.Id } : war.Ship(other),
            call.Ledger.Of<Bag>(other).Items.FindAll(item => worn.Contains(item.Idx)),
            isThirdSide ? [] : [Teams.Of(0, "", units)],
            [fleet.Ships[fleet.At(fleet.Active)]],
            units);
    }

    /// <summary>
    /// Takes the ticket of a team battle whose report never came: a player who starts another one, or signs in, has left it.
    /// </summary>
    public static void Forfeit(Call call)
    {
        if (!call.Ledger.Shared<RealmWarState>().Soldiers.TryGetValue(call.User, out var soldier) || soldier.BattlePoint == 0)
            return;
        soldier.BattlePoint = 0;
        if (!soldier.IsShipBattle && soldier.TicketDue is { } due && call.My<Wallet>() is var wallet && wallet.Count(ETICKET_TYPE.RVR_TICKET, due) > 0)
            wallet.Change(ETICKET_TYPE.RVR_TICKET, -1, due);
    }

    private static (RANK_INFO Rank, RVR_BATTLEPOINT_INFO Point, Delivery Won) End(Call call, uint pointId, bool isShipBattle, ERESULT_TYPE result)
    {
        var war = new War(call);
        Refusal.Unless(pointId != 0 && war.Me.BattlePoint == pointId && war.Me.IsShipBattle == isShipBattle && result <= ERESULT_TYPE.Draw);
        var (stage, sortie) = Sortie.End(call, StageOf(isShipBattle).Id);
        if (result != ERESULT_TYPE.Lose)
            sortie.RequireFought(call, stage);
        war.Me.BattlePoint = 0;
        var point = war.Point(pointId);
        if (!isShipBattle && war.Me.TicketDue is null)
            return (war.Standing(), point.Record(), new Delivery(call));
        war.Me.FightsInWeek++;
        var row = point.Row();
        var isWin = result == ERESULT_TYPE.Win;
        var worth = (isWin ? 1 : result == ERESULT_TYPE.Draw ? 0.35 : 0) * (isShipBattle ? 1.5 : 1);
        point.Capture(war.MyRealm, worth * (60 + (0.03 * row.MaxPoint)) * (point.Spot == Spots.WeakGarrison ? 1.5 : 1));
        if (!isShipBattle)
        {
            point.Of(war.MyRealm).Consume(SuppliesEaten);
            point.Against(war.MyRealm).Consume(SuppliesEaten);
        }
        var schooling = 1 + war.Bonus(ERVR_TECH_TYPE.TECH_PLANETREWARD_INCREASE_EXP);
        war.Honour(call.User, (4 + (worth * (26 + (10 * row.Grade)))) * schooling);

        var won = new Delivery(call);
        won.Spend(ETICKET_TYPE.RVR_TICKET, isShipBattle ? 0 : 1);
        var group = isShipBattle ? isWin ? row.ShipWinReward : row.ShipLoseReward : isWin ? row.WinReward : row.LoseReward;
        War.Draw(won, RvRBattleRewardTable.Instance.FindGroup(group), war.Luck(ERVR_TECH_TYPE.TECH_PLANETREWARD_DOUBLE_REWARD));
        won.GiveExp((uint)(worth * 20 * row.Grade * schooling));
        return (war.Standing(), point.Record(), won);
    }

    private static Stage StageOf(bool isShipBattle) =>
        StageTable.Instance.GetStageList("RVR").Find(stage => stage.Scene == (isShipBattle ? "rvr_ship" : "rvr_team")) ?? throw new Refusal(DEF.DB_NODATA);

    private static List<SUnitInfo> ActiveTeam(Call call, ulong user) =>
        call.Ledger.Of<Barracks>(user).MembersOf(call.Ledger.Of<Teams>(user).All.Find(team => team.TeamId == call.Ledger.Of<Profile>(user).ActiveTeam));

    private static double ShipClass(Call call, ulong user) =>
        ShipTable.Instance.Find(call.Ledger.Of<Fleet>(user).Active) is { } ship ? ship.GradeIndex + (0.5 * ship.SubGrade) : 0;
}
