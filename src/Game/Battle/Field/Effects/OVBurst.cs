using OVMod.Engine.Templates;

/// <summary>Shows and sounds an effect of its own where its object is taken from the pool, and leaves it there when the object goes.</summary>
public sealed class OVBurst : Component
{
    public NodeTemplate? m_effectPrefab;
    public AudioClip? m_sfxClip;

    private bool m_init;

    protected override void OnEnable()
    {
        if (!m_init)
        {
            m_init = true; // the pool has just made it
            return;
        }
        OVPoolManager.Spawn(m_effectPrefab, Node.WorldPosition, Quaternion.Identity);
        if (m_sfxClip is not null && OVMod.Audio.Manager.IsValidInstance)
            OVMod.Audio.Manager.Instance!.PlayEffect(m_sfxClip, Node.WorldPosition);
    }
}
