using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

/// <summary>A mark painted on a model or a weapon. It shows once it is given one.</summary>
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

    /// <summary>Without a mark the object hides and keeps the last one.</summary>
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

    /// <summary>Lets go of the mark's model, which is dropped with the last that shows it.</summary>
    private void UnloadMaterial()
    {
        if (m_decalMaterial is null)
            return;
        m_decalMaterial = null;
        m_decalRenderer!.Model = null;
    }
}
