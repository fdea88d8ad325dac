using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Units;

namespace OVMod.Server.Api.Stages;

/// <summary>The battle that a player is in. It has to end before it pays, and it pays once.</summary>
[Stored("Sortie")]
public sealed class Sortie
{
    /// <summary>A unit with a smaller share of its durability cannot fight; the decks ask for the same.</summary>
    private const double LeastDurability = 0.05;

    /// <summary>The share of a victory's experience that a defeat teaches, when it lasted as long as a good run.</summary>
    private const double DefeatLesson = 0.4;

    public string Stage = "", Began = "";
    public List<string> Units = [], Boosters = [];

    /// <summary>Sends units into a battle for its price in energy; they come back more worn. None may be away or worn out.</summary>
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
            var durability = UnitRules.Durability(call, barracks.Units[at]);
            Refusal.Unless(!barracks.IsAway(at));
            // The stored durability is cut to a whole number, the game's is not.
            Refusal.Unless(stage.DecDurabiliy == 0 || durability + 1 >= LeastDurability * UnitRules.MostDurability(barracks.Units[at].UnitInfo), DEF.NOTENOUGH_UNIT_DURBILITY);
            var left = (uint)Math.Max(0, (int)durability - (int)WeightedDraw.Round(wear));
            var unit = UnitRules.Rest(barracks.Units[at].UnitInfo, left, call.Now);
            barracks.Set(at, unit);
            worn.Add(new DURABILITY_INFO { UnitIdx = idx, DurValue = left, DurUpdatedTime = unit.DurUpdatedTime });
        }

        Note(call, stage, units);
        return (paid, worn);
    }

    /// <summary>Notes the battle as begun, without price or checks.</summary>
    public static void Note(Call call, Stage stage, List<string> units)
    {
        var sortie = call.My<Sortie>();
        (sortie.Stage, sortie.Began, sortie.Units, sortie.Boosters) = (stage.Id, ServerClock.Text(call.Now), units, []);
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

    /// <summary>The seconds that the quickest victory on a stage takes, from its start request on.</summary>
    public static uint ShortestWin(Stage stage) => Settings.Number(stage.NpcLevel > 0 ? "SHORTEST_STAGE_SECONDS" : "SHORTEST_DUEL_SECONDS", 0);

    /// <summary>Refuses a victory that is reported sooner after the battle's start than it could be won.</summary>
    public void RequireFought(Call call, Stage stage)
    {
        // A clock that was set back meanwhile costs nobody a victory.
        var seconds = (call.Now - ServerClock.Parse(Began)).TotalSeconds;
        Refusal.Unless(call.Server.HasFastBattles || seconds < 0 || seconds >= ShortestWin(stage));
    }

    public bool Has(string booster) => Boosters.Contains(booster);

    /// <summary>What a victory brings: experience for the captain, coins, and one thing of each reward group.</summary>
    public void Win(Call call, Stage stage, Delivery delivery)
    {
        RequireFought(call, stage);
        var coins = Random.Shared.Next(stage.MinGamePoints, Math.Max(stage.MinGamePoints, stage.MaxGamePoints) + 1) * (1 + ResearchState.Bonus(call, "GPI"));
        delivery.Give(Configure.GAME_POINTS, (uint)(coins * Boost("BOOST_GOLD")));
        for (var draws = WeightedDraw.Round(Boost("BOOST_ITEM") + ResearchState.Bonus(call, "SECOND_FIND")); draws > 0; draws--)
            foreach (var id in stage.Reward)
                if (StageRewardTable.Instance.FindGroup(id)?.GetList() is { Count: > 0 } group)
                {
                    var reward = WeightedDraw.Draw(group, r => r.Probability);
                    delivery.GiveOrMail(reward.RewardType, (uint)Random.Shared.Next(reward.RewardValueMin, reward.RewardValueMax + 1));
                }

        delivery.Give(nameof(ETICKET_TYPE.ENERGY_TICKET), WeightedDraw.Round(stage.Energy * ResearchState.Bonus(call, "ENERGY_BACK")));
        delivery.GiveExp((uint)Lesson(stage));
    }

    /// <summary>What the units learn from a defeat: the longer they held out, the more.</summary>
    public List<UNITLEVEL_INFO> TeachDefeat(Call call, Stage stage, uint playTime)
    {
        var seconds = call.Server.HasFastBattles ? playTime : Math.Clamp((call.Now - ServerClock.Parse(Began)).TotalSeconds, 0, playTime);
        return Teach(call, stage, DefeatLesson * Math.Min(1, seconds / Math.Max(1, stage.HTime)));
    }

    /// <summary>What the units learn from a victory, or a share of it. Only the campaign teaches them.</summary>
    public List<UNITLEVEL_INFO> Teach(Call call, Stage stage, double share = 1)
    {
        var exp = share * Lesson(stage) * (1 + ResearchState.Bonus(call, "EXI"));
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

    private double Lesson(Stage stage) => stage.RewardExp * Boost("BOOST_EXP");

    /// <summary>The factor in a booster's row; 1 when it was not taken along.</summary>
    private double Boost(string booster) => Has(booster) ? ItemTable.Instance.Find(booster)?.OptionalValue1 ?? 1 : 1;
}
