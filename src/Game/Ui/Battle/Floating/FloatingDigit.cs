/*
 * Animates a damage number in two phases that both measure time from m_activateTime. Activate
 * starts the first, in which OnLateUpdate shrinks the number from PopScale to its base size. After
 * PopTime the clock restarts and m_disappear selects the second, which stands, then rises and
 * fades until Release.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A damage number. It pops up, stays for a moment, then rises and fades.</summary>
public sealed class FloatingDigit : FloatingLabel
{
    private const float PopTime = 0.25f, PopScale = 3, StandTime = 0.5f, FadeTime = 0.5f, RiseSpeed = 5;

    /// <summary>How far the pop-up animation overshoots its final size.</summary>
    private const float Overshoot = 1.70158f;

    public Label? m_valueLabel;
    private float m_baseScale = 1;
    private double m_activateTime;
    private bool m_disappear;

    public void Activate(Vector3 world, int number, Color color, float baseScale, int depth)
    {
        (m_baseScale, m_activateTime, m_disappear) = (baseScale, GameTime.Now, false);
        if (m_valueLabel.Alive())
        {
            m_valueLabel.SetNumbers("{0:n0}", number);
            m_valueLabel.Depth = depth;
            // A reused label may still have the alpha of its last fade.
            m_valueLabel.Color = color with { A = 1 };
        }
        Node.Scale = new Vector3(baseScale * PopScale);
        Activate(world);
    }

    protected override void OnLateUpdate()
    {
        var time = (float)(GameTime.Now - m_activateTime);
        if (m_disappear)
        {
            if (time > StandTime + FadeTime)
            {
                Release();
                return;
            }
            if (time > StandTime)
            {
                if (m_valueLabel.Alive())
                    m_valueLabel.Alpha = 1 - (time - StandTime) / FadeTime;
                // This moves the scene position, so base.OnLateUpdate must follow to place the
                // widget; a whole fade lifts it by about 2.5.
                m_position.Y += RiseSpeed * GameTime.Delta;
            }
        }
        else
        {
            m_disappear = time > PopTime;
            if (m_disappear)
                m_activateTime = GameTime.Now;
            Node.Scale = new Vector3(m_baseScale * (m_disappear ? 1 : PopFactor(time / PopTime)));
        }
        base.OnLateUpdate();
    }

    /// <summary>
    /// Runs from 3 at share 0 to 1 at share 1, dipping below its goal on the way: share 0.5 gives
    /// about 0.82.
    /// </summary>
    private static float PopFactor(float share)
    {
        var left = share - 1;
        return (1 - PopScale) * (left * left * ((Overshoot + 1) * left + Overshoot) + 1) + PopScale;
    }

    /// <summary>Keeps its depth, which puts newer numbers in front of older ones.</summary>
    public override int UpdateDepth(int depth) => 0;
}
