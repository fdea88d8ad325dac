using OVMod.Engine.Rendering;
using Abnormal = OVMod.Data.Buff.Abnormal;

namespace OVMod.Entity;

// Effects of buffs.
public partial class Actor
{
    private static readonly Color s_buffColor = new(0.5f, 0.5f, 1), s_debuffColor = new(1, 0.5f, 0.5f);
    private static readonly Color s_healColor = new(0, 1, 0), s_hurtColor = new(1, 0, 0);
    private static readonly Color s_chaosTint = new(1, 0, 1), s_stunTint = new(1, 0, 0), s_slowTint = new(1, 0.92f, 0.016f);

    private Action<Stats.Buff>? m_buffStartCallback, m_buffEndCallback;
    private Abnormal m_abnormalType;

    public Abnormal AbnormalType => m_abnormalType;

    /// <summary>
    /// Whether an abnormal state does nothing to the unit, which then shows that instead of the state. No state changes a
    /// machine that stands fast, and nobody pushes a heavy unit.
    /// </summary>
    protected virtual bool Ignores(Abnormal type) => MovementMotor is null || Withstands(type);

    /// <summary>A mere push or pull does nothing at all to a heavy unit.</summary>
    private bool Withstands(Abnormal type) => m_isHeavyType && type is Abnormal.PUSH or Abnormal.PULL;

    /// <summary>Where the word of a buff appears. That of the player's unit is at its feet, because a foe's chest can be behind its head.</summary>
    private Vector3 StateWordPosition => Scene.Play.Instance.OrNull()?.Participant?.GetActivatedCharacterEntity() == this
        ? Node.WorldPosition
        : CalcFloaterPosition(Node.WorldPosition - Vector3.One);

    private bool HasAbnormalSpeed => m_abnormalType is >= Abnormal.CHAOS and not (Abnormal.PUSH or Abnormal.PULL);

    public void SetBuffCallback(Action<Stats.Buff>? start, Action<Stats.Buff>? end) =>
        (m_buffStartCallback, m_buffEndCallback) = (start, end);

    public void AddBuff(Data.Buff refBuff) => StatController?.AddBuff(refBuff, false);

    public void RemoveAllBuff() => StatController?.RemoveAllBuff();

    public void RemoveAllDebuff() => StatController?.RemoveAllDebuff();

    /// <summary>The stats remove the buffs without callbacks, so their effects are ended here.</summary>
    public void RemoveAllBuffAndDebuff()
    {
        if (StatController is not { } stats)
            return;
        Stats.Buff[] buffs = [.. stats.Buffs];
        stats.RemoveAllBuffAndDebuff();
        foreach (var buff in buffs)
            OnBuffEnd(buff);
    }

    public void OnBuffStart(Stats.Buff buff)
    {
        var row = buff.Reference;
        if (Controller is null)
            return;
        if (row.AbnormalType != Abnormal.NONE && (Ignores(row.AbnormalType) || IsInvincible && row.IsDebuff))
        {
            ShowText("STATE_IGNORED", CalcFloaterPosition(Node.WorldPosition), s_buffColor);
            return;
        }
        if (!HasFx(row.Id))
            FXGenerate(Data.BuffTable.GetImplement(row), row.Id, true);
        if (MovementMotor is null)
            return;
        m_buffStartCallback?.Invoke(buff);
        if (row.FxPrefab.Length > 0)
            ShowText(row.FxPrefab, StateWordPosition,
                row.Category == Data.Buff.BuffCategory.BUFF ? s_buffColor : s_debuffColor);
        if (row.AbnormalType != Abnormal.NONE)
            OnAbnormalStart(row.AbnormalType, row.AbnormalIntensity, buff.Remained);
    }

    public void OnBuffEnd(Stats.Buff buff)
    {
        if (Controller is null)
            return;
        FXDestroy(buff.Reference.Id);
        m_buffEndCallback?.Invoke(buff);
        if (buff.Reference.AbnormalType != Abnormal.NONE)
            OnAbnormalEnd(buff.Reference.AbnormalType);
    }

    public virtual void OnAbnormalStart(Abnormal type, float intensity, float duration)
    {
        if (type == m_abnormalType)
            return;
        if (m_abnormalType != Abnormal.NONE)
            OnAbnormalEnd(m_abnormalType);
        m_abnormalType = type;

        if (!m_isHeavyType && type >= Abnormal.PUSH)
        {
            // At the unit's normal speed, or faster if the state would otherwise end before the push does.
            var speed = Math.Max(PureMovementSpeed, duration > 0 ? intensity / duration : 0);
            MovementMotor?.RelativeMove(Node.Forward, type < Abnormal.PULL ? -intensity : intensity, speed);
        }
        switch (type)
        {
            case Abnormal.INVINCIBLE:
                SetInvincible(true, duration);
                break;
            case Abnormal.CHAOS or Abnormal.PUSH_CHAOS:
                SetActionSpeed(1.2f);
                Controller?.SetChaosMode(true);
                Tint(s_chaosTint, duration);
                break;
            case Abnormal.STUN or Abnormal.PUSH_STUN or Abnormal.PULL_STUN:
                SetActionSpeed(0);
                IsLockFacing = true;
                Tint(s_stunTint, duration);
                break;
            case Abnormal.SLOW or Abnormal.PUSH_SLOW or Abnormal.PULL_SLOW:
                SetActionSpeed(0.5f);
                Tint(s_slowTint, duration);
                break;
        }
        if (type is Abnormal.CHAOS or Abnormal.STUN)
            ActionTable?.StopAction();
    }

    public virtual void OnAbnormalEnd(Abnormal type)
    {
        if (type != m_abnormalType)
            return;
        IsLockFacing = false;
        SetActionSpeed(1);
        if (type == Abnormal.INVINCIBLE)
            SetInvincible(false, 0);
        if (type is Abnormal.CHAOS or Abnormal.PUSH_CHAOS)
            Controller?.SetChaosMode(false);
        if (type is not (Abnormal.INVINCIBLE or Abnormal.CURE or Abnormal.DISPEL or Abnormal.PUSH or Abnormal.PULL))
            m_materialEffect.OrNull()?.SetDefaultColor();
        m_abnormalType = Abnormal.NONE;
    }

    private void Tint(Color color, float duration) => m_materialEffect.OrNull()?.SetColor(color, duration);

    /// <summary>Called when regeneration adds or takes life; a loss can kill the unit.</summary>
    public virtual void OnRegen(Stats.Type type, float value)
    {
        if (type != Stats.Type.LPS || value == 0)
            return;
        if (!IsDestroyed && Scene.Play.Instance.OrNull() is not { HasEnded: true })
            ShowNumber((int)value, CalcFloaterPosition(Node.WorldPosition), value > 0 ? s_healColor : s_hurtColor, 1);
        if (IsLive())
            return;
        if (HasAuthority)
            OnDeath();
        else
            Life = 1; // the client that controls the unit decides when it dies
    }
}
