namespace OVMod.Server.Api.RealmWar;

/// <summary>
/// Changes who holds how much of the points, hour by hour and without players. Each realm's captains win some ground, the
/// weaker realm gains in proportion to the other's lead, and the third side takes some from both.
/// </summary>
public sealed class Front(RealmWarState state, Random random)
{
    /// <summary>The most capture points that a realm's captains win in an hour. A player's victory wins 90 to 225.</summary>
    private const double Skirmish = 20;

    /// <summary>The captains stop winning ground at a point when their realm holds this share more of it than at the season's start.</summary>
    private const double Ambition = 0.15;

    /// <summary>The share of its lead that the stronger realm loses in a day.</summary>
    private const double Counter = 0.02;

    /// <summary>The share of both realms' points at one place that the third side takes in an hour.</summary>
    private const double Raid = 0.006;

    private static readonly EREALM_TYPE[] s_realms = [EREALM_TYPE.REALM_RED, EREALM_TYPE.REALM_BLUE];

    /// <summary>The capture points that a realm holds on the whole map.</summary>
    public long Total(EREALM_TYPE realm) => state.Points.Values.Sum(point => (long)point.Of(realm).Points);

    /// <summary>Creates the map of a new season. Each realm holds most of its own side, and the middle belongs to nobody.</summary>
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
