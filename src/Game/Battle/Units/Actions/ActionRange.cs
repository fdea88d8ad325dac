using OVMod.Engine.Motion;
using OVMod.Engine.Templates;
using OVMod.Entity.Equip;

namespace OVMod.Entity;

/// <summary>
/// Fires shots: a volley at each trigger event of the clip, or a stream from a magazine that refills. Shots are spawned
/// after the frame's animation, so that they leave from where the muzzle is drawn.
/// </summary>
public class ActionRange : Action
{
    private const string MixMount = "MIX_TRANSFORM";

    /// <summary>How much farther shots fly than the distance at which a computer starts to fire.</summary>
    public const float RangeFactor = 1.3f;

    public int m_magazine = 1;

    /// <summary>Seconds to refill an empty magazine.</summary>
    public float m_reloadTime = 1;

    /// <summary>Shots a second when the unit fires a stream.</summary>
    public float m_frequency = 1;

    public float m_recoil;

    /// <summary>Seconds during which the unit cannot walk after a shot.</summary>
    public float m_trappingTime;

    public NodeTemplate? m_projectilePrefab;
    public float m_damageFactor = 1;

    /// <summary>When true, all muzzles fire at once; otherwise they take turns.</summary>
    public bool m_simultaneous;

    public Node[] m_projectileSpawnPoints = [];

    /// <summary>Fixed points at which the shots aim in turn; empty to aim at the target.</summary>
    public Node[] m_projectileTargetPoints = [];

    public NodeTemplate? m_fireEffectPrefab;
    public AudioClip? m_fireSfxClip, m_reloadSfxClip;

    /// <summary>True for an attack between others: while it reloads, a computer goes near enough for those.</summary>
    public bool m_extra;

    private readonly List<Node> m_fireList = [];
    private WeaponConfigure.RangeInfo? m_rangeInfo;
    private int m_remainedBullets, m_spawnPointIndex, m_targetPointIndex;
    private double m_latestTriggerTime, m_reloadStartTime, m_trappingTimeChecker;

    public override float CoolTime => m_reloadTime;

    public override bool IsDirectivity => !m_useTrigger;

    public override bool IsCancelable => !m_useTrigger && m_magazine > 1;

    public override float CollingStatus => GetReloadProgress();

    public bool IsFullMagazine => CalcRemainedBullets == m_magazine;

    public virtual bool HasRemainedBullet => m_remainedBullets > 0;

    /// <summary>The shots in the magazine, including those refilled since the last shot.</summary>
    public int CalcRemainedBullets
    {
        get
        {
            if (m_reloadTime <= 0)
                return m_magazine;
            var back = (GameTime.Now - m_reloadStartTime) / m_reloadTime * m_magazine;
            return Math.Clamp(m_remainedBullets + (int)Math.Min(back + 1e-6, m_magazine), 0, Math.Max(0, m_magazine));
        }
    }

    public float GetReloadProgress() => m_reloadStartTime <= 0 || m_reloadTime <= 0 ? 0
        : (float)Math.Clamp((GameTime.Now - m_reloadStartTime) / m_reloadTime, 0, 1);

    public void OnStartReload()
    {
        m_reloadStartTime = GameTime.Now;
        if (m_reloadSfxClip is not null && m_remainedBullets <= 0)
            m_actor.PlaySound(m_reloadSfxClip);
    }

    public override bool IsMovable
    {
        get
        {
            if (m_trappingTimeChecker > 0)
            {
                if (GameTime.Now - m_trappingTimeChecker < m_trappingTime)
                    return false;
                m_trappingTimeChecker = 0;
            }
            return !m_useTrigger;
        }
    }

    public override bool IsEndCurSequence =>
        !(IsExecuteSequence && !m_useTrigger && HasRemainedBullet) && base.IsEndCurSequence;

    public override bool IsEndAction => base.IsEndAction || m_reservedCancel && !IsMainClipPlaying;

    private bool IsMainClipPlaying => m_animationClip is not null && m_actor.m_animation.Alive() && m_actor.m_animation.IsPlayingClip(m_animationClip.Name);

    public override void Initialize(Actor actor, ActionOperator controller)
    {
        base.Initialize(actor, controller);
        if (Get<RangedWeapon>() is { } weapon && WeaponConfigure.IsValidInstance)
            m_rangeInfo = WeaponConfigure.Instance!.GetRangeInfo(weapon.m_type);
        m_remainedBullets = m_magazine;
        m_fireList.EnsureCapacity(m_projectileSpawnPoints.Length);
    }

    /// <summary>Limits a firing clip to the upper body, if the unit has a mount that names it.</summary>
    public override void SetAnimationClip(Actor actor, Clip clip, int layer, WrapMode wrapMode)
    {
        base.SetAnimationClip(actor, clip, layer, wrapMode);
        if (actor.FindMountTransform(MixMount) is { } top)
            actor.m_animationController.OrNull()?.SetAnimationMix(top, clip);
    }

