using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Units;

namespace OVMod.Server.Api.Stages;

/// <summary>The battle that a player has started. Rewards are paid once, when it ends.</summary>
[Stored("Sortie")]
public sealed class Sortie
{
    /// <summary>A unit needs at least this share of its durability to fight. The game's decks have the same limit.</summary>
    private const double LeastDurability = 0.05;

    /// <summary>The share of a victory's experience for a defeat that lasted as long as a good battle.</summary>
    private const double DefeatLesson = 0.4;

    public string Stage = "";
    public DateTime Began;
    public List<string> Units = [], Boosters = [];

    /// <summary>Starts a battle: takes its energy and wears out the units. Refuses the request when a unit is away or too worn.</summary>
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
            // The server stores a whole number and the game does not, so a difference of 1 is allowed.
            Refusal.Unless(stage.DecDurabiliy == 0 || durability + 1 >= LeastDurability * UnitRules.MostDurability(barracks.Units[at].UnitInfo), DEF.NOTENOUGH_UNIT_DURBILITY);
            var left = (uint)Math.Max(0, (int)durability - (int)WeightedDraw.Round(wear));
            var unit = UnitRules.Rest(barracks.Units[at].UnitInfo, left, call.Now);
            barracks.Set(at, unit);
            worn.Add(new DURABILITY_INFO { UnitIdx = idx, DurValue = left, DurUpdatedTime = unit.DurUpdatedTime });
        }

        Note(call, stage, units);
        return (paid, worn);
    }

    /// <summary>Stores the battle as started, without price or checks.</summary>
    public static void Note(Call call, Stage stage, List<string> units)
    {
        var sortie = call.My<Sortie>();
        (sortie.Stage, sortie.Began, sortie.Units, sortie.Boosters) = (stage.Id, call.Now, units, []);
    }

    /// <summary>Ends the battle. Refuses the request when the player has not started this one.</summary>
    public static (Stage Stage, Sortie Sortie) End(Call call, string stageId)
    {
        var sortie = call.My<Sortie>();
        var stage = StageTable.Instance.Find(stageId);
        Refusal.Unless(stage is not null && sortie.Stage == stageId);
        sortie.Stage = "";
        return (stage!, sortie);
    }

    /// <summary>The shortest time in seconds between the start of a battle and a victory.</summary>
    public static uint ShortestWin(Stage stage) => Settings.Number(stage.NpcLevel > 0 ? "SHORTEST_STAGE_SECONDS" : "SHORTEST_DUEL_SECONDS", 0);

    /// <summary>Refuses the request when a victory is reported earlier than it is possible.</summary>
    public void RequireFought(Call call, Stage stage) =>
        Refusal.Unless(call.Server.HasFastBattles || (call.Now - Began).TotalSeconds >= ShortestWin(stage));

    public bool Has(string booster) => Boosters.Contains(booster);

    /// <summary>Gives the rewards of a victory: experience for the player, coins, and one article of each reward group.</summary>
    public void Win(Call call, Stage stage, Delivery delivery)
    {
        RequireFought(call, stage);
        var coins = Dice.Now.Next(stage.MinGamePoints, Math.Max(stage.MinGamePoints, stage.MaxGamePoints) + 1) * (1 + ResearchState.Bonus(call, "GPI"));
        delivery.Give(Configure.GAME_POINTS, (uint)(coins * Boost("BOOST_GOLD")));
        for (var draws = WeightedDraw.Round(Boost("BOOST_ITEM") + ResearchState.Bonus(call, "SECOND_FIND")); draws > 0; draws--)
            foreach (var id in stage.Reward)
                if (StageRewardTable.Instance.FindGroup(id)?.GetList() is { Count: > 0 } group)
                {
                    var reward = WeightedDraw.Draw(group, r => r.Probability);
                    delivery.Give(reward.RewardType, (uint)Dice.Now.Next(reward.RewardValueMin, reward.RewardValueMax + 1));
                }

        delivery.Give(nameof(ETICKET_TYPE.ENERGY_TICKET), WeightedDraw.Round(stage.Energy * ResearchState.Bonus(call, "ENERGY_BACK")));
        delivery.GiveExp((uint)Lesson(stage));
    }

    /// <summary>
    /// Gives a share of the tokens for a lost survival battle; more for a longer one. They come by mail, because the game shows
    /// no rewards after a defeat.
    /// </summary>
    public void PayDefeat(Call call, Stage stage)
    {
        const string tokens = nameof(EPOINT_TYPE.SUR_POINTS);
        var victory = stage.Reward.SelectMany(id => StageRewardTable.Instance.FindGroup(id)?.GetList() ?? []).FirstOrDefault(reward => reward.RewardType == tokens);
        var share = DefeatLesson * Math.Clamp((call.Now - Began).TotalSeconds / Math.Max(1, stage.HTime), 0, 1);
        if ((uint)(share * (victory?.RewardValueMin ?? 0)) is > 0 and var amount)
            Social.Mailbox.Post(call, Social.Mailbox.Write(call, "MAIL_SURVIVAL", tokens, amount));
    }

    /// <summary>Gives the units experience for a defeat; more for a longer battle.</summary>
    public List<UNITLEVEL_INFO> TeachDefeat(Call call, Stage stage, uint playTime)
    {
        var seconds = call.Server.HasFastBattles ? playTime : Math.Clamp((call.Now - Began).TotalSeconds, 0, playTime);
        return Teach(call, stage, DefeatLesson * Math.Min(1, seconds / Math.Max(1, stage.HTime)));
    }

    /// <summary>Gives the units experience for a victory, or a share of it. Only campaign battles do this.</summary>
    public List<UNITLEVEL_INFO> Teach(Call call, Stage stage, double share = 1)
    {
        var exp = share * Lesson(stage) * (1 + ResearchState.Bonus(call, "EXI"));
        var barracks = call.My<Barracks>();
        var team = Units.ConvertAll(idx => barracks.Units.FindIndex(u => u.UnitInfo.Idx == idx)).FindAll(static at => at >= 0);
        var bonus = 1 + UnitRules.TeamBonus(team.ConvertAll(at => barracks.Units[at]), OVMod.Stats.Type.EXI);
        var levels = new List<UNITLEVEL_INFO>();
        foreach (var at in team)
        {
            var more = exp * (bonus + UnitRules.Stats(call, barracks.Units[at]).GetStatValue(OVMod.Stats.Type.EXI, OVMod.Stats.ClampType.RAWFLOAT));
            var unit = UnitRules.Learn(barracks.Units[at].UnitInfo, more, call.Now);
            barracks.Set(at, unit);
            levels.Add(new UNITLEVEL_INFO { UnitIdx = unit.Idx, Exp = unit.Exp, Level = unit.Lev });
        }

        return levels;
    }

    private double Lesson(Stage stage) => stage.RewardExp * Boost("BOOST_EXP");

    /// <summary>The factor of a booster; 1 when the player has not used it in this battle.</summary>
    private double Boost(string booster) => Has(booster) ? ItemTable.Instance.Find(booster)?.OptionalValue1 ?? 1 : 1;
}
