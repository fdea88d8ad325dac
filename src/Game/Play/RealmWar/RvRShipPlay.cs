/*
 * Plays a duel of two ships in which the phases set the pace. OnCreate gives both participants
 * their anchors, and InitializePlayer makes the ships each other's target and fits the camera rig
 * to their size. Each phase then passes through OnPreparePhase, OnStartPhase and OnStopPhase,
 * which hand it to the opponent's participant as well as to the base class. The camera shots are
 * clips played on one rig, and m_cameraAniIndex keeps the place in their array so that a new phase
 * can cut to the next one. When the battle is decided, PlayResultAction shows the outcome and
 * ReportPlayResult sends it.
 */
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Field;
using OVMod.Participant;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>
/// A duel of two battleships. Each phase is one turn, with a module of each ship and its own camera shot; three turns make a
/// round.
/// </summary>
public sealed class RvRShipPlay : RvR
{
    private const uint TurnsOfRound = OVMod.Instance.Ship.MAX_MODULES_TO_FIGHT;
    private const float FadeSeconds = 0.5f, CaptionPause = 0.25f, SinkingSeconds = 40;

    public Node? m_localShipAnchor, m_opponentShipAnchor;

    /// <summary>The animation that moves the camera.</summary>
    public ClipAnimation? m_cameraAnimation;

    public Node? m_cameraAniAnchor;
    public Clip? m_cameraIntroAniClip, m_cameraVictoryAniClip, m_cameraDefeatAniClip;
    public Clip[] m_cameraAniClipArray = [];

    /// <summary>The size of the ships for which the camera shots were made. With smaller ships the camera moves closer.</summary>
    public float m_framedRadius = 20;

    /// <summary>How brightly the planet is lit, compared to normal. A darker planet makes fire and beams visible.</summary>
    public float m_planetLight = 1;

    private int m_cameraAniIndex;

    /// <summary>
    /// Counted from 1 and derived from the phase's id, which counts from 0. With three turns a
    /// round, id 4 gives round 4 / 3 + 1 = 2 and turn 4 % 3 + 1 = 2.
    /// </summary>
    public uint CurRound { get; private set; } = 1;

    public uint CurTurn { get; private set; } = 1;

    public ShipParticipant LocalShipParticipant => (ShipParticipant)m_participant!;

    public ShipParticipant OpponentShipParticipant => (ShipParticipant)m_opponentParticipant!;

    protected override double PrepareSeconds => 10;

    protected override string ResultDialog => "PLAY_RVR_SHIP_MODE_RESULT_DIALOG";

    protected override MatchInfoDialog? OpenMatchInfo() => DialogManager.Open<MatchInfoDialog>("RVR_SHIP_MATCH_INFO_DIALOG");

    protected override void OnCreate()
    {
        base.OnCreate();
        LocalShipParticipant.ShipAnchor = m_localShipAnchor;
        OpponentShipParticipant.ShipAnchor = m_opponentShipAnchor;
        // Must follow base.OnCreate, which attaches the planet to this anchor. The factor
        // multiplies the light that the planet already has, so 1 leaves it as it is.
        m_planetAnchor?.GetBelow<PlanetView>(true)?.Light *= m_planetLight;
    }

    protected override bool Initialize()
    {
        if (base.Initialize())
            return true;
        OnFailedPlayReport(0);
        return false;
    }

    /// <summary>Leaves the scene directly if its states were never started.</summary>
    protected override void OnEndPlay()
    {
        if (CurState is null)
            NextScene();
        else
            base.OnEndPlay();
    }

    protected override bool InitializePlayer()
    {
        base.InitializePlayer();
        // Both ships must exist before the battle can start. PlayResultAction relies on this when
        // it uses them without a null check.
        if (LocalShipParticipant.ShipEntity is not { } own || OpponentShipParticipant.ShipEntity is not { } other)
            return false;
        (own.Target, other.Target) = (other, own);
        // The larger ship decides, so both get the same scale. With a largest radius of 10 and a
        // framed radius of 20, the rig shrinks to 0.5 to the power of 0.8, about 0.57, and the
        // ships grow by the reciprocal, about 1.74.
        var scale = MathF.Pow(Math.Max(own.m_radius, other.m_radius) / m_framedRadius, 0.8f);
        m_cameraAnimation!.Node.Scale = new Vector3(scale);
        own.Node.Scale = other.Node.Scale = new Vector3(1 / scale);
        return true;
    }

