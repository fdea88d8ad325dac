using OVMod.AI;
using OVMod.Data;
using OVMod.Entity;
using OVMod.UI;

namespace OVMod.Field;

/// <summary>Runs the phases of a stage one after another.</summary>
public partial class PhaseController : Component
{
    private const float FadeSeconds = 0.75f;

    /// <summary>Names of the title dialogs at a phase's start and end; empty for none.</summary>
    [Names("dialog")]
    public string m_captionStart = "", m_captionClear = "";

    /// <summary>When true, the objects of the first phase are visible before it starts.</summary>
    public bool m_initFirstPhase = true;

    /// <summary>When above 0, every phase ends after so many seconds.</summary>
    public float m_phaseDuration;

    public NPC? m_specifyEscortObject;

    /// <summary>The index of the phase with which the stage begins.</summary>
    public int m_startPahase;

    private readonly List<Phase> m_phaseList = [];
    private Scene.Play? m_scene;
    private Stage? m_stage;
    private Participant.Participant? m_participant;
    private Phase? m_curPhase, m_clearedPhase;
    private int m_curPhaseId = -1;

    public Stage? CurStage => m_stage;

    /// <summary>The id of the phase that was started last; -1 before the first.</summary>
    public int CurPhase => m_curPhaseId;

    /// <summary>Seconds since the phase started; counted only if <see cref="m_phaseDuration"/> is set.</summary>
    public float PhaseTime { get; set; }

    public IReadOnlyList<Phase> Phases => m_phaseList;

    /// <summary>Null between two phases.</summary>
    public Phase? GetCurrentPhase() => m_curPhase;

    public Phase? GetFirstPhase() => m_phaseList.Count > 0 ? m_phaseList[0] : null;

    public Phase? FindPhase(int id) => m_phaseList.Find(phase => phase.m_phaseId == id);

    public static int SortWithId(Phase a, Phase b) => a.m_phaseId - b.m_phaseId;

    protected override void OnCreate()
    {
        m_scene ??= Get<Scene.Play>();
        m_phaseList.AddRange(Node.GetAllBelow<Phase>(inactiveToo: true));
        m_phaseList.Sort(SortWithId);
    }

    public void Initialize(Scene.Play playScene)
    {
        m_scene = playScene;
        m_stage = playScene.StageInfo;
        m_participant = playScene.Participant;
        if (m_stage is not null)
            DeployRuntimeNPC(m_stage);
        for (var i = 0; i < m_phaseList.Count; i++)
            m_phaseList[i].Initialize(this, i == 0 && m_initFirstPhase, OnClearPhase);
        if (GetFirstPhase() is { } first)
            m_participant.OrNull()?.SetSpawnPositionArray(first.m_startPosition);
        if (m_phaseList.Count > 1)
            m_phaseList[^1].IsLastPhase = true;
        if (m_specifyEscortObject.Alive())
        {
            m_specifyEscortObject.OnDeathCallback += OnDestroyedEscortObject;
            m_specifyEscortObject.Sleep();
        }
    }

    public void Activate(Participant.Participant? participant) => participant.OrNull()?.PrepareToFirstPhase(GetFirstPhase(), null);

    public void StartFirstPhase() => Run(ChangePhase(m_curPhase));

    public bool IsAvailableNextPhase(Phase? phase) => phase is null ? m_phaseList.Count > 0 : FindPhase(phase.m_phaseId + 1) is not null;

    public Phase? GetNextPhase(Phase? phase) => phase is null ? m_phaseList[Math.Clamp(m_startPahase, 0, m_phaseList.Count - 1)] : FindPhase(phase.m_phaseId + 1);

    /// <summary>
    /// Opens a title dialog in place of the banner, and returns the seconds that it stays. A count above 0 stands behind the
    /// number: how many there are in all.
    /// </summary>
    public static float DisplayPhaseAction(int number, string name, int count = 0)
    {
        if (name.Length == 0 || DialogManager.Open<CaptionDialog>(name) is not { } caption)
            return 0;
        DialogManager.CloseNotification();
        caption.SetNumber(number);
        if (count > 0)
            caption.SetCount(count);
        return caption.Duration;
    }

