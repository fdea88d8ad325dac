/*
 * Serves the campaign battles: it lists a player's records, starts a battle and ends it. Start
 * checks that the stage is open, lets Sortie.Begin take the price and store the battle, and then
 * adds the boosters to it. End takes the stored battle back through Sortie.End, so a battle has to
 * be started before it can end. Victories go to StageState, which Start reads to decide whether a
 * stage is open.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Stages;

[Stored("StageState")]
public sealed class StageState
{
    public List<PVERECORD_INFO> Records = [];
    public string Last = "";

    /// <summary>
    /// End records at least 1 second, so a time above 0 marks a victory.
    /// </summary>
    public bool IsCleared(string stage) => Records.Exists(r => r.RefId == stage && r.PlayTime > 0);

    /// <summary>Records a victory, and keeps the best time and the most badges.</summary>
    public void Note(string stage, uint time, byte badges)
    {
        var at = Records.FindIndex(r => r.RefId == stage);
        if (at < 0)
            Records.Add(new PVERECORD_INFO { RefId = stage, PlayTime = time, Grade = badges });
        else
            Records[at] = Records[at] with { PlayTime = Math.Min(Records[at].PlayTime, time), Grade = Math.Max(Records[at].Grade, badges) };
    }
}

public static class StageRequests
{
    [Request<ANS_PVERECORD>(EHttpVer.POST, HttpNetworkManager.Cmd_PveRecode)]
    public static byte[] Records(Call call)
    {
        var state = call.My<StageState>();
        return Answer.Of(new ANS_PVERECORD { LastStageRefID = state.Last }, state.Records);
    }

    [Request<ANS_STARTPVESTAGE>(EHttpVer.POST, HttpNetworkManager.Cmd_PveStage)]
    public static byte[] Start(Call call)
    {
        var request = call.Read<REQ_STARTPVESTAGE>();
        var boosters = call.ReadList<USEITEM_INFO>(request.UseItemInfoNum);
        var stage = StageTable.Instance.Find(request.StageRefID);
        var state = call.My<StageState>();
        // A stage is open when it requires no other stage, when the required one is cleared, or
        // when it has been cleared itself.
        Refusal.Unless(stage is { IsPvE: true } && (stage.RequireStage is "" or "0" || state.IsCleared(stage.RequireStage) || state.IsCleared(stage.Id)));

        var teams = call.My<Teams>();
        var (paid, worn) = Sortie.Begin(call, stage!, Teams.Members(teams.All[teams.At(request.TeamId)]));
        var bag = call.My<Bag>();
        var used = new List<USEITEM_INFO>();
        // This has to follow Sortie.Begin, which gives the battle a new, empty booster list.
        foreach (var booster in boosters)
        {
            var item = ItemTable.Instance.Find(bag.Items[bag.At(booster.Idx)].ItemRefId);
            // The check is by item id, so two bag entries of the same booster are refused too.
            Refusal.Unless(item?.Type == "BOOSTER" && !call.My<Sortie>().Has(item.Id));
            call.My<Sortie>().Boosters.Add(item!.Id);
            used.Add(bag.Take(booster.Idx, 1));
        }

        state.Last = stage!.Id;
        return Answer.Of(new ANS_STARTPVESTAGE { StageRefID = stage.Id }, paid.Tickets, paid.Points, used, worn);
    }

    [Request<ANS_STARTPVEEND>(EHttpVer.DELETE, HttpNetworkManager.Cmd_PveStage)]
    public static byte[] End(Call call)
    {
        var request = call.Read<REQ_STARTPVEEND>();
        var (stage, sortie) = Sortie.End(call, request.StageRefID);
        Refusal.Unless(stage.IsPvE);
        var answer = new ANS_STARTPVEEND { StageRefID = stage.Id, Result = request.Result, PlayTime = Math.Max(1, request.PlayTime), Grade = 1 };
        var delivery = new Delivery(call);
        if (request.Result != (byte)ERESULT_TYPE.Success)
            return Answer.Of(answer, [.. delivery.Lists, sortie.TeachDefeat(call, stage, request.PlayTime)]);

        // A reported time below the minimum is raised to it. With a minimum of 30, a report of 5
        // is recorded as 30, which also limits the badges.
        answer.PlayTime = Math.Max(answer.PlayTime, Sortie.ShortestWin(stage));
        answer.Grade = Math.Clamp(request.Grade, (byte)1, MostBadges(stage, answer.PlayTime));
        // Win refuses a victory that came too early, so it runs before the record is written.
        sortie.Win(call, stage, delivery);
        call.My<StageState>().Note(stage.Id, answer.PlayTime, answer.Grade);
        var profile = call.My<Profile>();
        // The ids are compared by character code, and a victory in a stage that sorts earlier
        // leaves PveArrival unchanged.
        if (string.CompareOrdinal(profile.PveArrival, stage.Id) < 0)
            profile.PveArrival = stage.Id;
        answer.isDoubleExp = sortie.Has("BOOST_EXP") ? (byte)1 : (byte)0;
        answer.isDoubleGamePoint = sortie.Has("BOOST_GOLD") ? (byte)1 : (byte)0;
        answer.isDoubleItem = sortie.Has("BOOST_ITEM") ? (byte)1 : (byte)0;
        (answer.Lev, answer.Exp) = (delivery.Lev, delivery.Exp);
        return Answer.Of(answer, [.. delivery.Lists, sortie.Teach(call, stage)]);
    }

    /// <summary>
    /// With an HTime of 60 and an LTime of 120, 60 seconds allow 3 badges, 61 allow 2 and 121 allow
    /// 1.
    /// </summary>
    private static byte MostBadges(Stage stage, uint time) => time <= stage.HTime ? (byte)3 : time <= stage.LTime ? (byte)2 : (byte)1;
}
