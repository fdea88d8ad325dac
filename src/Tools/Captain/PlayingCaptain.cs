using System.Globalization;
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;
using static OVMod.Tools.Captain.Bridge;

namespace OVMod.Tools.Captain;

/// <summary>
/// Plays an account through the campaign like a person, an hour each morning and evening. So the tables can be adjusted with
/// the team that a player really has. After a defeat it first repeats earlier stages.
/// </summary>
public sealed partial class PlayingCaptain
{
    private const int SittingMinutes = 60, MorningHour = 8, EveningHour = 19, MostDays = 40;

    /// <summary>Seconds that a person would need between two battles for what the captain does by request.</summary>
    private const int ErrandSeconds = 15;

    private const int RepeatsAfterDefeat = 2;

    /// <summary>The first digits of a stage's id, which all stages of a world on one difficulty have in common.</summary>
    private const int WorldDigits = 4;

    /// <summary>The run ends when one stage is lost this often.</summary>
    private const int MostDefeats = 20;

    /// <summary>Every fourth battle is in one of the other modes, in turn.</summary>
    private const int SideEvery = 4;

    /// <summary>These begin the names of trials for a point of the realm war and for a planet of the siege war, before the id.</summary>
    private const string PointPrefix = "point", PlanetPrefix = "planet";

    private static readonly string[] s_sideModes = ["BOSS", "PVP_TEAMPLAY", "SURVIVAL", "PVP_TAGMATCH", "PVP_TEAMPLAY"];

    private readonly CaptainOrders m_orders;
    private readonly Bridge m_bridge;
    private readonly Pilot m_pilot;
    private Logbook m_logbook;
    private readonly TextWriter m_output;
    private readonly Yard m_yard;
    private readonly Purser m_purser = new();
    private readonly List<string> m_errors = [];
    private readonly HashSet<string> m_won = [], m_leaders = [];
    private readonly Dictionary<(string Place, string Foe), List<BattleOutcome>> m_warFights = [];
    private DateTime m_lastEntry;
    private Stage? m_lost;
    private string m_world = "";
    private int m_day = 1, m_battles, m_sideBattles, m_defeats, m_repeatsOwed, m_stagesBack = 1;

    public PlayingCaptain(CaptainOrders orders, Bridge bridge, TextWriter output)
    {
        (m_orders, m_bridge, m_output) = (orders, bridge, output);
        m_yard = new Yard(bridge);
        m_logbook = new Logbook(output);
        m_pilot = new Pilot(bridge) { Fought = OnFought, Hand = Hand.For(orders.Manner) };
    }

    /// <summary>The stages of the campaign in the order in which the game leads through them.</summary>
    private static IEnumerable<Stage> Road
    {
        get
        {
            for (var stage = StageTable.Instance.GetStageList("PVE").First(); stage is not null; stage = StageTable.Instance.NextStage(stage))
                yield return stage;
        }
    }

    private bool IsOnward => m_orders.Manner == Manner.Onward;

    private Stage? Front => m_orders.Until is { } last && m_won.Contains(last) ? null : Road.FirstOrDefault(stage => !m_won.Contains(stage.Id));

    /// <summary>Plays the started game. Returns false if the run got stuck, missed its goal, or logged an error.</summary>
    public bool Play()
    {
        Log.Written += OnLogged;
        try
        {
            m_lastEntry = DateTime.UtcNow;
            m_pilot.SignIn();
            ReadRecords();
            ChooseLeader();
            if ((m_orders.Trials.Count == 0 || m_orders.Until is not null) && Front is not null)
                PlayCampaign();
            PlayEvenings();
            FightTrials();
        }
        catch (TimeoutException stuck)
        {
            Log.Error(stuck.Message);
        }
        finally
        {
            Log.Written -= OnLogged;
        }

        foreach (var (error, count) in m_errors.CountBy(error => error))
            m_output.WriteLine($"ERROR ({count}x) {error}");
        return m_errors.Count == 0;
    }

    private void ChooseLeader()
    {
        if (Crew.Find(unit => unit.Reference!.Implement == "unit-" + m_orders.Leader) is not { } leader)
            throw m_bridge.Stuck($"the team has no {m_orders.Leader}");
        Lead(leader);
    }

    private void Lead(Instance.Character leader)
    {
        m_leaders.Add(leader.Reference!.Implement);
        if (leader == Crew[0])
            return;
        Me.TeamTable!.SetMember(0, leader, 0);
        Ask("the new leader", done => Http.ReqTeamMember(Me.ActiveTeam!, done));
    }

    /// <summary>At the beginning of a world, gives the lead to a machine that has not led yet, if that is the captain's manner.</summary>
    private void ChangeLeader(string world)
    {
        if (m_world == world)
            return;
        m_world = world;
        var others = Me.CharacterInventory.GetList()
            .Where(unit => unit is { isShip: false, IsAssignedTeam: false, IsExploring: false, IsNoLevel: false } && !m_leaders.Contains(unit.Reference!.Implement)).ToList();
        var leader = m_orders.Manner switch
        {
            Manner.NewLeaders when world != Road.First().Id[..WorldDigits] => others.MaxBy(unit => unit.Level),
            Manner.Recruit when world == Road.First(stage => stage.Diff == StageTable.MAX_DIFF - 1).Id[..WorldDigits] => others.MinBy(unit => unit.Level),
            _ => null,
        };
        if (leader is not null)
            Lead(leader);
    }

