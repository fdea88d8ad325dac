using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

/// <summary>A mark painted on a model or a weapon. It shows once it is given one.</summary>
public sealed class Decal : Component
{
    private ModelView? m_decalRenderer;

    public Data.Decal? Reference { get; private set; }

    protected override void OnCreate()
    {
        m_decalRenderer = Get<ModelView>();
        if (Reference is null)
            Node.SetActive(false);
    }

    public void SetDecal(Data.Decal? decal)
    {
        Reference = decal;
        m_decalRenderer ??= Get<ModelView>();
        if (m_decalRenderer is not null && decal is not null)
            m_decalRenderer.Model = ModelAssets.Find(decal.Image);
        Node.SetActive(decal is not null);
    }
}
