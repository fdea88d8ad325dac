using OVMod.Engine.Rendering;

namespace OVMod.Entity.Equip;

/// <summary>An item as the unit wears it.</summary>
public class Equipment : Component
{
    public sealed class AttachInfo
    {
        /// <summary>Name of a mount.</summary>
        public string m_target = "";

        /// <summary>What hangs there; the equipment's own object without one.</summary>
        public Node? m_object;
    }

    /// <summary>What has the unit's colours and darkens with it; without a choice all that there is.</summary>
    public ModelView[] m_baseRendererArray = [];

    public AttachInfo[] m_attachTarget = [];

    protected Instance.Item? m_itemInstance;

    private Decal? m_decalEntity;

    protected override void OnCreate()
    {
        m_decalEntity = Node.GetBelow<Decal>();
        if (m_baseRendererArray.Length == 0)
            m_baseRendererArray = [.. Node.GetAllBelow<ModelView>(true)];
    }

    public bool AttachTo(MountHelper mountHelper) => MountHelper.Attach(mountHelper, this);

    public void SetInstance(Instance.Item itemInstance)
    {
        m_itemInstance = itemInstance;
        UpdateInstance();
    }

    protected virtual void UpdateInstance() { }

    public void Detach()
    {
        foreach (var info in m_attachTarget)
            info.m_object.OrNull()?.Destroy();
        Node.SetActive(false);
        Node.Destroy();
    }

    public void UpdateDurability(float durability)
    {
        foreach (var view in m_baseRendererArray)
            view.Tint = Color.White * durability;
    }

    public void SetDecal(Data.Decal? decal) => m_decalEntity.OrNull()?.SetDecal(decal);
}

public sealed class Backpack : Equipment;

/// <summary>The object behind a technique.</summary>
public sealed class Technique : Equipment;
