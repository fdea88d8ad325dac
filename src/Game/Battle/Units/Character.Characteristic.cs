using OVMod.Entity.Ani;
using OVMod.Entity.Helper;

namespace OVMod.Entity;

// The special move of a vocation. A defender guards until its gauge is empty; all others dash.
public partial class Character
{
    private const string Absorbing = "DEFENDER";
    private const float HitCostFactor = 0.3f;

    private bool m_invokedCharacteristic, m_isCancelableCharacteristic;
    private float m_movingSpeedFactor = 1;
    private float m_invokedCharacteristicTime;
    private float m_characteristicCapacity, m_characteristicCapacityMax;
    private float m_characteristicCooltimeBase, m_characteristicCooltime;
    private float m_characteristicInvokeCost = 1, m_characteristicProgressCost = 1, m_characteristicChargingFactor;

    /// <summary>Called with the wanted direction when the move starts.</summary>
    public event Action<Vector3>? OnCharacteristic;

    public bool IsValidCharacteristic => m_reference is { IsInvader: false };

    public bool IsInvokedCharacteristic => m_invokedCharacteristic;

    public bool IsCanceableCharacteristic => m_isCancelableCharacteristic;

    /// <summary>True during a dash, which nothing steers or stops. A guard can be cancelled.</summary>
    public bool IsDashing => m_invokedCharacteristic && !m_isCancelableCharacteristic;

    public override bool IsPlayingSpecifyAction => m_invokedCharacteristic;

    /// <summary>Seconds until the move can be used again.</summary>
    public float CharacteristicCooltime => m_characteristicCooltime;

    public float CharacteristicCooltimeRate => m_characteristicCooltimeBase > 0 ? m_characteristicCooltime / m_characteristicCooltimeBase : 0;

    /// <summary>The fill of the gauge, from 0 to 1.</summary>
    public float CharacteristicCapacity => m_characteristicCapacityMax > 0 ? m_characteristicCapacity / m_characteristicCapacityMax : 0;

    private bool IsAbsorbing => VocationOfRow == Absorbing;

    private string VocationOfRow => m_reference?.Vocation ?? "";

    private void ReadCharacteristic(Data.Character row)
    {
        m_characteristicCooltimeBase = Read("COOLTIME_");
        m_characteristicCapacity = m_characteristicCapacityMax = Read("CAPACITY_");
        m_characteristicInvokeCost = Read("INVOKE_COST_");
        m_characteristicProgressCost = Read("PROGRESS_COST_");
        m_characteristicChargingFactor = Configure.Instance.GetSingle("CHARACTERISTIC_CHARGING_FACTOR", 0);

        float Read(string name) => row.IsInvader ? 0 : Configure.Instance.GetSingle("CHARACTERISTIC_" + name + row.Vocation, 0);
    }

    /// <summary>Starts the special move. Returns false while it runs or cools, or when the gauge is too low.</summary>
    public bool InvokeCharacteristic(Vector3 direction)
    {
        if (m_characteristicCooltime > 0 || m_invokedCharacteristic)
            return false;
        var needed = m_characteristicInvokeCost > 0 ? m_characteristicInvokeCost : m_characteristicProgressCost;
        if (needed > m_characteristicCapacity)
            return false;
        if (m_characteristicInvokeCost > 0)
            m_characteristicCapacity -= m_characteristicInvokeCost;
        StartCharacteristic();
        OnCharacteristic?.Invoke(direction);
        return true;
    }

    /// <summary>
    /// Starts the move of a unit that another client controls. That client has checked the conditions, so this copy's gauge
    /// and running action do not prevent it.
    /// </summary>
    public void RepeatCharacteristic(Vector3 direction)
    {
        if (m_invokedCharacteristic)
            EndCharacteristic();
        ActionTable?.StopAction();
        m_characteristicCooltime = 0;
        m_characteristicCapacity = Math.Max(m_characteristicCapacity, m_characteristicInvokeCost);
        Move(direction);
        InvokeCharacteristic(direction);
        Move(Vector3.Zero);
    }

    private void StartCharacteristic()
    {
        m_invokedCharacteristic = true;
        m_hittingTime = 0;
        if (Target is null)
            VerifyTarget(m_visibility * 2);
        SetForceInvincible(true);
        var value = Configure.Instance.GetSingle("CHARACTERISTIC_EFFECT_VALUE_" + VocationOfRow, 0);
        if (IsAbsorbing)
        {
            m_movingSpeedFactor = value;
            m_isCancelableCharacteristic = true;
        }
        else
        {
            Stop();
            m_isCancelableCharacteristic = false;
            m_invokedCharacteristicTime = value / DODGE_SPEED;
            var way = m_moveDirection.LengthSquared() > 0 ? Vector3.Normalize(m_moveDirection) : -Node.Forward;
            MovementMotor?.RelativeMove(way, value, DODGE_SPEED);
            ActiveBooster(true);
        }
        if (m_animationController.OrNull() is ActorAnimation animation)
        {
            animation.SetMovingType(MovingType.Specify);
            animation.InvokeCharacteristic();
        }
    }

    private void UpdateCharacteristic()
    {
        if (!m_invokedCharacteristic)
        {
            m_characteristicCooltime = Math.Max(0, m_characteristicCooltime - GameTime.Delta);
            m_characteristicCapacity = Math.Min(m_characteristicCapacityMax,
                m_characteristicCapacity + m_characteristicCapacityMax * m_characteristicChargingFactor * GameTime.Delta);
            return;
        }
        // The dash ends by time, not by distance: one that is blocked would otherwise never end, and its unit would stay invincible.
        // It does not count a freeze by the blow before it, in which the unit does not move.
        var over = !IsAbsorbing && !IsStiffen && (m_invokedCharacteristicTime -= GameTime.Delta) <= 0;
        if (m_characteristicProgressCost > 0)
            over |= DrainCapacity(m_characteristicProgressCost * GameTime.Delta);
        if (over)
            EndCharacteristic();
    }

    /// <summary>Takes a cost from the gauge. Returns true when the gauge is empty.</summary>
    private bool DrainCapacity(float cost)
    {
        m_characteristicCapacity = Math.Max(0, m_characteristicCapacity - cost);
        return m_characteristicCapacity <= 0;
    }

    private void EndCharacteristic()
    {
        m_invokedCharacteristic = m_isCancelableCharacteristic = false;
        m_movingSpeedFactor = 1;
        m_invokedCharacteristicTime = 0;
        m_characteristicCooltime = m_characteristicCooltimeBase;
        if (m_animationController.OrNull() is ActorAnimation animation)
            animation.SetMovingType(MovingType.Normal);
        SetForceInvincible(ActionTable is { IsExclusiveAction: true }); // a technique that began meanwhile protects on
        if (IsAbsorbing)
            return;
        Stop();
        ActiveBooster(false);
    }

    public void CancelCharacteristic()
    {
        if (m_invokedCharacteristic && m_isCancelableCharacteristic)
            EndCharacteristic();
    }

    /// <summary>Each hit takes some of a guarding defender's gauge.</summary>
    public override bool OnHit(Actor? assailant, float increase, Vector3 position, Vector3 fromDirection, Hit? hitInfo)
    {
        if (!base.OnHit(assailant, increase, position, fromDirection, hitInfo))
            return false;
        if (m_invokedCharacteristic && IsAbsorbing && DrainCapacity((int)(m_characteristicProgressCost * HitCostFactor)))
            EndCharacteristic();
        return true;
    }
}
