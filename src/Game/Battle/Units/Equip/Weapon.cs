using OVMod.Engine.Rendering;

namespace OVMod.Entity.Equip;

/// <summary>A weapon in a unit's hands, with the actions that it provides.</summary>
public abstract class Weapon : Equipment
{
    /// <summary>When true, range, speed and magazine come from the settings of the weapon type.</summary>
    public bool m_usingWeaponConfigure = true;

    private Drawable[] m_rendererArray = [];

    public Action[] ActionArray { get; private set; } = [];

    /// <summary>For example "M_TWO". It decides which clips the unit uses.</summary>
    public abstract string WeaponType { get; }

    /// <summary>True for a weapon whose shots cover can stop.</summary>
    public virtual bool Shoots => false;

    /// <summary>How ready the weapon is, from 0 to 1.</summary>
    public abstract float Progressive { get; }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_rendererArray = Node.EachBelow<Drawable>().ToArray();
        ActionArray = [.. Node.Components.OfType<Action>()];
        if (m_usingWeaponConfigure && WeaponConfigure.IsValidInstance)
            WeaponConfigure.Instance!.SetParameter(this);
    }

    public void Show(bool show)
    {
        foreach (var renderer in m_rendererArray)
            if (renderer.Alive())
                renderer.Enabled = show;
    }
}

public sealed class RangedWeapon : Weapon
{
    public enum Type
    {
        R_ONE = 0,
        R_DUAL = 1,
        R_TWO = 2,
        UNKNOWN = 3,
    }

    public Type m_type = Type.UNKNOWN;

    public override string WeaponType => m_type.ToString();

    public override bool Shoots => true;

    public override float Progressive => ActionArray.Length > 0 ? ActionArray[0].CollingStatus : 0;
}
