using OVMod.Data;
using OVMod.Entity;
using OVMod.Field;
using OVMod.Participant;
using OVMod.Scene;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Tools.Captain;

/// <summary>The result of a battle.</summary>
/// <param name="Damage">All the life that the team has lost, as a share of its full life</param>
/// <param name="Reason">The id of the text that says why a battle was lost. "DEFEAT_RESTING" also stands for a stage that was lost while a fit unit rested</param>
/// <param name="Opponent">The name of the other captain in an arena</param>
/// <param name="Ward">The least share of life that a guarded unit has had, in a stage that was fought without an account</param>
public readonly record struct BattleOutcome(bool IsWon, float Seconds, float Damage, string Reason = "", string Opponent = "", float Ward = 1);

/// <summary>Operates the game's screens for the playing captain: signs in, follows the lessons, and fights with automatic control.</summary>
public sealed class Pilot(Bridge bridge)
{
    /// <summary>Seconds of game time between two checks of the screen.</summary>
    private const float Glance = 0.3f;

    private const int MostGlances = 3000;

    /// <summary>How often the player decides between two of them what he does in a fight.</summary>
    private const int Looks = 3;

    /// <summary>Seconds without any damage after which a battle is reported as stalled.</summary>
    private const float StallSeconds = 100;

    /// <summary>A unit below this share of its life is badly hurt, and any player brings in another one.</summary>
    public const float ReliefLife = 0.35f;

    private static readonly string[] s_signInButtons = ["Yes", "Skip", "Guest", "Go", "HAND_TYPE_SELECT_DIALOG/Plate/Done"];
    private static readonly string[] s_drillKeys = ["W", "Space", "Q", "Space", "Shift", "D2", "Space", "G"];
    private static readonly string[] s_boosters = ["BOOST_EXP", "BOOST_GOLD", "BOOST_ITEM"];

    private static readonly string[] s_lobbyButtons =
    [
        "ROOKIE_CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok", "CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok", "REWARD_DIALOG/Ok", "STORY_DIALOG/Plate/Take",
        "LEVEL_UP_NOTI_DIALOG/Ok", "EPISODE_DIALOG/Ok", "Blue/Front/Join", "TUTORIAL_GUIDE_INDICATOR/Frame",
    ];

    /// <summary>The side of the last opponent in the realm war.</summary>
    private EREALM_TYPE? m_foe;

    /// <summary>Fights by hand; null for automatic control.</summary>
    public Hand? Hand { get; init; }

    /// <summary>Called after every battle, including those of the lessons.</summary>
    public Action<Stage, BattleOutcome>? Fought { get; set; }

    /// <summary>Signs in after the game's start and goes to the lobby.</summary>
    public void SignIn()
    {
        // The tutorial's state is only reset after the first scene.
        for (var glance = 0; Scene.Scene.CurInstance is null or Scene.Entry || (LobbyNavigationDialog.Instance is null && !TutorialManager.IsProgressing)
             || bridge.Sees("PLAYER_NAME_DIALOG"); glance++)
        {
            if (glance > MostGlances)
                throw bridge.Stuck("signing in");
            Bridge.Run(Glance);
            Thread.Sleep(2); // files and the server need real time
            if (bridge.Click("Accept1"))
                bridge.Click("Accept2");
            if (bridge.Sees("PLAYER_NAME_DIALOG") && bridge.Click("Name"))
            {
                bridge.Type("Autopilot");
                Bridge.Run(Glance);
                bridge.Click("Submit");
                Bridge.Run(2);
            }
            Array.Exists(s_signInButtons, bridge.Click);
        }
        GoHome();
    }

    /// <summary>Answers dialogs and lessons until the lobby has been quiet for two checks.</summary>
    public void GoHome()
    {
        for (int glance = 0, quiet = 0; quiet < 2; glance++)
        {
            if (glance > MostGlances)
                throw bridge.Stuck("on the way to the lobby");
            Bridge.Run(Glance);
            quiet = IsLobbyQuiet(glance) ? quiet + 1 : 0;
        }
    }

