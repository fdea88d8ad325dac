/*
 * Runs what battles against the computer have in common, above all the entrance and death of a
 * boss. OnActiveSpecifiedActor hooks up a boss and starts ShowBoss, which switches to the "camera"
 * state, plays one of three camera moves and returns to the former state. That state name also
 * serves as the lock against a second presentation. When the boss dies, BlowUp plays the
 * explosions and, where EndsWithBoss is true, OnBossDie clears the level.
 */
using OVMod.Data;
using OVMod.Engine.Templates;
using OVMod.Entity;
using OVMod.Participant;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>Base of the battles against the computer. It presents bosses when they appear, and can lead on to the next stage.</summary>
public abstract class Reward : Play
{
    private const string InfoDialog = "NPC_INFO_DIALOG";

    /// <summary>When set, the battle's camera is enabled again after a boss was presented.</summary>
    public Node? m_specifiedActorCameraAnchor;
    /// <summary>The title dialog and the music for a boss's entrance; empty for none.</summary>
    [Names("dialog")]
    public string m_captionBoss = "";
    [Names("music")]
    public string m_bossMusic = "";
    /// <summary>An explosion that is spawned several times when a boss dies.</summary>
    public NodeTemplate? m_bossFallEffect;
    /// <summary>Where the winning unit stands at the end; null to leave it where it is.</summary>
    public Node? m_victoryPlace;

    public override float OnPreparePhase(Field.Phase phase)
    {
        // The base's return value is dropped; the result is 0 in either case.
        base.OnPreparePhase(phase);
        if (m_moveToEntryScene)
            ResetCamera();
        return 0;
    }

    protected override void PlayResultAction(ERESULT_TYPE result)
    {
        // The unit is moved before the base plays the result, so that the result is shown at the
        // new place.
        if (result == ERESULT_TYPE.Success && m_victoryPlace is { } place)
            Participant?.SetCharacterPosition([place]);
        base.PlayResultAction(result);
    }

    public override void JimmyJibControl(Cam.Jimmyjib? jimmyJib, bool active)
    {
        // Leaves before the lock below, so a missing camera cannot lock the controls.
        if (!jimmyJib.Alive())
            return;
        m_defaultHUD.OrNull()?.LockControl(active, true);
        if (active)
        {
            jimmyJib.Set(m_mainCamera.OrNull(), null);
            jimmyJib.Activate();
        }
        else
            jimmyJib.Inactivate();
    }

    protected override void OnInvokeTechnique(OVMod.Instance.Player player, OVMod.Instance.Character unit, Technique technique) => m_environment.OrNull()?.SetAmbience();

    protected override void OnEndTechnique() => m_environment.OrNull()?.ResetAmbience();

    /// <summary>Also kills the remaining enemies.</summary>
    protected override void OnClearLevel()
    {
        if (!IsPlaying)
            return;
        base.OnClearLevel();
        foreach (var booster in Loop.FindAll<ActorBooster>())
            booster.OnInvalidate();
    }

    protected override void OnNextLevel()
    {
        var next = StageTable.Instance.NextStage(StageInfo);
        // The last stage has no successor: the error is logged, Stage becomes null and play still
        // ends.
        if (next is null)
            Logger.Error("Could not found next stage. current: " + StageInfo?.Id);
        Stage = next;
        OnEndPlay();
    }

    /// <summary>True when the player wins by the death of a stage's boss.</summary>
    protected virtual bool EndsWithBoss => false;

    public void OnBossDie(Actor boss)
    {
        // A boss that falls when play is already over must not clear the level.
        if (IsPlaying)
            Bus.Send(Message.LEVEL_CLEAR);
    }

    /// <summary>Presents a boss. Bosses that appear during another one's presentation get none.</summary>
    protected override void OnActiveSpecifiedActor(Actor actor)
    {
        // Comes before the check of the state, so a boss without a presentation still ends the
        // battle by its death.
        if (EndsWithBoss)
            actor.OnDeathCallback += OnBossDie;
        if (m_cameraController is OVTargetedCameraController camera)
            camera.m_opponentTarget = actor;
        if (CurStateName != "camera" && !HasEnded)
            Run(ShowBoss(actor));
    }

