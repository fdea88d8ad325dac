/*
 * Starts and ends daily-mode battles and keeps ModeSystem informed about the state of the modes.
 * ReqDailyModeInfo loads that state, and the start and end answers each bring the entry of the
 * mode concerned, so the whole list need not be loaded again. The start sends the durability of
 * the team and stores the values that come back. The two durability helpers are shared with the
 * siege-war battles.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const string Cmd_DailyMode = "dailymode";
    public const string Cmd_StartSailyMode = "startdailymode";
    public const string Cmd_EndDailyMode = "enddailymode";

    public bool ReqDailyModeInfo(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_DailyMode,
        (idx, token) => new REQ_DAILYMODE { UserIdx = idx, szToken = token }, AnsDailyModeInfo, ReceiveCall);

    public bool ReqDailyModeStart(byte mode, Stage stage, Team team, ReceiveCallback? ReceiveCall)
    {
        // Built before Ask so that the count and the written records come from one list. A team of
        // 4 units sends a count of 4 and 4 records.
        var durabilities = Durabilities(team.GetList());
        return Ask(EHttpVer.POST, Cmd_StartSailyMode, (idx, token) => new REQ_DAILYMODESTART
        {
            UserIdx = idx,
            szToken = token,
            StageRefID = stage.Id,
            Mode = mode,
            DurabilityInfoNum = (ushort)durabilities.Count,
        }, writer => writer.WriteList(durabilities), AnsDailyModeStart, ReceiveCall);
    }

    /// <summary>
    /// Mode and stage are sent again, so the end does not lean on anything kept from
    /// ReqDailyModeStart.
    /// </summary>
    public bool ReqDailyModeEnd(byte mode, byte result, Stage stage, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_EndDailyMode,
        (idx, token) => new REQ_DAILYMODEEND { UserIdx = idx, szToken = token, StageRefID = stage.Id, Mode = mode, Result = result },
        AnsDailyModeEnd, ReceiveCall);

    /// <summary>The durability of the units that go into a battle.</summary>
    private static List<DURABILITY_INFO> Durabilities(List<Instance.Character> units) => units.ConvertAll(unit => new DURABILITY_INFO
    {
        UnitIdx = unit.Id,
        DurUpdatedTime = "",
        DurValue = (uint)unit.DurabilityCharger.Current,
    });

    /// <summary>
    /// Takes over durabilities from an answer, matching by unit id, so the order of the records
    /// does not matter and units that are not named keep their values.
    /// </summary>
    private static void ApplyDurabilities(List<DURABILITY_INFO> durabilities)
    {
        foreach (var info in durabilities)
        {
            // Skips ids that the inventory does not have. Without a local player this skips the
            // whole list.
            if (Local?.CharacterInventory.Find(info.UnitIdx) is not { } unit)
                continue;
            // Storing must come first: the next call has no arguments and works from what was
            // stored here.
            unit.StoreDurability(info.DurValue, info.DurUpdatedTime);
            unit.ApplyStoredDurability();
        }
    }

    /// <summary>
    /// DecodeAny lets the handler run for a refusal too, which is why the day is set under its own
    /// test while the modes are taken over either way.
    /// </summary>
    private static IRecv AnsDailyModeInfo(byte[] data) => DecodeAny(data, (ANS_DAILYMODE ans, List<DAILYMODE_INFO> modes) =>
    {
        // Without a ModeSystem there is no place for the answer, so it is dropped.
        if (Manager.GetSystem<ModeSystem>() is not { } system)
            return;
        // A refusal may still have modes, but not the day.
        if (IsSuccess(ans.Rtn))
            system.DayOfWeek = (DayOfWeek)ans.DayOfWeek;
        modes.ForEach(mode => system.UpdateInfo(mode));
    });

    /// <summary>
    /// Starting can change tickets as well as durabilities, so both are updated along with the
    /// mode's entry before the caller goes on.
    /// </summary>
    private static IRecv AnsDailyModeStart(byte[] data) => Decode(data, (ANS_DAILYMODESTART ans, List<TICKET_INFO> tickets, List<DURABILITY_INFO> durabilities) =>
    {
        ApplyDurabilities(durabilities);
        InGroup((player, group) => player.UpdateTickets(tickets, group));
        Manager.GetSystem<ModeSystem>()?.UpdateInfo(ans.DailyModeInfo);
    });

    /// <summary>
    /// Updates the mode's entry first, then applies the reward. The result handed on is the one
    /// from the answer.
    /// </summary>
    private static IRecv AnsDailyModeEnd(byte[] data) => Decode(data, (ANS_DAILYMODEEND ans, SAsset reward, List<UNITLEVEL_INFO> _) =>
    {
        Manager.GetSystem<ModeSystem>()?.UpdateInfo(ans.DailyModeInfo);
        Apply(reward);
        return SModeEndRecv.Create(ans.Rtn, reward, ans.Result);
    });
}
