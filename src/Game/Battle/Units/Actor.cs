using OVMod.Engine.Motion;
using Abnormal = OVMod.Data.Buff.Abnormal;

namespace OVMod.Entity;

/// <summary>
/// A unit in a battle. Its controller decides, its action table attacks, and its motor moves it. This file sets the unit up;
/// what it does in each frame, its targets, hits and buffs are in the other parts of the class.
/// </summary>
public partial class Actor : Entity, IDestroyTarget
{
    public delegate void onDeathCallback(Actor actor);
    public delegate void ActorEventCallback(Actor actor);
    public delegate void onUpdateTarget(Actor actor, Actor? target);
    public delegate void onCameraEffect(Actor actor, float time);
    public delegate void onNetHitCallback(Actor actor, Actor assailant, int damage, Vector3 UIpos, bool isCritical, bool isDodge, Data.Buff? refBuff);

    public const float DEFAULT_VISIBILITY = 12;
    public const float DODGE_SPEED = 13;
    public const float DODGE_DISTANCE = 2.5f;
    public const float DEFAULT_STIFFEN_TIME = 0.1f;

    public float m_defScale = 1;
    public OVTactics.Type m_tactics = OVTactics.Type.NONE;

    /// <summary>The distance at which the unit sees others.</summary>
    public float m_visibility = 10;

    /// <summary>When true, the unit finds neither enemies nor friends.</summary>
    public bool m_isBlind;

    public float m_facingSpeed = 10;

    /// <summary>Layers of the enemies that are searched first.</summary>
    public int m_primaryHostileLayerMask;

    public int m_hostileLayerMask;
    public int m_amicableLayerMask;
    public bool m_addToRadar = true;
    public Color m_radarIndicatorColor = new(1, 0, 0);

    /// <summary>When true, the unit cannot be pushed or pulled.</summary>
    public bool m_isHeavyType;

    public int m_avoidancePriority = 1;
    public AudioClip? m_sfxFootstep;
    public ClipAnimation? m_appearCameraAnimation;
    public ActorController? m_controller;
    public Color m_damageLabelColor = Color.White;
    public bool m_useTargetIndicator;

    protected TechBooster? m_techBooster;
    protected OVMovementMotor? m_movementMotor;
    protected Vector3 m_moveDirection;
    protected float m_hittingTime;
    protected bool m_tagOut;
    protected float m_actionSpeed = 1;

    private Node? m_dynamicCameraAnchor;
    private IDestroyChecker? m_destroyChecker;
    private Vector3 m_destination;
    private bool m_isInputMoving;

    public Action<bool, string?>? OnActiveWeapon;
    public Action<Stats.Technique>? OnActivateTechnique;
    public onDeathCallback? OnDeathCallback;
    public ActorEventCallback? OnTagoutCallback;
    public ActorEventCallback? OnStartCallback;
    public ActorEventCallback? OnWakeupCallback;
    public ActorEventCallback? OnSleepCallback;

    /// <summary>Called after each hit that this unit lands.</summary>
    public ActorEventCallback? OnStruckCallback;

    /// <summary>Called after each hit that this unit survives.</summary>
    public ActorEventCallback? OnHitCallback;

    public onCameraEffect? OnCameraEffectCallback;
    public onUpdateTarget? OnUpdateTargetCallback;
    public onNetHitCallback? OnNetSynHit;

    /// <summary>The unit's stats. A unit that a player owns shares them with its <see cref="Instance.Character"/>.</summary>
    public Stats.Controller? StatController
    {
        get;
        protected internal set
        {
            field = value;
            value?.Withstands = Withstands;
        }
    }

    public ActorController? Controller => m_controller.OrNull();

    public ActionOperator? ActionTable => Controller?.ActionTable;

    public OVMovementMotor? MovementMotor => m_movementMotor.OrNull();

    public string VOCATION { get; private set; } = "";

    public virtual uint Grade => 0;

    public float ActionSpeed => m_actionSpeed;

    public virtual float MovementSpeed => PureMovementSpeed * m_actionSpeed;

    public float PureMovementSpeed => StatController?.MovementSpeed ?? 0;

    /// <summary>Draws a random number each time it is read, and returns true for a critical hit.</summary>
    public bool IsCriticalAttack => StatController?.IsCriticalAttack ?? false;

    /// <summary>How ready the unit's weapon is, from 0 to 1.</summary>
    public virtual float SubProgressiveValue => 0;

    /// <summary>When true, hits are shown but take no life.</summary>
    public bool IsSimulating { get; set; }

    /// <summary>True in a live battle.</summary>
    public bool IsNetContoroll { get; set; }

    /// <summary>True if this client controls the unit in a live battle.</summary>
    public bool IsMyNetContoroll { get; set; }

    /// <summary>When true, a computer turns the unit to its target before each action, and ends a combo when the target is too far away.</summary>
    public bool IsSmartType { get; set; }

    public bool IsLockFacing { get; set; }

    public Vector3 Destination
    {
        get => m_destination;
        set => (m_destination, IsSetDestination) = (value, true);
    }

    public bool IsSetDestination { get; private set; }

    public void ClearDestination() => IsSetDestination = false;

    public virtual Vector3 FacingDirection { get; set; }

    public virtual bool IsWakeUp => Controller?.IsWakeUp ?? true;

