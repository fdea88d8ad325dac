/*
 * Runs the unit's frame in two passes and holds the calls that steer it from outside. The first
 * pass counts down invincibility and the hit reaction; the late pass takes one branch: leaving
 * after a tag-out, frozen by a blow, or awake and acting. In the awake branch the motor moves
 * first, then the controller decides, and turning comes last. Stick input lives only until the end
 * of the late pass, so Move has to be called anew for each frame. WakeUp and Sleep switch the
 * controller on and off, and animation events are mostly handed on to it.
 */
using OVMod.AI;
using OVMod.UI;

namespace OVMod.Entity;

// What a unit does in each frame: it counts down its times, moves, chooses actions and turns.
public partial class Actor
{
    private const float FootstepInterval = 0.1f, FootstepDistance = 0.2f;

    /// <summary>
    /// Holds the answer of AddTarget, so waking up again adds no second mark and LeaveRadar removes
    /// only a mark that was added.
    /// </summary>
    private bool m_inRadar;
    private float m_tagOutTime, m_stiffenTime;
    private Vector3 m_lastPosition;
    private double m_lastPlayedFootstep;

    protected override void OnUpdate()
    {
        if (!IsAttackable())
            return;
        // A duration of 0 means no limit and is skipped by the test. With 0.05 s left and a frame
        // of 0.06 s the rest is -0.01, so both fields are cleared. Forced invincibility is not
        // touched.
        if (m_invincible && m_invincibleDuration > 0 && (m_invincibleDuration -= GameTime.Delta) <= 0)
            (m_invincible, m_invincibleDuration) = (false, 0);
        if (m_hittingTime > 0)
            m_hittingTime = Math.Max(0, m_hittingTime - GameTime.Delta);
    }

    protected override void OnLateUpdate()
    {
        if (m_tagOut)
        {
            // Only a time that was above 0 can run out here; TagOut itself destroys a unit whose
            // animation has no length.
            if (m_tagOutTime > 0 && (m_tagOutTime -= GameTime.Delta) <= 0)
            {
                m_tagOutTime = 0;
                Node.Destroy();
            }
        }
        else if (m_stiffenTime > 0)
            CountStiffen();
        else if (IsWakeUp)
        {
            // During a hit reaction the unit neither walks nor decides, but a push already under
            // way goes on.
            if (IsAttackable() && m_hittingTime <= 0)
                MoveAndThink();
            else if (IsAttackable())
                MovementMotor?.UpdateRelativeMove();
            TurnToFacing();
        }
        // Cleared only after turning, which may still need the direction.
        m_isInputMoving = false;
        m_moveDirection = Vector3.Zero;
    }

    private void MoveAndThink()
    {
        if (MovementMotor is { } motor)
        {
            // A unit on a route takes no direction from the stick, though its motor is still
            // updated.
            if (motor.Router is null)
                motor.Move(m_moveDirection);
            motor.ManualUpdate();
        }
        if (!IsPlayingSpecifyAction)
            Controller?.ManualUpdate();
    }

    private void TurnToFacing()
    {
        if (IsLockFacing || ActionTable is not { } table)
            return;
        // A running action keeps the unit's facing, except under manual control in an action that
        // allows movement.
        if (table.IsProgress && !(table.IsMovable && Controller!.GetControlType() == ControlType.MANUAL))
            return;
        // Only stores the direction; the rotation follows gradually below.
        SetFacingToTarget(Target, false);
        var facing = CalculateFacingDirection(FacingDirection, MovementMotor?.MoveDirection ?? m_moveDirection);
        if (facing.LengthSquared() < 1e-8f)
            return;
        var wanted = Angles.Looking(facing, Vector3.UnitY);
        // Turns by a share of the remaining angle: 0.02 s at speed 10 gives 0.2. The cap at 1
        // keeps a long frame from turning past the goal.
        Node.WorldRotation = Quaternion.Slerp(Node.WorldRotation, wanted, Math.Min(1, GameTime.Delta * m_facingSpeed));
    }

    /// <summary>Moves the unit in the direction of the player's stick. Called in each frame.</summary>
    public void Move(Vector3 direction)
    {
        // Records the stick even when the running action forbids movement and the direction
        // becomes zero.
        m_isInputMoving = direction.LengthSquared() > 0;
        m_moveDirection = ActionTable is { IsMovable: false } ? Vector3.Zero : direction;
    }

    public bool MoveToPosition(Vector3 position, System.Action? arriveHandler = null) =>
        MovementMotor?.MoveToPosition(position, arriveHandler) ?? false;

    /// <summary>Stands still and gets its usual action speed back, unless an abnormal state sets that speed.</summary>
    public virtual void Stop()
    {
        // Resetting the speed during a stun would set it from 0 to 1 and resume the controller.
        if (!HasAbnormalSpeed)
            SetActionSpeed(1);
        MovementMotor?.Stop();
    }

    /// <summary>Moves the unit by a lunge of its own or the push of a blow. Both are ignored while an abnormal state pushes the unit.</summary>
    public override void RelativeMove(Vector3 direction, float distance, float speed)
    {
        // OnAbnormalStart calls the motor directly, so the state's own push is not stopped by this
        // test.
        if (m_abnormalType < Data.Buff.Abnormal.PUSH || MovementMotor is not { IsPushed: true })
            MovementMotor?.RelativeMove(direction, distance, speed);
    }

    /// <summary>Steps ahead with a blow. One that is meant for nobody stays in place.</summary>
    public override void RelativeMove(float distance)
    {
        if (IsAIMode || Target is not null || ActionTable is not { IsProgress: true, IsExclusiveAction: false })
            base.RelativeMove(distance);
    }

