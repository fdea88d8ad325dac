using OVMod;
using OVMod.Engine.Ui;
using OVMod.UI;

/// <summary>A virtual stick that a finger, the mouse or four keys move. AxisX points right and AxisY ahead, each from -1 to 1.</summary>
[Order(Orders.Managers + 1)] // after the touches, and before the HUD, which reads the stick in the same tick
public abstract class OVVirtualPadBase : OVVirtualController
{
    private static readonly List<OVTouch> s_touchesInUse = [];

    public bool m_alwaysVisible = true;

    /// <summary>When true, a touch may begin anywhere in the rectangle below; otherwise it must begin on the stick.</summary>
    public bool m_usingFirstTouchePosition;

    /// <summary>When true, a finger that goes beyond the longest drag pulls the pad's base along.</summary>
    public bool m_followStick = true;

    /// <summary>The rectangle in which touches may begin, in shares of the screen from its bottom left corner.</summary>
    public Vector2 m_touchLocationMinArea, m_touchLocationMaxArea = Vector2.One;

    /// <summary>The base and the stick must have the same parent.</summary>
    public Node? m_displayGroup, m_padBase, m_movingStick, m_colliderObject;

    /// <summary>The longest drag of the stick, in units of the screen.</summary>
    public float m_dragDeltaMagnitudeMaxPixels = 50;

    /// <summary>The place of the stick while nobody drags it.</summary>
    protected Vector3 m_movingPartOrigin;

    /// <summary>The pixel from which the drag is measured. It moves when the base is pulled along.</summary>
    protected Vector2 m_touchOriginScreen;

    private Vector3 m_homePosition;
    private Vector2 m_deltaPixels;
    private OVTouch? m_touchInfo;
    private bool m_isVisible = true, m_wasDragging, m_isInitialized;

    public bool IsDragging => Node.IsActive && (m_touchInfo is { Active: true } || Keys != Vector2.Zero);

    public float AxisX => RangeAdjust(m_deltaPixels.X / m_dragDeltaMagnitudeMaxPixels, 0, 1);

    public float AxisY => RangeAdjust(m_deltaPixels.Y / m_dragDeltaMagnitudeMaxPixels, 0, 1);

    /// <summary>The stick's angle: 0 is to the right, and a quarter turn is ahead.</summary>
    public float Radians => MathF.Atan2(AxisY, AxisX);

    public float Degrees => Radians * Angles.ToDegrees;

    private static Vector2 Keys => new(InputAxes.Horizontal, InputAxes.Vertical);

    /// <summary>Maps a value to -1 to 1: 0 as long as its size is at most min, full from max on, and linear between the two.</summary>
    public static float RangeAdjust(float value, float min, float max) => MathF.CopySign(Math.Clamp((Math.Abs(value) - min) / (max - min), 0, 1), value);

    /// <summary>Returns false when the pad was already shown or hidden.</summary>
    public virtual bool SetVisible(bool isVisible)
    {
        if (isVisible == m_isVisible)
            return false;
        m_isVisible = isVisible;
        m_displayGroup.Reveal(isVisible);
        return true;
    }

    public virtual void SetPosition(Node part, Vector3 position) => part.WorldPosition = position;

    public bool SetTouch(OVTouch touch)
    {
        (m_touchInfo, m_wasDragging) = (touch, true);
        s_touchesInUse.Add(touch);
        return true;
    }

    /// <summary>Lets go of the touch, and puts the base and the stick back to where they were at the start.</summary>
    public void StopDragging()
    {
        if (m_touchInfo is not null)
            s_touchesInUse.Remove(m_touchInfo);
        (m_touchInfo, m_wasDragging, m_deltaPixels) = (null, false, Vector2.Zero);
        if (m_isInitialized)
            MoveOrigin(m_homePosition);
    }

    protected abstract void InitOriginValues();

    protected abstract bool Colliding(OVTouch touch);

    protected abstract void ProcessTouch(OVTouch touch);

    protected virtual bool Initialize()
    {
        if (m_movingStick is null)
            return false;
        m_padBase ??= Node;
        if (m_usingFirstTouchePosition)
            m_colliderObject?.SetActive(false);
        InitCollider(m_colliderObject ??= m_movingStick);
        InitOriginValues();
        m_homePosition = m_movingPartOrigin;
        return true;
    }

    protected virtual void UpdateDelta()
    {
        var delta = OVUISystem.TouchToScreen(m_touchInfo!.position - m_touchOriginScreen);
        m_deltaPixels = Limit(delta);
        if (!m_followStick || delta == m_deltaPixels)
            return;
        m_touchOriginScreen += OVUISystem.ScreenToTouch(delta - m_deltaPixels);
        MoveOrigin(m_movingPartOrigin + new Vector3(delta - m_deltaPixels, 0));
    }

    /// <summary>Moves the base and the stick's rest position.</summary>
    protected void MoveOrigin(Vector3 position)
    {
        if (m_padBase != Node)
            SetPosition(m_padBase!, position);
        SetPosition(m_movingStick!, m_movingPartOrigin = position);
    }

    protected override void OnStart() => m_isInitialized = Initialize();

    protected override void OnDisable() => StopDragging();

    protected override void OnUpdate()
    {
        if (!m_isInitialized)
            return;
        if (m_wasDragging && (!IsDragging || m_touchInfo is { Active: false }))
            StopDragging();
        if (m_touchInfo is null && FindNewTouch() is { } touch && SetTouch(touch))
            ProcessTouch(touch);
        if (Keys != Vector2.Zero)
            (m_deltaPixels, m_wasDragging) = (Keys * m_dragDeltaMagnitudeMaxPixels, true);
        else if (m_touchInfo is not null)
            UpdateDelta();
        SetPosition(m_movingStick!, m_movingPartOrigin + new Vector3(Limit(m_deltaPixels), 0));
        SetVisible(m_alwaysVisible || IsDragging);
    }

    private OVTouch? FindNewTouch()
    {
        if (OVTouchManager.Instance is not { } manager)
            return null;
        foreach (var touch in manager.ActiveTouches)
            if (touch.phase == TouchPhase.Began && !s_touchesInUse.Contains(touch) && (m_usingFirstTouchePosition ? IsInArea(touch) : Colliding(touch)))
                return touch;
        return null;
    }

    private bool IsInArea(OVTouch touch)
    {
        var share = touch.position / new Vector2(Screen.Width, Screen.Height);
        return Vector2.Clamp(share, m_touchLocationMinArea, m_touchLocationMaxArea) == share;
    }

    private Vector2 Limit(Vector2 delta) => delta.Length() > m_dragDeltaMagnitudeMaxPixels ? Vector2.Normalize(delta) * m_dragDeltaMagnitudeMaxPixels : delta;
}
