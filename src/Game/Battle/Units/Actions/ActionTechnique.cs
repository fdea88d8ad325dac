using OVMod.Cam;
using OVMod.Engine.Motion;
using OVMod.Engine.Templates;

namespace OVMod.Entity;

/// <summary>The action of a technique: it fires shots, shows effects, applies the technique's buff, and may have a camera shot.</summary>
public class ActionTechnique : Action
{
    /// <summary>The shots that follow one trigger event. Finished barrages are reused, so that a fight allocates nothing.</summary>
    private sealed class Barrage
    {
        public readonly System.Action Resume;
        public Actor? Target;
        public float Elapsed;

        public Barrage(ActionTechnique owner) => Resume = () => owner.Continue(this);
    }

    public float m_coolTime;
    public NodeTemplate? m_projectilePrefab;
    public bool m_hideWeapon;
    public NodeTemplate? m_effectPrefab;
    public string m_effectMountName = "";

    /// <summary>Frames of the clip between its trigger and the first shot.</summary>
    public int m_triggerDelayFrame;

    /// <summary>Volleys a second during a barrage.</summary>
    public float m_frequency = 1;

    /// <summary>Length of a barrage in seconds; 0 for a single volley.</summary>
    public float m_duration;

    /// <summary>When true, shots point at the target.</summary>
    public bool m_calcYPosition = true;

    /// <summary>When true, each shot plays the clip from its start; otherwise the clip plays once.</summary>
    public bool m_syncAnimationByTrigger = true;

    public bool m_simultaneous;
    public Node[] m_projectileSpawnPoints = [];

    /// <summary>The name of the unit's mount from which a barrage is fired.</summary>
    public string m_namedProjectileSpawnPoint = "";

    public AudioClip? m_fireSfxClip;

    /// <summary>The name of a camera shot in the bundle "technique".</summary>
    public string m_cameraActionName = "";

    private readonly Stack<Barrage> m_idleBarrages = [];
    private Node? m_specifySpawnPoint;
    private int m_spawnIndex;
    private Jimmyjib? m_jimmyJib;

    public Stats.Technique? Technique { get; set; }

    public override float CoolTime => m_coolTime;

    public override bool IsExclusive => true;

    protected override void OnCreate() => m_manualType = true;

    public override void Initialize(Actor actor, ActionOperator controller)
    {
        base.Initialize(actor, controller);
        if (m_namedProjectileSpawnPoint.Length > 0)
            m_specifySpawnPoint = actor.FindMountTransform(m_namedProjectileSpawnPoint);
        if (m_cameraActionName.Length == 0 || m_jimmyJib.Alive() || !AssetManager.IsValidInstance
            || AssetManager.Instance!.Instantiate("technique", m_cameraActionName) is not { } crane)
            return;
        crane.Attach(actor.Node);
        m_jimmyJib = crane.GetBelow<Jimmyjib>(true);
    }

    public override bool IsAvailable() => Technique is { IsAvailable: true } && base.IsAvailable();

    public override void OnStartAction(Actor? target)
    {
        // The technique's own buff comes first, because an invincible unit cannot be stunned or pushed.
        base.OnStartAction(target);
        m_spawnIndex = 0;
        if (m_hideWeapon)
            m_actor.ShowWeapon(false);
        m_actor.OnStartTechniqueAction(m_jimmyJib.OrNull(), true);
    }

    public override void OnEndAction()
    {
        if (m_hideWeapon)
            m_actor.ShowWeapon(true);
        m_actor.OnEndTechniqueAction(m_jimmyJib.OrNull(), false);
    }

    public override void OnInterrupted() => OnEndAction();

    protected override void OnEnterSequenceToExecute(Clip? clip)
    {
        if (m_useTrigger)
            PlayFor(clip);
        else
        {
            m_curSequenceDuration = m_actionDurationTime;
            if (!m_syncAnimationByTrigger)
                m_actor.PlayAnimation(clip);
            AttachEffect();
        }
        ApplyBuff();
    }

    private void AttachEffect(float untilShot = 0)
    {
        if (m_effectPrefab is null
            || OVPoolManager.Spawn(m_effectPrefab, m_actor.Node.WorldPosition, m_actor.Node.WorldRotation) is not { } effect)
            return;
        m_actor.AttachTo(m_effectMountName, effect);
        BlowMark.Announce(effect, m_projectilePrefab, untilShot);
    }

