using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Stores;

public static class AdRequests
{
    [Request<ANS_WATCHADLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_AdList)]
    public static byte[] List(Call call)
    {
        var state = AdState.Current(call);
        return Answer.Of(default(ANS_WATCHADLIST), AdState.Kinds.Select(kind => state.Record(kind, call.Now)).ToList());
    }

    /// <summary>
    /// Pays for a watched video: with energy, or with a turn of one of the three prize wheels. A turn can also be bought
    /// with crystals. Without either, the answer contains only the counters.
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
            if (request.bCash == 0)
                state.Watch(kind, call.Now);
            else
                Refusal.Unless(isWheel);
            if (request.bCash != 0)
                delivery.Pay(EPOINT_TYPE.CASH_POINTS, Prices.WheelTurn);
            if (isWheel)
                prize = Turn(call, kind, delivery);
            else if (kind == EWATCHAD_TYPE.WATCHAD_TYPE_ENENGY_TICKET)
                delivery.Give(nameof(ETICKET_TYPE.ENERGY_TICKET), Settings.Number("WATCHAD_ENERGY_TICKETS", 0));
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

    /// <summary>Draws and gives a prize of a wheel. Returns the prize's id, at which the wheel stops.</summary>
    private static uint Turn(Call call, EWATCHAD_TYPE wheel, Delivery delivery)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_ROULETTE_REWARD");
        var prizes = RouletteRewardTable.Instance.GetList((uint)wheel, call.My<Profile>().Lev);
        Refusal.Unless(prizes.Count > 0);
        var prize = prizes[Dice.Now.Next(prizes.Count)];
        delivery.Give(prize.Article, (uint)Dice.Now.Next((int)prize.Min, (int)prize.Max + 1));
        return prize.Id;
    }
}
