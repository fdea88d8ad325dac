using OVMod.Engine.Navigation;
using OVMod.Engine.Rendering;
using OVMod.Entity.Helper;
using OVMod.UI;

namespace OVMod.Entity;

// Hits, damage and death.
public partial class Actor
{
    private const float FloaterHeight = 1.5f, FlashTime = 0.1f, SlideTime = 0.25f;

    private static readonly Color s_dodgeColor = new(0, 1, 1);

    private readonly List<Action<Actor, int>> m_hitCallback = [];
    private bool m_invincible, m_forceInvincible;
    private float m_invincibleDuration;

    public uint Life
    {
        get => StatController?.Life ?? 0;
        set
        {
            if (StatController is not null)
                StatController.Life = value;
        }
    }

    public uint MaxLife => StatController?.MaxLife ?? 0;

    public bool IsInvincible => m_invincible || m_forceInvincible;

    public bool IsStiffen => m_stiffenTime > 0;

    /// <summary>
    /// True if this client decides what happens to the unit's life and buffs. In a live battle only the client that controls
    /// the unit does.
    /// </summary>
    private bool HasAuthority => !IsNetContoroll || IsMyNetContoroll;

    public virtual bool IsLive() => Life != 0;

    public void AddHitCallback(Action<Actor, int> callback) => m_hitCallback.Add(callback);

    public void RemoveHitCallback(Action<Actor, int> callback) => m_hitCallback.Remove(callback);

    public virtual void AddHealthPoint(uint point)
    {
        if (StatController is { } stats)
            stats.Life = (uint)Math.Min(uint.MaxValue, (ulong)stats.Life + point);
    }

    /// <summary>Where the unit's floating numbers and words appear.</summary>
    public virtual Vector3 CalcFloaterPosition(Vector3 position) =>
        (m_hitHelper.OrNull()?.HitPosition ?? position) + new Vector3(0, FloaterHeight, 0);

    public void SetForceInvincible(bool on)
    {
        m_forceInvincible = on;
        m_materialEffect.OrNull()?.OnForceInvincible(on);
    }

    /// <summary>Makes the unit invincible for so many seconds; 0 for no limit.</summary>
    public void SetInvincible(bool on, float duration = 0)
    {
        (m_invincible, m_invincibleDuration) = (on, duration);
        m_materialEffect.OrNull()?.OnInvincible(duration);
    }

    /// <summary>Makes the unit invincible for at least so many seconds more. Nobody sees it.</summary>
    public void Shelter(float seconds) => (m_invincible, m_invincibleDuration) = (true, Math.Max(seconds, m_invincibleDuration));

    /// <summary>Makes the unit invincible while it destroys itself.</summary>
    public void SelfDestruct() => m_invincible = true;

    /// <summary>Lets a subclass change the damage before it is taken.</summary>
    public virtual int RevisionDamaga(int damage) => damage;

    public virtual int CalculateDamage(Actor assailant, float increase, Hit? hitInfo, out bool isCritical)
    {
        isCritical = false;
        if (assailant.StatController is not { } attack || StatController is not { } own)
            return 0;
        return hitInfo is { IsTechnique: true }
            ? Stats.Controller.CalculateTechniqueDamage(attack, own, increase)
            : Stats.Controller.CalculateDamage(attack, own, increase, out isCritical);
    }

    public virtual bool IsDodge(Actor? assailant) => assailant is not null && (StatController?.IsDodge(assailant.StatController) ?? false);

    /// <summary>Handles one hit. Returns true when the hit counted and the unit is still alive.</summary>
    public virtual bool OnHit(Actor? assailant, float increase, Vector3 position, Vector3 fromDirection, Hit? hitInfo)
    {
        if (!IsWakeUp || m_tagOut || !IsLive() || assailant is null)
            return false;
        var isDodge = IsDodge(assailant);
        var isCritical = false;
        var damage = 0;
        var label = CalcFloaterPosition(position);
        if (isDodge && HasAuthority)
            ShowText("DODGE", label, s_dodgeColor);
        else
        {
            damage = CalculateDamage(assailant, increase, hitInfo, out isCritical);
            if (HasAuthority && damage > 0 && !IsInvincible)
                damage = ApplyDamage(damage, isCritical, label);
        }
        if (!IsInvincible)
            OnNetSynHit?.Invoke(this, assailant, damage, label, isCritical, isDodge, hitInfo?.Buff);
        m_hitHelper.OrNull()?.OnHit(this, hitInfo?.m_hitEffectPrefab);
        if (Target is null && assailant.IsAttackable())
            AlertGroup(assailant);
        if (!IsLive())
        {
            OnDeath();
            return false;
        }
        if (!isDodge && HasAuthority && hitInfo?.Buff is { } buff && (!IsInvincible || !buff.IsDebuff))
        {
            if (buff.AbnormalType >= Data.Buff.Abnormal.PUSH && !m_isHeavyType)
                FaceShover(assailant);
            StatController!.AddBuff(buff, false);
        }
        TurnToAssailant(assailant);
        if (!isDodge && !IsInvincible)
            Flinch(hitInfo?.Buff);
        OnHitCallback?.Invoke(this);
        return true;
    }