    public bool IsAvailableMoveTarget(Vector3 position, out Vector3 adjusted)
    {
        adjusted = Vector3.Zero;
        return MovementMotor?.IsAvailableMoveTarget(position, out adjusted) ?? false;
    }

    public void SetRouter(Route? route)
    {
        Stop();
        // The unit jumps to the start only if the motor accepts the route; a null route just stops
        // it.
        if (route is not null && MovementMotor is { } motor && motor.SetRouter(route) && route.StartPoint is { } start)
            SetPosition(start.WorldPosition);
    }

    /// <summary>Sets how fast the unit moves and acts; 1 is normal, and 0 pauses it.</summary>
    public void SetActionSpeed(float speed)
    {
        // Resumes before the new speed is stored, so going from 0 to 0 resumes and pauses again.
        if (m_actionSpeed == 0)
            Controller?.Resume();
        m_actionSpeed = speed;
        if (speed <= 0)
            Controller?.Pause();
        ApplyActionSpeed(speed);
    }

    /// <summary>
    /// Leaves m_actionSpeed alone, so a freeze can end at the right speed: a unit slowed to 0.5
    /// returns to 0.5, not 1.
    /// </summary>
    public void ApplyActionSpeed(float speed) => m_animationController.OrNull()?.SetSpeed(speed);

    public virtual Vector3 CalculateFacingDirection(Vector3 facingDirection, Vector3 movementDirection)
    {
        // The facing direction counts only with a target; otherwise movement decides, then the
        // present heading. Without height the result can be zero, which callers must check.
        var direction = facingDirection != Vector3.Zero && Target is not null ? facingDirection
            : movementDirection != Vector3.Zero ? movementDirection : Node.Forward;
        return direction with { Y = 0 };
    }

    public virtual void SetFacingToTarget(Vector3 direction, bool immediately)
    {
        if (direction.LengthSquared() > 1)
            direction = Vector3.Normalize(direction);
        FacingDirection = direction;
        // With the facing locked, as in a stun, the direction is stored but the unit does not
        // turn.
        if (immediately && !IsLockFacing && CalculateFacingDirection(direction, m_moveDirection) is var facing && facing.LengthSquared() > 1e-8f)
            Node.WorldRotation = Angles.Looking(facing, Vector3.UnitY);
    }

    public void SetFacingToTarget(Entity? entity, bool immediately)
    {
        if (entity.Alive())
            SetFacingToTarget((entity.Node.WorldPosition - Node.WorldPosition) with { Y = 0 }, immediately);
    }

    public void SetFacingToTarget(bool immediately) => SetFacingToTarget(Target, immediately);

    public virtual void WakeUp()
    {
        m_animationController.OrNull()?.OnEndAppearance();
        if (Controller is { } controller)
        {
            controller.SetDefaultState();
            // A reach of 8 gives a sight of 8; a reach below 5 falls back to the default.
            m_visibility = controller.MaxRange >= 5 ? controller.MaxRange : DEFAULT_VISIBILITY;
            if (!controller.IsWakeUp)
                controller.WakeUp();
        }
        if (m_addToRadar && !m_inRadar)
            m_inRadar = RadarDialog.AddTarget(Node, m_radarIndicatorColor);
        SetForceInvincible(false);
        OnWakeupCallback?.Invoke(this);
    }

    /// <summary>
    /// Takes the unit out of the fight. Its action ends here, because a sleeping unit is not updated: a borrowed camera and
    /// a hidden weapon would never come back.
    /// </summary>
    public virtual void Sleep()
    {
        ActionTable?.StopAction();
        SetForceInvincible(false);
        if (Controller is { IsWakeUp: true } controller)
            controller.Sleep();
        OnSleepCallback?.Invoke(this);
    }

    private void LeaveRadar()
    {
        // OnDeath calls this itself, because Sleep leaves the mark on the radar.
        if (m_inRadar)
            RadarDialog.RemoveTarget(Node);
        m_inRadar = false;
    }

    /// <summary>Presses or releases the fire button.</summary>
    public virtual void ActiveWeapon(bool isActive)
    {
        var name = Controller?.ActiveWeapon(isActive);
        OnActiveWeapon?.Invoke(isActive, name);
    }

    public virtual void ActiveAction(string name) => Controller?.ActivateAction(name);

    /// <summary>Starts a technique, or keeps it until the running action ends. Returns false when neither is possible.</summary>
    public bool ActivateTechnique(Stats.Technique? technique, bool isManual = false)
    {
        if (technique is null || Controller is not { } controller || !controller.ActivateAction(technique, isManual))
            return false;
        OnActivateTechnique?.Invoke(technique);
        return true;
    }

    public Stats.Technique? ProcessManualAction() => m_techBooster.OrNull()?.ProcessManualAction();

    public override bool OnAEGeneral(string eventTag) =>
        eventTag != "TRIGGER" || OnAETrigger(0);

    public override bool OnAETrigger(float time) => Controller?.OnAETrigger(time) ?? true;

    public override void OnAESoundFXSignal(int index) => Controller?.OnAESoundFXSignal(index);

    public override void OnAEMove(float distance) => RelativeMove(distance);

    public override void OnAECameraShake(float time) => OnCameraEffectCallback?.Invoke(this, time);

    public override void OnAEBoosterControl(float duration) => ActiveBooster(duration);

    public override void Footstep()
    {
        // Both limits count from the last step played: after 0.05 s a step is silent even if the
        // unit has moved 0.3.
        if (MovementMotor is null || GameTime.Now - m_lastPlayedFootstep < FootstepInterval
            || Vector3.Distance(Node.WorldPosition, m_lastPosition) < FootstepDistance)
            return;
        PlaySound(m_sfxFootstep);
        (m_lastPosition, m_lastPlayedFootstep) = (Node.WorldPosition, GameTime.Now);
    }
}
