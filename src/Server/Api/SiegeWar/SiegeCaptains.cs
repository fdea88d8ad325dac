using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;

namespace OVMod.Server.Api.SiegeWar;

/// <summary>
/// Plays the server's captains in the siege war. They travel to planets of their own level, fight for them, stay for a
/// while, and travel on.
/// </summary>
public sealed class SiegeCaptains(Call call, Siege siege)
{
    /// <summary>A new war starts as if it had run for this long. After a longer pause only this last part is played.</summary>
    private static readonly TimeSpan s_past = TimeSpan.FromDays(2);

    private SiegeState State => siege.State;

    /// <summary>Plays all arrivals and departures up to the present, in the order of their times. The players' ships only land.</summary>
    public void CatchUp()
    {
        var earliest = call.Now - s_past;
        if (State.Day == 0)
            State.Day = Siege.DayOf(earliest);
        Enlist(earliest);
        var fleet = State.Ships.FindAll(ship => ship.Restless is not null);
        var players = State.Ships.FindAll(ship => ship.Restless is null);
        while (fleet.MinBy(Next) is { } ship && Next(ship) <= call.Now)
        {
            var luck = new Random(++State.Turn);
            var time = Next(ship) < earliest ? earliest : Next(ship);
            siege.TurnDays(time);
            LandPlayers(time);
            if (ship.Goal != 0)
                Arrive(ship, time, luck);
            else
                siege.Sail(ship, ChooseGoal(ship, time, luck), isBoost: false, time);
        }

        LandPlayers(call.Now);

        static DateTime Next(Vessel ship) => ship.Goal != 0 ? ship.Arrival : ship.Restless!.Value;

        void LandPlayers(DateTime time) => players.FindAll(ship => ship.Goal != 0 && ship.Arrival <= time).ForEach(Siege.Land);
    }

    /// <summary>Adds captains to each war that has none yet: every second one whose level fits a garrison.</summary>
    private void Enlist(DateTime time)
    {
        foreach (var war in SiegewarTable.Instance.GetList().Where(war => !State.Ships.Exists(ship => ship.War == war.Id && ship.Restless is not null)))
        {
            var able = call.Ledger.Shared<Neighbourhood>().Captains.FindAll(captain => Garrison.All.Exists(garrison => garrison.Draws(Level(captain))));
            var stations = SiegeChart.Of(war.Id).Points.FindAll(point => point.IsStation);
            foreach (var (at, captain) in able.Where((captain, at) => (at + war.Id) % 2 == 0 && !State.Ships.Exists(ship => ship.Owner == captain)).Index())
                State.Ships.Add(new Vessel
                {
                    Owner = captain,
                    Ship = call.Ledger.Of<Fleet>(captain).Active,
                    War = war.Id,
                    Point = stations[at % stations.Count].Id,
                    Restless = time.AddMinutes(7 * at),
                });
        }
    }

    /// <summary>Chooses a planet that the captain can attack, or else any other point.</summary>
    private uint ChooseGoal(Vessel ship, DateTime time, Random luck)
    {
        var chart = SiegeChart.Of(ship.War);
        var places = chart.Points.FindAll(point => chart.Steps(ship.Point, point.Id) > 0);
        var prizes = places.FindAll(point => Wants(ship, point, time) && !State.Ships.Exists(other => other.Goal == point.Id && other.Restless is not null));
        var choice = prizes.Count > 0 ? prizes : places;
        return choice[luck.Next(choice.Count)].Id;
    }

    private void Arrive(Vessel ship, DateTime time, Random luck)
    {
        Siege.Land(ship);
        ship.Restless = time.AddSeconds(luck.Next(60, 360));
        var planet = SiegeChart.Of(ship.War).Points.Find(point => point.Id == ship.Point)!;
        if (!Wants(ship, planet, time))
            return;

        // With equal strength the defender has the better chance.
        var attack = Math.Pow(Siege.Strength(siege.Crew(ship)), 2);
        var defence = 1.5 * Math.Pow(siege.Guard(planet.Id) is { } guard ? Siege.Strength(siege.Crew(guard)) : Garrison.Of(planet).Strength, 2);
        if (luck.NextDouble() * (attack + defence) >= attack)
        {
            siege.Truce(planet.Id, time);
            if (siege.HoldOf(planet.Id) is { Owner: not 0 } hold)
                hold.Wins++;
            return;
        }

        if (siege.Guard(planet.Id) is { Restless: not null } beaten)
            beaten.Restless = time.AddSeconds(30);
        siege.Hand(planet.Id, ship.Owner, time, "MAIL_SIEGE_LOST");
        siege.Honours(ship.Owner, Siege.Spoils(planet, "win", 1));
        ship.Restless = time.AddMinutes(luck.Next(60, 330));
    }

    private bool Wants(Vessel ship, SiegewarPoint point, DateTime time) =>
        point.IsPlanet && Garrison.Of(point).Draws(Level(ship.Owner)) && siege.HoldOf(point.Id).TruceUntil <= time;

    private uint Level(ulong captain) => call.Ledger.Of<Profile>(captain).Lev;
}