    /// <summary>Opens a stage's deck, fights the battle, and returns to the lobby.</summary>
    /// <param name="revives">True if fallen units are revived, which may cost items or crystals</param>
    public BattleOutcome Fight(Stage stage, bool revives)
    {
        Play.Stage = stage;
        string[] dialogs = stage.Category switch
        {
            "PVE" => ["PVE_MAP_DIALOG", "DECK_PVE_ADVENTURE_DIALOG"],
            "BOSS" or "SURVIVAL" => ["CHALLENGE_MODE_DIALOG", $"DECK_{stage.Category}_DIALOG"],
            _ => ["PVP_MODE_DIALOG", $"{stage.Category}_RANKING", $"DECK_{stage.Category}_DIALOG"],
        };
        if (stage.IsBoss || stage.IsSurvival)
            Prefs.SetInt(Prefs.Type.Player, stage.Category + "_DIFF_LEVEL", stage.Diff + 1);
        LobbyNavigationDialog.OpenPage(stage.NpcLevel > 0 ? "PvE" : "PvP", dialogs);
        Bridge.Run(2.5f);
        if (DialogManager.Instance!.GetDialog(dialogs[^1]) is not DeckDialog deck)
            throw bridge.Stuck($"the deck of {stage.Id} does not open");
        foreach (var id in stage.IsPvE ? s_boosters : [])
            if (Bridge.Me.Inventory.FindWithRef(id) is { } booster && (!revives || booster.Count > 3))
                deck.RegisterBoosterItem(booster);
        return Fight(deck.OnEnter, stage.Id, revives);
    }

    /// <summary>Sails to a point of the realm war, fights for it with the team, and returns to the lobby.</summary>
    /// <param name="isInvader">True if the opponent was the invader, false if it was a captain of the other realm</param>
    public BattleOutcome FightFor(uint point, out bool isInvader)
    {
        var war = RvRSystem.Instance!;
        if (Bridge.Me.AssignedRealm == EREALM_TYPE.REALM_NONE)
            Bridge.Ask("a realm", done => Bridge.Http.ReqRvRJoin(EREALM_TYPE.REALM_RED, done));
        if (AssetDownloader.Instance!.IsAvailableUpdate("rvr"))
            Await("the invader's units", done => DialogManager.OpenUpdateDialog()!.Download("rvr", done));
        Await("the realm war", done => war.Enter(done, null));
        while (war.LocalInfo.CurPoint != point)
        {
            var goal = war.GetBattlePoint(point)!;
            while (!war.IsItPossibleToMove(goal, out var blockade))
                goal = blockade!;
            Await("the voyage", done => war.MoveToBattlePoint(war.GetBattlePoint(war.LocalInfo.CurPoint)!, goal, done));
            bridge.Pass((UCTime.Parse(war.LocalInfo.TimeOfArrival) - UCTime.Now).TotalSeconds + 5);
            Await("the arrival", done => war.ArrivalReport((_, _) => done()));
        }

        LobbyNavigationDialog.OpenPage("RvR", ["DECK_RVR_TEAMPLAY_DIALOG"]);
        if (DialogManager.Instance!.GetDialog("DECK_RVR_TEAMPLAY_DIALOG") is not UI.RvR.RvRDeck deck)
            throw bridge.Stuck("the deck of the realm war does not open");
        deck.SetInfo(war.GetBattlePoint(point));
        Bridge.Run(2.5f);
        var outcome = Fight(deck.OnEnter, Utils.Format("the battle for point {0}", point), revives: false);
        isInvader = m_foe == EREALM_TYPE.REALM_GAUSS;
        return outcome;
    }

    /// <summary>Takes the team aboard the first ship, goes to a planet of the siege war, attacks it, and returns to the lobby.</summary>
    /// <param name="isGarrison">True if the planet's own garrison defended it, false if it was a captain</param>
    public BattleOutcome FightForPlanet(SiegewarPoint planet, out bool isGarrison)
    {
        var war = SiegeWarSystem.Instance!;
        var board = war.ViewWar = SiegewarTable.Instance.Find(planet.SiegewarId)!;
        war.GetTileMap(board);
        Await("the ships of the siege war", done => war.SiegeWarShipList(_ => done()));
        Await("the planets", done => war.SiegeWarPlanetList(board.Id, done));
        var ship = Bridge.Me.ShipInventory.GetList()[0];
        var station = war.GetStation(board.Id)![0].GetInfo<SiegewarPoint>()!;
        if (ship.IsSiegeWar && ship.SiegeWarMap != board.Id)
            throw bridge.Stuck($"the ship is in the other siege war, and planet {planet.Id} in this one");
        if (!ship.IsSiegeWar)
            Await("the way into the siege war", done => war.SiegeWarShipJoin(board.Id, station.Id, ship.RefId, done));
        // Only a station takes units aboard. A planet that was won is given up, so that it can be attacked again.
        if (Bridge.Crew.Exists(unit => !unit.isShip) || war.IsOccupyShip(board.Id, ship))
            Travel(ship, station);
        var taken = Bridge.Me.CharacterInventory.GetShipUnitList(ship.RefId).Select(unit => unit.ShipPos);
        var seats = Enumerable.Range(0, (int)ship.Reference.LoadageChar).Select(seat => (uint)seat).Except(taken).ToList();
        foreach (var (unit, seat) in Bridge.Crew.FindAll(unit => !unit.isShip).Zip(seats))
            Await("a seat on the ship", done => war.SiegeWarShipBoard(ship.RefId, unit.Id, seat, done));
        Travel(ship, planet);

        LobbyNavigationDialog.Instance!.EnterSiegeWar();
        Bridge.Run(4);
        UI.SiegeWar.SiegeWarPlanarFigure.Instance?.OnOpenBattlePointInfo(war.GetTile(board.Id, planet.Id));
        Bridge.Run(2.5f);
        if (DialogManager.Instance!.GetDialog("SIEGEWAR_POINT_DIALOG") is not UI.SiegeWar.SiegeWarPointDialog dialog)
            throw bridge.Stuck($"planet {planet.Id} does not open");
        var outcome = Fight(dialog.OnPlatoonBattle, Utils.Format("the battle for planet {0}", planet.Id), revives: false);
        isGarrison = war.IsOpponentGarrison;
        return outcome;
    }

