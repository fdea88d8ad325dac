/*
 * Switches the default toggle off at creation and on again through a delayed call made at start,
 * so the later assignment finds it off unless something set it in between. Without
 * m_delayedSelection the toggle is left alone.
 */
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Switches a toggle on half a second after its dialog has started.</summary>
public sealed class OVUIToggleGroupHelper : Component
{
    private const float Seconds = 0.5f;

    private Toggle? m_defaultToggle;
    private bool m_delayedSelection = true;

    protected override void OnCreate()
    {
        if (m_delayedSelection && m_defaultToggle.Alive())
            m_defaultToggle.Value = false;
    }

    protected override void OnStart()
    {
        if (m_delayedSelection)
            Delay(Seconds, Initialize);
    }

    private void Initialize()
    {
        if (m_defaultToggle.Alive())
            m_defaultToggle.Value = true;
    }
}
