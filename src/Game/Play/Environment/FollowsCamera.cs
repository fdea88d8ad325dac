namespace OVMod.Env;

/// <summary>Carries weather along with the scene's camera, without turning with it.</summary>
public sealed class FollowsCamera : Component
{
    protected override void OnLateUpdate()
    {
        if (Scene.Scene.CurInstance?.m_mainCamera.OrNull() is { } camera)
            Node.WorldPosition = camera.Node.WorldPosition;
    }
}
