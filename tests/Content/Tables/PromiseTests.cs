/*
 * Holds the numbers written into the players' texts against the rules they come from, with the
 * real tables loaded. For each locked system it builds the name of the stage that opens it and
 * looks for that name in the system's texts. Two percentages are compared with the configuration
 * in the same way. It runs once for each language.
 */
using System.Text.RegularExpressions;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Tests.Content.Tables;

/// <summary>Texts that name a number of the rules must change with it.</summary>
public sealed class PromiseTests
{
    [Theory]
    [InlineData("en", "Earth {0}")]
    [InlineData("kr", "지구 {0}스테이지")]
    public void What_is_locked_says_after_which_stage_it_opens(string language, string stage)
    {
        RealTables.Load();
        Language.Code = language;
        try
        {
            Assert.All(
            [
                ("TEAMMATCH_EXPLAIN", "PVP_TEAM"), ("ARENA_TEAM_LOCK", "PVP_TEAM"), ("TEAMTAGMATCH_EXPLAIN", "PVP_TAG"), ("ARENA_TAG_LOCK", "PVP_TAG"),
                ("REAL_PVP_EXPLAIN", "PVP_REAL"), ("ARENA_LIVE_LOCK", "PVP_REAL"), ("BOSS_MODE_EXPLAIN", "BOSS"), ("DAILY_BOSS_LOCK", "BOSS"),
                ("SURVIVAL_MODE_EXPLAIN", "SURVIVAL"), ("SUR_EXPLAIN", "SURVIVAL"), ("DAILY_SURVIVAL_LOCK", "SURVIVAL"),
                ("RVR_EXPLAIN", "RVR"), ("SIEGEWAR_EXPLAIN", "SIEGEWAR"), ("BATTLESHIP_EXPLAIN", "SIEGEWAR"),
                ("LAB_EXPLAIN", "RESEARCH"), ("BLACKMARKET_EXPLAIN", "GENERAL_STORE"), ("ROULETTE_OPEN_RETURN", "ROULETTE_REWARD"), ("TIME_REWARD_RETURN", "TIME_REWARD"),
            ], ((string Text, string System) promise) =>
            {
                // The expected words come from the rule: if the system opens at stage 4, "Earth
                // {0}" becomes "Earth 4".
                var named = string.Format(null, stage, LocalPlayer.OpeningStage("SYSTEM_UNLOCK_" + promise.System));
                // The lookahead refuses a further digit, so that "Earth 12" does not pass for
                // "Earth 1".
                Assert.Matches(Regex.Escape(named) + @"(?!\d)", TextTable.Localization(promise.Text));
            });
            // The rule is a fraction and the text a whole percentage: 0.25 is looked for as "25".
            Assert.Contains($"{100 * Configure.Instance.GetSingle("RVR_DEFAULT_EXPLORE_SHARERATE", 0):0}", TextTable.Localization("CAN_NOR_PROCEED_BECAUSE_OF_LOW_SHARE"));
            Assert.Contains($"{100 * Configure.Instance.GetSingle("DURABILITY_DECREASE_ATTACK_FACTOR", 0):0}", TextTable.Localization("CHARACTER_DURABILITY_TIP"));
        }
        finally
        {
            // The language is static, so it must be set back even when an assertion fails, or
            // later tests would read Korean texts.
            Language.Code = "en";
        }
    }
}
