using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A piece of work on an owned thing as a part of another screen. While the thing is not fit for it, a cover says why.</summary>
public abstract class ConsumePanel<TAsset> : Panel where TAsset : Refered
{
    private MaterialCard[] m_materialSlotArray = [];
    private Cost? m_executeCost;
    private ComparedStatList? m_comparedStatList;
    private Node? m_invalidCover;
    private Label? m_invalidCoverLabel;
    protected Button? m_executeButton;
    protected TAsset? m_sourceAsset;

    public void SetSource(TAsset asset)
    {
        m_sourceAsset = asset;
        asset.UpdateReference();
        UpdateInfo(asset);
    }

    protected abstract void UpdateInfo(TAsset asset);

    /// <param name="refusal">Why it cannot be done; null when it can</param>
    protected void ShowWork(EPOINT_TYPE currency, long cost, List<MaterialInfo> materials, Stats.Collection? after, string? refusal)
    {
        m_executeCost.OrNull()?.SetCost(cost, currency);
        m_comparedStatList.OrNull()?.Compare(m_sourceAsset?.FinalStatList, after, (m_sourceAsset as Instance.Character)?.Level ?? 1);
        m_invalidCover.Reveal(refusal is not null);
        m_invalidCoverLabel.Print(refusal);
        for (var i = 0; i < m_materialSlotArray.Length; i++)
        {
            m_materialSlotArray[i].Node.SetActive(i < materials.Count);
            if (i < materials.Count)
                m_materialSlotArray[i].Show(materials[i]);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ITEM_LIST, Refresh);
    }

    private void Refresh()
    {
        if (m_sourceAsset is { } asset)
            UpdateInfo(asset);
    }
}
