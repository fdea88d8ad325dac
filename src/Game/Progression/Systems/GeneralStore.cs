namespace OVMod.SubSystem;

/// <summary>The store whose offers change by themselves.</summary>
public sealed partial class GeneralStore : Base
{
    /// <summary>Refreshes paid for; they make the next one dearer.</summary>
    public uint ImmRefreshCount { get; set; }

    public void OnUpdateList(uint nextUpdateTime, List<CGeneralProduct> productList) => NotBuilt.Yet();
}
