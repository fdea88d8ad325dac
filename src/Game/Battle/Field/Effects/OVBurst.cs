using OVMod.Engine.Templates;

/// <summary>Spawns an effect and plays a sound each time its object leaves the pool. The effect does not move or end with the object.</summary>
public sealed class OVBurst : Component
{
    public NodeTemplate? m_effectPrefab;
    public AudioClip? m_sfxClip;

    private bool m_init;

    protected override void OnEnable()
    {
        if (!m_init)
        {
            m_init = true; // the pool has just created the object and not used it yet
            return;
        }
        OVPoolManager.Spawn(m_effectPrefab, Node.WorldPosition, Quaternion.Identity);
        if (m_sfxClip is not null && OVMod.Audio.Manager.IsValidInstance)
            OVMod.Audio.Manager.Instance!.PlayEffect(m_sfxClip, Node.WorldPosition);
    }
}
