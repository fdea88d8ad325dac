/*
 * Picks the lights that matter most to one camera and hands them to a shader. Choose fills the
 * first m_count slots of two parallel arrays, and Set sends just those slots and their number, so
 * Choose must run first for each view.
 */
using System.Numerics;
using OVMod.Engine.Rendering;

namespace OVMod.Window.Render;

/// <summary>The lamps that light what a camera sees.</summary>
internal sealed class Lamps
{
    /// <summary>As many as the shader can take.</summary>
    public const int Most = 16;

    private readonly Vector4[] m_places = new Vector4[Most], m_colours = new Vector4[Most];
    private int m_count;

    public void Set(GpuProgram program) => program.Set("lampPlaces", m_places.AsSpan(0, m_count)).Set("lampColours", m_colours.AsSpan(0, m_count)).Set("lamps", m_count);

    /// <summary>Chooses the lamps with the strongest effect on what this camera sees.</summary>
    public void Choose(RenderList list, in RenderView view, in RenderCamera eye, int most)
    {
        Span<float> weights = stackalloc float[Most];
        m_count = 0;
        foreach (ref readonly var light in list.Lights.Span)
        {
            if ((light.Mask & view.Mask) == 0 || !eye.Sees(light.Position, light.Radius, out var distance))
                continue;
            // White light (1, 1, 1) of radius 4 at distance 6 weighs 3 * 4 / 6 = 2. Distances
            // below 1 count as 1, which avoids dividing by zero.
            var weight = (light.Colour.X + light.Colour.Y + light.Colour.Z) * light.Radius / MathF.Max(distance, 1);
            var at = m_count;
            // When full, a stronger light replaces the weakest; a tie keeps the earlier one. The
            // limit must not exceed Most, the arrays' length.
            if (m_count == most)
            {
                at = 0;
                for (var i = 1; i < most; i++)
                {
                    if (weights[i] < weights[at])
                        at = i;
                }
                if (weights[at] >= weight)
                    continue;
            }
            else
            {
                m_count++;
            }
            weights[at] = weight;
            m_places[at] = new(light.Position, light.Radius);
            m_colours[at] = new(light.Colour, 0);
        }
    }
}
