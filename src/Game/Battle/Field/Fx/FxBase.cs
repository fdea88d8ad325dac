namespace OVMod.Fx;

/// <summary>An effect that starts, plays and stops in phases. Subclasses show each phase.</summary>
public abstract class FxBase : Component
{
    public enum Status
    {
        WAIT = 0,
        START = 1,
        PLAYING = 2,
        STOP = 3,
    }

    public bool m_autoStart = true;

    /// <summary>Returns its object to the pool at the end.</summary>
    public bool m_usedPool;

    /// <summary>Seconds; 0 plays until it is stopped.</summary>
    public float m_playTime = 1;

    public float m_inTime, m_outTime;

    private double m_startTime;
    private Node? m_parentTransform;

    public bool IsPlaying { get; private set; }

    protected Status CurStatus { get; private set; }

    protected override void OnCreate()
    {
        Initialize();
        Enabled = m_autoStart;
    }

    protected virtual void Initialize() { }

    protected override void OnEnable()
    {
        if (m_autoStart)
            Play();
    }

    public virtual void Play()
    {
        Enabled = IsPlaying = true;
        m_startTime = GameTime.Now;
        CurStatus = Status.START;
        OnEnterStart();
    }

    public virtual void Stop()
    {
        IsPlaying = false;
        m_startTime = GameTime.Now;
        CurStatus = Status.STOP;
        OnEnterStop();
    }

    /// <summary>Makes the effect a child of an object. At its end it returns to its old parent.</summary>
    public void AttachTo(Node parent)
    {
        m_parentTransform = Node.Parent;
        Node.SetParent(parent);
        Node.Scale = Vector3.One;
        Node.Rotation = Quaternion.Identity;
    }

    protected virtual void OnEnterWait() { }

    protected virtual void OnEnterStart() { }

    protected virtual void OnEnterPlay() { }

    protected virtual void OnEnterStop() { }

    /// <summary>Updates the starting phase. Returns false when that phase is over.</summary>
    protected virtual bool OnUpdateStart(float elapsed) => elapsed < m_inTime;

    protected virtual bool OnUpdatePlay(float elapsed) => m_playTime <= 0 || elapsed < m_playTime;

    protected virtual bool OnUpdateStop(float elapsed) => elapsed < m_outTime;

    /// <summary>Updates the effect in any phase. Returns false to end it.</summary>
    protected virtual bool _Update(Status status, float elapsed) => true;

    /// <summary>How much of the starting phase has passed, from 0 to 1.</summary>
    protected float ShareIn(float elapsed) => m_inTime <= 0 ? 1 : Math.Min(elapsed, m_inTime) / m_inTime;

    /// <summary>How much of the stopping phase is left, from 1 to 0.</summary>
    protected float ShareOut(float elapsed) => m_outTime <= 0 ? 0 : 1 - Math.Min(elapsed, m_outTime) / m_outTime;

    protected override void OnUpdate()
    {
        if (CurStatus == Status.WAIT)
            return;
        var status = CurStatus;
        var elapsed = (float)(GameTime.Now - m_startTime);
        var isOver = false;
        switch (status)
        {
            case Status.START when !OnUpdateStart(elapsed):
                m_startTime = GameTime.Now;
                CurStatus = Status.PLAYING;
                OnEnterPlay();
                break;
            case Status.PLAYING when !OnUpdatePlay(elapsed):
                Stop();
                break;
            case Status.STOP when !OnUpdateStop(elapsed):
                isOver = true;
                break;
        }
        if (!_Update(status, elapsed) || isOver)
            Invalidate();
    }

    protected void Invalidate()
    {
        if (Node.Parent is not null)
        {
            Enabled = false;
            CurStatus = Status.WAIT;
            OnEnterWait();
        }
        else if (m_usedPool)
        {
            Node.SetParent(m_parentTransform.OrNull());
            OVPoolManager.Destroy(Node);
        }
        else
            Node.Destroy();
    }
}
