/*
 * Runs between the campaign and the trials, and only once Front is null. PlayEvenings restarts the
 * game at EveningHour on consecutive days and hands each evening to SpendEvening, which repeats
 * upkeep, shopping and at most one battle until time, energy or durability runs out. The counters
 * m_sideBattles and m_stagesBack carry on from the campaign, while m_day starts again at 1.
 */
using OVMod.Data;
using static OVMod.Tools.Captain.Bridge;

namespace OVMod.Tools.Captain;

// After the campaign: half an hour each evening. The captain builds the machines that he never had and raises one after the
// other. The one that he raises takes the team's last place, except in fights against other captains.
public sealed partial class PlayingCaptain
{
    private const int EveningMinutes = 30, EveningsInWeek = 7, LevelsInGrade = 10;

    /// <summary>The captain spends more coins than these on experience.</summary>
    private const uint SpareCoins = 60000;

    /// <summary>The planet with the strongest defenders.</summary>
    private const string HardestPoint = PointPrefix + "5";

    /// <summary>
    /// Taken in turn, so an entry's repetition is its weight: PVE gets three of eight turns.
    /// </summary>
    private static readonly string[] s_eveningModes = ["PVE", "BOSS", "RVR", "PVE", "SURVIVAL", "PVP_TEAMPLAY", "PVE", "PVP_TAGMATCH"];

    private static IEnumerable<Instance.Character> Hangar => Me.CharacterInventory.GetList().Where(unit => unit is { isShip: false, IsNoLevel: false });

    private void PlayEvenings()
    {
        if (m_orders.Evenings == 0 || Front is not null)
            return;
        // A fresh logbook keeps the campaign's battles out of the sums below.
        m_logbook = new Logbook(m_output);
        m_yard.IsCollecting = true;
        // Must be read before the first pupil is seated, because Seat overwrites this place.
        var last = Crew[^1];
        var firstDay = UCTime.Now.Date.AddDays(1);
        for (var evening = 0; evening < m_orders.Evenings; evening++)
        {
            m_day = evening + 1;
            ComeBackAt(firstDay.AddDays(evening).AddHours(EveningHour));
            SpendEvening(last);
            // With 10 evenings, this reports after the 7th and the 10th.
            if (m_day % EveningsInWeek == 0 || m_day == m_orders.Evenings)
                m_output.WriteLine($"evening {m_day}: captain level {Me.Level}, {m_yard.Kinds} kinds owned, {Hangar.Count(IsGrown)} machines fully grown, "
                    + $"{Hangar.Sum(unit => unit.Level)} levels in the hangar, {m_yard.Upgrades} upgrades, {Purser.StudyLevels} levels of research, "
                    + $"{Me.GamePoints} coins, {Me.CashPoints} crystals, {Me.PvPPoints} marks, {Me.SurPoints} tags, {Me.RvRPoints} seals");
        }
        m_logbook.SumUp(stage => stage.Category);
        SumUpWars();
    }

    private void SpendEvening(Instance.Character last)
    {
        // The time is checked only between rounds, so a battle begun before the end is still
        // fought out.
        var end = UCTime.Now.AddMinutes(EveningMinutes);
        for (var battle = 0; UCTime.Now < end; battle++)
        {
            // Grade counts before level: grade 3 at level 5 goes ahead of grade 2 at level 20.
            // Null means that no machine is left to raise.
            var pupil = Hangar.Where(unit => !unit.IsExploring && !IsGrown(unit)).MaxBy(unit => (unit.Reference!.Grade, unit.Level));
            Seat(pupil ?? last);
            Purser.ClaimMissions();
            m_yard.Work();
            Shop(hasGifts: battle % 3 == 0);
            Purser.VisitStores(m_yard.Lacking);
            while (pupil is not null && Me.GamePoints > SpareCoins && Purser.Buy("DREAM"))
            {
            }
            m_pilot.GoHome();

            // The counter advances even if the mode turns out to be closed, so the next round
            // tries another one.
            var mode = s_eveningModes[m_sideBattles++ % s_eveningModes.Length];
            if (mode == "RVR")
            {
                Seat(last);
                FightForPoint(HardestPoint);
                continue;
            }
            if (mode.StartsWith("PVP", StringComparison.Ordinal))
                Seat(last);
            if ((mode == "PVE" ? StageForPupil() : SideStage(mode)) is not { } stage)
                continue;
            if (Me.EnergyCharger!.Current < stage.Energy)
                Purser.CollectEnergy();
            // Checked again because the collected energy may not suffice. Unlike a closed mode,
            // this ends the evening.
            if (Me.EnergyCharger.Current < stage.Energy || !Me.ActiveTeam!.IsValidDurability)
                return;
            var isWon = m_pilot.Fight(stage, revives: false).IsWon;
            // StageToRepeat counts back from the end by this: a defeat at 1 makes it 3, and two
            // wins bring it back to 1.
            if (mode == "PVE")
                m_stagesBack = isWon ? Math.Max(1, m_stagesBack - 1) : m_stagesBack + 2;
        }
    }

    /// <summary>The last stage that often drops the heart for the next promotion; if none is lacking, one of those that were won last.</summary>
    private Stage StageForPupil() =>
        m_yard.Lacking.Where(id => id.StartsWith("CORE_", StringComparison.Ordinal)).MinBy(id => id[^1]) is { } heart
            && Road.LastOrDefault(stage => stage.Emphasis != "BOSS" && stage.NpcLevel <= LevelsInGrade * (heart[^1] - '1')
                && StageRewardTable.Instance.GetRewardList(stage.Reward).Exists(article => article.Id == heart)) is { } source ? source : StageToRepeat();

    /// <summary>
    /// A machine at its top level that can still be promoted is not grown, so it stays a pupil.
    /// </summary>
    private static bool IsGrown(Instance.Character unit) => unit.Level == unit.Reference!.MaxLevel && unit.Reference.PromotionRef is null or "";

    private static void Seat(Instance.Character unit)
    {
        // A member in any place stays there, which also spares the request.
        if (Crew.Contains(unit))
            return;
        Me.TeamTable!.SetMember(Crew.Count - 1, unit, 0);
        Ask("the new member", done => Http.ReqTeamMember(Me.ActiveTeam!, done));
    }
}
