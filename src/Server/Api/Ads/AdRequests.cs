using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Ads;

/// <summary>The rewarded videos watched today, by kind.</summary>
public sealed class AdState
{
    /// <summary>How many a day, and the seconds between two.</summary>
    private static readonly Dictionary<EWATCHAD_TYPE, (uint Most, uint Pause)> s_kinds = new()
    {
        [EWATCHAD_TYPE.WATCHAD_TYPE_ENENGY_TICKET] = (5, 600),
        [EWATCHAD_TYPE.WATCHAD_TYPE_RESPAWN] = (3, 0),
        [EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0] = (5, 300),
        [EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE1] = (3, 900),
        [EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE2] = (1, 3600),
        [EWATCHAD_TYPE.WATCHAD_TYPE_RESETACHIEVE] = (3, 1800),
        [EWATCHAD_TYPE.WATCHAD_TYPE_RESETGENERALPRODUCT] = (3, 1800),
    };

    public Dictionary<EWATCHAD_TYPE, uint> Watched = [];
    public Dictionary<EWATCHAD_TYPE, string> Last = [];
    public string Day = "";

    public static IEnumerable<EWATCHAD_TYPE> Kinds => s_kinds.Keys;

    public static AdState Current(Call call)
    {
        var state = call.My<AdState>();
        var today = ServerClock.Text(call.Now.Date);
        if (state.Day == today) return state;
        state.Day = today;
        state.Watched.Clear();
        return state;
    }

    /// <summary>Counts one. Refuses the request when there have been enough today, or when the last is too fresh.</summary>
    public void Watch(EWATCHAD_TYPE kind, DateTime now)
    {
        var info = Record(kind, now);
        Refusal.Unless(info.Count < info.MaxCount && info.Time >= info.RewardTime);
        Watched[kind] = info.Count + 1;
        Last[kind] = ServerClock.Text(now);
    }

    /// <summary>The game waits for what is missing from the time to the reward time.</summary>
    public WATCHAD_INFO Record(EWATCHAD_TYPE kind, DateTime now)
    {
        Refusal.Unless(s_kinds.TryGetValue(kind, out var rule));
        var passed = (now - ServerClock.Parse(Last.GetValueOrDefault(kind))).TotalSeconds;
        return new WATCHAD_INFO
        {
            Type = (byte)kind,
            Count = Watched.GetValueOrDefault(kind),
            MaxCount = rule.Most,
            Time = (uint)Math.Clamp(passed, 0, rule.Pause),
            RewardTime = rule.Pause,
        };
    }
}

public static class AdRequests
{
    private const uint EnergyForOne = 10;

    [Request<ANS_WATCHADLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_AdList)]
    public static byte[] List(Call call)
    {
        var state = AdState.Current(call);
        return Answer.Of(default(ANS_WATCHADLIST), AdState.Kinds.Select(kind => state.Record(kind, call.Now)).ToList());
    }

    /// <summary>
    /// Pays for a watched video: energy, or a turn of one of the three wheels, which cash turns too. With neither video
    /// nor cash it only tells the counters.
    /// </summary>
    [Request<ANS_RECVWATCHADREWARD>(EHttpVer.POST, HttpNetworkManager.Cmd_Adreward)]
    public static byte[] Reward(Call call)
    {
        var request = call.Read<REQ_RECVWATCHADREWARD>();
        var kind = (EWATCHAD_TYPE)request.Type;
        var state = AdState.Current(call);
        var delivery = new Delivery(call);
        var prize = 0u;
        if (request.bCash != 0 || request.bWatch != 0)
        {
            var isWheel = kind is EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE0 or EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE1 or EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE2;
            if (request.bCash == 0) state.Watch(kind, call.Now);
            else Refusal.Unless(isWheel);
            if (request.bCash != 0) delivery.Pay(EPOINT_TYPE.CASH_POINTS, Settings.Number("WATCHAD_ROULETTE_CASH_POINTS", 0));
            if (isWheel) prize = Turn(call, kind, delivery);
            else if (kind == EWATCHAD_TYPE.WATCHAD_TYPE_ENENGY_TICKET) delivery.Give(nameof(ETICKET_TYPE.ENERGY_TICKET), EnergyForOne);
        }

        var info = state.Record(kind, call.Now);
        return Answer.Of(
            new ANS_RECVWATCHADREWARD
            {
                Type = request.Type,
                Count = info.Count,
                MaxCount = info.MaxCount,
                Time = info.Time,
                RewardTime = info.RewardTime,
                Reward = prize,
                Lev = delivery.Lev,
                Exp = delivery.Exp,
            },
            delivery.Lists);
    }

    /// <summary>The id of the prize: the wheel stops there.</summary>
    private static uint Turn(Call call, EWATCHAD_TYPE wheel, Delivery delivery)
    {
        var prizes = RouletteRewardTable.Instance.GetList((uint)wheel, call.My<Profile>().Lev);
        Refusal.Unless(prizes.Count > 0);
        var prize = prizes[Random.Shared.Next(prizes.Count)];
        delivery.Give(prize.Article, (uint)Random.Shared.Next((int)prize.Min, (int)prize.Max + 1));
        return prize.Id;
    }
}
