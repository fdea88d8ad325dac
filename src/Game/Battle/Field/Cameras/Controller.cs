using OVMod.Engine.Rendering;
using OVMod.Field;

namespace OVMod.Cam;

/// <summary>Moves the main camera of a battle so that it follows its target. Subclasses decide where the camera stands and how it looks.</summary>
[Order(Orders.Cameras)]
public abstract class Controller : Component
{
    private static Controller? s_instance;

    public Camera? m_camera;
    public Node? m_targetObject;

    /// <summary>
    /// How fast the camera reaches its goal: the share of the remaining way that it covers in a second. At a moving speed of
    /// 0 it jumps there.
    /// </summary>
    public float m_rotationSpeed = 1, m_movingSpeed = 1;

    public Vector3 m_offset;

    private readonly Shake m_efShake = new();
    private readonly Framing m_framing = new();

    /// <summary>While an effect is active, its offset is added to the camera's place.</summary>
    protected readonly List<Effect> m_effectList = [];

    private Node? m_mount, m_targetTransform, m_focusPosition, m_focusLookAt;
    private Vector3 m_focusOffset, m_storedPosition;
    private Quaternion m_storedRotation = Quaternion.Identity;
    private float m_focusingSpeedFactor = 1, m_defFieldOfView;
    private double m_latestRealTime;
    private bool m_focused;

    public static Controller? Active => s_instance.OrNull();

    /// <summary>Real seconds since the last frame, so that the camera also moves while the game is paused.</summary>
    public float DeltaTime { get; private set; }

    public bool EnableFocus
    {
        get => m_focused;
        set
        {
            m_focused = value;
            if (value)
                OnStartFocusing();
            else
                OnEndFocusing();
        }
    }

    protected Node? Target => m_targetTransform.OrNull();

    /// <summary>The mount, which subclasses move. The camera hangs below it, and only framing and shakes move it there.</summary>
    protected Node? Eye => m_camera.Alive() ? m_mount : null;

    /// <summary>Puts the active camera where it belongs. Over a short way the picture does not jump, but glides there.</summary>
    public static void ResetCamera()
    {
        if (Active is not { Eye: { } eye } active)
            return;
        var from = eye.WorldPosition;
        active.Reset();
        if (!active.m_framing.Bridge(eye, from))
            active.Jump(eye);
    }

    public static void Shake(float time, float intensity, float decreaseFactor) => Active?.ActiveShake(time, intensity, decreaseFactor);

    public static void Pause(bool pause)
    {
        if (Active is { } active)
            active.Enabled = !pause;
    }

    protected override void OnCreate()
    {
        s_instance = this;
        m_effectList.Add(m_efShake);
    }

    protected override void OnStart()
    {
        if (m_camera is not null)
            SetCamera(m_camera);
        if (m_targetObject is not null)
            SetTarget(m_targetObject);
        if (!m_camera.Alive() || Target is null)
            Enabled = false;
    }

    /// <summary>Forgets the last frame's time, so that the time while disabled is not caught up.</summary>
    protected override void OnEnable() => m_latestRealTime = 0;

    protected override void OnDestroy()
    {
        if (s_instance == this)
            s_instance = null;
    }

    public abstract Vector3 CalcPosition();

    /// <summary>The camera's pitch in degrees; above 0 it looks down.</summary>
    public abstract float CalcAngle();

    public virtual float CalcYAngle() => 0;

    public virtual void SetDistance(float distance) { }

    public virtual void SetAngle(float angle) { }

    public virtual float GetDistance() => 0;

    /// <summary>Whether there is another mode to switch to.</summary>
    public virtual bool HasModes => false;

    /// <summary>Switches to a camera mode; below 0 to the next one.</summary>
    public virtual void SetMode(int mode) { }

    protected virtual void OnStartFocusing() { }

    protected virtual void OnEndFocusing() { }

    public virtual void SetCamera(Camera? camera)
    {
        if (camera is not null && (camera != m_camera || m_mount is null))
        {
            m_mount = new Node("Mount", camera.Node.Parent) { Position = camera.Node.Position, Rotation = camera.Node.Rotation };
            camera.Node.Attach(m_mount);
        }
        m_camera = camera;
        m_defFieldOfView = camera?.FieldOfView ?? 0;
        Enabled = camera is not null;
    }

    public virtual void SetTarget(Node? target)
    {
        m_targetObject = target;
        m_targetTransform = target?.Get<OVHitHelper>()?.HitTransform ?? target;
        Enabled = target is not null;
        if (target is not null)
            UpdateCameraTransform(0, 0);
    }

    /// <summary>Moves the camera to the object's place and gives it the object's rotation.</summary>
    public virtual void SetTransform(Node? place)
    {
        if (place is null || Eye is not { } eye)
            return;
        (eye.WorldPosition, eye.WorldRotation) = (place.WorldPosition, place.WorldRotation);
        m_framing.Reset();
    }

    public Vector3 WorldToViewportPoint(Vector3 world) => m_camera.OrNull()?.ToViewport(world) ?? Vector3.Zero;

