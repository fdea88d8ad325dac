/*
 * Counts down the deaths of the target units and, at the last one, runs a timed sequence: doors
 * first, then the way, then the object. The count is taken once at creation, so the array must be
 * filled by then. With an empty array no death is ever reported and nothing switches.
 */
using OVMod.Entity;

namespace OVMod.Field;

/// <summary>When all its target units have died, it opens doors, clears a way and shows an object; or it closes and hides them.</summary>
public sealed class ActorChecker : Component
{
    private const float DoorSeconds = 1, ScaleSeconds = 0.25f, HideSeconds = 0.3f;

    public Actor[] m_targetArray = [];
    public DoorController[] m_targetDoorController = [];
    /// <summary>Blocks the way while it is enabled.</summary>
    public Collider? m_offMeshLink;
    public Node? m_targetObject;
    public bool m_open = true;

    private int m_targetCount;

    protected override void OnCreate()
    {
        m_targetCount = m_targetArray.Length;
        foreach (var target in m_targetArray)
            target.OnDeathCallback += OnDeathTarget;
    }

    private void OnDeathTarget(Actor target)
    {
        // Three targets count 3, 2, 1, 0. Only the exact zero starts the sequence, so it cannot
        // run twice.
        if (--m_targetCount == 0)
            Run(Switch());
    }

    private IEnumerator<Wait> Switch()
    {
        foreach (var doors in m_targetDoorController)
        {
            if (m_open)
                doors.Open();
            else
                doors.Close();
        }
        // Gives the doors time to move before the way changes; without doors it changes at once.
        if (m_targetDoorController.Length > 0)
            yield return Wait.Seconds(DoorSeconds);
        Passage.Bar(m_offMeshLink, !m_open);
        if (!m_targetObject.Alive())
            yield break;
        if (m_open)
        {
            // Starts from zero size so that the object grows into view.
            m_targetObject.SetActive(true);
            m_targetObject.Scale = Vector3.Zero;
        }
        OVTransform.ScaleTo(m_targetObject, m_open ? Vector3.One : Vector3.Zero, ScaleSeconds);
        if (m_open)
            yield break;
        // Longer than the 0.25 seconds of shrinking, so the object is not cut off while still
        // visible.
        yield return Wait.Seconds(HideSeconds);
        m_targetObject.SetActive(false);
    }
}