    // ---------- camera ----------

    protected override void InitializeCamera()
    {
        base.InitializeCamera();
        InitCameraAnchor();
    }

    private void InitCameraAnchor()
    {
        m_mainCamera!.Node.Attach(m_cameraAniAnchor!);
        SetCameraTarget(m_cameraAniAnchor);
        SetCameraAnimation(m_cameraIntroAniClip);
        // Only draws the starting place; the intro clip is what plays now. NextCamera advances
        // before it plays, so with 4 shots and a draw of 3 the first phase shows shot 0.
        m_cameraAniIndex = GameRandom.Range(0, m_cameraAniClipArray.Length);
    }

    /// <summary>Cuts to the next shot.</summary>
    public void NextCamera() => SetCameraMode((m_cameraAniIndex + 1) % m_cameraAniClipArray.Length);

    public void SetCameraMode(int index) => SetCameraAnimation(m_cameraAniClipArray[m_cameraAniIndex = index]);

    private void SetCameraAnimation(Clip? clip)
    {
        if (clip is null || m_cameraAnimation is not { } rig)
            return;
        rig.Stop();
        rig.AddClip(clip);
        rig.Play(clip.Name);
        // Poses the rig by the new clip at once, so that the nodes from the anchor up to the root
        // jump only after the pose has changed.
        rig.Sample();
        for (var part = m_cameraAniAnchor; part is not null; part = part.Parent)
            part.Jump();
    }

    // ---------- turns ----------

    public override float OnPreparePhase(Phase phase)
    {
        base.OnPreparePhase(phase);
        OpponentShipParticipant.OnPreparePhase(phase);
        NextCamera();
        (CurRound, CurTurn) = ((uint)phase.m_phaseId / TurnsOfRound + 1, (uint)phase.m_phaseId % TurnsOfRound + 1);
        OVFadeController.FadeIn(FadeSeconds);
        // Only the first turn of a round has a caption. Its length plus the pause is returned, and
        // the other turns return 0.
        return CurTurn == 1 ? PhaseController.DisplayPhaseAction((int)CurRound, "PLAY_WAVE_START") + CaptionPause : 0;
    }

    public override void OnStartPhase(Phase phase)
    {
        OpponentShipParticipant.OnStartPhase(phase);
        base.OnStartPhase(phase);
    }

    public override float OnStopPhase(Phase current, Phase? next)
    {
        OpponentShipParticipant.OnEndPhase(current);
        return base.OnStopPhase(current, next);
    }

    // ---------- the end ----------

    protected override void OnLocalPlayerCharacterDie()
    {
        // A ship that dies after the battle has been decided must not change the result.
        if (IsPlaying)
            Lose("DEFEAT_SHIP");
    }

    /// <summary>Stops the weapons, and shows the losing ship.</summary>
    protected override void PlayResultAction(ERESULT_TYPE result)
    {
        SetCameraAnimation(result == ERESULT_TYPE.Success ? m_cameraVictoryAniClip : m_cameraDefeatAniClip);
        foreach (var ship in (ReadOnlySpan<Entity.Ship>)[LocalShipParticipant.ShipEntity!, OpponentShipParticipant.ShipEntity!])
        {
            ship.InactivateModule();
            // The weapons of both ships are stopped, but only a dead ship goes on to tilt and
            // sink.
            if (ship.IsLive())
                continue;
            Tween.RotateTo(ship.Node, Angles.FromEuler(26, 14, 50), SinkingSeconds, "easeOutCubic");
            Tween.MoveBy(ship.Node, new Vector3(0, -3, 0), SinkingSeconds, "easeOutCubic");
        }
    }

    protected override void ReportPlayResult(ERESULT_TYPE result)
    {
        // Without a battle point there is nothing to send and no answer would come, so the failure
        // handler is called directly.
        if (RvRSystem.Instance is { } war && BattlePoint is { } point)
            war.EndShipBattle(point.Id, result, (uint)PlayTime, OnCompletedPlayReport, OnFailedPlayReport);
        else
            OnFailedPlayReport(0);
    }
}
