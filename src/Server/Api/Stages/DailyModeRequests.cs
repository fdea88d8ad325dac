/*
 * Runs the daily battle modes: lists what a player has done today, starts a battle and settles its
 * end. The counts and bays are in DailyModeState, and each request calls Renew with the present
 * day before it reads them. Start checks the stage, team, bay and count before Sortie.Begin, and
 * End gets the stage and sortie back from Sortie.End to pay the rewards. Break-through stages also
 * have a bay, which decides the order of battles and extra rewards.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Stages;

public static class DailyModeRequests
{
    [Request<ANS_DAILYMODE>(EHttpVer.POST, HttpNetworkManager.Cmd_DailyMode)]
    public static byte[] List(Call call)
    {
        var state = call.My<DailyModeState>();
        state.Renew(call.Today);
        // A mode that was never played has no entry yet, but the lobby needs one to show the remaining battles.
        state.Set(state.Find((byte)EDAILY_MODES.BOSS));
        state.Set(state.Find((byte)EDAILY_MODES.SURVIVAL));
        return Answer.Of(new ANS_DAILYMODE { DayOfWeek = (uint)call.Now.DayOfWeek }, state.Modes);
    }

    /// <summary>
    /// Starts a battle, which counts from now on. In the break-through mode a player goes from bay to bay, and each bay has
    /// a required level.
    /// </summary>
    [Request<ANS_DAILYMODESTART>(EHttpVer.POST, HttpNetworkManager.Cmd_StartSailyMode)]
    public static byte[] Start(Call call)
    {
        var request = call.Read<REQ_DAILYMODESTART>();
        var units = call.ReadList<DURABILITY_INFO>(request.DurabilityInfoNum).ConvertAll(d => d.UnitIdx);
        var mode = (EDAILY_MODES)request.Mode;
        var stage = StageTable.Instance.Find(request.StageRefID);
        // An unknown stage has no category and is refused here, which is why the stage can be used
        // without a null check below.
        Refusal.Unless(stage?.Category == mode.ToString());
        if (mode is EDAILY_MODES.BOSS or EDAILY_MODES.SURVIVAL)
            Unlocks.Require(call, $"SYSTEM_UNLOCK_{mode}");
        // The units must be exactly the members of one saved team. Their order does not matter.
        Refusal.Unless(call.My<Teams>().All.Exists(team => Teams.Members(team).ToHashSet().SetEquals(units)));

        var state = call.My<DailyModeState>();
        state.Renew(call.Today);
        var info = state.Find(request.Mode);
        var bay = Bay(mode, stage!);
        // All bays of a day count as one battle.
        Refusal.Unless(bay is null || (bay.Index == info.DailyBay + 1 && call.My<Profile>().Lev >= bay.PlayerLevel));
        // Only the first bay raises the count, so going on to bay 2 is free. Battles without a bay
        // count each time.
        if (bay is null or { Index: 1 })
            info.Count++;
        // The count already includes this battle. With a limit of 2, the second start passes and
        // the third is refused.
        Refusal.Unless(info.Count <= Settings.Number($"DAILY_MODE_{mode}_AVAILABLE_COUNT", 2));

        var (paid, worn) = Sortie.Begin(call, stage!, units);
        state.Set(info);
        return Answer.Of(new ANS_DAILYMODESTART { StageRefID = stage!.Id, DailyModeInfo = info }, paid.Tickets, worn);
    }

    [Request<ANS_DAILYMODEEND>(EHttpVer.POST, HttpNetworkManager.Cmd_EndDailyMode)]
    public static byte[] End(Call call)
    {
        var request = call.Read<REQ_DAILYMODEEND>();
        var (stage, sortie) = Sortie.End(call, request.StageRefID);
        // The mode must fit the stage that was really fought, or the win would be booked under
        // another mode.
        Refusal.Unless(stage.Category == ((EDAILY_MODES)request.Mode).ToString());
        var state = call.My<DailyModeState>();
        state.Renew(call.Today);
        var info = state.Find(request.Mode);
        var delivery = new Delivery(call);
        if (request.Result == (byte)ERESULT_TYPE.Success)
        {
            sortie.Win(call, stage, delivery);
            if (Bay((EDAILY_MODES)request.Mode, stage) is { } bay)
            {
                // The first-clear reward needs a bay beyond the furthest one won. With FinalBay at
                // 4, a win in bay 5 pays both rewards, and a later win in bay 3 pays only the
                // usual one.
                if (bay.Index > info.FinalBay)
                    delivery.Give(bay.FirstClearRewardType, (uint)bay.FirstClearRewardValue);
                delivery.Give(bay.ClearRewardType, (uint)bay.ClearRewardValue);
                info.FinalBay = Math.Max(info.FinalBay, (uint)bay.Index);
                // A battle that began yesterday does not advance today's bays. Otherwise winning
                // bay 4 after midnight would open bay 5 without the counted start in bay 1.
                if (DateOnly.FromDateTime(sortie.Began) == call.Today)
                    info.DailyBay = (uint)bay.Index;
                state.Set(info);
            }
        }
        else if (request.Mode == (byte)EDAILY_MODES.SURVIVAL)
        {
            sortie.PayDefeat(call, stage);
        }

        return Answer.Of(
            new ANS_DAILYMODEEND { StageRefID = stage.Id, DailyModeInfo = info, Result = request.Result, Lev = delivery.Lev, Exp = delivery.Exp },
            [.. delivery.Lists, null]);
    }

    /// <summary>
    /// Gives null for the other modes, and for a stage that no bay uses.
    /// </summary>
    private static BThroughBay? Bay(EDAILY_MODES mode, Stage stage) =>
        mode == EDAILY_MODES.BREAK_THROUGH ? BThroughTable.Instance.GetList().Find(b => b.Stage == stage.Id) : null;
}
