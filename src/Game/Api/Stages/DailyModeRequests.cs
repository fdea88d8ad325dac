using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public bool ReqDailyModeInfo(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_DailyMode,
        (idx, token) => new REQ_DAILYMODE { UserIdx = idx, szToken = token }, AnsDailyModeInfo, ReceiveCall);

    public bool ReqDailyModeStart(byte mode, Stage stage, Team team, ReceiveCallback? ReceiveCall)
    {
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

    private static void ApplyDurabilities(List<DURABILITY_INFO> durabilities)
    {
        foreach (var info in durabilities)
        {
            if (Local?.CharacterInventory.Find(info.UnitIdx) is not { } unit)
                continue;
            unit.StoreDurability(info.DurValue, info.DurUpdatedTime);
            unit.ApplyStoredDurability();
        }
    }

    private static IRecv AnsDailyModeInfo(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_DAILYMODE>();
        var modes = reader.ReadList<DAILYMODE_INFO>(ans.DailyModeInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (Manager.GetSystem<ModeSystem>() is { } system)
        {
            // A refusal may still have modes, but not the day.
            if (IsSuccess(ans.Rtn))
                system.DayOfWeek = (DayOfWeek)ans.DayOfWeek;
            foreach (var mode in modes)
                system.UpdateInfo(mode);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsDailyModeStart(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_DAILYMODESTART>();
        var tickets = reader.ReadList<TICKET_INFO>(ans.TicketInfoNum);
        var durabilities = reader.ReadList<DURABILITY_INFO>(ans.DurabilityInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            ApplyDurabilities(durabilities);
            InGroup((player, group) => player.UpdateTickets(tickets, group));
            Manager.GetSystem<ModeSystem>()?.UpdateInfo(ans.DailyModeInfo);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsDailyModeEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_DAILYMODEEND>();
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        reader.ReadList<UNITLEVEL_INFO>(ans.UnitLevelInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            Manager.GetSystem<ModeSystem>()?.UpdateInfo(ans.DailyModeInfo);
            Apply(reward);
        }
        return SModeEndRecv.Create(ans.Rtn, reward, ans.Result);
    }
}
