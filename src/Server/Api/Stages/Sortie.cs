using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Units;

namespace OVMod.Server.Api.Stages;

/// <summary>The battle that a player is in. It has to end before it pays, and it pays once.</summary>
[Stored("Sortie")]
public sealed class Sortie
{
    public string Stage = "";
    public List<string> Units = [], Boosters = [];

    /// <summary>Sends units into a battle for its price in energy; they come back more worn.</summary>
    public static (Delivery Paid, List<DURABILITY_INFO> Worn) Begin(Call call, Stage stage, List<string> units)
    {
        Refusal.Unless(units.Count > 0 && units.Distinct().Count() == units.Count);
        Refusal.Unless(call.My<Profile>().Lev >= stage.RequireLevel);
        var paid = new Delivery(call);
        paid.Spend(ETICKET_TYPE.ENERGY_TICKET, stage.Energy);

        var barracks = call.My<Barracks>();
        var worn = new List<DURABILITY_INFO>();
        var wear = stage.DecDurabiliy * (1 - ResearchState.Bonus(call, "WEAR"));
        foreach (var idx in units)
        {
            var at = barracks.At(idx);
            var left = (uint)Math.Max(0, (int)UnitRules.Durability(call, barracks.Units[at]) - (int)WeightedDraw.Round(wear));
            var unit = UnitRules.Rest(barracks.Units[at].UnitInfo, left, call.Now);
            barracks.Set(at, unit);
            worn.Add(new DURABILITY_INFO { UnitIdx = idx, DurValue = left, DurUpdatedTime = unit.DurUpdatedTime });
        }

        var sortie = call.My<Sortie>();
        (sortie.Stage, sortie.Units, sortie.Boosters) = (stage.Id, units, []);
        return (paid, worn);
    }

    /// <summary>Refuses the request unless the player is in this very battle.</summary>
    public static (Stage Stage, Sortie Sortie) End(Call call, string stageId)
    {
        var sortie = call.My<Sortie>();
        var stage = StageTable.Instance.Find(stageId);
        Refusal.Unless(stage is not null && sortie.Stage == stageId);
        sortie.Stage = "";
        return (stage!, sortie);
    }

    public bool Has(string booster) => Boosters.Contains(booster);

    /// <summary>What a victory brings: experience for the captain, coins, and one thing of each reward group.</summary>
    public void Win(Call call, Stage stage, Delivery delivery)
    {
        var coins = Random.Shared.Next(stage.MinGamePoints, Math.Max(stage.MinGamePoints, stage.MaxGamePoints) + 1) * (1 + ResearchState.Bonus(call, "GPI"));
        delivery.Give(Configure.GAME_POINTS, (uint)(coins * (Has("BOOST_GOLD") ? 2 : 1)));
        for (var draws = (Has("BOOST_ITEM") ? 2 : 1) + WeightedDraw.Round(ResearchState.Bonus(call, "SECOND_FIND")); draws > 0; draws--)
            foreach (var id in stage.Reward)
                if (StageRewardTable.Instance.FindGroup(id)?.GetList() is { Count: > 0 } group)
                {
                    var reward = WeightedDraw.Draw(group, r => r.Probability);
                    delivery.GiveOrMail(reward.RewardType, (uint)Random.Shared.Next(reward.RewardValueMin, reward.RewardValueMax + 1));
                }

        delivery.Give(nameof(ETICKET_TYPE.ENERGY_TICKET), WeightedDraw.Round(stage.Energy * ResearchState.Bonus(call, "ENERGY_BACK")));
        delivery.GiveExp((uint)Lesson(stage));
    }

    /// <summary>What the units learn from a victory. Only the campaign teaches them.</summary>
    public List<UNITLEVEL_INFO> Teach(Call call, Stage stage)
    {
        var exp = Lesson(stage) * (1 + ResearchState.Bonus(call, "EXI"));
        var barracks = call.My<Barracks>();
        var levels = new List<UNITLEVEL_INFO>();
        foreach (var idx in Units)
        {
            var at = barracks.Units.FindIndex(u => u.UnitInfo.Idx == idx);
            if (at < 0)
                continue;
            var more = exp * (1 + UnitRules.Stats(call, barracks.Units[at]).GetStatValue(OVMod.Stats.Type.EXI, OVMod.Stats.ClampType.RAWFLOAT));
            var unit = UnitRules.Learn(barracks.Units[at].UnitInfo, more, call.Now);
            barracks.Set(at, unit);
            levels.Add(new UNITLEVEL_INFO { UnitIdx = idx, Exp = unit.Exp, Level = unit.Lev });
        }

        return levels;
    }

    private double Lesson(Stage stage) => stage.RewardExp * (Has("BOOST_EXP") ? 2.0 : 1);
}
