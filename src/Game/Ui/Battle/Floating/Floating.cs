using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Base of widgets above a point of the scene, such as numbers, texts, life bars and target marks.</summary>
[Order(Orders.FloatingWidgets)]
public abstract class Floating : Component
{
    protected bool m_autoDisappear = true, m_autoPlayTweener = true;
    protected float m_duration;
    protected Vector3 m_position;
    protected float m_tweenDuration;
    protected Tweener[] m_tweenerArray = [];
    protected Widget[] m_widgetArray = [];
    protected int[] m_widgetDefDepthArray = [];

    /// <summary>When false, the driver puts the widget back into its pool.</summary>
    public bool IsValid { get; protected set; }

    public virtual void ResetStatus() { }

    public virtual Vector3 CalcPosition(Vector3 world) => FloatingManager.ToScreen(world);

    /// <summary>The drawing order: widgets with a higher value are drawn below the others.</summary>
    public virtual int GetOrderValue() => (int)Node.WorldPosition.Y;

    public virtual void Activate(Vector3 world)
    {
        IsValid = true;
        m_position = world;
        Place();
        Node.Jump();
        if (!m_autoPlayTweener)
            return;
        foreach (var tweener in m_tweenerArray)
        {
            tweener.ResetToBeginning();
            tweener.PlayForward();
        }
        m_tweenDuration = m_duration;
    }

    public void Activate() => Activate(Vector3.Zero);

    /// <summary>True when a place is on the screen. It is measured in units from the screen's centre.</summary>
    public static bool IsInUICamera(Vector3 position) =>
        FloatingManager.UICamera is { } screen && Math.Abs(position.X) <= screen.Size.X / 2 && Math.Abs(position.Y) <= screen.Size.Y / 2;

    public virtual void Release() => IsValid = false;

    /// <summary>Sets the depths of its widgets, beginning with the given one, and returns the next free depth.</summary>
    public virtual int UpdateDepth(int depth)
    {
        var next = depth;
        for (var i = 0; i < m_widgetArray.Length; i++)
        {
            m_widgetArray[i].Depth = depth + m_widgetDefDepthArray[i];
            next = Math.Max(next, m_widgetArray[i].Depth + 1);
        }
        return next;
    }

    protected override void OnCreate() => m_tweenerArray = Node.EachBelow<Tweener>(true).ToArray();

    protected override void OnStart()
    {
        m_widgetArray = Node.EachBelow<Widget>(true).ToArray();
        m_widgetDefDepthArray = Array.ConvertAll(m_widgetArray, static widget => widget.Depth);
    }

    protected override void OnLateUpdate()
    {
        Place();
        if (!m_autoDisappear || m_tweenDuration <= 0)
            return;
        m_tweenDuration -= GameTime.Delta;
        if (m_tweenDuration > 0)
            return;
        m_tweenDuration = 0;
        Release();
    }

    protected void Place() => Node.WorldPosition = CalcPosition(m_position);
}
