/*
 * Plays campaign stages headless and checks that they can be won, that the player is shown the
 * way, and that moments such as a boss's entrance, a revival or the result come out right. Most
 * tests begin a stage with StageTrial or BeginFight and then step frames with HeadlessGame.Until,
 * which tells whether its condition came true in time. That condition often plays the player too,
 * and acts on each frame before it answers. Scene, keyboard and random numbers are shared by the
 * whole process, so where a test seeds them it does so before the stage begins, and held keys are
 * released at the end of a run.
 */
using OVMod.Cam;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Navigation;
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Field;
using OVMod.Participant;
using OVMod.Scene;
using OVMod.Server.RealTime.Battles;
using OVMod.Tools.Arena;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class CampaignStageTests : StageTest
{
    /// <summary>
    /// Hits take no life here, because this test checks only that a stage can be finished. Whether a team is strong enough
    /// depends on the tables.
    /// </summary>
    [Theory]
    [InlineData("1001")]
    [InlineData("1002")]
    [InlineData("1003")]
    [InlineData("1004")]
    [InlineData("1101")] // the later tours have scenes of their own
    [InlineData("1202")]
    [InlineData("1103")]
    [InlineData("1204")]
    [InlineData("2")] // the daily modes, the robbery and the break-through
    public void Automatic_control_finds_its_way_through_every_stage(string ids)
    {
        // Stages that share a scene are fought only once. The minimum of 11 keeps the test from
        // passing when the search finds few stages or none.
        var stages = StageTrial.Find(ids).DistinctBy(stage => stage.Scene).ToList();
        Assert.True(stages.Count >= 11);
        Assert.All(stages, stage =>
        {
            var outcome = StageTrial.Fight(stage, leader: stages.IndexOf(stage) % StageTrial.Lines.Length, seed: 1, isUnhurt: true);

            var scene = Play.Instance!;
            // A win alone is not enough. The last area must have been reached, which is index 3 in
            // a stage of four.
            Assert.True(outcome.IsWon && outcome.Phase == scene.PhaseController!.Phases.Count - 1, $"{stage.Id}: {outcome}");
            Assert.Equal(stage is { IsPvE: true, Emphasis: "BOSS" }, scene is PvB);
            // Inactive doors are searched too, because a door that has been passed may be switched
            // off while it still waits or shows its guide.
            Assert.All(Loop.FindAll<DoorController>(inactiveToo: true), pump => Assert.False(pump.IsWaiting || pump.Node.Child("guide")!.Scale.X > 0, stage.Id));
            Assert.Equal(scene is Bounty { KillCounts: > 0 }, scene.AcquiredGamePoints > 0);
        });
        Assert.Empty(Errors);
    }

    /// <summary>A new player may switch to automatic control and just look on. He learns to change units before he needs it.</summary>
    [Theory]
    [InlineData("100101")]
    [InlineData("100102")]
    [InlineData("100103")]
    public void Automatic_control_wins_the_first_stages_without_a_change_of_units(string id)
    {
        var stage = StageTable.Instance.Find(id)!;
        for (var leader = 0; leader < StageTrial.Lines.Length; leader++)
            for (var seed = 1; seed <= 3; seed++)
            {
                var outcome = StageTrial.Fight(stage, leader, seed);
                Assert.True(outcome.IsWon && outcome.Seconds < 150, $"{StageTrial.Lines[leader]}, seed {seed}: {outcome}");
            }
    }

    /// <summary>A player who knows nothing holds Space, walks where the arrow points or to a target that he does not hurt, and round what stops him, and changes the unit when he is told to.</summary>
    [Theory]
    [InlineData("100101", 0)]
    [InlineData("100102", 0)]
    [InlineData("100103", 0)]
    [InlineData("100103", 1)] // a marksman, for whom cover is in the way
    [InlineData("100104", 0)]
    public void Who_holds_Space_and_follows_the_arrow_wins_a_first_stage_and_sees_whom_his_unit_strikes(string id, int leader)
    {
        // The time that one call of the condition stands for. It turns counts of frames into
        // seconds: "begun > 1.5f" needs 38 calls in a row.
        const float tick = 0.04f;
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(StageTable.Instance.Find(id)!, leader);
        var (fought, hidden, walker) = (0, 0, new Walker());
        var (led, lost, begun, small, shown) = (0, 0, 0f, 0, 0);
        var (life, unharmed) = (0u, 0f);
        var wasAdvised = false;
        Keyboard.Press(Key.Space);
        Assert.True(HeadlessGame.Until(() =>
        {
            // Without a running phase, an active unit and a camera there is nothing to steer or
            // measure, so such frames enter none of the counts.
            if (!scene.IsPhasePlaying || scene.Participant!.GetActivatedCharacterEntity() is not { } unit || Controller.Active?.m_camera is not { } camera)
                return scene.CurStateName == "clear";
            var arrow = Loop.FindFirst<WayArrow>()!;
            var way = Vector3.Zero;
            // Starts again at 0 whenever the arrow goes out, so the camera gets 1.5 seconds to
            // turn to each new goal before it is judged.
            begun = arrow.m_arrow!.IsActive ? begun + tick : 0;
            if (arrow.m_arrow.IsActive)
            {
                var goal = Phase.PlayersStep.Place;
                way = arrow.Node.Forward;
                // In an area with something to guard, the arrow must lead to just that thing.
                if (scene.PhaseController!.GetCurrentPhase()?.Ward is { } ward)
                    Assert.Equal(ward.GetPosition(), goal);
                // Only a goal between 2 and 9 away is expected in the picture: one at 5 counts,
                // one at 12 may still lie outside.
                var isDue = begun > 1.5f && Vector3.Distance(unit.GetPosition(), goal) is > 2 and < 9;
                led += isDue ? 1 : 0;
                // X and Y between 0 and 1 lie inside the picture. Z must be positive as well,
                // because a point behind the camera can project to the same X and Y.
                lost += isDue && camera.ToViewport(goal) is not { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 } ? 1 : 0;
                var (feet, head) = (camera.ToViewport(unit.GetPosition()), camera.ToViewport(unit.GetPosition() + new Vector3(0, 1.7f, 0)));
                // The unit, taken as 1.7 high, must fill a tenth of the picture's height and keep
                // out of the outer fifth on the left and right.
                small += begun > 1.5f && (head.Y - feet.Y < 0.1f || feet.X is < 0.2f or > 0.8f) ? 1 : 0;
                shown++;
            }
            else if (unit.Target is { } target)
            {
                var seen = camera.ToViewport(target.GetPosition() + new Vector3(0, 0.8f, 0));
                var isNear = Vector3.Distance(unit.GetPosition(), target.GetPosition()) < 12;
                fought += isNear ? 1 : 0;
                hidden += isNear && seen is not { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 } ? 1 : 0;
                // Any change of the life value restarts the clock, be it a hit or a new target
                // with another value.
                unharmed = target.Life == life ? unharmed + tick : 0;
                life = target.Life;
                // The unit walks only if the target is out of reach or has lost nothing for two
                // seconds, for instance because cover catches the shots. Otherwise the way stays
                // zero and the unit stands and strikes.
                if (unit.CalculateDistanceToTarget(target) > unit.ActionTable!.MaxRange || unharmed > 2)
                    way = target.GetPosition() - unit.GetPosition();
            }
            walker.Go(unit, way);
            var advice = Loop.FindFirst<ChangeAdvice>()!.Node.Find("Change")!;
            var isAdvised = advice.Get<Widget>()!.Alpha == 1;
            // The advice stays up for many frames, but the key is tapped only in the first frame
            // in which it is fully visible. Without the comparison the units would be changed over
            // and over.
            if (isAdvised && !wasAdvised)
                Keyboard.Tap(advice.Find("Key/Cap")!.Get<Label>()!.Text == "2" ? Key.D2 : Key.D3);
            wasAdvised = isAdvised;
            // A defeat ends the run as well, so the wait succeeds in both cases and the state must
            // be compared afterwards.
            return scene.CurStateName is "clear" or "fail";
        }, 150));
        Keyboard.ReleaseAll();

        Assert.Equal("clear", scene.CurStateName);
        // More than 10 seconds near a target, which is over 250 frames, are required so that the
        // share of hidden frames means something. Of 400 such frames fewer than 20 may miss the
        // target.
        Assert.True(hidden < 0.05f * fought && fought * tick > 10, $"the target was not on the screen in {hidden} of {fought} frames");
        Assert.True(lost <= 0.1f * led, $"the way on was not on the screen in {lost} of {led} frames");
        Assert.True(small <= 0.05f * shown, $"the unit was small or at the edge in {small} of {shown} frames");
    }

    [Theory]
    [InlineData("100102")]
    [InlineData("100105")]
    [InlineData("100304")]
    public void Who_steers_roughly_at_an_open_gate_walks_through_it_though_he_holds_the_attack_key(string id)
    {
        BeginFight(id);
        var (unit, first) = (Unit, Battle.PhaseController!.GetCurrentPhase()!);
        first.KillAllEnemies();
        // The start lies 11 west of the gate and 2 off its axis, moved to the nearest walkable
        // point. Walking due east from there misses the middle of the gate, which is the rough
        // steering meant here.
        Assert.True(NavArea.Current!.Sample(first.m_gate!.Node.WorldPosition + new Vector3(-11, 0, 2), 3, out var corner)); // the gate is in the east
        unit.SetPosition(corner);
        // Slay(false) never ends the wait, so the full three seconds pass and whoever appears in
        // them falls at once.
        HeadlessGame.Until(() => Slay(false), 3); // an ambush
        Assert.Equal(StepKind.Gate, first.NextStep.Kind);

        // The attack key is held for a second before the walk begins, so that the unit is already
        // striking when it is steered.
        Keyboard.Press(Key.Space);
        HeadlessGame.Until(() => Slay(false), 1);
        Keyboard.Press(Key.D);
        // The argument is evaluated before the enemies fall; Slay only hands it through, so the
        // wait ends once the area is completed.
        Assert.True(HeadlessGame.Until(() => Slay(first.IsCompleted), 8), $"from {corner} it came to {unit.GetPosition()}");
        Keyboard.ReleaseAll();
    }

    /// <summary>Whoever comes falls at once, so that only the moments between the fights are left. The player walks where the arrow points.</summary>
    [Theory]
    [InlineData("1001")]
    [InlineData("1002")]
    [InlineData("1103")]
    [InlineData("1204")]
    public void Between_two_fights_text_arrow_and_lights_name_the_same_thing_that_can_be_done_now(string ids) => Assert.All(StageTrial.Find(ids).DistinctBy(stage => stage.Scene), stage =>
    {
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(stage, 0);
        var (walker, said, alone) = (new Walker(), "", 0f);
        var faults = new HashSet<string>();
        // Under manual control the walker alone decides where the unit goes, so a wrong arrow is
        // not made good by the automatic control.
        scene.Participant!.SetControlType(ControlType.MANUAL);
        Assert.True(HeadlessGame.Until(() =>
        {
            // The run can end only here, between phases or without a unit. While an area is being
            // played the condition returns false at its end.
            if (!scene.IsPhasePlaying || scene.PhaseController!.GetCurrentPhase() is not { IsCompleted: false } phase || scene.Participant.GetActivatedCharacterEntity() is not { } unit)
                return scene.CurStateName is "clear" or "fail";
            unit.IsSimulating = true;
            Slay(false);
            var arrow = Loop.FindFirst<WayArrow>()!;
            var isArrowSeen = arrow.m_arrow!.IsActive;
            walker.Go(unit, isArrowSeen ? arrow.Node.Forward : Vector3.Zero);
            var text = DialogManager.Instance!.GetDialog("NOTIFICATION") is { } banner ? banner.Node.GetBelow<Label>()!.Text : "";
            // Adds up the time in which nothing tells the player what to do: no time limit, no
            // active foe and no arrow. Any of these sets it back to 0, and about 100 frames in a
            // row make a fault.
            alone = scene.PhaseController.m_phaseDuration > 0 || phase.Enemies.Any(foe => foe.Node.IsActive) || isArrowSeen ? 0 : alone + 0.04f;
            // The set keeps equal messages only once, although the checks run on each frame.
            if (alone > 4)
                faults.Add($"area {phase.m_phaseId + 1}: nothing shows the way");
            var switches = phase.Devices.Count(device => device is DoorController { IsWaiting: true });
            // While switches wait, the unit's destination must lie within 1 of one of them. Any
            // waiting switch will do, since their order is free.
            if (switches > 0 && phase.IsWayOpen && !phase.Devices.Exists(device => device is DoorController { IsWaiting: true } && Vector3.Distance(device.Node.WorldPosition, unit.Destination) < 1))
                faults.Add($"area {phase.m_phaseId + 1}: the arrow leads past the switches");
            if (switches > 0 && phase.m_gate is { m_activateTarget.IsActive: true })
                faults.Add($"area {phase.m_phaseId + 1}: lights lead to a closed door");
            // The assignment inside the condition remembers each new text, also an empty one, so a
            // text is judged only in the frame in which it appears. The message that the area is
            // clear must come exactly when the gate is the next step: it is a fault before the
            // switches are done, and so is any other text once only the gate is left.
            if (text != said && (said = text).Length > 0 && text == TextTable.Localization("CLEAR_CURRENT_PHASE") != (phase.NextStep.Kind == StepKind.Gate))
                faults.Add($"area {phase.m_phaseId + 1}: \"{text}\" with {switches} switches left");
            return false;
        }, 300), $"{stage.Id} does not end in area {scene.Phase + 1}: {said}");
        Keyboard.ReleaseAll();
        // State and faults are compared together, so a failure reports both at once.
        Assert.Equal(("clear", ""), (scene.CurStateName, string.Join("; ", faults)));
    });

    /// <summary>Lets all enemies on the field fall, and returns the value.</summary>
    private static bool Slay(bool value)
    {
        // The list is complete before the first foe falls, so a death that changes the field
        // cannot disturb the search.
        foreach (var foe in Loop.FindAll<Actor>().Where(static foe => foe.Node.Layer == Layers.Index("Enemy") && foe.IsAttackable()).ToList())
            foe.OnDeath();
        return value;
    }

    /// <summary>
    /// Counts the bytes each frame allocates on this thread, but only in frames that create no
    /// nodes, because building new things has to allocate.
    /// </summary>
    [Fact]
    public void A_running_stage_allocates_next_to_nothing_while_nothing_new_appears()
    {
        var stage = StageTable.Instance.Find("100106")!;
        int ticks = 0, clean = 0;
        var sum = 0L;
        for (var round = 0; round < 2; round++) // the first round loads what the stage needs
        {
            (ticks, clean, sum) = (0, 0, 0);
            GameRandom.Seed(1);
            var scene = StageTrial.Begin(stage, 0);
            var since = 0;
            for (var frame = 0; frame < 5000 && scene.CurStateName is not ("clear" or "fail"); frame++)
            {
                scene.Participant!.SetControlType(ControlType.AI);
                scene.Participant.GetActivatedCharacterEntity().OrNull()?.IsSimulating = true;
                // The number is read before the byte counter, and the second one after it, so the
                // probes' own memory stays out of the measurement.
                var last = LastNode();
                var before = GC.GetAllocatedBytesForCurrentThread();
                Loop.Frame();
                var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
                // If the frame made no node, the next probe gets exactly the following number. Any
                // larger gap, or a pause between phases, starts the count of quiet frames again.
                since = LastNode() == last + 1 && scene.IsPhasePlaying ? since + 1 : 0;
                // If nodes appear in frame 10, frame 11 brings the count to 1 and is left out, and
                // frame 12 is the first to be measured.
                if (since > 1) // what is built in one tick starts in the next
                    (ticks, clean, sum) = (ticks + 1, clean + (bytes == 0 ? 1 : 0), sum + bytes);
            }
            Assert.Equal("clear", scene.CurStateName);
        }
        // At least 1001 measured ticks are needed, more than nine in ten must allocate nothing at
        // all, and the average must stay below 16 bytes. That leaves room for a rare list that
        // grows.
        Assert.True(ticks > 1000 && clean > 0.9 * ticks && sum < 16 * ticks, $"{ticks} ticks, {clean} without garbage, {sum / ticks} bytes on average");

        static int LastNode()
        {
            // Makes a node just to read how far the numbering has come, and destroys it at once so
            // that it does not stay in the scene.
            var probe = new Node("");
            probe.DestroyNow();
            return probe.Id;
        }
    }

    [Fact]
    public void An_end_during_the_entrance_of_a_boss_counts_when_the_shot_is_over_and_a_later_one_does_not()
    {
        var ends = 0;
        var scene = StageTrial.Begin(StageTable.Instance.Find("200101")!, 0);
        Bus.Listen(Message.LEVEL_END, () => ends++);
        Assert.True(HeadlessGame.Until(() => scene.CurStateName == "camera"));

        Bus.Send(Message.LEVEL_FAILED);
        Bus.Send(Message.LEVEL_CLEAR);
        Assert.Equal(0, ends);

        Assert.True(HeadlessGame.Until(() => ends > 0));
        // Both messages came during the camera shot. The first one decides, so the stage fails,
        // and the clear that followed neither changes the result nor causes a second end.
        Assert.Equal((1, "fail"), (ends, scene.CurStateName));
    }

    [Fact]
    public void The_offer_of_a_revival_ends_with_the_battle()
    {
        var scene = (Adventure)StageTrial.Begin(StageTable.Instance.Find("100104")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        scene.Participant!.GetActivatedCharacterEntity()!.OnDeath();
        Assert.True(DialogManager.IsOpen("PLAY_CHARACTER_DIE_DIALOG"));

        // Without a unit no time can win the stage.
        var phases = scene.PhaseController!;
        // Only 0.1 seconds are left, so if the clock still ran, the area would be completed well
        // within the second that is watched below.
        phases.PhaseTime = phases.m_phaseDuration - 0.1f;
        Keyboard.Tap(Key.Escape); // meant for the pause menu, a moment too late
        Assert.False(HeadlessGame.Until(() => phases.Phases[0].IsCompleted || !DialogManager.IsOpen("PLAY_CHARACTER_DIE_DIALOG"), 1));

        Bus.Send(Message.LEVEL_FAILED);
        // The player accepts the offer after the defeat. It must bring nobody back, so the count
        // of revivals stays 0.
        scene.RevivalCharacter();

        Assert.True(HeadlessGame.Until(() => !DialogManager.IsOpen("PLAY_CHARACTER_DIE_DIALOG"), 1));
        Assert.Equal(("fail", 0u), (scene.CurStateName, scene.Participant.RevivalCount));
    }

    [Fact]
    public void The_battle_waits_while_the_player_reads_the_offer_of_a_revival()
    {
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(StageTable.Instance.Find("100104")!, 0);
        scene.Participant!.SetControlType(ControlType.MANUAL);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        var (unit, ward) = (scene.Participant.GetActivatedCharacterEntity()!, scene.PhaseController!.GetCurrentPhase()!.Ward!);
        unit.IsSimulating = true;
        // The ward must have lost life first. This proves that foes are at it, so that its
        // unchanged life later shows a halted battle and not a quiet one.
        Assert.True(HeadlessGame.Until(() => ward.Life < ward.MaxLife, 90), "nobody attacks the generator");

        unit.IsSimulating = false;
        unit.OnDeath();
        var before = (ward.Life, scene.PlayTime, scene.PhaseController.PhaseTime);
        // The condition is never true, so this simply lets 30 seconds of frames pass. Life, play
        // time and phase time must then be exactly as before.
        HeadlessGame.Until(static () => false, 30);
        Assert.Equal(before, (ward.Life, scene.PlayTime, scene.PhaseController.PhaseTime));

        ((Adventure)scene).RevivalCharacter();
        Assert.True(HeadlessGame.Until(() => scene.PhaseController.PhaseTime > before.PhaseTime + 1, 3));
    }

    [Fact]
    public void A_revived_unit_shows_the_buffs_that_still_work_and_no_others()
    {
        var scene = (Adventure)StageTrial.Begin(StageTable.Instance.Find("100104")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        var unit = scene.Participant!.GetActivatedCharacterEntity()!;
        unit.AddBuff(BuffTable.Instance.Find("BULWARK")!);
        unit.AddBuff(BuffTable.Instance.Find("DAZED")!);
        unit.OnDeath();

        scene.RevivalCharacter();
        HeadlessGame.Until(static () => false, 1);

        // Icons without a buff yield null, and OfType drops them, so only the buffs on display are
        // compared.
        Assert.Equal(["BULWARK"], Loop.FindAll<OVMod.UI.Buff>().Select(static icon => icon.Instance?.Reference.Id).OfType<string>());
    }

    [Fact]
    public void A_camera_that_stands_does_not_follow_the_fight()
    {
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(StageTable.Instance.Find("220101")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying) && Controller.Active is OVMStaticCameraController);
        var eye = Controller.Active!.m_camera!.Node;
        var (place, turn) = (eye.WorldPosition, eye.WorldRotation);
        // A shake may move the eye by up to 0.2, but the rotation must not change at all.
        Assert.False(HeadlessGame.Until(() => Vector3.Distance(eye.WorldPosition, place) > 0.2f || eye.WorldRotation != turn, 8), $"from {place} to {eye.WorldPosition}"); // a hit shakes it
    }

    [Theory]
    [InlineData("100106")]
    [InlineData("110206")] // mirrored
    [InlineData("120206")]
    public void A_hauler_crosses_an_area_after_the_fight_and_never_jumps(string id)
    {
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(StageTable.Instance.Find(id)!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        scene.Participant!.SetControlType(ControlType.MANUAL);
        scene.Participant.GetActivatedCharacterEntity()!.IsSimulating = true;
        var hauler = scene.PhaseController!.m_specifyEscortObject!;
        hauler.IsSimulating = true;
        // The place where the hauler should stand: at first its own start, later the gate of the
        // area just left.
        var halt = hauler.GetPosition();
        while (scene.PhaseController.GetCurrentPhase() is { } phase)
        {
            var place = hauler.GetPosition();
            // Arguments are evaluated from left to right, so the old place is read before the new
            // one is stored in it. The distance is thus the step of a single frame, and more than
            // 0.5 counts as a jump.
            Assert.False(HeadlessGame.Until(() => Vector3.Distance(place, place = hauler.GetPosition()) > 0.5f, 15));
            Assert.True(Vector3.Distance(halt, place) < 2, $"in area {phase.m_phaseId} it stands at {place} and not at {halt}");
            if (phase.IsLastPhase)
                break;
            // The gate must be read before the phase is cleared, because afterwards the next area
            // is the current one.
            halt = phase.m_gate!.Node.WorldPosition;
            phase.KillAllEnemies();
            phase.OnPhaseClear();
            Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying && scene.PhaseController.GetCurrentPhase() != phase, 10));
        }
    }

    /// <summary>Also a thing that is guarded only in one area.</summary>
    [Theory]
    [InlineData("100104")]
    [InlineData("100106")]
    [InlineData("100107")]
    [InlineData("100209")]
    [InlineData("100310")]
    [InlineData("100407")]
    public void What_is_to_be_guarded_has_its_name_and_its_bar_at_the_top(string id)
    {
        var scene = StageTrial.Begin(StageTable.Instance.Find(id)!, 0);
        var shown = "";
        Assert.True(HeadlessGame.Until(() =>
        {
            // Foes fall on each frame and open ways are taken at once, so the stage runs through
            // its areas until one shows the panel. If none does, the text is still empty at the
            // end and the last check fails.
            scene.PhaseController?.KillAllEnemies();
            if (scene.PhaseController?.GetCurrentPhase() is { IsWayOpen: true } phase)
                phase.OnPhaseClear();
            shown = Loop.FindFirst<LifePanel>() is { IsActive: true } panel ? panel.Node.GetBelow<Label>()!.Text : "";
            return shown.Length > 0 || scene.CurStateName is "clear" or "fail";
        }, 120));
        Assert.Contains(shown, (string[])["Generator", "Hauler"]);
    }

    [Fact]
    public void A_unit_that_falls_at_the_edge_stays_on_the_deck()
    {
        var scene = StageTrial.Begin(StageTable.Instance.Find("100101")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        var unit = scene.Participant!.GetActivatedCharacterEntity()!;
        // Looks for walkable ground around a point 9 towards negative Z. Where the deck ends
        // before that, the nearest point found is its edge.
        Assert.True(NavArea.Current!.Sample(unit.GetPosition() - new Vector3(0, 0, 9), 9, out var edge));
        unit.SetPosition(edge);
        unit.SetRotation(Quaternion.Identity);
        unit.OnDeath();
        HeadlessGame.Until(static () => false, 2);

        // After two seconds the fall is over. The body must lie within 0.3 of walkable ground.
        Assert.True(NavArea.Current!.Sample(unit.GetPosition(), 0.3f, out _), $"{edge} {unit.GetPosition()}");
    }

    [Fact]
    public void The_mouse_steers_by_the_stick_and_the_unit_stands_when_it_lets_go()
    {
        var scene = StageTrial.Begin(StageTable.Instance.Find("100101")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        var (unit, stick) = (scene.Participant!.GetActivatedCharacterEntity()!, Pointer.PixelOf(scene.VirtualController!.Node));
        var start = unit.GetPosition();

        Pointer.Down(stick);
        // A short pause lets the stick take hold of the pointer before it is dragged 200 pixels to
        // the right.
        HeadlessGame.Until(() => false, 0.2f);
        Pointer.Move(stick + new Vector2(200, 0));
        Assert.True(HeadlessGame.Until(() => unit.GetPosition().X > start.X + 2, 2));
        Pointer.Up(stick);

        HeadlessGame.Until(() => false, 0.3f);
        Assert.False(unit.IsMoving || scene.VirtualController.IsDragging);
        Assert.Equal(Vector3.Zero, scene.VirtualController.m_padBase!.Position);
    }

    [Fact]
    public void The_server_knows_the_floor_of_the_live_battle_as_the_scene_has_it()
    {
        var scene = Assets.Load<NodeTemplate>(new AssetName("pvp_live", "pvp_live"))!.Instantiate();
        var places = scene.GetBelow<RtBParticipant>()!.m_spawnPosition;

        // Six seats make two teams of three: seat 4 is compared with Ring.Start(1, 1). The order
        // of the places in the scene matters.
        Assert.Equal(Enumerable.Range(0, 6).Select(seat => Ring.Start(seat / 3, seat % 3)), places.Select(place => place.WorldPosition));
        // Casts a ray straight down about every 0.2 radians along the rim, so a gap in the floor
        // at the server's radius is found.
        for (var angle = 0f; angle < MathF.Tau; angle += 0.2f)
            Assert.True(Physics.Raycast(new Vector3(MathF.Sin(angle) * Ring.Radius, 1, MathF.Cos(angle) * Ring.Radius), -Vector3.UnitY, 2, Layers.Mask("Terrain"), out _));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_unit_that_strikes_at_nobody_stays_where_it_is(int leader)
    {
        BeginFight("100101", leader);
        Clear(Battle.PhaseController!.GetCurrentPhase()!);
        var (start, blows) = (Unit.GetPosition(), 0);
        Keyboard.Press(Key.Space);

        HeadlessGame.Until(() =>
        {
            // Counts the frames in which a blow is under way. Without more than 10 of them,
            // standing still would prove nothing.
            blows += Unit.ActionTable!.IsProgress ? 1 : 0;
            return false;
        }, 5);

        Assert.True(blows > 10 && Vector3.Distance(start, Unit.GetPosition()) < 0.1f, $"{blows} frames with a blow, {Vector3.Distance(start, Unit.GetPosition())} m");
    }

    [Fact]
    public void A_post_of_the_gate_does_not_stop_a_steered_unit()
    {
        // Tries eleven lines from 2.5 left to 2.5 right of the middle, each in a fresh fight,
        // because walking through the gate ends the area.
        for (var aside = -2.5f; aside <= 2.5f; aside += 0.5f)
        {
            BeginFight("100101");
            var phase = Battle.PhaseController!.GetCurrentPhase()!;
            Clear(phase);
            var gate = phase.GetDestination()!.WorldPosition;
            Unit.SetPosition(new Vector3(gate.X + aside, gate.Y, gate.Z - 16));
            Keyboard.Press(Key.W);
            Assert.True(HeadlessGame.Until(() => Battle.Phase == 1, 9), $"{aside} m beside the middle the unit stops at {Unit.GetPosition() - gate} from the gate");
            Keyboard.ReleaseAll();
        }
    }

    /// <summary>
    /// Fells the foes of a phase until its way is open, then waits two seconds so that the field is
    /// at rest. The loop runs on each frame because later waves may still come, and it goes over a
    /// copy because a death may change the list.
    /// </summary>
    private static void Clear(Phase phase)
    {
        Assert.True(HeadlessGame.Until(() =>
        {
            foreach (var foe in phase.Enemies.Where(foe => foe.IsAttackable()).ToArray())
                foe.OnDeath();
            return phase.IsWayOpen;
        }, 30));
        HeadlessGame.Until(() => false, 2);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_fallen_unit_is_back_for_the_picture_of_the_result_and_nothing_hides_it(bool isWon)
    {
        var scene = StageTrial.Begin(StageTable.Instance.Find("200101")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.CurStateName == "camera") && HeadlessGame.Until(() => scene.CurStateName == "progress"));
        var (boss, unit) = (Loop.FindFirst<OVMod.Entity.Boss>()!, scene.Participant!.GetActivatedCharacterEntity()!);
        // The boss is put right in front of the unit, where its body could come between the camera
        // and the unit in the final picture.
        boss.SetPosition(unit.GetPosition() + unit.Node.Forward * 2);
        // For a win the boss must fall before the unit, or the unit's death would decide the
        // battle first.
        if (isWon)
            boss.OnDeath();
        unit.OnDeath();

        Assert.True(HeadlessGame.Until(() => scene.CurStateName == "report", 10));

        var shown = Assert.Single(((UnitParticipant)scene.Participant).Units);
        Assert.True(shown.Alive() && shown.Node.IsActive);
        Assert.Equal(isWon ? "" : "DEFEAT_UNIT", scene.DefeatReason);
        var eye = scene.m_mainCamera!.Node.WorldPosition;
        // No enabled body but the unit's own may cut the line from the camera to the unit's hit
        // position.
        Assert.DoesNotContain(Loop.FindAll<ModelView>(), body => body.Enabled && body.Node.GetAbove<Actor>() != shown && body.IsBetween(eye, shown.HitPosition));
    }

    [Fact]
    public void A_boss_shows_that_a_stun_does_nothing_to_it()
    {
        var scene = StageTrial.Begin(StageTable.Instance.Find("200101")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.CurStateName == "camera") && HeadlessGame.Until(() => scene.CurStateName == "progress"));
        var boss = Loop.FindFirst<OVMod.Entity.Boss>()!;

        boss.AddBuff(BuffTable.Instance.Find("STUNNED")!);
        HeadlessGame.Until(() => false, 0.2f);

        // The list must hold exactly one visible word, so a second text beside it would fail too.
        Assert.Equal([TextTable.Localization("STATE_IGNORED")], Loop.FindAll<FloatingText>().Where(word => word.Node.IsActive).Select(word => word.Node.GetBelow<Label>()!.Text));
    }

    [Fact]
    public void The_story_of_a_stage_is_followed_by_its_title()
    {
        var scene = (Adventure)StageTrial.Begin(StageTable.Instance.Find("100101")!, 0);

        scene.ShowStageStartStory();
        Assert.False(DialogManager.IsOpen("PLAY_START_CAPTION"));
        DialogManager.Instance!.GetDialog("COMMON_GUIDE_DIALOG")!.Close();

        // The title must follow within 0.8 seconds of the story's end, while the stage is still
        // being prepared.
        Assert.True(HeadlessGame.Until(() => DialogManager.IsOpen("PLAY_START_CAPTION"), 0.8f) && scene.CurStateName == "prepare");
    }

    [Theory]
    [InlineData("100102", "Scout")]
    [InlineData("100111", "2 left")]
    [InlineData("100201", "blue pad")]
    public void A_player_on_an_empty_floor_is_told_what_the_stage_waits_for(string id, string words)
    {
        var scene = StageTrial.Begin(StageTable.Instance.Find(id)!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        var phase = scene.PhaseController!.GetCurrentPhase()!;

        Assert.True(HeadlessGame.Until(() =>
        {
            // One foe at most is struck per frame, by the player's active unit. On an empty floor
            // nothing happens and the text is just read again.
            phase.Enemies.FirstOrDefault(foe => foe.IsAttackable())?.OnHit(scene.Participant!.GetActivatedCharacterEntity()!, 1000, default, default, null);
            return DialogManager.Instance!.GetDialog("NOTIFICATION")?.Node.GetBelow<Label>()!.Text.Contains(words) == true;
        }));
        Assert.Equal(words == "Scout", phase.Node.Find("Beacon")!.IsActive);
    }

    [Fact]
    public void A_relief_that_comes_in_as_the_way_opens_takes_it()
    {
        var scene = StageTrial.Begin(StageTable.Instance.Find("100101")!, 0);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying));
        scene.Participant!.SetControlType(ControlType.AI);

        // The change comes right before the last foes fall, so the new unit enters just as the way
        // opens and must still find it.
        Assert.True(((TagmatchParticipant)scene.Participant).ChangeCharacter(1));
        scene.PhaseController!.KillAllEnemies();

        Assert.True(HeadlessGame.Until(() => scene.Phase == 1));
    }

    [Fact]
    public void Every_deck_has_a_picture_of_its_stage_and_of_all_foes_who_grow_in_number_with_the_difficulty()
    {
        var portraits = Assets.Load<Atlas>(new AssetName("uipack", "foes"))!;
        // Ids that differ only in their first two characters are versions of one stage: "100101"
        // and "110101" both give "0101".
        foreach (var versions in StageTable.Instance.GetStageList("PVE").GroupBy(stage => stage.Id[2..]))
        {
            var fewer = 0;
            foreach (var stage in versions.OrderBy(stage => stage.Diff))
            {
                Assert.True(Assets.Exists(typeof(Texture), new AssetName("stages", stage.Scene)),
                    $"content/pictures/stages/{stage.Scene}.jpg is missing. content/stages/README.md says how to shoot it.");
                var foes = PhaseController.CountUnits(stage);
                Assert.All(foes.Keys, id => Assert.True(portraits.Find(id) != null && NPCTable.Instance.Find(id, stage.Diff, stage.NpcLevel) != null,
                    $"{id} in stage {stage.Id} has no portrait in the atlas \"foes\" or no row for level {stage.NpcLevel}."));
                // The comparison goes from left to right: whether the stage is marked as a boss
                // stage must equal whether a foe's id starts with "boss-".
                Assert.True(stage.Emphasis == "BOSS" == foes.Keys.Any(id => id.StartsWith("boss-", StringComparison.Ordinal)),
                    $"Stage {stage.Id} has a boss either in the list \"mission\" or in content/stages, but not in both.");
                // The first version only needs more than 0 foes, and each later one more than the
                // version before it, so equal numbers fail too.
                Assert.True(foes.Values.Sum() > fewer,
                    $"Stage {stage.Id} has {foes.Values.Sum()} foes; the next easier difficulty has {fewer} already. Each must have more than the one before: give a wave of {stage.Scene} more in \"hard\" or \"hell\".");
                fewer = foes.Values.Sum();
            }
        }
    }
}