    /// <summary>Applies a buff for the unit itself or its team. A buff for enemies is carried by the shots.</summary>
    private void ApplyBuff()
    {
        if (Technique is not { Buff: { } buff, BuffTarget: Data.Buff.Target.SELF or Data.Buff.Target.TEAM })
            return;
        if (Technique.BuffTarget == Data.Buff.Target.TEAM
            && m_actor.FindNearestActorListWithLayerMask(m_actor.m_amicableLayerMask, m_actor.m_visibility) is { } friends)
            for (var i = 0; i < friends.Count; i++)
                friends[i].AddBuff(buff);
        m_actor.AddBuff(buff);
    }

    public override bool OnTriggeredAction(Actor? target)
    {
        if (!base.OnTriggeredAction(target))
            return false;
        var delay = m_triggerDelayFrame > 0 && m_animationClip is { FrameRate: > 0 } clip ? m_triggerDelayFrame / clip.FrameRate : 0;
        OnTriggerEx(target, delay);
        return true;
    }

    /// <summary>Starts the shots of one trigger event. They continue in later frames, even after the action has ended.</summary>
    private void OnTriggerEx(Actor? target, float delay)
    {
        AttachEffect(delay);
        if (!m_idleBarrages.TryPop(out var barrage))
            barrage = new Barrage(this);
        (barrage.Target, barrage.Elapsed) = (target, 0);
        if (delay > 0)
            Delay(delay, barrage.Resume);
        else
            Continue(barrage);
    }

    private void Continue(Barrage barrage)
    {
        var increase = Technique?.Reference.DmgIncrease ?? 1;
        if (m_duration <= 0)
            FireToTarget(barrage.Target, increase, NextSpawnPoint());
        else
        {
            FireVolley(barrage.Target, increase);
            var interval = m_frequency > 0 ? 1 / m_frequency : float.PositiveInfinity;
            if ((barrage.Elapsed += interval) < m_duration - 1e-4f)
            {
                Delay(interval, barrage.Resume);
                return;
            }
        }
        barrage.Target = null;
        m_idleBarrages.Push(barrage);
    }

    protected override void OnDisable() => CancelDelays();

    private void FireVolley(Actor? target, float increase)
    {
        if (m_specifySpawnPoint.Alive())
            FireToTarget(target, increase, m_specifySpawnPoint);
        else if (m_simultaneous && m_projectileSpawnPoints.Length > 1)
            foreach (var point in m_projectileSpawnPoints)
                FireToTarget(target, increase, point);
        else
            FireToTarget(target, increase, NextSpawnPoint());
    }

    private Node NextSpawnPoint()
    {
        if (m_projectileSpawnPoints.Length == 0)
            return m_actor.Node;
        var point = m_projectileSpawnPoints[m_spawnIndex];
        m_spawnIndex = (m_spawnIndex + 1) % m_projectileSpawnPoints.Length;
        return point;
    }

    public void FireToTarget(Actor? target, float damageIncrease, Node spawn)
    {
        var place = spawn.WorldPosition;
        var rotation = spawn.WorldRotation;
        if (m_calcYPosition && target.Alive() && target.IsAttackable() && target.HitPosition - place is var way && way.LengthSquared() > 1e-6f)
            rotation = Angles.Looking(way, Vector3.UnitY);
        if (m_syncAnimationByTrigger && m_animationClip is not null)
            ActionRange.Replay(m_actor, m_animationClip);
        if (m_projectilePrefab is null)
        {
            Log.Warning("TECHNIQUE PROJECTILE IS NULL - NAME: " + m_name);
            return;
        }
        if (Fire(m_projectilePrefab, damageIncrease, place, rotation) is { m_isAttach: true } damager)
            damager.Node.Attach(spawn);
    }

    public OVDamager? Fire(NodeTemplate projectilePrefab, float damageIncrease, Vector3 position, Quaternion rotation)
    {
        var damager = OVPoolManager.Spawn(projectilePrefab, position, rotation)?.Get<OVDamager>();
        if (damager is not null && m_actor.Alive())
        {
            damager.Init(m_actor, damageIncrease, true);
            if (m_actor.Target is { } target)
                damager.SetTarget(target.HitPosition);
            damager.Buff = Technique?.BuffTarget == Data.Buff.Target.ENEMY ? Technique.Buff : null;
            damager.SpawnMuzzle();
        }
        m_actor.PlaySound(m_fireSfxClip);
        return damager;
    }
}
