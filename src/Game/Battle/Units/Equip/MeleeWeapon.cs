/*
 * Names the kind of melee weapon, which picks its clips and shared settings, and reports its
 * readiness from its first dash action, or 0 without one.
 */
namespace OVMod.Entity.Equip;

public sealed class MeleeWeapon : Weapon
{
    public enum Type
    {
        M_UNARMED = 0,
        M_DUAL = 1,
        M_TWO = 2,
        M_ONESET = 3,
        UNKNOWN = 4,
    }

    public Type m_type = Type.UNKNOWN;

    private ActionDash? m_dashAction;

    public override string WeaponType => m_type.ToString();

    public override float Progressive => m_dashAction.OrNull()?.CollingStatus ?? 0;

    protected override void OnCreate()
    {
        // The base call fills ActionArray, so it must come first.
        base.OnCreate();
        m_dashAction = ActionArray.OfType<ActionDash>().FirstOrDefault();
    }
}