    /// <summary>Fights each stage several times, always a day later, so that energy, daily battles and durability are refilled.</summary>
    private void FightTrials()
    {
        if (m_orders.Trials.Count == 0)
            return;
        foreach (var id in m_orders.Trials)
        {
            for (var fight = 0; fight < m_orders.Fights; fight++, m_day++)
            {
                ComeBackAt(UCTime.Now.AddDays(1));
                m_yard.Tidy();
                if (id.StartsWith(PointPrefix, StringComparison.Ordinal))
                    FightForPoint(id);
                else if (id.StartsWith(PlanetPrefix, StringComparison.Ordinal))
                    FightForPlanet(id);
                else
                    m_pilot.Fight(StageTable.Instance.Find(id) ?? throw m_bridge.Stuck($"there is no stage {id}"), revives: false);
            }
        }
        m_logbook.SumUp(stage => stage.Category is "RVR" or "SIEGEWAR" ? null : stage.Id);
        SumUpWars();
    }

    private void SumUpWars()
    {
        foreach (var ((place, foe), results) in m_warFights)
            m_output.WriteLine($"{place}  {foe,-8} won {results.Count(result => result.IsWon)} of {results.Count}, {results.Average(result => result.Seconds):0} s on average");
    }

    private void FightForPoint(string id)
    {
        if (BattlePointTable.Instance.Find(NumberIn(id, PointPrefix)) is not { IsContested: true } point)
            throw m_bridge.Stuck($"the realm war does not fight for {id}");
        var outcome = m_pilot.FightFor(point.Id, out var isInvader);
        NoteForWar($"{id,-8} {point.Name,-14} level {point.DefenderLevel,2}", isInvader ? "invaders" : "captains", outcome);
    }

    private void FightForPlanet(string id)
    {
        if (SiegewarPointTable.Instance.Find(NumberIn(id, PlanetPrefix)) is not { IsPlanet: true } planet)
            throw m_bridge.Stuck($"the siege war has no {id}");
        var outcome = m_pilot.FightForPlanet(planet, out var isGarrison);
        NoteForWar($"{id,-9} {planet.Name,-14} grade {planet.Grade}", isGarrison ? "garrison" : "captains", outcome);
    }

    private static uint NumberIn(string id, string prefix) => uint.TryParse(id.AsSpan(prefix.Length), CultureInfo.InvariantCulture, out var number) ? number : 0;

    private void NoteForWar(string place, string foe, BattleOutcome outcome)
    {
        if (!m_warFights.TryGetValue((place, foe), out var results))
            m_warFights.Add((place, foe), results = []);
        results.Add(outcome);
    }

    private void PlayCampaign()
    {
        var firstDay = UCTime.Now.Date.AddDays(1);
        for (var sitting = 0; Front is not null && m_defeats < MostDefeats && sitting < 2 * MostDays; sitting++)
        {
            m_day = 1 + (sitting / 2);
            ComeBackAt(firstDay.AddDays(sitting / 2).AddHours(sitting % 2 == 0 ? MorningHour : EveningHour));
            Sit();
        }
        if (Front is { } front)
            Log.Error($"On day {m_day} the campaign stands at {front.Id}, after {m_defeats} defeats there");

        m_logbook.SumUpWorlds();
        m_logbook.SumUp(stage => stage.IsPvE ? null : stage.Category);
        m_logbook.SumUpAsRow($"{m_orders.Leader}, {m_orders.Manner}", m_yard);
        m_output.WriteLine($"captain level {Me.Level}, {Me.GamePoints} coins, {Me.CashPoints} crystals, {Purser.StudyLevels} levels of research, "
            + $"{m_yard.UnitPromotions} units and {m_yard.GearPromotions} items promoted, {m_yard.Repairs} repairs, "
            + $"{m_yard.Built} machines built, {m_yard.Kinds} kinds owned");
        m_output.WriteLine(string.Join(" ", Me.Inventory.GetList().Where(item => item.Reference!.IsStackable).Select(item => $"{item.RefId}:{item.Count}").Order(StringComparer.Ordinal)));
    }

    /// <summary>Restarts the game at a later time.</summary>
    private void ComeBackAt(DateTime time)
    {
        m_bridge.Pass(0);
        m_bridge.Pass((time - UCTime.Now).TotalSeconds);
        m_lastEntry = UCTime.Now;
        m_bridge.Restart();
        m_pilot.SignIn();
        ReadRecords();
    }

    private void ReadRecords()
    {
        Ask("the stage records", Http.ReqPvERecord);
        m_won.UnionWith(Road.Where(PlayRecordManager.IsCompleted).Select(stage => stage.Id));
    }

