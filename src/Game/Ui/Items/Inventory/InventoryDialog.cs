using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The player's inventory, with buttons to wear, use, sell and disassemble items.</summary>
public partial class InventoryDialog : Dialog
{
    public enum SelectionType { Sale = 0, Disassemble = 1, None = 2 }

    /// <summary>A tab: one category with its types, or a group of categories.</summary>
    public sealed class MainFilter
    {
        public string m_name = "";
        public Node? m_subFilterGroup;

        /// <summary>Switched on when the tab opens without a chosen sub-filter.</summary>
        public Toggle? m_defaultSubFilter;

        /// <summary>True: the name is a category and the sub-filters are its types. False: the sub-filters are categories.</summary>
        public bool m_isItemCategory;

        public Node? m_newMark;
        public TypeFilter[] m_typeFilterArray = [];

        /// <summary>A second row of toggles, each named after a gear part. The list begins below it.</summary>
        public Widget? m_partsGroup;
    }

    /// <summary>A sub-filter of a tab. The one named "ALL" lists everything.</summary>
    public sealed class TypeFilter
    {
        public string m_name = "";
        public Node? m_newMark;
    }

    private const string All = "ALL";

    private MainFilter[] m_mainFilterArray = [];
    private ItemInfoPanel? m_itemInfoPanel;
    private ItemListPanel? m_itemListPanel;
    private Node[] m_defaultModeObjects = [], m_selectionModeObjects = [];
    private Widget? m_listWindow;
    private float m_listTop;
    private Label? m_curCapacityLabel, m_maxCapacityLabel, m_selectionGuideLabel, m_selectionCountLabel, m_selectionSumLabel;

    /// <summary>Shown in the place of the item's panel while a promotion has closed it.</summary>
    private Node? m_closedPanelGuide;
    private Node? m_saleButtonObject, m_disassembleButtonObject, m_gradeFilterGroup, m_lockSell, m_lockDisassemble;
    private Button? m_disassembleButton;
    private Toggle[] m_gradeFilterArray = [];
    private MainFilter? m_curMainFilter;
    private Instance.Item? m_itemInstance;
    private SelectionType m_selectionType = SelectionType.None;

    // ---------- filters ----------

    public void OnMainFilter(string name)
    {
        if (Toggle.Current is not { Value: false })
            SetMainFilter(name);
    }

    // The node name of a pressed toggle is the category, type or gear part to list.
    public void OnCategoryToggle()
    {
        if (Toggle.Current is { Value: true } toggle && toggle.Node.Name != m_itemListPanel.OrNull()?.MainFilter)
            SetCategory(toggle.Node.Name);
    }

    public void OnTypeToggle()
    {
        if (Toggle.Current is not { Value: true } toggle)
            return;
        m_itemListPanel.OrNull()?.TypeFilter = FilterOf(toggle);
        Run(DelayedUpdateList());
    }

    public void OnPartsToggle()
    {
        if (Toggle.Current is not { Value: true } toggle)
            return;
        m_itemListPanel.OrNull()?.PartFilter = FilterOf(toggle);
        Run(DelayedUpdateList());
    }

    /// <summary>Opens a tab, with the sub-filters that were chosen when it was last open.</summary>
    public void SetMainFilter(string filterName)
    {
        if (Array.Find(m_mainFilterArray, filter => string.Equals(filter.m_name, filterName, StringComparison.OrdinalIgnoreCase)) is not { } tab)
            return;
        if (tab != m_curMainFilter)
        {
            ShowSubFilters(m_curMainFilter, false);
            ShowSubFilters(m_curMainFilter = tab, true);
            m_listWindow.OrNull()?.Top = m_listTop + (tab.m_partsGroup?.Height ?? 0);
            var chosen = ChosenOf(tab.m_subFilterGroup);
            if (tab.m_isItemCategory)
            {
                SetCategory(tab.m_name);
                m_itemListPanel.OrNull()?.TypeFilter = FilterOf(chosen);
                m_itemListPanel.OrNull()?.PartFilter = FilterOf(ChosenOf(tab.m_partsGroup?.Node));
            }
            else if (chosen is not null)
                SetCategory(chosen.Node.Name);
            if (chosen is null)
                Run(DelayedToggle());
        }
        OnUpdateNotiTags();
    }

    public void SetCategory(string category)
    {
        m_itemListPanel.OrNull()?.MainFilter = category;
        Run(DelayedUpdateList());
    }

    /// <summary>Hides the item's panel.</summary>
    public void SetLeftFrame() => m_itemInfoPanel.Reveal(false);

    private static Toggle? ChosenOf(Node? group) => group?.GetAllBelow<Toggle>().FirstOrDefault(toggle => toggle.Value);

