/*
 * Works through the targets in array order, one per interval, and uses its own enabled state as
 * the running switch. Activate and Inactivate only set the direction and go back to the first
 * target; the update does the work and disables the component after the last one.
 */
namespace OVMod.Field;

/// <summary>Shows or hides objects one after another, such as the plates of a bridge.</summary>
public sealed class DelayedActivator : Component
{
    public Node[] m_targetArray = [];
    public float m_activateInterval = 0.25f;
    public bool m_activateAtStart, m_usingScale = true;

    private int m_index;
    private float m_delayTime;
    private bool m_activating = true;

    public void Activate() => (m_index, m_activating, Enabled) = (0, true, true);

    public void Inactivate() => (m_index, m_activating, Enabled) = (0, false, true);

    protected override void OnCreate()
    {
        foreach (var target in m_targetArray)
        {
            target.SetActive(false);
            if (m_usingScale)
                target.Scale = Vector3.Zero;
        }
        Enabled = m_activateAtStart;
    }

    protected override void OnUpdate()
    {
        // Four targets at 0.25 seconds change at about 0, 0.25, 0.5 and 0.75. The timer runs out
        // once more before the component stops, so the next run begins without a wait.
        if ((m_delayTime -= GameTime.Delta) > 0)
            return;
        if (m_index >= m_targetArray.Length)
        {
            (m_index, Enabled) = (0, false);
            return;
        }
        var target = m_targetArray[m_index++];
        target.SetActive(m_activating);
        // Growing lasts one interval, so a target is full size about when the next appears.
        if (m_usingScale && m_activating)
            OVTransform.ScaleTo(target, Vector3.One, m_activateInterval);
        else if (m_usingScale)
            target.Scale = Vector3.Zero;
        m_delayTime = m_activateInterval;
    }
}
