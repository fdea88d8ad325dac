/*
 * Keeps the sky at a fixed offset from the camera, so that moving never brings the player closer
 * to it.
 */
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

/// <summary>A sky that moves with the camera.</summary>
public sealed class OVSkybox : Component
{
    /// <summary>
    /// This is subtracted from the camera's position: a camera at height 10 puts the sky at 8.5.
    /// </summary>
    private static readonly Vector3 s_below = new(0, 1.5f, 0);

    private Node? m_mainCameraTransform;
    private ModelView? m_meshRenderer;

    protected override void OnCreate() => m_meshRenderer = Get<ModelView>();

    protected override void OnEnable()
    {
        if (m_meshRenderer.Alive())
            m_meshRenderer.Enabled = true;
        // The search runs on enabling alone. If the camera is destroyed later, the sky stays where
        // it is until it is enabled again.
        m_mainCameraTransform = m_mainCameraTransform.OrNull() ?? Loop.FindFirst<Camera>()?.Node;
    }

    public void SetMaterial(ToneSet material)
    {
        if (m_meshRenderer.Alive())
            m_meshRenderer.Tones = material;
    }

    protected override void OnLateUpdate()
    {
        if (m_mainCameraTransform.Alive())
            Node.WorldPosition = m_mainCameraTransform.WorldPosition - s_below;
    }
}
