/*
 * Simulates a whole campaign without the battle engine and checks how long it takes. The test
 * walks the stages in order: IsReadyFor first spends all that can be spent and then compares
 * strengths, and while it says no, Win is called on the stage that WhereToRepeat picks. Win adds
 * coins, experience and drops, which wait in the bag until the next Spend. Campaign holds the
 * state that carries over (bag, coins, stages won, team), while Recruit and Worn hold the growth
 * of one unit and one piece of gear. The fixed seed makes the draws repeatable.
 */
using OVMod.Data;
using OVMod.Stats;

namespace OVMod.Tests.Content.Tables;

/// <summary>
/// Three units from the first day fight through the whole story on paper, with the loot, prices and parts of the
/// real tables. They spend whatever they have at once and repeat a stage as long as the next one is too hard.
/// </summary>
public sealed class CampaignBalanceTests
{
    public CampaignBalanceTests() => RealTables.Load();

    /// <summary>Enough battles for many evenings, never a wall that only patience breaks, and nobody left behind.</summary>
    [Fact]
    public void The_story_can_be_played_to_its_end()
    {
        var campaign = new Campaign(seed: 1);
        foreach (var stage in campaign.Stages)
        {
            var repeats = 0;
            for (; !campaign.IsReadyFor(stage); repeats++)
            {
                // Without this limit, a stage that the team can never reach would keep the loop
                // running for ever. The message shows the campaign's state, so one can see what
                // the team was stuck on.
                Assert.True(repeats < 150, $"Stage {stage.Id} cannot be reached: {campaign}");
                campaign.Win(campaign.WhereToRepeat());
            }
            campaign.Win(stage);
        }
        // Repeats count too, so changed prices, drops or experience can push the total out of this
        // range even if every stage is still reachable.
        Assert.InRange(campaign.Battles, 90, 350);
        Assert.All(campaign.Team, unit => Assert.InRange((int)unit.Row.Grade, 3, 6));
    }

    /// <summary>
    /// One worn piece. Upgrades counts from 0 within the current Row and starts again at 0 when a
    /// promotion replaces Row.
    /// </summary>
    private sealed class Worn(Item row)
    {
        public Item Row = row;
        public uint Upgrades;
    }

    private sealed class Recruit(string line, string weapon)
    {
        /// <summary>
        /// A grade is part of the row's id, so a line such as unit-shrike starts as unit-shrikeG1;
        /// later rows come from the Result of a promotion.
        /// </summary>
        public Character Row = CharacterTable.Instance.Find(line + "G1")!;
        /// <summary>
        /// The places follow the order of s_slots: weapon, core, backpack. A place is null until
        /// something for it drops.
        /// </summary>
        public readonly Worn?[] Gear = [new(ItemTable.Instance.Find(weapon)!), null, null];
        public uint Level = 1, Exp, Upgrades;

        public bool IsGrown => Level >= Row.MaxLevel;

        public void Learn(long exp)
        {
            // The sum is made as a long and capped before the cast. With 900 experience, a gain of
            // 300 and a MaxExp of 1000, the unit ends at 1000 and the other 200 are lost. Taking
            // the larger level means that a level once reached is kept, whatever row the unit has
            // by then.
            Exp = (uint)long.Min(Exp + exp, Row.MaxExp);
            Level = uint.Max(Level, (uint)Row.CalculateLevel(Exp));
        }

        /// <summary>
        /// Builds a new controller each time from the row, the gear and the upgrades, so nothing
        /// from an earlier purchase lingers in it. Reset comes last, after all stats are added.
        /// </summary>
        public Controller ForBattle()
        {
            var controller = new Controller { Level = Level };
            controller.SetBaseInfo(Row.BaseStatList(0)!);
            foreach (var worn in Gear)
                if (worn is not null)
                {
                    var stats = worn.Row.BaseStatList(0)!;
                    controller.Add(stats);
                    if (stats.GetUpgradeStat(worn.Upgrades) is { } gain)
                        controller.Add(new List<OVMod.Stats.Stats> { gain });
                }
            // A unit without upgrades has no such row to look up. The key joins vocation, grade
            // and upgrade count, so the third upgrade at grade 2 ends in _2_3_.
            if (Upgrades > 0)
                controller.Add(CharUpStatsTable.Instance.Find($"UP_{Row.Vocation}_{Row.Grade}_{Upgrades}_", 0)!);
            controller.Reset();
            return controller;
        }
    }

