/*
 * Colours a cell's outline and glow from two stored inputs, holder and opacity. Both setters end
 * in UpdateStatus, which recomputes everything from the fields, so they may be called in either
 * order.
 */
using OVMod.Engine.Rendering;

namespace OVMod.UI.SiegeWar;

/// <summary>The outline of a cell. Around a planet it takes the holder's colour.</summary>
public sealed class SiegeWarArea : Component
{
    private LineView? m_outline;
    private SpriteView? m_glow;
    private Color m_colour = Color.White, m_localColour = Color.White, m_otherColour = Color.White;
    private float m_alpha = 1;

    public SiegeOwner Owner { get; private set; }

    public void SetOwner(SiegeOwner owner)
    {
        Owner = owner;
        UpdateStatus();
    }

    public void SetAlpha(float alpha)
    {
        m_alpha = alpha;
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        var colour = Owner switch { SiegeOwner.Local => m_localColour, SiegeOwner.Other => m_otherColour, _ => m_colour };
        // The opacities multiply: a colour alpha of 0.5 at m_alpha 0.5 gives 0.25.
        m_outline.OrNull()?.Colour = colour.WithAlpha(colour.A * m_alpha);
        m_glow.OrNull()?.Colour = colour * m_alpha;
        Node.SetActive(m_alpha > 0);
    }
}
