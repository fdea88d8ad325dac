/*
 * Draws a beam as a chain of points whose segments follow the node's forward directions of past
 * updates, the newest at the muzzle, so a turn travels outward along it. SetTarget has to come
 * before Fire, which aims once, restores the full width and activates the node. Each update then
 * shifts the history in m_lrPositions and has Draw turn it into points. Stop only sets a flag:
 * OnUpdate shrinks the beam and at last deactivates the node. Growth, bend and fade count updates,
 * not seconds.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Fx;

/// <summary>A wide beam that bends when it turns: the farther from the muzzle, the older the direction that it shows.</summary>
public sealed class GeroBeam : Component
{
    private const int LINERENDERER_MAX_STEP = 16;

    public Color m_color = Color.White;
    public float m_animationSpeed = 0.1f, m_scale = 1, m_width = 10;
    public float m_maxLength = 32;

    /// <summary>The share of the full length by which the beam grows in a frame.</summary>
    public float m_additionalLength = 0.1f;

    /// <summary>The flash at the muzzle.</summary>
    public ScaleWiggle? m_flashWiggle;

    private readonly Vector3[] m_lrPositions = new Vector3[LINERENDERER_MAX_STEP + 1];
    private LineView m_lineRenderer = null!;
    private Node? m_target;
    private float m_curScale, m_curWidth = 10, m_curLength, m_flashSize, m_frames;
    private bool m_isEnd, m_isActive;

    protected override void OnCreate()
    {
        m_lineRenderer = Node.GetOrAdd<LineView>();
        m_lineRenderer.Beam = true;
        m_curLength = 0;
        m_flashSize = m_flashWiggle?.Node.Scale.X ?? 1;
    }

    public void SetTarget(Node? target) => m_target = target;

    public void Fire()
    {
        (m_isEnd, m_isActive) = (false, true);
        (m_curScale, m_curWidth) = (m_scale, m_width);
        if (m_target.Alive())
        {
            Node.LookAt(m_target.WorldPosition);
            // Filling the whole history makes an aimed shot start straight; without a live target
            // the old directions stay.
            Array.Fill(m_lrPositions, Node.Forward);
        }
        Node.SetActive(true);
    }

    public void Stop() => m_isEnd = true;

    protected override void OnUpdate()
    {
        if (!m_isActive)
            return;
        if (m_isEnd)
        {
            m_curScale *= 0.9f;
            m_curWidth *= 0.9f;
            // From a width of 10 this takes 66 updates. The drawn width is the product of both
            // values, so it falls to 0.81 of itself each time.
            if (m_curWidth < 0.01f)
            {
                m_isActive = false;
                Node.SetActive(false);
                return;
            }
        }
        m_curLength = Math.Min(1, m_curLength + m_additionalLength);
        // Runs from the far end down, since going up would copy slot 0 into all the others.
        for (var i = LINERENDERER_MAX_STEP - 2; i >= 0; i--)
            m_lrPositions[i + 1] = m_lrPositions[i];
        m_lrPositions[0] = Node.Forward;
        m_lrPositions[LINERENDERER_MAX_STEP] = m_lrPositions[LINERENDERER_MAX_STEP - 1];
        Draw();
        if (!m_flashWiggle.Alive())
            return;
        m_flashWiggle.m_defScale = m_flashSize;
        OVSurface.SetColor(m_flashWiggle.Get<Drawable>(), new Color(m_color.R * 2, m_color.G * 2, m_color.B * 2, m_color.A));
    }

    /// <summary>Draws the beam up to its present length.</summary>
    private void Draw()
    {
        m_lineRenderer.Width = m_curWidth * m_curScale;
        m_lineRenderer.Colour = m_color;
        m_lineRenderer.Offset = m_animationSpeed * (++m_frames * -0.05f) * 10;
        var points = m_lineRenderer.Points;
        points.Clear();
        var place = Node.WorldPosition;
        // At m_curLength 0.5 this is 8, so k runs from 0 to 8: nine points and eight segments of
        // 32 / 16 = 2 units, 16 units in all.
        var shown = m_curLength * LINERENDERER_MAX_STEP;
        for (var k = 0; k < LINERENDERER_MAX_STEP && k <= shown; k++)
        {
            points.Add(Node.ToLocal(place));
            place += m_lrPositions[k] * (m_maxLength / LINERENDERER_MAX_STEP);
        }
    }
}
