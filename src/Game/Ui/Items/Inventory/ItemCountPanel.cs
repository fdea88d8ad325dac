using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A quantity picker for one item, with buttons and a slider.</summary>
public class ItemCountPanel : Panel
{
    private ItemInstanceInfo? m_itemInstanceInfo;
    private Label? m_countLabel;

    /// <summary>What a single kit gives, such as its experience points.</summary>
    private Label? m_effectLabel;
    private Slider? m_countSlider;
    private Button? m_minusButton, m_plusButton, m_maxButton, m_cancelButton, m_confirmButton;
    private uint m_minValue, m_maxValue, m_curValue;
    private Instance.Item? m_itemInstance;
    private Data.Item? m_item;

    /// <summary>Called with the item and the count after every change.</summary>
    public Action<Instance.Item?, uint>? OnUpdateCount { get; set; }

    /// <summary>Called with the item and the count on confirmation.</summary>
    public Action<Instance.Item?, uint>? OnConfirmCallback { get; set; }

    /// <summary>Gets every new count and returns the count to use instead.</summary>
    public Func<Instance.Item?, uint, uint>? IsAvailable { get; set; }

    /// <summary>Switches all buttons off.</summary>
    public bool Disable
    {
        get;
        set
        {
            field = value;
            UpdateCount(m_curValue);
        }
    }

    public void SetItem(Data.Item? row, Instance.Item? item, uint startCount)
    {
        m_item = row;
        UpdateData(item, startCount);
    }

    public void UpdateData(Instance.Item? item, uint startCount)
    {
        m_itemInstance = item ?? (m_item is { } row ? PlayerManager.LocalPlayer?.Inventory.FindWithRef(row.Id) : null);
        m_maxValue = m_itemInstance?.Count ?? 0;
        if (m_itemInstance is not null)
            m_itemInstanceInfo.OrNull()?.SetItem(m_itemInstance);
        else
        {
            m_minValue = 0;
            m_itemInstanceInfo.OrNull()?.SetDBItem(m_item);
        }
        if (m_effectLabel.Alive() && m_itemInstance?.Reference is { } kit)
            m_effectLabel.Text = TextTable.Format("KIT_GIVES_" + kit.Type, kit.OptionalValue1);
        UpdateCount(startCount, withNoti: false);
    }

    public void UpdateCount(uint count, bool withNoti = true)
    {
        var before = m_curValue;
        m_curValue = Math.Min(IsAvailable?.Invoke(m_itemInstance, count) ?? count, m_maxValue);
        m_countLabel.Print(Utils.Format("{0:n0}", m_curValue));
        if (m_countSlider.Alive())
            m_countSlider.Value = m_maxValue >= 2 && m_maxValue > m_minValue ? (m_curValue - (float)m_minValue) / (m_maxValue - m_minValue) : 0;
        m_minusButton.Allow(!Disable && m_curValue > m_minValue);
        m_cancelButton.Allow(!Disable && m_curValue > m_minValue);
        m_plusButton.Allow(!Disable && m_curValue < m_maxValue);
        m_maxButton.Allow(!Disable && m_curValue < m_maxValue);
        m_confirmButton.Allow(!Disable && m_curValue > 0);
        if (withNoti && before != m_curValue)
            OnUpdateCount?.Invoke(m_itemInstance, m_curValue);
    }

    /// <summary>Takes the item's count from a list of chosen amounts; an item that is not in it keeps its count.</summary>
    public void UpdateCount(List<CPack> packs)
    {
        if (m_itemInstance is { } item && packs.Find(pack => pack.id == item.Id) is { } chosen)
            UpdateCount(chosen.count, withNoti: false);
    }

    public uint GetCurrentValue() => m_curValue;

    public void OnMinus() => UpdateCount(Math.Max(m_curValue, 1) - 1);

    public void OnPlus() => UpdateCount(m_curValue + 1);

    public void OnMax() => UpdateCount(m_maxValue);

    public void OnCancel() => UpdateCount(0);

    public void OnSliderValueChange()
    {
        if (m_countSlider.Alive())
            UpdateCount(m_minValue + (uint)((m_maxValue - m_minValue) * (double)m_countSlider.Value));
    }

    public void OnConfirm()
    {
        OnConfirmCallback?.Invoke(m_itemInstance, m_curValue);
        CloseDialog();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_itemInstanceInfo ??= Get<ItemInstanceInfo>();
    }
}
