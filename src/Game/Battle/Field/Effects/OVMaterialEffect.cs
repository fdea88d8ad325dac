using OVMod.Engine;

/// <summary>Light on a unit's surface: struck, invincible, stunned.</summary>
public abstract partial class OVMaterialEffect : Component
{
    public void OnHit(float duration) => NotBuilt.Yet();

    public void OnInvincible(float duration) => NotBuilt.Yet();

    public void SetColor(Color color, float duration) => NotBuilt.Yet();

    public void SetDefaultColor() => NotBuilt.Yet();

    public virtual void OnForceInvincible(bool forceInvincible) { }
}
