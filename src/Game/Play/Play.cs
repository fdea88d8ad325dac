using OVMod.Data;
using OVMod.Entity;
using OVMod.Field;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>
/// Base of all battles. It prepares the reserved stage and the player's side, and runs the states of the battle; the modes
/// override its steps. The states and the end of a battle are in the other parts of the class.
/// </summary>
public abstract partial class Play : Scene
{
    public enum GRADE { LOW = 0, MIDDLE = 1, HIGH = 2 }

    /// <summary>Sent with the unit when a stage's boss starts to fight.</summary>
    public const string MSG_WAKEUP_BOSS_ACTOR = "MSG_WAKEUP_BOSS_ACTOR";

    private const string AutoMode = "AUTO_MODE";

    private static Stage? s_reservedStage;

    /// <summary>When true, the camera jumps to the start of a new phase.</summary>
    public bool m_moveToEntryScene = true;

    /// <summary>Time limit in minutes; 0 for none.</summary>
    public int m_playLimitTime;

    public Helper.Follower? m_cameraAnchor;
    public Participant.Participant? m_participant;

    /// <summary>Names of the title dialogs; empty for none.</summary>
    [Names("dialog")]
    public string m_captionStart = "", m_captionCompleted = "", m_captionFailed = "", m_captionDraw = "";

    public string m_sfxMissionCompleted = "bgm_victory", m_sfxMissionFailed = "bgm_defeat";
    [Names("dialog")]
    public string m_DPad4LeftHands = "", m_DPad4RightHands = "";

    /// <summary>A filter that removes the colours when the battle is lost.</summary>
    public Component? m_failedFilter;

    public Cam.Jimmyjib? m_startJimmyjib;

    protected readonly List<Data.Buff> m_fieldBuffList = [];
    protected Cam.Controller? m_cameraController;
    protected PlayHud? m_defaultHUD;
    protected Env.Environment? m_environment;
    protected bool m_isKeepPlayerStats;

    /// <summary>True when the player has asked for the pause menu during a fade, which would stand still over it. It opens afterwards.</summary>
    private bool m_isPauseWanted;

    /// <summary>The running battle, or null.</summary>
    public static Play? Instance { get; protected set; }

    /// <summary>When true, units see enemies at any distance.</summary>
    public static bool GlobalVisibility { get; set; }

    /// <summary>The stage of the next battle. Setting it to null moves the old value to <see cref="LatestStage"/>.</summary>
    public static Stage? Stage
    {
        get => s_reservedStage;
        set
        {
            if (value is null)
                LatestStage = s_reservedStage;
            s_reservedStage = value;
        }
    }

    public static Stage? LatestStage { get; private set; }

    public static Stage? LastCompletedStage { get; set; }

    public Stage? StageInfo { get; private set; }

    public PhaseController? PhaseController { get; private set; }

    public Participant.Participant? Participant
    {
        get => m_participant.OrNull();
        set => m_participant = value;
    }

    /// <summary>The id of the phase that was started last; -1 before the first.</summary>
    public int Phase => PhaseController.OrNull()?.CurPhase ?? -1;

    public bool IsPhasePlaying { get; private set; }

    /// <summary>False before and after the fight, and while a boss is presented. No time limit runs on then.</summary>
    public bool IsPlaying { get; private set; }

    public int PlayLimitSeconds => m_playLimitTime * 60;

    public float PlayTime { get; set; }

    public GRADE PlayGrade { get; private set; } = GRADE.HIGH;

    public int AcquiredGamePoints { get; private set; }

    public int AddAcquiredGamePoints { set => AcquiredGamePoints += value; }

    public ControlType ControlType { get; private set; } = ControlType.MANUAL;

    /// <summary>The player's virtual stick; null if the mode has none.</summary>
    public OVVirtualPadBase? VirtualController { get; set; }

    public override string SceneName => "Play";

    // ---------- start and end ----------

    protected override void OnCreate()
    {
        GameRandom.BeginBattle();
        base.OnCreate();
        Instance = this;
        StageInfo = Stage;
        Configure.LastPlayMode = StageInfo?.Category ?? "";
        if (Stats.Booster.IsValidInstance)
            Stats.Booster.Instance!.SetAbility(StageInfo);
        Stage = null;
        m_participant ??= Get<Participant.Participant>();
        if (m_failedFilter is not null)
            m_failedFilter.Enabled = false;
    }

    protected override bool Initialize()
    {
        base.Initialize();
        AchievementManager.Pause();
        KillingLogger.Initialize(OnEnemyDeath);
        InitializeCamera();
        PrepareFieldBuffAndDebuff();
        if (!InitializePlayer())
        {
            Logger.Error("CAN NOT INITIALIZE TO PLAYER!");
            return false;
        }
        if (!InitializeLevel())
        {
            Logger.Error("CAN NOT INITIALIZE TO LEVEL!");
            return false;
        }
        AddStates();
        return true;
    }

