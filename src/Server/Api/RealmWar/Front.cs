namespace OVMod.Server.Api.RealmWar;

/// <summary>
/// How the shares of the points change without the players, hour by hour: each realm's captains skirmish, the realm that
/// is behind strikes back in proportion to the other's lead, and the third side raids.
/// </summary>
public sealed class Front(RealmWarState state, Random random)
{
    /// <summary>Capture points that a realm's captains win in an hour at most. A player's victory wins 90 to 225.</summary>
    private const double Skirmish = 20;

    /// <summary>The captains hold up to so much more of a point than their realm had at the season's start.</summary>
    private const double Ambition = 0.15;

    /// <summary>The share of the other realm's lead that is struck back in a day.</summary>
    private const double Counter = 0.02;

    /// <summary>The share of what both realms hold at one point that the third side takes back in an hour.</summary>
    private const double Raid = 0.006;

    private static readonly EREALM_TYPE[] s_realms = [EREALM_TYPE.REALM_RED, EREALM_TYPE.REALM_BLUE];

    /// <summary>The capture points that a realm holds on the whole map.</summary>
    public long Total(EREALM_TYPE realm) => state.Points.Values.Sum(point => (long)point.Of(realm).Points);

    /// <summary>The map of a new season: each realm holds its own side, and the middle is open.</summary>
    public void LayOut()
    {
        state.Points.Clear();
        foreach (var point in RealmChart.Map.GetBattlePointList().Where(p => p.Reference is { IsContested: true }))
        {
            var holding = state.Points[point.Id] = new Holding { Id = point.Id, Max = point.Reference!.MaxPoint };
            foreach (var realm in s_realms)
                holding.Of(realm).Points = (uint)(holding.Max * StartShare(realm, point.Id) * (0.97 + (0.06 * random.NextDouble())));
        }
    }

    public void PlayHour()
    {
        foreach (var realm in s_realms)
        {
            var open = RealmChart.Map.GetOpenPoints(realm, point => state.Points[point.Id].Share(realm))
                .Select(point => state.Points.GetValueOrDefault(point.Id)).OfType<Holding>().ToList();
            var here = open[random.Next(open.Count)];
            here.Capture(realm, Skirmish * random.NextDouble() * Math.Clamp(1 + ((StartShare(realm, here.Id) - here.Share(realm)) / Ambition), 0, 1));

            var lead = Total(War.Enemy(realm)) - Total(realm);
            if (lead > 0)
                WeightedDraw.Draw(open, point => (int)point.Against(realm).Points + 1).Capture(realm, lead * Counter / 24);
        }

        var target = WeightedDraw.Draw([.. state.Points.Values], _ => 1);
        target.Red.Points -= (uint)(target.Red.Points * Raid);
        target.Blue.Points -= (uint)(target.Blue.Points * Raid);
    }

    private static double StartShare(EREALM_TYPE realm, uint point) => RealmChart.Nearness(realm, point) switch
    {
        > 0.6f => 0.6,
        > 0.4f => 0.25,
        _ => 0,
    };
}
