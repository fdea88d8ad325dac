using OVMod.Engine.Rendering;

namespace OVMod.Entity.Equip;

/// <summary>A weapon in hand, with the actions that it gives.</summary>
public abstract class Weapon : Equipment
{
    /// <summary>Takes reach, pace and magazine from the settings of its type.</summary>
    public bool m_usingWeaponConfigure = true;

    private Drawable[] m_rendererArray = [];

    public Action[] ActionArray { get; private set; } = [];

    /// <summary>As "M_TWO". It decides how the unit moves.</summary>
    public abstract string WeaponType { get; }

    /// <summary>A gauge from 0 to 1: how ready it is.</summary>
    public abstract float Progressive { get; }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_rendererArray = [.. Node.GetAllBelow<Drawable>()];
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

    public override float Progressive => ActionArray.Length > 0 ? ActionArray[0].CollingStatus : 0;
}