    private sealed class Campaign(int seed)
    {
        /// <summary>
        /// The index of a category in s_slots is also its index in Recruit.Gear, so the two orders
        /// must change together.
        /// </summary>
        private static readonly string[] s_slots = ["WEAPON", "CORE", "BACKPACK"], s_lessons = ["EXP_SMALL", "EXP_MEDIUM", "EXP_LARGE"];

        public readonly Recruit[] Team = [new("unit-shrike", "WP_SICKLES_1"), new("unit-mistral", "WP_PLUMBLINE_1"), new("unit-terrapin", "WP_GATEHOUSE_1")];
        /// <summary>
        /// The order of this array is the order of the story: Win turns an index in it into
        /// progress, and WhereToRepeat takes stages from its start.
        /// </summary>
        public readonly Stage[] Stages = [.. StageTable.Instance.GetStageList("PVE").Where(stage => stage.Diff == 0)];
        public int Battles;

        private readonly Random m_random = new(seed);
        private readonly Dictionary<string, long> m_bag = [];
        private long m_coins = 10_000;
        private int m_won;

        public override string ToString() =>
            $"{Battles} battles, {m_coins} coins, " + string.Join(", ", Team.Select(unit => $"{unit.Row.Id} level {unit.Level} +{unit.Upgrades}"));

        public bool IsReadyFor(Stage stage)
        {
            // Asking has a side effect: everything won since the last question is spent first, so
            // the margin is that of the team at its best. A margin of 1.3 asks for some reserve
            // over an even fight.
            Spend();
            return PaperBattle.Margin(stage, Team.Select(unit => unit.ForBattle())) >= 1.3;
        }

        /// <summary>The newest stage, unless a unit waits for a part that drops elsewhere.</summary>
        public Stage WhereToRepeat()
        {
            // Stages won so far, newest first. Before the first win m_won is 0, and the lower
            // limit of 1 still leaves the first stage to play.
            var played = Stages.Take(int.Max(1, m_won)).Reverse().ToArray();
            // The first part that a fully levelled unit lacks decides, and the newest stage that
            // can drop it is chosen. A part that no played stage drops is passed over.
            foreach (var unit in Team)
                if (unit.IsGrown && PromotionTable.Instance.Find(unit.Row.PromotionRef) is { } promotion)
                    foreach (var part in promotion.MaterialList)
                        if (m_bag.GetValueOrDefault(part.id) < part.count && played.FirstOrDefault(stage => Loot(stage).Any(one => one.RewardType == part.id)) is { } source)
                            return source;
            return played[0];
        }

        public void Win(Stage stage)
        {
            Battles++;
            // Repeating an old stage must not set progress back. Winning the stage at index 4
            // makes m_won at least 5.
            m_won = int.Max(m_won, Array.IndexOf(Stages, stage) + 1);
            // Random.Next leaves out its upper bound, so 1 is added to let the maximum occur; the
            // amounts of drops below do the same.
            m_coins += m_random.Next(stage.MinGamePoints, stage.MaxGamePoints + 1);
            foreach (var unit in Team)
                unit.Learn(stage.RewardExp);
            foreach (var id in stage.Reward)
                if (StageRewardTable.Instance.FindGroup(id)?.GetList() is { Count: > 0 } group)
                {
                    // A weighted draw: First visits the entries in order, and the lambda lowers
                    // chance as it goes. With weights 30 and 70 and a draw of 45, the first entry
                    // leaves 15 and the second -55, so the second is drawn.
                    var chance = m_random.Next(group.Sum(one => one.Probability));
                    var drawn = group.First(one => (chance -= one.Probability) < 0);
                    Take(drawn.RewardType, m_random.Next(drawn.RewardValueMin, drawn.RewardValueMax + 1));
                }
        }

        private static IEnumerable<Reward> Loot(Stage stage) =>
            stage.Reward.SelectMany(id => StageRewardTable.Instance.FindGroup(id)?.GetList() ?? []);

