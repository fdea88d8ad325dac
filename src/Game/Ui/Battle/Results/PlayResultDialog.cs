namespace OVMod.UI;

/// <summary>How a battle ended.</summary>
public abstract partial class PlayResultDialog : Dialog
{
    public virtual void SetResultInfo(Scene.Play scene) => NotBuilt.Yet();

    protected virtual void UpdateInfo() => NotBuilt.Yet();
}
