using OVMod.Engine.Templates;

namespace OVMod.Entity.Helper;

/// <summary>What an attack does to those it strikes, its damage apart. Each carrier keeps one and uses it again.</summary>
public sealed class Hit
{
    /// <summary>How far the victim is thrown back.</summary>
    public float m_pushIntensity;

    /// <summary>The victim freezes for a moment.</summary>
    public bool m_stiffen;

    /// <summary>Id of the buff that comes with it.</summary>
    public string m_additionalBuffOrDebuff = "";

    public NodeTemplate? m_hitEffectPrefab;
    public AudioClip? m_hitSfxClip;

    /// <summary>Whose attack it is.</summary>
    public Actor? Generator { get; set; }

    public float PowerIncrease { get; set; }

    public Data.Buff? Buff { get; set; }

    public bool IsTechnique { get; set; }

    /// <summary>Looks its buff up.</summary>
    public void Prepare() =>
        Buff = m_additionalBuffOrDebuff.Length == 0 ? null : Data.BuffTable.Instance.Find(m_additionalBuffOrDebuff);

    public void OnHit(Node carrier, Actor? victim, bool useDefBack = true)
    {
        HitProcess(carrier, victim, useDefBack);
        CommonHitProcess(carrier);
    }

    public void OnHit(Node carrier, List<Actor>? victims, bool useDefBack = true)
    {
        for (var i = 0; i < victims?.Count; i++)
            HitProcess(carrier, victims[i], useDefBack);
        CommonHitProcess(carrier);
    }

    /// <summary>The attack ended without having struck anybody.</summary>
    public void OnInvalidate(Vector3 position)
    {
        if (m_hitEffectPrefab is not null)
            OVPoolManager.Spawn(m_hitEffectPrefab, position, Quaternion.Identity);
        PlaySound(position);
    }

    public void CommonHitProcess(Node carrier) => PlaySound(carrier.WorldPosition);

    public void HitProcess(Node carrier, Actor? victim, bool useDefBack)
    {
        if (!victim.Alive())
            return;
        victim.OnHit(Generator.OrNull(), PowerIncrease, carrier.WorldPosition, -carrier.Forward, this);
        if (!victim.IsAttackable() || victim.m_isHeavyType)
            return;
        if (m_pushIntensity > 0)
            victim.RelativeMove(-m_pushIntensity, 0);
        if (m_stiffen)
            victim.Stiffen();
    }

    private void PlaySound(Vector3 position)
    {
        if (m_hitSfxClip is not null && Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayEffect(m_hitSfxClip, position);
    }
}
