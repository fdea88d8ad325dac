namespace OVMod.Entity.ShipComponent;

/// <summary>The places on a battleship where its modules sit and its weapons fire from.</summary>
public sealed class ModuleAnchor : Component
{
    public abstract class Anchor
    {
        public abstract Node? GetAttachPoint(uint slot);
    }

    /// <summary>One place for each type of weapon.</summary>
    public abstract class FireAnchor : Anchor
    {
        public Node? m_kineticAnchor, m_beamAnchor, m_missileAnchor;

        public override Node? GetAttachPoint(uint slot) => slot switch { 0 => m_kineticAnchor, 1 => m_beamAnchor, 2 => m_missileAnchor, _ => null };
    }

    public sealed class WeaponAnchor : FireAnchor;

    public sealed class DefenceAnchor : FireAnchor;

    public sealed class SupportAnchor : Anchor
    {
        public Node? m_repairAnchor, m_increaseAnchor, m_decreaseAnchor;

        public override Node? GetAttachPoint(uint slot) => slot switch { 0 => m_repairAnchor, 1 => m_increaseAnchor, 2 => m_decreaseAnchor, _ => null };
    }

    public WeaponAnchor m_weanpoAnchor = new();
    public DefenceAnchor m_defenceAnchor = new();
    public SupportAnchor m_supportAnchor = new();

    public Anchor? GetAnchor(ESHIP_MODULE_CATEGORY category) => category switch
    {
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON => m_weanpoAnchor,
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_DEFENCE => m_defenceAnchor,
        ESHIP_MODULE_CATEGORY.SHIP_MODULE_SUPPORT => m_supportAnchor,
        _ => null,
    };

    public Node? FindAttachTransform(ESHIP_MODULE_CATEGORY category, uint slot) => GetAnchor(category)?.GetAttachPoint(slot);

    /// <summary>
    /// The muzzles below the place of a weapon type, or the place itself if there are none. Modules that hang there are no
    /// muzzles.
    /// </summary>
    public Node[]? GetSpawnPointList(ESHIP_W_MODULE_TYPE weaponModuleType)
    {
        if (m_weanpoAnchor.GetAttachPoint((uint)weaponModuleType - 1) is not { } place)
            return null;
        Node[] muzzles = [.. place.Children.Where(child => child.Get<Module>() is null && child.Get<Projectile>() is null)];
        return muzzles.Length > 0 ? muzzles : [place];
    }
}
