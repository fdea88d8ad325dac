using OVMod.Engine.Rendering;

namespace OVMod.Entity.Equip;

/// <summary>A piece of equipment as an object on a unit.</summary>
public class Equipment : Component
{
    public sealed class AttachInfo
    {
        /// <summary>Name of the unit's mount.</summary>
        public string m_target = "";

        /// <summary>The part that hangs there; null for the equipment's own object.</summary>
        public Node? m_object;
    }

    /// <summary>The models that take on the unit's colours and wear. If empty, all models of the equipment do.</summary>
    public ModelView[] m_baseRendererArray = [];

    public AttachInfo[] m_attachTarget = [];

    protected Instance.Item? m_itemInstance;

    private Decal? m_decalEntity;

    protected override void OnCreate()
    {
        m_decalEntity = Node.GetBelow<Decal>();
        if (m_baseRendererArray.Length == 0)
            m_baseRendererArray = Node.EachBelow<ModelView>(true).ToArray();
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

/// <summary>The object that comes with a technique.</summary>
public sealed class Technique : Equipment;
