using OVMod.Data;
using OVMod.Entity;
using OVMod.Field;
using OVMod.Scene;
using OVMod.Tools.Captain;
using OVMod.Tools.Driving;

namespace OVMod.Tools.Arena;

/// <summary>The result of a stage that a unit has played by itself.</summary>
/// <param name="LeastLife">The lowest share of life that the unit, or one that it guarded, has had</param>
public readonly record struct TrialOutcome(bool IsWon, float Seconds, int Phase, float LeastLife, int Kills);

/// <summary>
/// Plays stages of the campaign without a server, with a team of the right level. Used to look at a stage, and to check that
/// it can be won.
/// </summary>
public static class StageTrial
{
    private const float Step = 0.04f;

    /// <summary>The three units that every player has at the start.</summary>
    public static readonly string[] Lines = ["unit-shrike", "unit-mistral", "unit-terrapin"];

    private static readonly string[] s_categories = ["PVE", "BOSS", "SURVIVAL", "ROB", "BREAK_THROUGH"];

    /// <summary>All stages against the computer whose ids begin like this.</summary>
    public static List<Stage> Find(string prefix) =>
        [.. s_categories.SelectMany(category => StageTable.Instance.GetStageList(category)).Where(stage => stage.Id.StartsWith(prefix, StringComparison.Ordinal))];

    /// <summary>Opens a stage from the arena or from another trial. The leader is an index of <see cref="Lines"/>, unless another machine takes its place.</summary>
    public static Play Begin(Stage stage, int leader, string? machine = null)
    {
        Play.Instance.OrNull()?.Node.DestroyNow(); // destroyed now, because its end would also clear the state of the new team
        AssetManager.Instance!.Node.Parent!.Persist();
        TableManager.Instance!.Node.Parent!.Persist();
        var level = (uint)stage.NpcLevel;
        var grade = Math.Min(6, (level + 9) / 10);
        var items = new List<ITEM_INFO>();
        var units = Lines.Select((_, i) => i == 0 && machine is not null ? machine : Lines[(leader + i) % Lines.Length])
            .Select(id => ArenaRoster.Outfit(CharacterTable.Instance.Find($"{id}G{grade}")!, level, items)).ToList();
        PlayerManager.Initialize(new SPlayerInfo
        {
            PlayerId = "trial",
            Name = "Trial",
            ItemInfo = items,
            UnitInfo = units,
            TeamInfo = [new TEAM_INFO { szName = "", UnitId_Dock1 = units[0].UnitInfo.Idx, UnitId_Dock2 = units[1].UnitInfo.Idx, UnitId_Dock3 = units[2].UnitInfo.Idx }],
        });
        PlayerManager.LocalPlayer!.TeamTable!.Prepare(stage);
        App.SetConfigServerData("""{ "auto": true }""");
        Play.Stage = stage;
        Boot.RegisterScene(stage.Episode.ToLowerInvariant() + "/scenes", stage.Scene);
        Scenes.Load(stage.Scene);
        DriveScript.HeadlessFrame(Step);
        return Play.Instance!;
    }

    /// <summary>Lets a developer play a stage. The program ends with the battle, because there is no server for the report.</summary>
    public static void Show(Stage stage)
    {
        const float lastLook = 1.95f;
        var scene = Begin(stage, 0);
        Bus.Listen(Message.LEVEL_END, () => Tween.Value(scene.Node, 0, 1, lastLook, static _ => { }).Finished = Loop.Quit);
    }