    private IEnumerator<Wait> ShowBoss(Actor boss)
    {
        // Saves the current state for PopState at the end; the two calls must stay paired, or the
        // battle would remain in "camera".
        PushState();
        SetState("camera");
        // Added only here, so a boss that gets no presentation has no explosions either.
        boss.OnDeathCallback += fallen => Run(BlowUp(fallen));
        if (m_bossMusic.Length > 0)
            Audio.Manager.Instance?.PlayMusic(m_bossMusic, 1);
        if (m_captionBoss.Length > 0 && DialogManager.Open<BossCaptionDialog>(m_captionBoss) is { } caption)
        {
            caption.SetName(boss.Node.GetBelow<NpcBooster>(inactiveToo: true)?.Name ?? "");
            ShowHud(false);
        }
        // The level's own camera move takes precedence over the boss's animation; a fixed focus of
        // three seconds is the last resort.
        if (m_startJimmyjib.Alive())
        {
            EnableCamera(false);
            m_startJimmyjib.m_srcCamera = m_mainCamera.OrNull();
            var seconds = m_startJimmyjib.Activate();
            // Keeps the player's active unit out of this camera move.
            if (Participant?.GetActivatedCharacterEntity().OrNull() is { } unit)
                m_startJimmyjib.Hide(unit);
            yield return Wait.Seconds(seconds);
            m_startJimmyjib.Inactivate();
            EnableCamera(true);
            ShowHud(true);
            ShowInfo(boss);
            yield return Wait.Seconds(1);
        }
        else if (boss.m_appearCameraAnimation.Alive() && m_mainCamera.Alive())
        {
            var (eye, rig) = (m_mainCamera.Node, boss.m_appearCameraAnimation);
            // Remembers where the camera hangs and stands, because it is attached to the boss's
            // rig for the length of the clip.
            var (home, place, turn) = (eye.Parent, eye.Position, eye.Rotation);
            // The controller must not steer the camera while the rig carries it.
            EnableCamera(false);
            eye.Attach(rig.Node);
            rig.Play();
            // The info dialog appears halfway: for a clip of 4 seconds after 2, with 2 more to
            // follow. Without a clip both waits are 0.
            var half = (rig.Clip?.Length ?? 0) / 2;
            yield return Wait.Seconds(half);
            ShowInfo(boss);
            yield return Wait.Seconds(half);
            // The saved position and rotation were read under the old parent, so the parent is
            // restored first.
            eye.SetParent(home);
            (eye.Position, eye.Rotation) = (place, turn);
            eye.Jump();
        }
        else
        {
            EnableCamera(true);
            m_cameraController.OrNull()?.SetFocus(boss.Node, new Vector3(0, 2.5f, 5), boss.GetCameraTargetTransform(), 5);
            yield return Wait.Seconds(3);
            m_cameraController.OrNull()?.ReleaseFocus();
        }
        // Makes a difference only after the rig's animation, since the other two branches have
        // already enabled the controller.
        if (m_specifiedActorCameraAnchor is not null)
            EnableCamera(true);
        // Brings back the HUD that the caption hid, for the branches that have not done so.
        ShowHud(true);
        PopState();
    }

    private void ShowHud(bool isSeen)
    {
        m_defaultHUD.OrNull()?.Show(isSeen);
        RadarDialog.Show(isSeen);
    }

    private IEnumerator<Wait> BlowUp(Actor boss)
    {
        const int bursts = 5;
        // Read once before the waits, so later explosions do not depend on the fallen boss. They
        // start at 0, 0.3, 0.6, 0.9 and 1.2 seconds, each one unit away from this point. Without
        // an effect the camera does not shake either.
        var heart = boss.HitPosition;
        for (var i = 0; i < bursts && m_bossFallEffect is not null; i++)
        {
            OVPoolManager.Spawn(m_bossFallEffect, heart + GameRandom.OnUnitSphere, Quaternion.Identity);
            Cam.Controller.Shake(0.3f, 0.3f, 1);
            yield return Wait.Seconds(0.3f);
        }
    }

    private void EnableCamera(bool on)
    {
        if (m_cameraController.Alive())
            m_cameraController.Enabled = on;
    }

    private static void ShowInfo(Actor boss) => DialogManager.Open<NPCInfoDialog>(InfoDialog)?.SetActor(boss);
}
