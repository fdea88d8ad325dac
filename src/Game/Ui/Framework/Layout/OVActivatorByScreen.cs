/*
 * Hides every listed object at creation, then shows those whose entry matches the screen's aspect
 * ratio. ActivatedObject holds the last one shown and stays null if none matches.
 */
using OVMod.UI;

namespace OVMod;

/// <summary>Shows only the objects that are meant for the screen's aspect ratio.</summary>
public sealed class OVActivatorByScreen : Component
{
    public sealed class ScreenDependencyObject
    {
        public OVSystem.ScreenAspectRatioType m_screenAspectRatio = OVSystem.ScreenAspectRatioType._UNKNOWN;
        public Node? m_targetObject;
    }

    private ScreenDependencyObject[] m_screenDependencyObject = [];

    public Node? ActivatedObject { get; private set; }

    protected override void OnCreate()
    {
        foreach (var entry in m_screenDependencyObject)
            entry.m_targetObject.Reveal(false);
        // This is a second loop so that a later entry for the same object cannot hide it again
        // after a match.
        foreach (var entry in m_screenDependencyObject)
        {
            if (entry.m_screenAspectRatio != OVSystem.ScreenAspectRatio || !entry.m_targetObject.Alive())
                continue;
            entry.m_targetObject.SetActive(true);
            ActivatedObject = entry.m_targetObject;
        }
    }
}
