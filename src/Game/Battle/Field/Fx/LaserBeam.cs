/*
 * Stretches the lines of m_lineRenderArray towards a live target for m_fireTime seconds. Fire sets
 * the colours, resets the timer and makes the first step; OnUpdate then ends the shot on time-out
 * or on loss of the target and lets UpdateBeam redraw. While firing, Approach moves the shared
 * m_endPoint towards the target, and the hit node and its sparks follow once it has arrived.
 * Otherwise UpdateBeam hides the lines and draws m_endPoint back to the muzzle.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Fx;

/// <summary>A beam that extends to its target, with sparks at both ends.</summary>
public sealed class LaserBeam : Component
{
    private const int Sparks = 10;
    private const float Snap = 1;

    public LineView[] m_lineRenderArray = [];
    public Node? m_fireEmitPointTrans, m_targetHitTransform;
    public ParticleView? m_fireCenterEmitter, m_targetHitEmitter;
    public float m_firingParticleSize = 1, m_hitParticleSize = 1;
    public Color m_color = Color.White;
    public float FireSpeed = 20;
    public bool OffsetMaterialTexture = true;
    public float m_scrollSpeed = 2.5f, m_fireTime = 1, m_innerTileAmount = 1;

    private Node? m_curTarget;
    private bool m_firing;
    private float m_lifeTimer;
    private Vector3 m_startPoint, m_endPoint;

    public bool IsActive { get; private set; }

    protected override void OnStart()
    {
        m_fireCenterEmitter.OrNull()?.Stop();
        m_targetHitEmitter.OrNull()?.Stop();
        Show(false);
        m_endPoint = Node.WorldPosition;
    }

    public void Fire(Node? target)
    {
        m_curTarget = target;
        foreach (var line in m_lineRenderArray)
            line.Colour = m_color;
        OVSurface.SetColor(m_fireCenterEmitter, m_color);
        OVSurface.SetColor(m_targetHitEmitter, m_color);
        // OnUpdate runs this timer between shots too, so without the reset a shot would lose the
        // time already counted.
        m_lifeTimer = 0;
        Show(true);
        Approach();
        m_firing = true;
    }

    public void Stop()
    {
        m_firing = false;
        m_fireCenterEmitter.OrNull()?.Stop();
    }

    public void UpdateTiling()
    {
        foreach (var line in m_lineRenderArray)
            line.Dashes = m_innerTileAmount;
    }

    private void Show(bool show)
    {
        foreach (var line in m_lineRenderArray)
            line.Enabled = show;
    }

    protected override void OnUpdate()
    {
        // Read before UpdateBeam shows or hides the lines, so it tells the state that the last
        // update or Fire left.
        IsActive = Array.Exists(m_lineRenderArray, static line => line.Enabled);
        if (m_firing && !m_curTarget.Alive())
            Stop();
        else if (m_lifeTimer < m_fireTime)
            m_lifeTimer += GameTime.Delta;
        else
        {
            m_lifeTimer = 0;
            Stop();
        }
        UpdateBeam();
    }

    private void UpdateBeam()
    {
        if (m_fireCenterEmitter.Alive())
            m_fireCenterEmitter.Size = m_firingParticleSize;
        if (m_targetHitEmitter.Alive())
            m_targetHitEmitter.Size = m_hitParticleSize;
        m_startPoint = (m_fireEmitPointTrans.OrNull() ?? Node).WorldPosition;
        if (m_firing && m_curTarget.Alive())
        {
            m_fireCenterEmitter.OrNull()?.Emit(Sparks);
            Show(true);
            Approach();
        }
        else
        {
            Show(false);
            // The next shot has to grow from the muzzle again, not from where the last one ended.
            m_endPoint = m_startPoint;
        }
        foreach (var line in m_lineRenderArray)
        {
            line.Points.Clear();
            // Points are local to each line's node, so every line starts at its own origin and
            // they share only the end.
            line.Points.Add(Vector3.Zero);
            line.Points.Add(line.Node.ToLocal(m_endPoint));
        }
    }

    private void Approach()
    {
        if (!m_curTarget.Alive())
            return;
        var goal = m_curTarget.WorldPosition;
        // Covers a share of the remaining way: at FireSpeed 20 and a frame of 0.02 s it is 0.4, so
        // 10 units become 6, then 3.6. The clamp keeps long frames from overshooting, and Snap
        // ends an approach that would otherwise only get ever closer.
        if (Vector3.Distance(m_endPoint, goal) > Snap)
            m_endPoint = Vector3.Lerp(m_endPoint, goal, Math.Clamp(FireSpeed * GameTime.Delta, 0, 1));
        else
        {
            m_endPoint = goal;
            if (m_targetHitTransform.Alive())
                m_targetHitTransform.WorldPosition = goal;
            m_targetHitEmitter.OrNull()?.Emit(Sparks);
        }
        // The remainder is taken before the cast, which keeps the float small: at 500 s and speed
        // 2.5, -1250 becomes -250.
        if (OffsetMaterialTexture)
            foreach (var line in m_lineRenderArray)
                line.Offset = (float)(-GameTime.Now * m_scrollSpeed % 1000);
    }
}
