using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

/// <summary>An emblem on a model or a weapon. The object is hidden until an emblem is set.</summary>
public sealed class Decal : Component
{
    private ModelView? m_decalRenderer;
    private Model? m_decalMaterial;

    public Data.Decal? Reference { get; private set; }

    protected override void OnCreate()
    {
        m_decalRenderer = Get<ModelView>();
        if (Reference is null)
            Node.SetActive(false);
    }

    /// <summary>Sets the emblem. Null hides the object.</summary>
    public void SetDecal(Data.Decal? decal)
    {
        Reference = decal;
        if ((m_decalRenderer ??= Get<ModelView>()) is not { } view)
            return;
        Node.SetActive(decal is not null);
        if (decal is null)
            return;
        UnloadMaterial();
        view.Model = m_decalMaterial = ModelAssets.Find(decal.Image);
    }

    protected override void OnDestroy() => UnloadMaterial();

    /// <summary>Releases the emblem's model, which is unloaded when nobody uses it any more.</summary>
    private void UnloadMaterial()
    {
        if (m_decalMaterial is null)
            return;
        m_decalMaterial = null;
        m_decalRenderer!.Model = null;
    }
}