    /// <summary>Sails to a place of the siege war, or jumps there when the fuel does not suffice.</summary>
    private void Travel(Instance.Ship ship, SiegewarPoint goal)
    {
        var (war, map) = (SiegeWarSystem.Instance!, goal.SiegewarId);
        if (ship.SiegeWarCutPoint == goal.Id)
            return;
        var (from, to) = (war.GetPoint(map, ship.SiegeWarCutPoint)!.Value, war.GetPoint(map, goal.Id)!.Value);
        if (Bridge.Me.Inventory.CountWithRef(SiegeRules.Fuel(isBoost: false)!.Id) < war.Plan(map, ship, from, to)!.Value.Voyage.Cost(isBoost: false))
        {
            Await("the jump", done => war.TeleportToPoint(map, ship, from, to, done));
            return;
        }
        Await("the voyage", done => war.MoveToPoint(map, ship, from, to, isBoost: false, done));
        bridge.Pass((ship.SiegeWarArrivaTime - UCTime.Now).TotalSeconds + 5);
        Await("the arrival", done => war.ShipArrive(ship, done));
    }

    private BattleOutcome Fight(System.Action begin, string what, bool revives)
    {
        begin();
        for (var glance = 0; !Play.Instance.Alive(); glance++)
        {
            if (glance > MostGlances / 10)
                throw bridge.Stuck($"{what} does not begin");
            Bridge.Run(Glance);
            bridge.Click("EPISODE_DIALOG/Ok");
        }

        m_foe = RvRSystem.Opponent?.AssignedRealm;
        var outcome = FightOn(Play.Instance!, revives);
        GoHome();
        return outcome;
    }

    private void Await(string what, System.Action<System.Action> begin)
    {
        var isDone = false;
        begin(() => isDone = true);
        for (var glance = 0; !isDone; glance++)
        {
            if (glance > MostGlances / 10)
                throw bridge.Stuck(what);
            Bridge.Run(Glance);
        }
    }

    private bool IsLobbyQuiet(int glance)
    {
        if (bridge.Sees("COMMON_GUIDE_DIALOG/Plate/Next") || bridge.Sees("EXPLAIN_DIALOG/Next"))
        {
            if (glance % 2 == 0) // presses in quick succession do not count
                bridge.Press("Enter");
            return false;
        }
        if (Play.Instance.OrNull() is { } scene)
        {
            if (scene.Participant is TutorialParticipant)
                bridge.Press(s_drillKeys[glance % s_drillKeys.Length], 1);
            else if (scene.Participant.Alive())
                FightOn(scene, revives: true);
            return false;
        }
        if (Array.Exists(s_lobbyButtons, bridge.Click) || bridge.Click(s_signInButtons[^1]) || TutorialManager.IsProgressing || LobbyNavigationDialog.Instance is not { } bar)
            return false;
        if (!Loop.FindAll<Dialog>().Exists(dialog => dialog is not (LobbyDialog or LobbyNavigationDialog) && bridge.Sees(dialog.Node.Name)))
            return bar.IsSequenceCompleted;
        if (glance % 2 == 1)
            bridge.Press("Escape");
        return false;
    }