    /// <summary>Applies a hit whose result was computed by the client that controls this unit.</summary>
    public void OnNetHit(uint life, int change, Vector3 label, bool isCritical, bool isDodge, Data.Buff? buff)
    {
        Life = life;
        if (isDodge)
            ShowText("DODGE", label, s_dodgeColor);
        else if (change < 0)
            ShowNumber(change, label, m_damageLabelColor, isCritical ? 2 : 1);
        if (!IsLive())
            OnDeath();
        else if (!isDodge && buff is not null)
            AddBuff(buff);
    }

    private int ApplyDamage(int damage, bool isCritical, Vector3 label)
    {
        damage = RevisionDamaga(damage);
        if (damage > 0)
            ShowNumber(-damage, label, m_damageLabelColor, isCritical ? 2 : 1);
        if (!IsSimulating)
            Life = (uint)Math.Max(0, Life - (long)damage);
        // By index, because a callback may remove itself or destroy the unit.
        for (var i = 0; i < m_hitCallback.Count; i++)
            m_hitCallback[i](this, damage);
        return damage;
    }

    /// <summary>
    /// Turns the unit at once, because a push moves it backwards and a pull ahead. In a live battle the other screens do not
    /// know the assailant, so all of them push the unit the way it looks.
    /// </summary>
    private void FaceShover(Actor assailant)
    {
        var way = (assailant.Node.WorldPosition - Node.WorldPosition) with { Y = 0 };
        if (!IsNetContoroll && way.LengthSquared() > 1e-8f)
            MovementMotor?.SetRotation(Angles.Looking(way, Vector3.UnitY));
    }

    private void TurnToAssailant(Actor assailant)
    {
        if (!IsAIMode || IsMoving || m_tactics != OVTactics.Type.NONE || !assailant.IsAttackable()
            || Target is not { } target || target == assailant)
            return;
        if ((target.StatController?.TotalAttack ?? 0) <= 0 || CalculateDistanceToTarget(target) > CalculateDistanceToTarget(assailant))
            OnUpdateTarget(assailant);
    }

    /// <summary>Plays the hit reaction. A hit ends a slow, unless the hit itself caused it; it does not end a stun.</summary>
    private void Flinch(Data.Buff? buff)
    {
        if (m_hittingTime <= 0 && ActionTable is not { IsProgress: true })
        {
            if (!IsLockFacing && buff?.AbnormalType != m_abnormalType)
                EndSlow();
            Stop();
            if (m_animationController.Alive())
                m_hittingTime = m_animationController.Hit();
        }
        m_materialEffect.OrNull()?.OnHit(FlashTime);
    }

    /// <summary>Gives the unit its usual speed back. What showed that it was slow ends too.</summary>
    private void EndSlow()
    {
        if (m_abnormalType == Data.Buff.Abnormal.SLOW)
            StatController?.RemoveSlows();
        else if (m_abnormalType is Data.Buff.Abnormal.PUSH_SLOW or Data.Buff.Abnormal.PULL_SLOW)
            m_materialEffect.OrNull()?.SetDefaultColor();
        SetActionSpeed(1);
    }

    /// <summary>Freezes the unit's animation for so many seconds.</summary>
    public virtual void Stiffen(float duration)
    {
        m_stiffenTime = duration;
        ApplyActionSpeed(0);
    }

    public void Stiffen() => Stiffen(DEFAULT_STIFFEN_TIME);

    private void CountStiffen()
    {
        m_stiffenTime -= GameTime.Delta;
        if (m_stiffenTime > 0)
            return;
        m_stiffenTime = 0;
        ApplyActionSpeed(m_actionSpeed);
    }

    public virtual bool OnDeath()
    {
        foreach (var collider in Node.EachBelow<Collider>())
            collider.Enabled = false;
        Get<NavAgent>()?.Enabled = false;
        LeaveRadar();
        Life = 0;
        Sleep();
        ReleaseChasers();
        InvalidateHolders();
        if (m_destroyChecker is { } checker)
        {
            m_destroyChecker = null;
            checker.OnDestroyedTarget(this);
        }
        OnDeathCallback?.Invoke(this);
        m_stiffenTime = 0; // the end of a freeze would bring back the speed of a stun
        ApplyActionSpeed(1);
        var duration = 0f;
        if (m_animationController.Alive() && Node.IsActive && (duration = m_animationController.Invalidate()) > 0)
            m_materialEffect.OrNull()?.OnHit(duration);
        OnInvalidated(duration);
        if (!m_isDestroyCorpse)
            foreach (var view in Node.EachBelow<ModelView>())
                view.Tint = Color.Black;
        foreach (var switcher in Node.EachBelow<LiveDeadSwitcher>(true))
            switcher.OnDead();
        return true;
    }

    /// <summary>Throws the dead unit back, but not off the deck.</summary>
    public override void OnInvalidated(float invalidateTime)
    {
        if (MovementMotor is { } motor)
        {
            var place = Node.WorldPosition;
            if (motor.IsAvailableMoveTarget(place - Node.Forward * GameRandom.Range(1.5f, 2.5f), out var free))
                place = free with { Y = place.Y };
            Tween.MoveTo(Node, place, SlideTime, "easeOutCubic", world: true);
        }
        base.OnInvalidated(invalidateTime);
    }

    protected static void ShowText(string text, Vector3 position, Color color)
    {
        if (FloatingTextDriver.IsValidInstance)
            FloatingTextDriver.Instance!.Activate(text, position, color, 0);
    }

    protected static void ShowNumber(int number, Vector3 position, Color color, float scale)
    {
        if (FloatingDigitDriver.IsValidInstance)
            FloatingDigitDriver.Instance!.Activate(position, number, color, scale);
    }
}