    public override bool IsValidDistance(float distance) =>
        base.IsValidDistance(distance) && (!m_extra || m_controller.CurAction == this || IsAvailable());

    public override bool IsAvailable() => m_useTrigger ? base.IsAvailable() : IsFullMagazine;

    public override void OnStartAction(Actor? target)
    {
        base.OnStartAction(target);
        if (m_useTrigger)
            return;
        m_reloadStartTime = 0;
        m_remainedBullets = CalcRemainedBullets;
        if (m_frequency > 0 && m_magazine > 0)
            return;
        Logger.Error($"{this} cannot fire: magazine {m_magazine}, frequency {m_frequency}");
        m_remainedBullets = 0;
    }

    protected override void OnEnterSequenceToExecute(Clip? clip)
    {
        if (m_useTrigger)
            PlayFor(clip);
    }

    protected override void OnUpdateSequenceToExecute(Actor? target)
    {
        base.OnUpdateSequenceToExecute(target);
        if (m_reservedCancel || m_useTrigger)
            return;
        if (HasRemainedBullet && GameTime.Now - m_latestTriggerTime - 1 / m_frequency is >= -1e-4 and var late)
        {
            Fire(target);
            // If a shot is late by a part of a frame, the next one comes earlier, so the fire rate does not depend on the frame rate.
            if (late < GameTime.Delta)
                m_latestTriggerTime -= late;
        }
        if (m_trappingTime > 0 && m_reloadStartTime <= 0)
            OnStartReload();
    }

    public override bool OnTriggeredAction(Actor? target)
    {
        if (!base.OnTriggeredAction(target))
            return false;
        Fire(target);
        return true;
    }

    public void Fire(Actor? target)
    {
        if (m_projectilePrefab is null)
            Log.Warning("PROJECTILE IS NULL!!! - NAME: " + m_actor.Node.Name);
        if (!m_useTrigger && m_animationClip is not null)
        {
            Replay(m_actor, m_animationClip);
            m_curSequenceDuration = LengthOf(m_animationClip);
        }
        if (m_simultaneous || m_projectileSpawnPoints.Length == 1)
            m_fireList.AddRange(m_projectileSpawnPoints);
        else if (m_projectileSpawnPoints.Length > 0)
        {
            m_fireList.Add(m_projectileSpawnPoints[m_spawnPointIndex]);
            m_spawnPointIndex = (m_spawnPointIndex + 1) % m_projectileSpawnPoints.Length;
        }
        m_actor.PlaySound(m_fireSfxClip);
        if (m_recoil > 0 && m_actor.Target is not null)
            m_actor.RelativeMove(-m_recoil, 0);
        if (m_trappingTime > 0)
            m_trappingTimeChecker = GameTime.Now;
        m_latestTriggerTime = GameTime.Now;
        if (!m_useTrigger)
            m_remainedBullets--;
    }

    /// <summary>Plays a clip from its start, even if it is playing already.</summary>
    internal static void Replay(Actor actor, Clip clip)
    {
        if (!actor.m_animation.Alive() || actor.m_animation[clip.Name] is not { Enabled: true } state)
        {
            actor.PlayAnimation(clip);
            return;
        }
        state.Time = 0;
        actor.m_animation.Sample();
    }

    protected override void OnLateUpdate()
    {
        if (m_fireList.Count == 0 || !m_actor.Alive() || !m_actor.IsAttackable())
            return;
        foreach (var muzzle in m_fireList)
            if (muzzle.Alive())
                Launch(muzzle);
        m_fireList.Clear();
    }

    private void Launch(Node muzzle)
    {
        var place = muzzle.WorldPosition;
        var rotation = muzzle.WorldRotation;
        if (OVPoolManager.Spawn(m_projectilePrefab, place, rotation)?.Get<OVDamager>() is not { } damager)
            return;
        damager.Init(m_actor, CalculatePowerPerProjectile(), false);
        damager.MaxRange = m_maxRange * RangeFactor + Vector3.Dot(m_actor.Node.WorldPosition - place, m_actor.Node.Forward); // counted from the unit, however long its gun is
        if (m_projectileTargetPoints.Length > 0)
        {
            rotation = damager.SetTarget(m_projectileTargetPoints[m_targetPointIndex].WorldPosition);
            m_targetPointIndex = (m_targetPointIndex + 1) % m_projectileTargetPoints.Length;
        }
        else if (m_actor.Target is { } target)
            rotation = damager.SetTarget(target.HitPosition);
        damager.SpawnMuzzle();
        if (m_fireEffectPrefab is not null)
            OVPoolManager.Spawn(m_fireEffectPrefab, place, rotation);
    }

    public float CalculatePowerPerProjectile() => m_rangeInfo?.GetDamageIncrease() ?? m_damageFactor;

    public override void OnEndAction()
    {
        if (!m_useTrigger && m_reloadStartTime <= 0)
            OnStartReload();
    }

    public override void OnInterrupted() => OnEndAction();
}
