/*
 * Copies the engine's touches into a fixed set of reusable slots once a frame, so that a reader
 * can hold a slot and follow one finger through it. OnUpdate first matches each touch to its slot
 * by finger id, or takes a free one, and then frees the slots that no touch reached. ActiveTouches
 * is rebuilt from the slots on the first read after that.
 */
using OVMod.Engine.Ui;

/// <summary>
/// Assigns the fingers on the screen to five slots. The left mouse button counts as a finger. It runs before the virtual
/// pads, which read the slots.
/// </summary>
[Order(Orders.Managers)]
public sealed class OVTouchManager : Component
{
    public const int MAX_TOCHES = 5, EMULATED_TOUCH_FINGER_ID = 99999;

    /// <summary>The id that the engine gives to the mouse.</summary>
    private const int MouseId = 0;

    private static OVTouchManager? s_instance;

    public bool m_usingMultiTouch = true;

    private readonly OVTouch[] m_touchList = [.. Enumerable.Range(0, MAX_TOCHES).Select(static _ => new OVTouch())];
    private readonly List<OVTouch> m_curActiveToucheList = [];
    private bool m_needsUpdateToucheList;

    /// <summary>
    /// A destroyed manager reads as null here, so the next one created can take its place; while
    /// one is alive, OnCreate keeps it.
    /// </summary>
    public static OVTouchManager? Instance => s_instance.OrNull();

    /// <summary>The slots whose fingers are down.</summary>
    public List<OVTouch> ActiveTouches
    {
        // The same list is refilled after each update, so a caller must not keep it as a snapshot.
        get
        {
            if (!m_needsUpdateToucheList)
                return m_curActiveToucheList;
            m_needsUpdateToucheList = false;
            m_curActiveToucheList.Clear();
            foreach (var slot in m_touchList)
                if (slot.Active)
                    m_curActiveToucheList.Add(slot);
            return m_curActiveToucheList;
        }
    }

    public static void ResetInstance() => s_instance = null;

    /// <summary>
    /// Passing OVTouch.FreeSlot finds the first free slot, because Reset gives a slot that id.
    /// </summary>
    public OVTouch? GetTouch(int fingerId)
    {
        foreach (var slot in m_touchList)
            if (slot.fingerId == fingerId)
                return slot;
        return null;
    }

    protected override void OnCreate() => s_instance = Instance ?? this;

    protected override void OnDestroy()
    {
        if (s_instance == this)
            ResetInstance();
    }

    protected override void OnUpdate()
    {
        Pointer.MultiTouch = m_usingMultiTouch;
        for (var i = 0; i < Pointer.Touches.Count; i++)
        {
            var touch = Pointer.Touches[i];
            if (touch.Id == MouseId)
                touch = touch with { Id = EMULATED_TOUCH_FINGER_ID };
            // The delta is measured from the slot's previous position, so it must be worked out
            // before Set overwrites that: from x 100 to x 130 gives 30. A touch that has just
            // begun gets zero, since the stored position belongs to an earlier press. With all
            // slots taken, a new finger is ignored.
            if (GetTouch(touch.Id) is { } known)
                known.Set(touch with { Delta = touch.Phase == TouchPhase.Began ? Vector2.Zero : touch.Position - known.position });
            else
                GetTouch(OVTouch.FreeSlot)?.Set(touch);
        }
        // An ended touch keeps its slot for the frame that reports it, and the slot is freed in
        // the first frame without a report. Clearing visited prepares the check of the next frame.
        foreach (var slot in m_touchList)
        {
            if (!slot.visited)
                slot.Reset();
            slot.visited = false;
        }
        m_needsUpdateToucheList = true;
    }
}
