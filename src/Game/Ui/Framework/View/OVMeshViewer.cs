/*
 * Holds one model at a time and owns it: SetMesh destroys the previous one. The render group is
 * detached at the start, so enabling and disabling this component has to show and hide it
 * separately.
 */
using OVMod.UI;

namespace OVMod;

/// <summary>Shows a model inside a dialog, one at a time.</summary>
public sealed class OVMeshViewer : Component
{
    private Node? m_baseTransform, m_renderGroup, m_renderMesh;
    private Vector3 m_offset;

    public void SetMesh(Node model)
    {
        m_renderMesh.OrNull()?.Destroy();
        m_renderMesh = model;
        if (m_baseTransform.Alive())
            ModelStage.Mount(model, m_baseTransform);
    }

    protected override void OnStart() => ModelStage.Put(m_renderGroup, m_offset);

    protected override void OnEnable() => m_renderGroup.Reveal(true);

    protected override void OnDisable() => m_renderGroup.Reveal(false);

    protected override void OnDestroy()
    {
        m_renderMesh.OrNull()?.Destroy();
        // A group that still has a parent is left alone.
        if (m_renderGroup is { IsDestroyed: false, Parent: null })
            m_renderGroup.Destroy();
    }
}