    public bool IsAIMode => Controller?.IsAIControl ?? false;

    public bool IsMoving => MovementMotor is { } motor && (m_isInputMoving || motor.IsMoving);

    public bool IsTagOut => m_tagOut;

    /// <summary>True during the special move, which suspends the controller.</summary>
    public virtual bool IsPlayingSpecifyAction => false;

    public bool IsAbnormal => m_abnormalType is Abnormal.CURE or Abnormal.DISPEL or Abnormal.CHAOS or Abnormal.STUN or >= Abnormal.PUSH;

    public bool IsUsableCharacteristic => !IsAbnormal && IsAttackable() && ActionTable is not { IsExclusiveAction: true };

    public virtual bool IsControlable => IsUsableCharacteristic && m_hittingTime <= 0;

    /// <summary>The lower the value, the less the unit makes way for others. An invincible unit never does.</summary>
    public int AvoidancePriority => m_forceInvincible ? 0 : m_avoidancePriority;

    protected override void OnCreate()
    {
        IsSmartType = false;
        base.OnCreate();
    }

    protected override bool PrepareComponents()
    {
        if (!base.PrepareComponents())
            return false;
        m_movementMotor = Get<OVMovementMotor>();
        m_movementMotor?.Initialize();
        m_controller ??= Node.GetBelow<ActorController>(true);
        m_controller?.Initialize(this);
        foreach (var booster in Node.EachBelow<ActorBooster>(true))
            booster.Init(this);
        m_techBooster = Node.GetBelow<TechBooster>(true);
        if (m_techBooster is not null)
            m_controller?.AddAction(m_techBooster);
        m_controller?.UpdateActionTable();
        Node.Scale = new Vector3(m_defScale);
        FindCameraAnchor();
        AddSimpleShadow();
        return true;
    }

    protected void FindCameraAnchor() => m_dynamicCameraAnchor = FindMountTransform("CAMERA");

    private void AddSimpleShadow()
    {
        if (!App.UsingSimpleShadow || !AssetManager.IsValidInstance || AssetManager.Instance!.m_shadowPrefab is not { } shadow)
            return;
        var node = shadow.Instantiate(Node);
        node.Position = new Vector3(0, 0.1f, 0);
        node.Scale = new Vector3(m_colliderSize + 0.3f);
    }

    protected override void OnStart()
    {
        base.OnStart();
        MovementMotor?.SetPosition(Node.WorldPosition); // moves the unit onto walkable ground
        OnStartCallback?.Invoke(this);
        foreach (var switcher in Node.EachBelow<LiveDeadSwitcher>(true))
            switcher.OnLive();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_invincible = false;
        SetForceInvincible(false);
        m_tagOutTime = 0;
        m_tagOut = false;
        if (Controller is { } controller)
            controller.Enabled = true;
        if (MovementMotor is { } motor)
            motor.Enabled = true;
    }

    protected override void OnDisable()
    {
        if (MovementMotor is { } motor)
            motor.Enabled = false;
        if (Controller is { } controller)
            controller.Enabled = false;
        LeaveRadar();
        base.OnDisable();
    }

    /// <summary>Takes leave of the stats, which a player's unit keeps after the battle.</summary>
    protected override void OnDestroy()
    {
        if (StatController is { } stats && stats.Withstands == Withstands)
            stats.Withstands = null;
        base.OnDestroy();
    }

    public override bool IsAttackable() => IsLive() && IsWakeUp && !m_tagOut;

    public override void SetPosition(Vector3 position)
    {
        if (MovementMotor is { } motor)
            motor.SetPosition(position);
        else
            base.SetPosition(position);
    }

    public override void SetRotation(Quaternion rotation)
    {
        if (MovementMotor is { } motor)
            motor.SetRotation(rotation);
        else
            base.SetRotation(rotation);
    }

    public override List<Vector3>? GetValidSurroundPosition(float distance) => MovementMotor?.GetValidSurroundPosition(distance);

    public override Vector3 GetCameraTargetPosition() => m_dynamicCameraAnchor.OrNull()?.WorldPosition ?? base.GetCameraTargetPosition();

    public override Node GetCameraTargetTransform() => m_dynamicCameraAnchor.OrNull() ?? base.GetCameraTargetTransform();

    public void SetVocation(string vocation) => VOCATION = vocation;

    /// <summary>Sets the control type and returns the previous one.</summary>
    public ControlType SetControlType(ControlType type) => Controller?.SetControlType(type) ?? ControlType.MANUAL;

    public virtual void ShowWeapon(bool show) { }

    public virtual void ActivateExpression(string expression) { }

    public virtual void OnStartTechniqueAction(Cam.Jimmyjib? jimmyJib, bool active) { }

    public virtual void OnEndTechniqueAction(Cam.Jimmyjib? jimmyJib, bool active) { }

    /// <summary>Raises all stats except speed by a fraction.</summary>
    public void Upgrade(float rate) => StatController?.UpgradeStats(rate);

    public IDestroyChecker? GetDestroyChecker() => m_destroyChecker;

    public void OnLockedByDestroyChecker(IDestroyChecker checker) => m_destroyChecker = checker;

    public void OnUnlockedByDestroyChecker(IDestroyChecker checker) => m_destroyChecker = null;

    public bool IsAladyCheckingByDestroyChecker() => m_destroyChecker is not null;
}