    protected override void InitScene()
    {
        base.InitScene();
        var controllers = Loop.FindAll<PhaseController>();
        if (controllers.Count == 0)
            Logger.Error("Could not found [Field.PhaseController] component.");
        else if (controllers.Count > 1)
            Log.Warning("Can use only one [Field.PhaseController] component");
        PhaseController = controllers.Count > 0 ? controllers[0] : null;
        PhaseController?.Initialize(this);
        IsPhasePlaying = false;
    }

    protected override void InitUI()
    {
        var pad = App.DPad4LeftHands || m_DPad4RightHands.Length == 0 ? m_DPad4LeftHands : m_DPad4RightHands;
        if (pad.Length > 0)
            DialogManager.Open(pad);
        base.InitUI();
    }

    protected override void OnCompletedInstantiateDefaultDialogs()
    {
        m_defaultHUD = Loop.FindFirst<PlayHud>();
        m_defaultHUD?.Initialize(this);
    }

    protected override void OnDestroy()
    {
        GlobalVisibility = false;
        if (Instance == this)
            Instance = null;
        if (Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.StopMusic(0);
        if (!m_isKeepPlayerStats && PlayerManager.LocalPlayer is { } player)
        {
            Logger.Trace("Clear character status!!");
            player.ClearStatusInField();
            player.ClearFieldItems();
        }
        base.OnDestroy();
    }

    protected override void InitMessengerListener()
    {
        base.InitMessengerListener();
        Bus.Listen(Message.OV_MESSAGE_SLEEP_ALL_ACTORS, SleepAllActors);
        Bus.Listen(Message.OV_MESSAGE_WAKE_UP_ALL_ACTORS, WakeUpAllActors);
        Bus.Listen(Message.OV_MESSAGE_OPEN_OPTION_DIALOG, OnSelectedSystemButton);
        Bus.Listen(Message.LEVEL_EXIT, OnExitLevel);
        Bus.Listen(Message.LEVEL_CLEAR, RequestClear);
        Bus.Listen(Message.LEVEL_FAILED, RequestFailure);
        Bus.Listen(Message.RETRY_LEVEL, OnRetryLevel);
        Bus.Listen(Message.NEXT_LEVEL, OnNextLevel);
        Bus.Listen(Message.END_LEVEL, OnEndPlay);
        Bus.Listen(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE, OnUpdateCharacterInstance);
        Bus.Listen<Actor>(MSG_WAKEUP_BOSS_ACTOR, OnActiveSpecifiedActor);
        Bus.Listen<Player, Instance.Character, Data.Technique>(Message.INVOKE_TECHNIQUE, OnInvokeTechnique);
        Bus.Listen(Message.END_TECHNIQUE, OnEndTechnique);
    }

    protected override void ReleaseMessengerListener()
    {
        Bus.Unlisten(Message.OV_MESSAGE_SLEEP_ALL_ACTORS, SleepAllActors);
        Bus.Unlisten(Message.OV_MESSAGE_WAKE_UP_ALL_ACTORS, WakeUpAllActors);
        Bus.Unlisten(Message.OV_MESSAGE_OPEN_OPTION_DIALOG, OnSelectedSystemButton);
        Bus.Unlisten(Message.LEVEL_EXIT, OnExitLevel);
        Bus.Unlisten(Message.LEVEL_CLEAR, RequestClear);
        Bus.Unlisten(Message.LEVEL_FAILED, RequestFailure);
        Bus.Unlisten(Message.RETRY_LEVEL, OnRetryLevel);
        Bus.Unlisten(Message.NEXT_LEVEL, OnNextLevel);
        Bus.Unlisten(Message.END_LEVEL, OnEndPlay);
        Bus.Unlisten(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE, OnUpdateCharacterInstance);
        Bus.Unlisten(MSG_WAKEUP_BOSS_ACTOR, (Action<Actor>)OnActiveSpecifiedActor);
        Bus.Unlisten(Message.INVOKE_TECHNIQUE, (Action<Player, Instance.Character, Data.Technique>)OnInvokeTechnique);
        Bus.Unlisten(Message.END_TECHNIQUE, OnEndTechnique);
        base.ReleaseMessengerListener();
    }

    // ---------- steps that modes override ----------

    protected virtual void InitializeCamera()
    {
        m_cameraController = Loop.FindFirst<Cam.Controller>(inactiveToo: true);
        if (m_cameraController?.m_camera is { } camera)
            m_mainCamera = camera;
        SetDefaultCameraTarget();
    }

    protected virtual void PrepareFieldBuffAndDebuff() => m_fieldBuffList.Clear();

    protected virtual bool AddFieldBuff(Data.Buff? buff)
    {
        if (buff is null)
            return false;
        m_fieldBuffList.Add(buff);
        return true;
    }

    protected virtual bool InitializePlayer()
    {
        Participant?.Initialize(this, m_fieldBuffList, PlayerManager.LocalPlayer, OnLocalPlayerCharacterDie);
        return true;
    }

    protected virtual bool InitializeLevel()
    {
        m_environment = Loop.FindFirst<Env.Environment>();
        PhaseController ??= Get<PhaseController>();
        PhaseController?.Activate(Participant);
        return true;
    }

    protected virtual void OnUpdateCharacterInstance() => m_environment.OrNull()?.ResetAmbience();

    protected virtual void OnLocalPlayerCharacterDie() => Lose("DEFEAT_UNIT");

    /// <summary>Called when an enemy dies.</summary>
    protected virtual void OnEnemyDeath(NpcBooster.Type type) { }

    /// <summary>Called before a phase starts. Returns the seconds to wait.</summary>
    public virtual float OnPreparePhase(Phase phase)
    {
        Participant?.OnPreparePhase(phase);
        m_defaultHUD.OrNull()?.OnPreparePhase(phase);
        return 0;
    }

    public virtual void OnStartPhase(Phase phase)
    {
        GameRandom.BeginBattle();
        IsPhasePlaying = true;
        Participant?.OnStartPhase(phase);
        m_defaultHUD.OrNull()?.OnStartPhase(phase);
    }

    public virtual float OnStopPhase(Phase current, Phase? next)
    {
        IsPhasePlaying = false;
        Participant?.OnEndPhase(current);
        if (next?.IsChangedEnvironment() == true)
            EnablePlayerInput(false);
        m_defaultHUD.OrNull()?.OnEndPhase(current);
        return 0;
    }

    public virtual void EnablePlayerInput(bool enable)
    {
        if (enable)
            Participant?.WakeUpAll();
        else
            Participant?.SleepAll();
    }

    /// <summary>Called when a technique's camera shot starts or ends.</summary>
    public virtual void JimmyJibControl(Cam.Jimmyjib? jimmyJib, bool active) { }

    protected virtual void OnInvokeTechnique(Player player, Instance.Character unit, Data.Technique technique) { }

    protected virtual void OnEndTechnique() { }

    protected virtual void OnActiveSpecifiedActor(Actor actor) { }

    /// <summary>The id of a question to ask before the player leaves; null to ask nothing.</summary>
    public virtual string? GetExitConfirmMessage() => null;

    /// <summary>The id of a text that says what it costs to leave before the end; empty when it costs nothing.</summary>
    public virtual string GetExitPrice() => StageInfo is { Energy: > 0 } ? "LEAVE_COSTS_ENERGY" : "";

    // ---------- camera and units ----------

    public void SetCameraTarget(Node? target)
    {
        if (Audio.Manager.IsValidInstance)
        {
            if (target is null)
                Audio.Manager.Instance!.ResetListener();
            else
                Audio.Manager.Instance!.SetListener(target);
        }
        if (!m_cameraController.Alive())
            return;
        m_cameraController.SetCamera(m_mainCamera);
        m_cameraController.SetTarget(target);
        m_cameraController.Node.SetActive(true);
    }

    public void SetDefaultCameraTarget()
    {
        if (m_cameraAnchor.Alive())
            SetCameraTarget(m_cameraAnchor.Node);
    }

    public void AddToCameraTargetList(Actor actor) => m_cameraAnchor.OrNull()?.Add(actor);

    public void RemoveFromCameraTargetList(Actor actor) => m_cameraAnchor.OrNull()?.Remove(actor);

    public void ResetCamera()
    {
        if (!m_cameraAnchor.Alive())
            return;
        m_cameraAnchor.ImmediatelyUpdate();
        Cam.Controller.ResetCamera();
    }

    public void SetControlMode(ControlType type)
    {
        ControlType = type;
        Prefs.SetInt(Prefs.Type.Player, AutoMode, type == ControlType.AI ? 1 : 0);
    }

    public static bool IsAutoMode => Prefs.GetInt(Prefs.Type.Player, AutoMode) > 0;

    public void SleepAllActors()
    {
        foreach (var actor in Loop.FindAll<Actor>())
            actor.Sleep();
    }

    public void WakeUpAllActors()
    {
        foreach (var actor in Loop.FindAll<Actor>())
            if (actor.IsLive() && !actor.IsWakeUp)
                actor.WakeUp();
    }

    // ---------- pause and back key ----------

    public override void OnSelectedSystemButton()
    {
        m_isPauseWanted = IsPlaying && OVFadeController.IsCovered;
        if (IsPlaying && !m_isPauseWanted)
            DialogManager.Open<PauseDialog>("PLAY_PAUSE_DIALOG")?.SetExitConfirmMessage(GetExitConfirmMessage(), GetExitPrice());
    }

    public override bool OnPressedBackKey()
    {
        // While the battle is paused a fade stands still. It must not keep the key from the pause menu, nor must a title above it.
        if (GameTime.Scale == 0 && (DialogManager.Instance?.BackKeyProcessing() == true || DialogManager.Instance?.GetDialog("PLAY_PAUSE_DIALOG")?.TryBackKey() == true)
            || base.OnPressedBackKey())
            return true;
        Bus.Send(Message.OV_MESSAGE_OPEN_OPTION_DIALOG);
        return false;
    }
}
