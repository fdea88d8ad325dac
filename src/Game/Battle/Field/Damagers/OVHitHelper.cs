using OVMod.Engine.Templates;
using OVMod.Entity;

/// <summary>Tells where on a unit hits and its destruction are shown, and which effects and sounds they have.</summary>
public class OVHitHelper : Component
{
    /// <summary>Where hits are shown; the object itself when not set.</summary>
    public Node? m_hitTransform;

    public float m_hitEffectScale = 1;
    public AudioClip?[] m_hitSfxClips = [];

    /// <summary>Where the destruction is shown; the object itself when not set.</summary>
    public Node? m_destroyEffectTransform;

    public NodeTemplate?[] m_destroyEffectPrefabs = [];
    public AudioClip?[] m_destroySfxClips = [];

    public Node HitTransform => m_hitTransform.OrNull() ?? Node;

    public Vector3 HitPosition => HitTransform.WorldPosition;

    public void OnHit(Entity entity) => OnHit(entity, null);

    public void OnHit(Entity entity, NodeTemplate? hitEffect)
    {
        if (OVPoolManager.Spawn(hitEffect, HitPosition, Quaternion.Identity) is { } effect && m_hitEffectScale != 1)
            effect.Scale = new Vector3(m_hitEffectScale);
        PlayOne(m_hitSfxClips);
    }

    public void OnDeath(Entity entity)
    {
        if (m_destroyEffectPrefabs.Length > 0)
        {
            var place = m_destroyEffectTransform.OrNull() ?? entity.Node;
            OVPoolManager.Spawn(m_destroyEffectPrefabs[GameRandom.Range(0, m_destroyEffectPrefabs.Length)], place.WorldPosition, Quaternion.Identity);
        }
        PlayOne(m_destroySfxClips);
    }

    private void PlayOne(AudioClip?[] clips)
    {
        if (clips.Length > 0 && OVMod.Audio.Manager.IsValidInstance)
            OVMod.Audio.Manager.Instance!.PlayEffect(clips[GameRandom.Range(0, clips.Length)], HitPosition);
    }
}
