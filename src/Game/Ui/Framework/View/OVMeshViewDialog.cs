/*
 * Puts its render group on the far stage at the start, after which the group has no parent and
 * must be destroyed here on closing.
 */
using OVMod.UI;

namespace OVMod;

/// <summary>A dialog that shows a model.</summary>
public class OVMeshViewDialog : Dialog
{
    private Node? m_renderGroup;

    public Node SetCharacterMesh(Node model, Node place) => ModelStage.Mount(model, place);

    protected override void OnStart()
    {
        base.OnStart();
        ModelStage.Put(m_renderGroup);
    }

    protected override void OnClosed()
    {
        m_renderGroup.OrNull()?.Destroy();
        base.OnClosed();
    }
}
