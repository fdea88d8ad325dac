namespace OVMod.Cam;

/// <summary>An offset that the battle camera adds to its place in each frame while the effect is active.</summary>
public abstract class Effect
{
    public bool IsActive { get; protected set; }

    public virtual void OnStart() => IsActive = true;

    public virtual void OnEnd() => IsActive = false;

    /// <summary>The offset of this frame, in the camera's parent's space.</summary>
    public abstract Vector3 OnUpdate(float deltaTime);
}
