using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Raises the step of one owned thing.</summary>
public abstract partial class UpgradeDialog<TAsset> : ConsumeDialog where TAsset : Refered
{
    public virtual void SetSource(TAsset? asset) => NotBuilt.Yet();

    public void SetUpgradeTarget(uint step) => NotBuilt.Yet();

    public virtual void UpdateInfo() => NotBuilt.Yet();

    protected abstract void ExecuteUpgrade();

    protected virtual void ExecuteMaxUpgrade() => NotBuilt.Yet();

    protected virtual void OnReproduceFailed(int error) { }
}