    /// <summary>Plays for an hour, or until the energy is used up.</summary>
    private void Sit()
    {
        var end = UCTime.Now.AddMinutes(SittingMinutes);
        for (var battle = 0; UCTime.Now < end && m_defeats < MostDefeats && Front is { } front; battle++)
        {
            ChangeLeader(front.Id[..WorldDigits]);
            Purser.ClaimMissions();
            m_yard.Work();
            if (!IsOnward)
                Shop(hasGifts: battle % 3 == 0);
            m_pilot.GoHome();

            var stage = (!IsOnward && ++m_battles % SideEvery == 0 ? SideStage(s_sideModes[m_sideBattles++ % s_sideModes.Length]) : null) ?? (m_repeatsOwed > 0 ? StageToRepeat() : front);
            if (Me.EnergyCharger!.Current < stage.Energy + 30)
                Purser.CollectEnergy();
            if (Me.EnergyCharger.Current < stage.Energy || !Me.ActiveTeam!.IsValidDurability)
                return;
            var revives = m_orders.Manner switch
            {
                Manner.Onward or Manner.Revived => true,
                Manner.Unrevived => false,
                _ => m_defeats > 0,
            };
            var isWon = m_pilot.Fight(stage, revives && stage == front).IsWon;
            m_lost = isWon ? m_lost : stage;
            if (stage == front)
            {
                m_defeats = isWon ? 0 : m_defeats + 1;
                m_repeatsOwed = isWon ? 0 : IsOnward ? m_defeats : RepeatsAfterDefeat;
            }
            else if (IsOnward && !isWon)
                m_repeatsOwed = Math.Max(m_repeatsOwed, 1);
            else if (IsOnward)
                (m_repeatsOwed, m_lost) = (Math.Max(m_repeatsOwed - 1, Me.ActiveTeam!.AverageLevel < front.NpcLevel ? 1 : 0), front);
            else if (stage.IsPvE)
                (m_repeatsOwed, m_stagesBack) = (m_repeatsOwed - 1, isWon ? Math.Max(1, m_stagesBack - 1) : m_stagesBack + 2);
        }
    }

    private void Shop(bool hasGifts)
    {
        if (hasGifts)
            Purser.CollectGifts();
        if (m_orders.Manner == Manner.Wheel)
            Purser.TurnWheels();
        var isPaid = m_repeatsOwed == RepeatsAfterDefeat && Purser.VisitStores(m_yard.Lacking);
        m_purser.VisitMarket(m_yard.Lacking);
        Purser.Study();
        if (isPaid)
            m_yard.Work();
    }

    /// <summary>
    /// The stage to repeat after a defeat: one of the last that were won or, if a promotion needs a core, one that drops it.
    /// Who only goes on takes the one that the result of the defeat names.
    /// </summary>
    private Stage StageToRepeat()
    {
        if (IsOnward && UI.DefeatAdvice.FindSource(Me, m_lost!) is { } advice)
            return advice.Stage;
        var stages = Road.Where(stage => m_won.Contains(stage.Id) && stage.Emphasis != "BOSS").ToList();
        if (m_yard.Lacking.Where(id => id.StartsWith("CORE_", StringComparison.Ordinal)).MinBy(id => id[^1]) is { } heart
            && stages.FindAll(stage => StageRewardTable.Instance.GetRewardList(stage.Reward).Any(article => article.Id == heart)) is [_, ..] sources)
            stages = sources;
        return stages[Math.Max(0, stages.Count - m_stagesBack)];
    }

    /// <summary>A stage of another mode, if that is unlocked. In a daily mode it is the hardest one for the team's level.</summary>
    private static Stage? SideStage(string mode)
    {
        var isOpen = mode switch
        {
            "PVP_TEAMPLAY" => Me.IsAvailablePvPTeam && Me.PvPTicketCharger!.Current >= 1,
            "PVP_TAGMATCH" => Me.IsAvailablePvPTagmatch && Me.TagTicketCharger!.Current >= 1,
            _ => (mode == "BOSS" ? Me.IsAvailableBoss : Me.IsAvailableSurvival) && Manager.GetSystem<ModeSystem>()!.GetRemainedCount(Enum.Parse<EDAILY_MODES>(mode)) > 0,
        };
        var level = Crew.Average(unit => unit.Level);
        return isOpen ? StageTable.Instance.GetStageList(mode).Where(stage => stage.RequireLevel <= Me.Level && stage.NpcLevel <= level).MaxBy(stage => stage.NpcLevel) : null;
    }

    private void OnFought(Stage stage, BattleOutcome outcome)
    {
        m_bridge.Pass(ErrandSeconds);
        m_logbook.Note(Front?.Id[..4] ?? "", stage, stage.IsPvE && !m_won.Contains(stage.Id), outcome, (UCTime.Now - m_lastEntry).TotalMinutes, m_day, m_yard);
        m_lastEntry = UCTime.Now;
        if (stage.IsPvE && outcome.IsWon)
            m_won.Add(stage.Id);
    }

    private void OnLogged(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            lock (m_errors)
                m_errors.Add(text);
    }
}
