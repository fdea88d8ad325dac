/*
 * Sends the calls for the PvE records and for the start and end of a PvE stage, and applies the
 * answers. A Req method gives Ask the verb, the command, a builder for the request record, an Ans
 * handler and the caller's callback. The handler decodes the bytes into the answer record and its
 * lists, then updates PlayRecordManager and the local player's items and units. When a won stage
 * changes the records, the handler also reports it to the tracking services, some events only
 * once.
 */
using System.Globalization;
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Network;

// The stages of the campaign.
public partial class HttpNetworkManager
{
    public const string Cmd_Pve = "pve";
    public const string Cmd_PveRecode = "pverecode";
    /// <summary>
    /// Serves two calls: POST starts a stage and DELETE ends it.
    /// </summary>
    public const string Cmd_PveStage = "pvestage";

    public bool ReqPvERecord(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PveRecode,
        (idx, token) => new REQ_PVERECORD { UserIdx = idx, szToken = token }, AnsPvERecord, ReceiveCall);

    public bool ReqPveStart(Stage stage, Team team, List<Instance.Item>? boosterItemList, ReceiveCallback? ReceiveCall)
    {
        // Each list entry spends one piece, and a null list gives no entries. Both lists exist
        // before Ask runs, so the counts in the record and the entries written come from the same
        // objects.
        var boosters = (boosterItemList ?? []).ConvertAll(item => new USEITEM_INFO { Idx = item.Id, ItemRefId = item.RefId, Amount = 1 });
        var durabilities = Durabilities(team.GetList());
        return Ask(EHttpVer.POST, Cmd_PveStage, (idx, token) => new REQ_STARTPVESTAGE
        {
            UserIdx = idx,
            szToken = token,
            StageRefID = stage.Id,
            TeamId = (uint)team.Index,
            UseItemInfoNum = (ushort)boosters.Count,
            DurabilityInfoNum = (ushort)durabilities.Count,
        }, writer =>
        {
            // The lists go out in the order of the record's two count fields.
            writer.WriteList(boosters);
            writer.WriteList(durabilities);
        }, AnsPveStart, ReceiveCall);
    }

    /// <summary>
    /// A negative play time is raised to 0 first, because the cast to uint would turn -1 into
    /// 4294967295.
    /// </summary>
    public bool ReqPveEnd(Stage stage, Team team, int playTime, int grade, ERESULT_TYPE result, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.DELETE, Cmd_PveStage, (idx, token) => new REQ_STARTPVEEND
        {
            UserIdx = idx,
            szToken = token,
            StageRefID = stage.Id,
            PlayTime = (uint)Math.Max(0, playTime),
            Result = (byte)result,
            Grade = (byte)grade,
            TeamId = (uint)team.Index,
        }, AnsPveEnd, ReceiveCall);

    private static IRecv AnsPvERecord(byte[] data) => DecodeAny(data, (ANS_PVERECORD ans, List<PVERECORD_INFO> records) =>
    {
        // A refusal may have records too. If it has none, the known ones must stay.
        if (IsSuccess(ans.Rtn) || records.Count > 0)
            PlayRecordManager.Initialize(ans.LastStageRefID, records);
    });

    /// <summary>
    /// Boosters that the inventory no longer finds come back as null and are dropped by OfType.
    /// With no Local, the argument of UseFieldItems is not evaluated at all.
    /// </summary>
    private static IRecv AnsPveStart(byte[] data) => Decode(data, (
        ANS_STARTPVESTAGE ans,
        List<TICKET_INFO> tickets,
        List<POINT_INFO> points,
        List<USEITEM_INFO> used,
        List<DURABILITY_INFO> durabilities) =>
    {
        PlayRecordManager.LastRecordId = ans.StageRefID;
        ApplyDurabilities(durabilities);
        // The boosters are used first, because the counts in the answer already include them.
        Local?.UseFieldItems([.. used.Select(info => Local.Inventory.Find(info.Idx)).OfType<Instance.Item>()]);
        Apply(points, used, tickets);
    });

    private static IRecv AnsPveEnd(byte[] data) => Decode(data, (ANS_STARTPVEEND ans, SAsset reward, List<UNITLEVEL_INFO> levels) =>
    {
        // Levels are applied whatever the result was; the record and the reward need a success,
        // judged by the answer's own Result.
        ApplyLevels(levels);
        if (ans.Result == (byte)ERESULT_TYPE.Success)
        {
            if (PlayRecordManager.Update(ans.StageRefID, ans.PlayTime, ans.Grade))
                TellFirstClear(ans.StageRefID);
            Apply(reward);
        }
        return new SPveEndRecv
        {
            DataRtn = ans.Rtn,
            Reward = reward,
            Result = (ERESULT_TYPE)ans.Result,
            Grade = ans.Grade,
            DoubleExp = ans.isDoubleExp != 0,
            DoubleGamePoint = ans.isDoubleGamePoint != 0,
            DoubleItem = ans.isDoubleItem != 0,
        };
    });

    /// <summary>Applies the levels that units have reached in a battle, and the durability that was held back until its end.</summary>
    private static void ApplyLevels(List<UNITLEVEL_INFO> levels)
    {
        foreach (var info in levels)
        {
            // The entry is skipped when the unit is not found or there is no local player.
            if (Local?.CharacterInventory.Find(info.UnitIdx) is not { } unit)
                continue;
            unit.SetLevelInfo(info.Level, info.Exp);
            unit.ApplyStoredDurability();
        }
    }

    private static void TellFirstClear(string stageId)
    {
        // NumberStyles.None accepts digits only. For "100105" both events below go out; for
        // "100112", outside the range, only the retention event does.
        int.TryParse(stageId, NumberStyles.None, CultureInfo.InvariantCulture, out var stage);
        if (stage is >= 100101 and <= 100111)
            IgawrksManager.FirstTimeExperience("stage_clear_" + stage);
        IgawrksManager.Retention("stage_clear_" + stage);
        if (stage == 100101)
            TellOnce("LOG_PLAY_TIME_5MIN", SystemEvent.play_time_5min);
        else if (stage == 100111)
            TellOnce("LOG_PLAY_TIME_10MIN", SystemEvent.play_time_30min);
    }

    private static void TellOnce(string mark, SystemEvent systemEvent)
    {
        // The mark in the player's preferences is what makes the event single: it is 0 until the
        // first call sets it to 1.
        if (Prefs.GetInt(Prefs.Type.Player, mark, 0) > 0)
            return;
        if (ThirdPartyManager.IsValidInstance)
            ThirdPartyManager.Instance!.Event(systemEvent);
        Prefs.SetInt(Prefs.Type.Player, mark, 1);
    }
}
