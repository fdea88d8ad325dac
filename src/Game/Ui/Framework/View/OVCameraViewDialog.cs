/*
 * Keeps its render group hidden from creation until RenderObject mounts a model, and destroys the
 * group on closing, since ModelStage.Put has detached it from its parent.
 */
using OVMod.UI;

namespace OVMod;

/// <summary>A dialog that shows models through a camera of its own.</summary>
public class OVCameraViewDialog : Dialog
{
    private Node? m_renderGroup;

    public Node RenderObject(Node model, Node place)
    {
        m_renderGroup.Reveal(true);
        return ModelStage.Mount(model, place);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_renderGroup.Reveal(false);
        ModelStage.Put(m_renderGroup);
    }

    protected override void OnClosed()
    {
        m_renderGroup.OrNull()?.Destroy();
        base.OnClosed();
    }
}
