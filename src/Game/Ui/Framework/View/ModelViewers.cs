/*
 * Stages models for screens: a render group is cut loose from its parent and moved to a fixed far
 * spot, while single models are hung below a place node and take over its layer. A detached group
 * no longer goes away with a parent, so the viewer and both dialogs destroy it themselves when
 * they end. The clicker stands apart and only reports taps.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Where models stand that are shown on a screen: far beside the scene, in front of a camera of their own.</summary>
internal static class ModelStage
{
    private static readonly Vector3 s_place = new(100, 0, 100);

    public static void Put(Node? group, Vector3 offset = default)
    {
        if (!group.Alive())
            return;
        // Detached first, because scale and position count from the parent: without one, an offset
        // of (5, 0, 0) puts the group at (105, 0, 100).
        group.SetParent(null);
        group.Scale = Vector3.One;
        group.Position = s_place + offset;
        group.Jump();
    }

    public static Node Mount(Node model, Node place)
    {
        model.Attach(place);
        model.SetLayer(place.Layer);
        return model;
    }
}

/// <summary>Shows one model at a time on a screen.</summary>
public sealed class OVMeshViewer : Component
{
    private Node? m_baseTransform, m_renderGroup, m_renderMesh;
    private Vector3 m_offset;

    public void SetMesh(Node model)
    {
        // The viewer owns the model it was given: the next SetMesh or OnDestroy destroys it.
        m_renderMesh.OrNull()?.Destroy();
        m_renderMesh = model;
        // Without a living base the model stays unmounted, yet it is still kept and destroyed
        // later.
        if (m_baseTransform.Alive())
            ModelStage.Mount(model, m_baseTransform);
    }

    protected override void OnStart() => ModelStage.Put(m_renderGroup, m_offset);

    protected override void OnEnable() => m_renderGroup.OrNull()?.SetActive(true);

    protected override void OnDisable() => m_renderGroup.OrNull()?.SetActive(false);

    protected override void OnDestroy()
    {
        m_renderMesh.OrNull()?.Destroy();
        // Destroys the group only once it is detached; one that still has a parent is left to that
        // parent.
        if (m_renderGroup is { IsDestroyed: false, Parent: null })
            m_renderGroup.Destroy();
    }
}

/// <summary>A screen around a model.</summary>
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

/// <summary>A screen around what a camera of its own sees.</summary>
public class OVCameraViewDialog : Dialog
{
    private Node? m_renderGroup;

    public Node RenderObject(Node model, Node place)
    {
        m_renderGroup.OrNull()?.SetActive(true);
        return ModelStage.Mount(model, place);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Hidden until RenderObject brings the first model.
        m_renderGroup.OrNull()?.SetActive(false);
        ModelStage.Put(m_renderGroup);
    }

    protected override void OnClosed()
    {
        m_renderGroup.OrNull()?.Destroy();
        base.OnClosed();
    }
}

/// <summary>Makes a model something to tap.</summary>
public sealed class OVMeshClicker : Component, IClickable
{
    public Handlers m_onClick { get; } = new();

    void IClickable.OnClick()
    {
        if (IsRunning)
            m_onClick.Call(Node);
    }
}
