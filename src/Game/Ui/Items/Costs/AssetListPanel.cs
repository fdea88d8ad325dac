using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A grid of the assets that it is given, such as items, units and money.</summary>
public sealed class AssetListPanel : ListPanel<Asset>
{
    private readonly List<Asset> m_assetList = [];

    /// <summary>The assets appear with the next <see cref="ListPanel{T}.UpdateList()"/>.</summary>
    public void AddAsset(params ReadOnlySpan<Asset> assets) => m_assetList.AddRange(assets);

    protected override List<Asset> GetDataSource() => m_assetList;
}

public sealed class AssetListElement : ListRows<Asset>;

public sealed class AssetSlot : Slot<Asset>
{
    public override bool SetInstance(Asset? data, uint count)
    {
        Get<AssetInfo>()?.SetAsset(data, 1, null);
        return base.SetInstance(data, 0);
    }
}
