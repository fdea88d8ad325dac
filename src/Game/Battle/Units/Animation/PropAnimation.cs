/*
 * Starts a routine while enabled that waits, draws a random number and perhaps plays one of the
 * additional clips. It needs m_playRandom and at least one such clip.
 */
namespace OVMod.Entity.Ani;

/// <summary>Scenery that repeats its clip after a pause.</summary>
public class PropAnimation : EntityAnimation
{
    public float m_delayTimeToReplay;
    public float m_invokeProbability = 1;
    public bool m_playRandom = true;

    private Routine? m_routine;

    protected override void OnEnable()
    {
        base.OnEnable();
        if (m_playRandom && m_additionalAniClips.Length > 0)
            m_routine = Run(PlayNowAndThen());
    }

    protected override void OnDisable()
    {
        m_routine?.Stop();
        base.OnDisable();
    }

    public override float Invalidate() => 0;

    private IEnumerator<Wait> PlayNowAndThen()
    {
        while (true)
        {
            yield return Wait.Seconds(m_delayTimeToReplay);
            // The clip's length is waited out too: a pause of 3 and a clip of 2 seconds make 5
            // between starts.
            if (GameRandom.Value <= m_invokeProbability)
                yield return Wait.Seconds(PlayOwn(m_additionalAniClips[GameRandom.Range(0, m_additionalAniClips.Length)]));
        }
    }
}
