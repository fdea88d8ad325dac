using OVMod.Server.Api.Player;
using OVMod.Server.Api.Units;
using OVMod.Stats;

namespace OVMod.Server.Api.Pvp;

/// <summary>Finds an opponent for a player, whose team is about as strong as the player's own.</summary>
public static class Opponents
{
    /// <summary>Of the players who are nearest in strength, so many with the nearest scores can be drawn.</summary>
    private const int NearInStrength = 6, Candidates = 3;

    /// <summary>
    /// How much stronger a victory makes all later opponents, and how much weaker a defeat. The two balance when a player wins
    /// three fights of five, whatever his team is good at. Several victories in a row count more, until the next defeat.
    /// </summary>
    private const double HarderByVictory = 0.03, EasierByDefeat = 0.045, HarderByStreak = 0.01, MostChange = 0.35;

    private const uint LongestStreak = 3;

    /// <summary>Until his first victory a player meets teams weaker than his own by this factor.</summary>
    private const double Welcome = 0.75;

    /// <summary>An opponent whose team is stronger than the player's by this factor fights with a handicap.</summary>
    private const double Overwhelming = 1.6;

    /// <param name="rejected">The opponent that the player has just rejected, or 0</param>
    /// <param name="fought">That of his last battle, or 0</param>
    public static ulong Find(Call call, EPVP_TYPE type, ulong rejected, ulong fought)
    {
        var standing = call.Ledger.Shared<Ladder>().Of(type, call.User);
        var change = Math.Clamp((standing.Win * HarderByVictory) - (standing.Lose * EasierByDefeat) + (Math.Min(LongestStreak, standing.Streak) * HarderByStreak), -MostChange, MostChange);
        var wanted = Math.Max(1, OwnStrength(call) * (1 + change) * (standing.Win == 0 ? Welcome : 1) * Settings.Number($"PVP_{type}_OPPONENT_STRENGTH", 100) / 100);
        var near = call.Ledger.Shared<Ladder>().All(type).Keys
            .Where(user => user != call.User && user != rejected && user != fought)
            .Select(user => (User: user, Strength: Strength(call, user)))
            .Where(other => other.Strength > 0)
            .OrderBy(other => Math.Abs(Math.Log(other.Strength / wanted)))
            .Take(NearInStrength)
            .OrderBy(other => Math.Abs((long)call.Ledger.Shared<Ladder>().Of(type, other.User).Score - standing.Score))
            .Take(Candidates)
            .ToList();
        Refusal.Unless(near.Count > 0, DEF.DB_NODATA);
        return near[Dice.Now.Next(near.Count)].User;
    }

    public static bool IsOverwhelming(Call call, ulong opponent) => Strength(call, opponent) > Overwhelming * OwnStrength(call);

    /// <summary>The team with which a player fights: the active one or, if that is empty, the first that has a member.</summary>
    public static (TEAM_INFO Team, List<SUnitInfo> Units) TeamOf(Call call, ulong user)
    {
        var active = call.Ledger.Of<Profile>(user).ActiveTeam;
        var team = call.Ledger.Of<Teams>(user).All.Where(t => Teams.Members(t).Count > 0).OrderBy(t => t.TeamId != active).FirstOrDefault();
        return (team, call.Ledger.Of<Barracks>(user).MembersOf(team));
    }

    /// <summary>That of the player's strongest units, in whatever team they are, because he may still change his team before the fight.</summary>
    private static double OwnStrength(Call call) => Strength(call, call.User,
        [.. call.My<Barracks>().Units.OrderByDescending(unit => Strength(call, call.User, [unit])).Take((int)Settings.Number("MAX_TEAM_MEMBER", 3))]);

    private static double Strength(Call call, ulong user) => Strength(call, user, TeamOf(call, user).Units);

    /// <summary>The strength of a player's units: the geometric mean of the damage that they deal and the damage that they survive.</summary>
    private static double Strength(Call call, ulong user, List<SUnitInfo> units)
    {
        double attack = 0, life = 0;
        foreach (var unit in units)
        {
            var stats = UnitRules.Stats(call.Ledger.Of<Bag>(user), unit);
            attack += stats.TotalAttack * (1 + stats.DamageIncrease) * (1 + (stats.CriticalChance / 2));
            life += stats.MaxLife / (1 - Controller.ArmorRate(stats.PhyscalArmor)) * (1 + stats.DodgeChance);
        }

        return Math.Sqrt(attack * life);
    }
}
