using OVMod.Cam;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// The camera rig of a war map. The controller node pans over the map, and the zoom scales it. The anchor node below it is
/// the viewpoint, which can fly to an object and back. The camera of the current display group follows the anchor.
/// </summary>
[Order(Orders.CameraAnchors)]
public sealed class SpaceMapController : Component
{
    public const float CAMERA_DRAG_SPEED = 2.5f;

    private const float FollowRate = 7.5f, FlightSeconds = 0.75f, ZoomPerNotch = 0.86f, KeyUnitsPerSecond = 700;
    private const string FlightCurve = "easeOutCubic";

    private static readonly List<SpaceMapController> s_list = [];

    private Node? m_cameraController, m_cameraAnchor;

    /// <summary>The limits of the controller's position; only x and z count.</summary>
    private Vector3 m_minPosition = new(-1600, 0, 800), m_maxPosition = new(2500, 0, 2500);

    /// <summary>Half the size of the visible area at a zoom of 1. That area stays within the limits, so a wide view can hardly pan.</summary>
    private Vector3 m_halfView;
    private Vector3 m_cameraPosition;

    /// <summary>How far the map moves for each unit that the pointer is dragged, at a zoom of 1.</summary>
    private float m_dragSpeed = CAMERA_DRAG_SPEED;

    /// <summary>The factor on the anchor's distance from the controller; smaller is nearer.</summary>
    private float m_zoom = 1, m_minZoom = 0.45f, m_maxZoom = 1.3f;

    /// <summary>The viewpoint relative to an object in focus, and its direction as angles in degrees.</summary>
    private Vector3 m_focusOffset = new(45, 0, -120), m_focusAngles;

    private Vector3 m_storedCameraPosition;
    private Quaternion m_storedCameraRotation;
    private bool m_isFocused;
    /// <summary>The camera's place that this rig moves, with the position and rotation to restore.</summary>
    private (Node Node, Vector3 Position, Quaternion Rotation)? m_led;

    /// <summary>The active rig; if there are several, the one that was enabled first.</summary>
    public static SpaceMapController? Current => s_list.Count > 0 ? s_list[0] : null;

    public TouchDelegater? TouchDelegater { get; private set; }

    /// <summary>Moves the camera smoothly to a position.</summary>
    public void SetCameraPosition(Vector3 worldPos) => m_cameraPosition = m_cameraController.OrNull()?.Parent?.ToLocal(worldPos) ?? worldPos;

    /// <summary>Drags the map by so many pixels.</summary>
    public void Pan(Vector2 by)
    {
        if (!m_isFocused)
            m_cameraPosition -= new Vector3(by.X, 0, by.Y) * (m_dragSpeed * m_zoom * UiRoot.UnitsWide / Screen.Width);
    }

    /// <summary>Zooms by notches of the wheel; positive is nearer.</summary>
    public void Zoom(float notches)
    {
        if (!m_isFocused)
            m_zoom = Math.Clamp(m_zoom * MathF.Pow(ZoomPerNotch, notches), m_minZoom, m_maxZoom);
    }

    /// <summary>Flies to an object; the larger its size, the greater the distance. The map cannot be moved until <see cref="ResetFocusMode"/>.</summary>
    public void SetFocusedMode(Node targetObject, float size = 1)
    {
        SetFocused(true);
        if (!m_cameraAnchor.Alive())
            return;
        OVTransform.MoveTo(m_cameraAnchor, targetObject.WorldPosition + m_focusOffset * size, FlightSeconds, FlightCurve);
        OVTransform.RoationTo(m_cameraAnchor, m_focusAngles, FlightSeconds, FlightCurve);
    }

    public void ResetFocusMode()
    {
        SetFocused(false);
        if (!m_cameraAnchor.Alive())
            return;
        Tween.MoveTo(m_cameraAnchor, m_storedCameraPosition, FlightSeconds, FlightCurve);
        Tween.RotateTo(m_cameraAnchor, m_storedCameraRotation, FlightSeconds, FlightCurve);
    }

    protected override void OnCreate()
    {
        if (m_cameraAnchor.Alive())
            (m_storedCameraPosition, m_storedCameraRotation) = (m_cameraAnchor.Position, m_cameraAnchor.Rotation);
        m_cameraController.OrNull()?.Scale = new Vector3(m_zoom);
        TouchDelegater = Get<TouchDelegater>();
        TouchDelegater?.SetCallback(static (_, _) => true, OnDragging, static (_, _) => true);
    }

    protected override void OnEnable() => s_list.Add(this);

    protected override void OnDisable()
    {
        s_list.Remove(this);
        LetCameraGo();
    }

    protected override void OnUpdate()
    {
        Zoom(Pointer.Wheel);
        if (Keyboard.Focused is null)
            Pan(new Vector2(Axis(Key.Left, Key.Right), Axis(Key.Down, Key.Up)) * (KeyUnitsPerSecond * GameTime.Delta * Screen.Width / UiRoot.UnitsWide));

        static float Axis(Key more, Key less) => (Keyboard.IsDown(more) ? 1 : 0) - (Keyboard.IsDown(less) ? 1 : 0);
    }

    protected override void OnLateUpdate()
    {
        if (m_cameraController.Alive() && !m_isFocused)
        {
            var inset = Vector3.Min(m_halfView * m_zoom, (m_maxPosition - m_minPosition) / 2);
            m_cameraPosition = Vector3.Clamp(m_cameraPosition, m_minPosition + inset, m_maxPosition - inset) with { Y = m_cameraPosition.Y };
            var share = Math.Min(GameTime.Delta * FollowRate, 1);
            m_cameraController.Position = Vector3.Lerp(m_cameraController.Position, m_cameraPosition, share);
            m_cameraController.Scale = Vector3.Lerp(m_cameraController.Scale, new Vector3(m_zoom), share);
        }
        LeadCamera();
    }

    private bool OnDragging(Vector2 position, Vector2 delta)
    {
        Pan(delta);
        return true;
    }

    private void SetFocused(bool focused)
    {
        m_isFocused = focused;
        if (TouchDelegater.Alive())
            TouchDelegater.Enabled = !focused;
    }

    /// <summary>
    /// Moves the place of the display group's camera to the anchor. The camera is not attached to the map, because the map
    /// may be destroyed at any time.
    /// </summary>
    private void LeadCamera()
    {
        if (!m_cameraAnchor.Alive() || DisplayGroup.Current?.m_cameraPosition.OrNull() is not { } place)
            return;
        m_led ??= (place, place.Position, place.Rotation);
        if (m_led.Value.Node == place)
            (place.WorldPosition, place.WorldRotation) = (m_cameraAnchor.WorldPosition, m_cameraAnchor.WorldRotation);
    }

    private void LetCameraGo()
    {
        if (m_led is var (place, position, rotation) && place.Alive())
            (place.Position, place.Rotation) = (position, rotation);
        m_led = null;
    }
}

/// <summary>Lies above the marks of a map, so that dragging and the wheel also move the map while the pointer is on a mark.</summary>
public sealed class SpaceMapSurface : Component, IDraggable, IScrollable
{
    public void OnDrag(Vector2 by) => SpaceMapController.Current?.Pan(by);

    public bool OnScroll(Vector2 notches)
    {
        SpaceMapController.Current?.Zoom(notches.Y);
        return true;
    }
}