    private BattleOutcome FightOn(Play scene, bool revives)
    {
        var stage = scene.StageInfo!;
        BattleOutcome? outcome = null;
        var (damage, life, kills, lastNews) = (0f, 1f, 0, 0f);
        var hasRested = false;
        for (var glance = 0; scene.Alive(); glance++)
        {
            if (glance > MostGlances)
                throw bridge.Stuck($"in the battle of {stage.Id}");
            if (outcome is null && scene.CurStateName is "clear" or "fail" or "report")
            {
                var isWon = scene.CurStateName == "clear";
                outcome = new BattleOutcome(isWon, scene.PlayTime, damage, hasRested && !isWon ? "DEFEAT_RESTING" : scene.DefeatReason,
                    (scene as PvP)?.Opponent?.Name ?? "");
            }
            if (scene.IsPlaying && scene.Participant is { } side)
            {
                if (Hand is null || side is not TagmatchParticipant)
                    side.SetControlType(ControlType.AI);
                var crew = Bridge.Crew;
                var now = crew.Sum(unit => unit.IsDie ? 0f : unit.StatController.Life) / crew.Sum(unit => (float)unit.StatController.MaxLife);
                if (now < life || kills != KillingLogger.Total)
                    lastNews = scene.PlayTime;
                (damage, life, kills) = (damage + Math.Max(0, life - now), now, KillingLogger.Total);
                if (scene.PlayTime > lastNews + StallSeconds)
                    lastNews = ReportStall(scene);
                if (stage.NpcLevel > 0 && side is TagmatchParticipant relay)
                {
                    if (Hand is not { ChangesUnits: true })
                        Relieve(relay);
                    hasRested = relay.GetActivatedCharacterEntity()?.IsLive() == true ? HasFitReserve(relay) : hasRested;
                }
            }
            if (!scene.IsPlaying || glance % 4 == 0)
                outcome = AnswerDialogs(outcome, revives);
            for (var look = 0; look < (Hand is null ? 1 : Looks); look++)
            {
                if (Hand is not null && scene.Alive() && scene is { IsPlaying: true, Participant: TagmatchParticipant })
                    Hand.Steer(scene);
                Bridge.Run(Hand is null ? Glance : Glance / Looks);
            }
        }

        Fought?.Invoke(stage, outcome ?? default);
        return outcome ?? default;
    }

    /// <summary>Logs the positions of all units. Returns a time so late that the battle is not reported again.</summary>
    private static float ReportStall(Play scene)
    {
        var units = Loop.FindAll<Actor>().Where(unit => unit.IsLive()).Select(unit => $"{unit.Node.Name} at {unit.Node.WorldPosition:0.0}");
        Log.Error($"Stage {scene.StageInfo!.Id} stalls in area {scene.Phase + 1}: {string.Join("; ", units)}");
        return float.MaxValue;
    }

    /// <summary>Whether a member that could relieve the fighting unit has to rest a little longer.</summary>
    private static bool HasFitReserve(TagmatchParticipant side) => Enumerable.Range(1, Bridge.Crew.Count - 1)
        .Any(slot => side.GetCharacter(slot) is { IsDie: false, IsReadyToFight: false, StatController: var other } && other.Life > other.MaxLife / 4);

    /// <summary>Exchanges a badly hurt unit, for a player who lets automatic control fight.</summary>
    public static void Relieve(TagmatchParticipant side)
    {
        if (side.GetActivatedCharacterEntity() is not { } unit || !unit.IsLive() || unit.Life >= ReliefLife * unit.MaxLife)
            return;
        for (var slot = 1; slot < Bridge.Crew.Count; slot++)
            if (side.GetCharacter(slot)?.StatController is { } other && other.Life > other.MaxLife / 2 && side.ChangeCharacter(slot))
                return;
    }

    /// <summary>
    /// Answers an open dialog. If the player revives, he does it as often as the game offers it, by
    /// item, crystals or video. An arena's result dialog also tells who has won.
    /// </summary>
    private BattleOutcome? AnswerDialogs(BattleOutcome? outcome, bool revives)
    {
        if (Loop.FindFirst<CharacterDieDialog>() is { IsClosing: false } offer)
        {
            if (revives && Bridge.Me.Inventory.FindWithRef("REVIVAL") is not null)
                offer.OnItem();
            else if (revives && Bridge.Me.CashPoints >= Configure.Instance.GetInteger("CHARACTER_REVIVAL_CASH", 0))
                offer.OnCash();
            else
                offer.OnGiveUp();
        }
        else if (bridge.Sees("RVR_MATCH_INFO_DIALOG"))
            bridge.Press("D1"); // an element for the battle
        else if (bridge.Sees("OPTIONAL_MESSAGE_BOX_EX"))
            bridge.Click(revives ? "Answer0" : "Foot/Close");
        else if (bridge.Sees("Foot/No"))
            bridge.Click(Play.Instance.OrNull()?.CurStateName == "introduce" ? "Foot/Yes" : "Foot/No");
        else if (bridge.Sees("COMMON_GUIDE_DIALOG/Plate/Next"))
            bridge.Press("Enter");
        else if (outcome is { } known && bridge.Sees("Ledger/Done"))
        {
            Bridge.Run(2);
            if (Play.Stage?.NpcLevel == 0)
                outcome = known with { IsWon = bridge.Sees("Ledger/Win") };
            bridge.Click("Ledger/Done");
            Bridge.Run(1);
        }
        else if (Loop.FindFirst<PlayResultDialog>() is { IsClosing: false } result)
        {
            Bridge.Run(2);
            result.OnSelectedConfirm();
            Bridge.Run(1);
        }
        return outcome;
    }
}