    private static string? FilterOf(Toggle? toggle) => toggle?.Node.Name is { } name and not All ? name : null;

    private static void ShowSubFilters(MainFilter? tab, bool visible)
    {
        tab?.m_subFilterGroup.Reveal(visible);
        tab?.m_partsGroup.Reveal(visible);
    }

    /// <summary>Updates the list in the next frame, when all filters are set.</summary>
    private IEnumerator<Wait> DelayedUpdateList()
    {
        m_itemListPanel.OrNull()?.UpdateAnchors();
        yield return Wait.Frame;
        m_itemListPanel.OrNull()?.UpdateList(false);
        ShowMode();
    }

    private IEnumerator<Wait> DelayedToggle()
    {
        yield return Wait.Frame;
        m_curMainFilter?.m_defaultSubFilter.OrNull()?.Value = true;
    }

    private void OnUpdateNotiTags()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        foreach (var tab in m_mainFilterArray)
        {
            foreach (var filter in tab.m_typeFilterArray)
                filter.m_newMark.Reveal(IsNew(tab, filter));
            tab.m_newMark.Reveal(tab.m_isItemCategory
                ? player.HasNewItemInstance(tab.m_name, null, null) : Array.Exists(tab.m_typeFilterArray, filter => IsNew(tab, filter)));
        }

        bool IsNew(MainFilter tab, TypeFilter filter) =>
            tab.m_isItemCategory ? player.HasNewItemInstance(tab.m_name, filter.m_name == All ? null : filter.m_name, null) : player.HasNewItemInstance(filter.m_name, null, null);
    }

    private void OnUpdateCapacity()
    {
        m_curCapacityLabel.Print(Utils.Format("{0:n0}", PlayerManager.LocalPlayer?.Inventory.Count ?? 0));
        m_maxCapacityLabel.Print(Utils.Format("/ {0:n0}", PlayerManager.LocalPlayer?.ItemInvenSize ?? 0));
    }

    public void OnSelectedExpand() => ExtendSlotDialog.Offer(ExtendSlotDialog.Type.EQUIPMENT);

    /// <summary>An item that has gone, such as the last one sold, leaves the panel with an empty list.</summary>
    private void OnUpdatedList()
    {
        if (m_itemListPanel.OrNull()?.FocusedData is null)
            OnSelectedItem(null);
        UpdateSelectionSum();
    }

    /// <summary>Shows the item, also after its panel has closed for a promotion.</summary>
    private void OnSelectedItem(Instance.Item? item)
    {
        m_itemInstance = item;
        m_disassembleButton.Reveal(item?.Reference is { IsDisassembleType: true });
        if (item is null)
        {
            m_itemInfoPanel.OrNull()?.OnSelectedItem();
            SetLeftFrame();
            return;
        }
        m_itemInfoPanel.Reveal(true);
        if (m_itemInfoPanel is { IsActive: false })
            m_itemInfoPanel.Open();
        m_itemInfoPanel.OrNull()?.SetItem(item);
        PlayerManager.LocalPlayer?.ClearNewItemFlag(item);
    }

    // ---------- life ----------

    /// <summary>Leaves the selection mode first, and the page at the next press.</summary>
    public override bool TryBackKey()
    {
        if (m_selectionType == SelectionType.None)
            return base.TryBackKey();
        OnCancelSelectionMode();
        return false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_listTop = m_listWindow?.Top ?? 0;
        foreach (var tab in m_mainFilterArray)
            ShowSubFilters(tab, false);
        if (m_itemListPanel.Alive())
        {
            m_itemListPanel.OnFocusedCallback = OnSelectedItem;
            m_itemListPanel.OnToggleCallback = (_, _) => UpdateSelectionSum();
            m_itemListPanel.OnUpdatedCallback = OnUpdatedList;
        }
        m_lockSell.Reveal(PlayerManager.LocalPlayer is not { IsUnlockUnitSellSystem: true });
        m_lockDisassemble.Reveal(PlayerManager.LocalPlayer is not { IsUnlockDisassembleSystem: true });
        ShowMode();
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, OnUpdateNotiTags);
        Bus.Listen(Message.UPDATE_SLOT_CAPACITY, OnUpdateCapacity);
        Bus.Listen(Message.UPDATE_ITEM_LIST, OnUpdateCapacity);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_curMainFilter is null && m_mainFilterArray.Length > 0)
            SetMainFilter(m_mainFilterArray[0].m_name);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        m_closedPanelGuide.Reveal(m_itemInstance is not null && m_itemInfoPanel is { IsActive: false });
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        OnUpdateCapacity();
        OnUpdateNotiTags();
    }
}
