using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>All that the player owns and could wear, use, sell or take apart.</summary>
public partial class InventoryDialog : Dialog
{
    public enum SelectionType { Sale = 0, Disassemble = 1, None = 2 }

    /// <summary>A tab: one category with its types, or a group of categories.</summary>
    public sealed class MainFilter
    {
        public string m_name = "";
        public Node? m_subFilterGroup;
        public bool m_isItemCategory;
        public Node? m_newMark;
        public TypeFilter[] m_typeFilterArray = [];

        /// <summary>Chosen last.</summary>
        internal string m_current = "";
    }

    /// <summary>What narrows a tab; "ALL" does not.</summary>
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
    private Label? m_curCapacityLabel, m_maxCapacityLabel, m_selectionGuideLabel, m_selectionCountLabel;
    private Node? m_saleButtonObject, m_disassembleButtonObject, m_gradeFilterGroup, m_lockSell, m_lockDisassemble;
    private Button? m_disassembleButton;
    private Toggle[] m_gradeFilterArray = [];
    private readonly bool[] m_gradeSelection = new bool[6];
    private MainFilter? m_curMainFilter;
    private Instance.Item? m_itemInstance;
    private SelectionType m_selectionType = SelectionType.None;

    // ---------- filters ----------

    public void OnMainFilter(string name)
    {
        if (Toggle.Current is not { Value: false })
            SetMainFilter(name);
    }

    /// <summary>Narrows the tab to a type, or a group to one of its categories.</summary>
    public void OnSubFilter(string name)
    {
        if (Toggle.Current is { Value: false } || m_curMainFilter is not { } tab || tab.m_current == name || !Array.Exists(tab.m_typeFilterArray, filter => filter.m_name == name))
            return;
        tab.m_current = name;
        List(tab);
    }

    public void SetMainFilter(string filterName)
    {
        if (Array.Find(m_mainFilterArray, filter => string.Equals(filter.m_name, filterName, StringComparison.OrdinalIgnoreCase)) is not { } tab)
            return;
        if (tab == m_curMainFilter)
        {
            OnUpdateNotiTags();
            return;
        }
        m_curMainFilter?.m_subFilterGroup.Reveal(false);
        m_curMainFilter = tab;
        if (tab.m_current.Length == 0)
            tab.m_current = tab.m_typeFilterArray.Length > 0 ? tab.m_typeFilterArray[0].m_name : All;
        tab.m_subFilterGroup.Reveal(true);
        List(tab);
    }

    private void List(MainFilter tab)
    {
        if (m_itemListPanel.Alive())
        {
            m_itemListPanel.MainFilter = tab.m_isItemCategory ? tab.m_name : tab.m_current;
            m_itemListPanel.TypeFilter = tab.m_isItemCategory && tab.m_current != All ? tab.m_current : null;
            m_itemListPanel.UpdateList(false);
        }
        UpdateSelectionCount();
        OnUpdateNotiTags();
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
            tab.m_isItemCategory ? player.HasNewItemInstance(tab.m_name, filter.m_name, null) : player.HasNewItemInstance(filter.m_name, null, null);
    }

    private void OnUpdateCapacity()
    {
        if (m_curCapacityLabel.Alive())
            m_curCapacityLabel.Text = Utils.Format("{0:n0}", PlayerManager.LocalPlayer?.Inventory.Count ?? 0);
        if (m_maxCapacityLabel.Alive())
            m_maxCapacityLabel.Text = Utils.Format("/ {0:n0}", PlayerManager.LocalPlayer?.ItemInvenSize ?? 0);
    }

    public void OnSelectedExpand() => ExtendSlotDialog.Offer(ExtendSlotDialog.Type.EQUIPMENT);

    private void OnSelectedItem(Instance.Item? item)
    {
        m_itemInstance = item;
        m_disassembleButton.Reveal(item?.Reference is { IsDisassembleType: true });
        if (!m_itemInfoPanel.Alive())
            return;
        m_itemInfoPanel.Node.SetActive(item is not null);
        if (item is null)
            return;
        m_itemInfoPanel.SetItem(item);
        PlayerManager.LocalPlayer?.ClearNewItemFlag(item);
    }

    // ---------- life ----------

    /// <summary>First leaves the choosing, then the page.</summary>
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
        foreach (var tab in m_mainFilterArray)
            tab.m_subFilterGroup.Reveal(false);
        if (m_itemListPanel.Alive())
        {
            m_itemListPanel.IsGradeAscending = false;
            m_itemListPanel.OnFocusedCallback = OnSelectedItem;
            m_itemListPanel.OnToggleCallback = (_, _) => UpdateSelectionCount();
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

    protected override void OnEnable()
    {
        base.OnEnable();
        OnUpdateCapacity();
        OnUpdateNotiTags();
    }
}
