namespace OVMod.SubSystem;

/// <summary>The store whose offers change by themselves.</summary>
public sealed partial class GeneralStore : Base
{
    /// <summary>Refreshes paid for; they make the next one dearer.</summary>
    public uint ImmRefreshCount { get; set; }

    /// <summary>Brings the offers up to date; calls back with true when the server told them.</summary>
    public void UpdateList(Action<bool>? callback)
    {
        NotBuilt.Yet();
        callback?.Invoke(false);
    }

    public void OnUpdateList(uint nextUpdateTime, List<CGeneralProduct> productList) => NotBuilt.Yet();
}
