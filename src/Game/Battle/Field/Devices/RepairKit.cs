/*
 * Heals the first unit that touches it and has life to regain, then switches itself off. The base
 * class decides who may touch it; OnTouched works out the gain before it uses the kit up.
 */
using OVMod.Engine.Templates;
using OVMod.Entity;
using OVMod.UI;

namespace OVMod.Field;

/// <summary>Gives a unit back some of its life, once. It stays for whoever has lost none.</summary>
public sealed class RepairKit : Interactional
{
    private static readonly Color s_numberColor = new(0.36f, 0.88f, 0.54f);

    /// <summary>Of the unit's whole life.</summary>
    public float m_share = 0.3f;
    public NodeTemplate? m_effect;
    public AudioClip? m_sfxClip;

    protected override void OnCreate()
    {
        m_oneShot = m_switchOnAtStart = true;
        base.OnCreate();
    }

    protected override void OnTouched(Actor actor)
    {
        // With 1000 as whole life and a share of 0.3, a unit at 500 gains 300, but one at 900 only
        // 100.
        var gain = Math.Min(actor.MaxLife - actor.Life, (uint)(actor.MaxLife * m_share));
        // Returns before the base call, so the kit stays switched on for a later touch.
        if (gain == 0 || !actor.IsAttackable())
            return;
        base.OnTouched(actor);
        // A one-shot device sets no cooling time; being switched off is what makes Touch refuse
        // later units.
        SwitchOff();
        actor.AddHealthPoint(gain);
        actor.PlaySound(m_sfxClip);
        OVPoolManager.Spawn(m_effect, actor.Node.WorldPosition, Quaternion.Identity);
        if (FloatingDigitDriver.IsValidInstance)
            FloatingDigitDriver.Instance!.Activate(actor.CalcFloaterPosition(actor.Node.WorldPosition), (int)gain, s_numberColor, 1.3f);
    }
}