    /// <summary>
    /// Prepares a stage for its picture: hides the widgets and units, and places the camera low in the last area. Returns
    /// the picture's name.
    /// </summary>
    public static string Portray(Stage stage)
    {
        var scene = Begin(stage, 0);
        for (var time = 0f; time < 2; time += Step)
            DriveScript.HeadlessFrame(Step);
        foreach (var screen in Loop.FindAll<Engine.Ui.UiRoot>())
            screen.Node.SetActive(false);
        scene.Participant!.InactiveAllInstances();
        var (chase, middle) = (Cam.Controller.Active!, scene.Node.Parent!.Find("Pose")!.WorldPosition);
        chase.Enabled = false;
        chase.m_camera!.Node.WorldPosition = middle + new Vector3(stage.Id[^1] % 2 == 0 ? 4.5f : -4.5f, 3, -11);
        chase.m_camera.Node.LookAt(middle + new Vector3(0, 1.9f, 4));
        DriveScript.HeadlessFrame(Step);
        return stage.Scene;
    }

    /// <summary>
    /// Plays the stage with the whole team, and returns the result with the share of life that it cost the team and a guarded unit.
    /// </summary>
    /// <param name="manner">How the player fights; <see cref="Manner.Usual"/> stands for automatic control</param>
    public static BattleOutcome Weigh(Stage stage, int leader, int seed, Manner manner)
    {
        const int stepsBetweenLooks = 3;
        GameRandom.Seed(seed);
        var scene = Begin(stage, leader);
        var hand = Hand.For(manner);
        var (damage, life, ward) = (0f, 1f, 1f);
        var limit = stage.LimitSeconds + 60;
        for (var (step, time) = (0, 0f); time < limit && scene.CurStateName is not ("clear" or "fail"); step++, time += Step)
        {
            DriveScript.HeadlessFrame(Step);
            if (!scene.IsPlaying || scene.Participant is not Participant.TagmatchParticipant side || step % stepsBetweenLooks > 0)
                continue;
            var crew = Bridge.Crew;
            var now = crew.Sum(unit => unit.IsDie ? 0f : unit.StatController.Life) / crew.Sum(unit => (float)unit.StatController.MaxLife);
            (damage, life) = (damage + Math.Max(0, life - now), now);
            foreach (var unit in Loop.FindAll<Actor>())
                if (unit.Node.Layer == Layers.Index("NPC") && unit.MaxLife > 0)
                    ward = Math.Min(ward, unit.Life / (float)unit.MaxLife);
            if (side.GetActivatedCharacterEntity() is { Life: 0 })
                break;
            if (hand is not null)
                hand.Steer(scene);
            else
            {
                side.SetControlType(ControlType.AI);
                Pilot.Relieve(side);
            }
        }
        hand?.LeaveTo(scene, ControlType.AI);
        return new BattleOutcome(scene.CurStateName == "clear", scene.PlayTime, damage, $"{scene.Phase + 1}", Ward: ward);
    }

    /// <summary>Lets the leader play the stage alone, under automatic control, until it is won or lost or its time is over.</summary>
    /// <param name="isUnhurt">When true, hits take no life from the leader and the units that it guards, so only a lack of progress can lose the stage</param>
    public static TrialOutcome Fight(Stage stage, int leader, int seed, bool isUnhurt = false)
    {
        GameRandom.Seed(seed);
        var scene = Begin(stage, leader);
        var least = 1f;
        var wards = new List<Actor>();
        for (var time = 0f; time < stage.LimitSeconds + 60 && scene.CurStateName is not ("clear" or "fail") && least > 0; time += Step)
        {
            DriveScript.HeadlessFrame(Step);
            if (wards.Count == 0 && scene.IsPhasePlaying)
                wards = Loop.FindAll<Actor>(inactiveToo: true).FindAll(static unit => unit is Entity.Character || unit.Node.Layer == Layers.Index("NPC"));
            scene.Participant!.SetControlType(ControlType.AI);
            foreach (var unit in wards)
            {
                unit.IsSimulating = isUnhurt;
                if (unit.Alive() && unit.MaxLife > 0)
                    least = Math.Min(least, unit.Life / (float)unit.MaxLife);
            }
        }
        return new TrialOutcome(scene.CurStateName == "clear", scene.PlayTime, scene.Phase, least, KillingLogger.Total);
    }
}
