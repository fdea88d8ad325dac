using OVMod.Engine.Motion;

namespace OVMod.Cam;

/// <summary>Cuts a camera from one anchor of a moving rig to another. The rig's clip asks for each cut.</summary>
[Order(Orders.Cameras)]
public sealed class FrameCut : Component
{
    private const int FirstRound = 3;

    /// <summary>The animation that moves the anchors. It starts after three whole rounds of its clip.</summary>
    public ClipAnimation? m_animation;
    public Node[] m_anchorArray = [];
    public Node? m_cameraTransform;

    private int m_curIndex = -1, m_resIndex;

    private ClipState? Moving => m_animation is { Clip: { } clip } player ? player.AddClip(clip) : null;

    public void Init(Node camera)
    {
        m_cameraTransform = camera;
        SetCamera(0);
        OnLateUpdate();
    }

    public void SetCamera(int index)
    {
        if ((uint)index < (uint)m_anchorArray.Length)
            m_resIndex = index;
    }

    protected override void OnCreate()
    {
        if (Moving is { } state)
            state.Time = FirstRound * state.Clip.Length;
    }

    protected override void OnLateUpdate()
    {
        if (m_resIndex == m_curIndex || m_anchorArray.Length == 0 || !m_cameraTransform.Alive())
            return;
        m_curIndex = m_resIndex;
        Logger.Trace(Utils.Format("SPEED: {0}", Moving?.Speed ?? 0));
        m_cameraTransform.Attach(m_anchorArray[m_curIndex]);
    }
}

/// <summary>Keeps its object turned towards the target.</summary>
[Order(Orders.Cameras)]
public sealed class LookAt : Component
{
    public Node? Target { get; set; }

    protected override void OnLateUpdate()
    {
        if (Target.Alive())
            Node.LookAt(Target.WorldPosition);
    }
}