        private void Take(string id, int count)
        {
            // Whatever is neither wearable nor of category GEAR goes into the bag. GEAR has no
            // place in s_slots, so its slot is -1, nobody wears it here and it is taken apart.
            if (ItemTable.Instance.Find(id) is not { } item || (Array.IndexOf(s_slots, item.Category) is var slot && slot < 0 && item.Category != "GEAR"))
            {
                m_bag[id] = m_bag.GetValueOrDefault(id) + count;
                return;
            }
            // Better gear is worn by whoever has the worst; the rest is taken apart.
            var wearer = slot < 0 ? null : Team.Where(unit => item.IsValidVocation(unit.Row.Vocation)).MinBy(unit => unit.Gear[slot]?.Row.Grade ?? 0);
            // An empty place counts as grade 0. An item of equal grade does not replace the worn
            // one, and is taken apart instead.
            if (wearer is not null && (wearer.Gear[slot]?.Row.Grade ?? 0) < item.Grade)
            {
                // The new piece starts without upgrades. The replaced one takes over the variable
                // item, so the code below takes that one apart.
                var old = wearer.Gear[slot]?.Row;
                wearer.Gear[slot] = new(item);
                if (old is null)
                    return;
                item = old;
            }
            m_coins -= item.DisassembleCost;
            foreach (var part in (item.DisassembleResults ?? []).SelectMany(result => DisassembleTable.Instance.Find(result)!.ResultList))
                m_bag[part.ItemId] = m_bag.GetValueOrDefault(part.ItemId) + m_random.Next((int)part.Min, (int)part.Max + 1);
        }

        private void Spend()
        {
            // Each lesson goes to the unit with the lowest level that can still grow, which keeps
            // the team even. Once all are grown, the remaining lessons stay in the bag until a
            // promotion raises a limit.
            foreach (var lesson in s_lessons)
                while (m_bag.GetValueOrDefault(lesson) > 0 && Team.Where(unit => !unit.IsGrown).MinBy(unit => unit.Level) is { } pupil)
                {
                    m_bag[lesson]--;
                    pupil.Learn((long)ItemTable.Instance.Find(lesson)!.OptionalValue1);
                }
            bool any;
            do
            {
                // One purchase can make another possible, such as a promotion after the last
                // upgrade, so passes go on until one buys nothing.
                any = false;
                foreach (var unit in Team)
                {
                    // A promotion is tried only when there is no further upgrade step to find. A
                    // step that exists but cannot be paid holds the promotion back.
                    if (UpgradeTable.Instance.Find(unit.Row.UpgradeRef, unit.Upgrades) is { } upgrade)
                    {
                        if (Pay(upgrade))
                            (any, unit.Upgrades) = (true, unit.Upgrades + 1);
                    }
                    else if (PromotionTable.Instance.Find(unit.Row.PromotionRef) is { } promotion && unit.Level >= promotion.RequireLevel && Pay(promotion))
                        (any, unit.Upgrades, unit.Row) = (true, 0, CharacterTable.Instance.Find(promotion.Result)!);
                    // IsSaving is asked again for each piece, because a purchase just made may
                    // have changed the answer.
                    foreach (var worn in unit.Gear)
                        if (worn is null || IsSaving)
                            continue;
                        else if (UpgradeTable.Instance.Find(worn.Row.UpgradeRef, worn.Upgrades) is { } step)
                        {
                            if (Pay(step))
                                (any, worn.Upgrades) = (true, worn.Upgrades + 1);
                        }
                        else if (PromotionTable.Instance.Find(worn.Row.PromotionRef) is { } next && Pay(next))
                            (any, worn.Upgrades, worn.Row) = (true, 0, ItemTable.Instance.Find(next.Result)!);
                }
            } while (any);
        }

        /// <summary>A unit has everything for its next grade but the coins: gear can wait.</summary>
        private bool IsSaving => Team.Any(unit => unit.IsGrown && UpgradeTable.Instance.Find(unit.Row.UpgradeRef, unit.Upgrades) is null
            && PromotionTable.Instance.Find(unit.Row.PromotionRef) is { } promotion && HasPartsFor(promotion));

        private bool HasPartsFor(Reproduce recipe) => recipe.MaterialList.All(part => m_bag.GetValueOrDefault(part.id) >= part.count);

        /// <summary>
        /// All or nothing: coins and parts are both checked before either is taken, so a refused
        /// recipe leaves the bag and the coins as they were.
        /// </summary>
        private bool Pay(Reproduce recipe)
        {
            if (m_coins < recipe.Cost || !HasPartsFor(recipe))
                return false;
            m_coins -= recipe.Cost;
            foreach (var part in recipe.MaterialList)
                m_bag[part.id] -= part.count;
            return true;
        }
    }
}