    public void OnClearPhase(Phase? phase)
    {
        Logger.Trace("Clear current phase.");
        m_clearedPhase = phase;
    }

    /// <summary>Ends the running phase at once.</summary>
    public void NextPhase() => m_curPhase?.OnPhaseClear();

    public void KillAllEnemies() => m_curPhase?.KillAllEnemies();

    public void EnableNPCAI(bool enable)
    {
        foreach (var group in Node.GetAllBelow<Entity.Group.ActorGroup>(inactiveToo: true))
            group.SetControlType(enable ? ControlType.AI : ControlType.NONE);
    }

    public void OnDestroyedEscortObject(Actor escort) => Scene.Play.Lose("DEFEAT_WARD");

    /// <summary>Makes the escorted unit walk a phase's route. In a phase without a route it is hidden.</summary>
    public void ActivateSpecifyEscortObject(Route? route)
    {
        if (!m_specifyEscortObject.Alive())
            return;
        if (route is not null)
        {
            if (!m_specifyEscortObject.IsWakeUp)
            {
                m_specifyEscortObject.WakeUp();
                Bus.Send(Message.START_ESCORT, m_specifyEscortObject);
            }
        }
        else if (m_specifyEscortObject.Node.IsActive)
        {
            m_specifyEscortObject.Node.SetActive(false);
            Bus.Send(Message.STOP_ESCORT, m_specifyEscortObject);
        }
        m_specifyEscortObject.SetRouter(route);
    }

    protected override void OnLateUpdate()
    {
        if (m_clearedPhase is { } cleared)
        {
            m_clearedPhase = null;
            Run(ChangePhase(cleared));
            return;
        }
        if (m_curPhase is null || m_phaseDuration <= 0)
            return;
        PhaseTime += GameTime.Delta;
        if (PhaseTime < m_phaseDuration)
            return;
        PhaseTime = m_phaseDuration;
        NextPhase();
    }

    /// <summary>
    /// Ends a phase and starts the next one, or starts the first phase if there is none to end. After the last phase the
    /// stage is cleared.
    /// </summary>
    private IEnumerator<Wait> ChangePhase(Phase? left)
    {
        m_curPhase = null;
        var next = IsAvailableNextPhase(left) ? GetNextPhase(left) : null;
        if (next is { m_delay: > 0 })
            yield return Wait.Seconds(next.m_delay);
        if (left is not null)
        {
            yield return Wait.Seconds(m_scene.OrNull()?.OnStopPhase(left, next) ?? 0);
            OVPoolManager.UnloadUnusedCache();
            m_participant.OrNull()?.SleepAll();
            left.OnEnd(next);
            yield return Wait.Seconds(DisplayPhaseAction(left.m_phaseId + 1, m_captionClear, m_phaseList.Count));
            Logger.Trace($"End phase {left.m_phaseId + 1}");
        }
        if (next is null)
        {
            Bus.Send(Message.LEVEL_CLEAR);
            yield break;
        }
        if (left is null)
        {
            Bus.Send(Message.LEVEL_START);
            ActivateSpecifyEscortObject(next.m_router);
        }

        next.OnPrepare(left);
        ActivateSpecifyEscortObject(next.m_router);
        var delay = m_scene.OrNull()?.OnPreparePhase(next) ?? 0;
        if (left is not null && next.IsChangedEnvironment())
        {
            OVFadeController.FadeIn(FadeSeconds);
            yield return Wait.Seconds(FadeSeconds);
        }
        yield return Wait.Seconds(m_captionStart.Length > 0 ? DisplayPhaseAction(next.m_phaseId + 1, m_captionStart, m_phaseList.Count) : delay);
        Logger.Trace($"Start phase {next.m_phaseId + 1}");
        PhaseTime = 0;
        next.OnPhaseStart();
        m_scene.OrNull()?.OnStartPhase(next);
        m_curPhase = next;
        m_curPhaseId = next.m_phaseId;
        if (left is null || next.IsChangedEnvironment())
            m_scene.OrNull()?.EnablePlayerInput(true);
    }
}
