/*
 * Applies a phase's fog settings to the scene when UpdateStatus is called.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Field;

/// <summary>The fog and the background colour of a phase.</summary>
public sealed class PhaseEnvironment : Component
{
    public Env.FogMode m_fogMode;
    public Color m_fogColor = Color.Black;
    public float m_fogDensity, m_fogStartDistance, m_fogEndDistance;

    public void UpdateStatus(Camera? camera)
    {
        // Without a camera the fog is left alone too.
        if (camera is null)
            return;
        (camera.Background, camera.BackgroundColour) = (Background.Colour, m_fogColor);
        // The background shares the fog's colour, so distant objects fade into it.
        Env.Fog.ForceSet(true, m_fogMode, m_fogColor, m_fogStartDistance, m_fogEndDistance, m_fogDensity);
    }
}