    /// <summary>The share of the remaining way to cover in this frame. It depends on game time, so it is 0 in a pause.</summary>
    protected static float Share(float speed) => Math.Clamp(GameTime.Delta * speed, 0, 1);

    protected static void TurnTo(Node eye, Vector3 place, float share)
    {
        var look = place - eye.WorldPosition;
        if (look.LengthSquared() > 1e-8f)
            eye.WorldRotation = Quaternion.Slerp(eye.WorldRotation, Angles.Looking(look, Vector3.UnitY), share);
    }

    public virtual void Reset()
    {
        if (Eye is not { } eye)
            return;
        eye.WorldPosition = CalcPosition();
        eye.WorldRotation = Angles.FromEuler(CalcAngle(), CalcYAngle(), 0);
    }

    public void ActiveShake(float duration, float intensity, float decreaseFactor)
    {
        if (App.UsingVibration)
            m_efShake.Start(duration / 2, intensity / 2, decreaseFactor);
    }

    /// <summary>Changes the field of view in so many seconds: a rate above 1 narrows it, below 1 widens it, and 1 is the default.</summary>
    public void Zoom(float rate, float time)
    {
        if (!m_camera.Alive())
            return;
        if (m_defFieldOfView <= 0)
            m_defFieldOfView = m_camera.FieldOfView;
        var goal = m_defFieldOfView * (2 - rate);
        if (time <= 0)
            OnUpdateZoom(goal);
        else
            Tween.Value(Node, m_camera.FieldOfView, goal, time, OnUpdateZoom, "easeInCubic");
    }

    public void RestoreToDefaultZoom(float time) => Zoom(1, time);

    public void OnUpdateZoom(float fov)
    {
        if (m_camera.Alive())
            m_camera.FieldOfView = fov;
    }

    /// <summary>Flies to an object until <see cref="ReleaseFocus"/>. The offset is in that object's own axes.</summary>
    public void SetFocus(Node position, Vector3 offset, Node? lookAt, float speedFactor)
    {
        (m_focusPosition, m_focusOffset, m_focusLookAt, m_focusingSpeedFactor) = (position, offset, lookAt ?? position, speedFactor);
        if (Eye is { } eye)
            (m_storedPosition, m_storedRotation) = (eye.WorldPosition, eye.WorldRotation);
    }

    public void ReleaseFocus()
    {
        m_focusPosition = m_focusLookAt = null;
        if (Eye is not { } eye)
            return;
        (eye.WorldPosition, eye.WorldRotation) = (m_storedPosition, m_storedRotation);
        Jump(eye);
    }

    private void Jump(Node eye)
    {
        eye.Jump();
        m_camera!.Node.Jump();
    }

    protected virtual void UpdateCameraTransform(float movingSpeed, float rotationSpeed)
    {
        if (Target is null || Eye is not { } eye)
            return;
        var (place, pitch) = (CalcPosition(), CalcAngle());
        if (movingSpeed != 0)
        {
            place = Vector3.Lerp(eye.WorldPosition, place, Math.Clamp(DeltaTime * movingSpeed, 0, 1));
            var from = (Angles.ToEuler(eye.WorldRotation).X + 360) % 360;
            pitch = float.Lerp(from, pitch, Math.Clamp(DeltaTime * rotationSpeed, 0, 1));
        }
        eye.WorldPosition = place;
        eye.WorldRotation = Angles.FromEuler(pitch, CalcYAngle(), 0);
    }

    protected override void OnLateUpdate()
    {
        DeltaTime = m_latestRealTime <= 0 ? 0 : (float)(GameTime.RealNow - m_latestRealTime);
        m_latestRealTime = GameTime.RealNow;
        if (Eye is not { } eye)
            return;
        var camera = m_camera!.Node;
        (camera.Position, camera.Rotation) = (Vector3.Zero, Quaternion.Identity);
        if (m_focusPosition.Alive())
            FlyToFocus(eye, m_focusPosition);
        else
        {
            UpdateCameraTransform(m_movingSpeed, m_rotationSpeed);
            Frame();
        }
        foreach (var effect in m_effectList)
            if (effect.IsActive)
                camera.Position += effect.OnUpdate(GameTime.Delta);
    }

    /// <summary>Moves the camera below its mount to show the unit's target or the way on, too.</summary>
    protected virtual void Frame()
    {
        if (Scene.Play.Instance.OrNull() is { Participant.FollowedUnit: null, m_cameraAnchor: { IsDestroyed: false, IsFocused: false } group })
            m_framing.Apply(m_camera!, group.Actors);
        else
            m_framing.Apply(m_camera!, Scene.Play.Instance.OrNull()?.Participant?.FollowedUnit.OrNull(), Phase.PlayersStep is { Kind: not StepKind.None } step ? step.Place : null);
    }

    private void FlyToFocus(Node eye, Node focus)
    {
        var share = Share(m_focusingSpeedFactor);
        eye.WorldPosition = Vector3.Lerp(eye.WorldPosition, focus.WorldPosition + Vector3.Transform(m_focusOffset, focus.WorldRotation), share);
        TurnTo(eye, (m_focusLookAt.OrNull() ?? focus).WorldPosition, share);
    }
}
