using OVMod.Engine.Templates;

namespace OVMod.Entity.Helper;

/// <summary>What an attack does to its victims besides damage. Each weapon or shot keeps one of these and reuses it.</summary>
public sealed class Hit
{
    /// <summary>How far the victim is pushed back.</summary>
    public float m_pushIntensity;

    /// <summary>When true, the victim's body freezes for a moment.</summary>
    public bool m_stiffen;

    /// <summary>Id of the buff that the victim gets; empty for none.</summary>
    [Names("tb_buff")]
    public string m_additionalBuffOrDebuff = "";

    public NodeTemplate? m_hitEffectPrefab;
    public AudioClip? m_hitSfxClip;

    /// <summary>The attacker. Null once it has fallen and is gone, but not when it was relieved: what it has thrown still strikes.</summary>
    public Actor? Generator
    {
        get => field is { } unit && (unit.Alive() || unit.IsTagOut) ? unit : null;
        set;
    }

    public float PowerIncrease { get; set; }

    public Data.Buff? Buff { get; set; }

    public bool IsTechnique { get; set; }

    /// <summary>Looks up the buff's table row.</summary>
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

    /// <summary>Shows and plays the hit when the attack ends without a victim.</summary>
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
        victim.OnHit(Generator, PowerIncrease, carrier.WorldPosition, -carrier.Forward, this);
        if (!victim.IsAttackable() || victim.m_isHeavyType || victim is Character { IsDashing: true })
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
