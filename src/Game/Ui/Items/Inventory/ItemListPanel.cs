using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the player's items that pass the filters: worn ones first, then by grade.</summary>
public class ItemListPanel : ListPanel<Instance.Item>
{
    /// <summary>A tab, named after a category or after a type of the default category.</summary>
    public sealed class Filter
    {
        public string m_name = "";
        public Toggle? m_toggle;
        public Node? m_newInstanceMark;

        /// <summary>Leaves out worn items while this tab is chosen.</summary>
        public bool m_withoutEquipped;
    }

    private Filter[] m_filterInfo = [], m_typeInfoArray = [];
    private string m_defFilter = "";

    /// <summary>The category that <see cref="ListUp"/> shows; empty for the default one.</summary>
    private string m_forceFilter = "";

    protected Instance.Character? m_character;
    protected bool m_withoutEquipped = true, m_autoListUp = true;
    protected Toggle? m_sortToggle;
    private string m_filter = "", m_filterType = "", m_filterPart = "";
    private int m_filterGrade = -1;
    private bool[] m_gradeSelection = new bool[6];
    private Instance.Item? m_excludeItem;
    private bool m_excludeUpgraded, m_onlyUpgradedMax, m_isGradeAscending = true;

    /// <summary>Whether lower grades come first.</summary>
    public bool IsGradeAscending { get => m_isGradeAscending; set => m_isGradeAscending = value; }

    /// <summary>Called for each quantity picker of a row, every time the row gets new data.</summary>
    public Action<ItemCountPanel>? OnPickerShown { get; set; }

    /// <summary>The category to list; empty for all. Setting it clears the filters for type and part.</summary>
    public string MainFilter
    {
        get => m_filter;
        set
        {
            (m_filter, m_filterType, m_filterPart) = (value, "", "");
            Filtered();
        }
    }

    public string? TypeFilter
    {
        set
        {
            if (m_filterType.Length > 0 && m_filterType == value)
                return;
            m_filterType = value ?? "";
            Filtered();
        }
    }

    public string? PartFilter
    {
        set
        {
            m_filterPart = value ?? "";
            Filtered();
        }
    }

    public int GradeFilter
    {
        set
        {
            m_filterGrade = value;
            Filtered();
        }
    }

    /// <summary>Lists the items for a unit. The weapon tab is hidden for a unit with a built-in weapon.</summary>
    public void SetCharacter(Instance.Character? unit)
    {
        m_character = unit;
        var hasOwnWeapon = unit is { IsPrivateWeapon: true };
        Array.Find(m_filterInfo, tab => tab.m_name == "WEAPON")?.m_toggle.Reveal(!hasOwnWeapon);
        if (m_filter.Length == 0)
            ListUp();
        else
            SetFilter(m_filter);
        if (hasOwnWeapon && m_filter == "WEAPON")
            SetFilter(Array.Find(m_filterInfo, tab => tab.m_name != "WEAPON")?.m_name);
    }

    public void ListUp() => SetFilter(m_forceFilter);

    /// <summary>Changes the tab, and lists all parts. The new marks of what was listed are cleared.</summary>
    public void SetFilter(string? filter)
    {
        filter = string.IsNullOrEmpty(filter) ? m_defFilter : filter;
        if (filter != m_filter && Array.Exists(m_filterInfo, tab => tab.m_name == m_filter))
            foreach (var status in All)
                PlayerManager.LocalPlayer?.ClearNewItemFlag(status.m_data);
        (m_filter, m_filterPart) = (filter, "");
        m_withoutEquipped = Array.Find(m_filterInfo, tab => tab.m_name == filter)?.m_withoutEquipped ?? true;
        foreach (var tab in m_filterInfo)
            tab.m_toggle.OrNull()?.Set(tab.m_name == filter, quietly: true);
        OnUpdateNotiTags();
        UpdateList(false);
    }

    public void OnSelectedFilter()
    {
        if (Toggle.Current is { Value: true } toggle && toggle.Node.Name != m_filter)
            SetFilter(toggle.Node.Name);
    }

    public void OnSelectedType()
    {
        if (Toggle.Current is { Value: true } toggle)
            TypeFilter = toggle.Node.Name == "ALL" ? null : toggle.Node.Name;
    }

    public void OnSelectedParts()
    {
        if (Toggle.Current is { Value: true } toggle)
            PartFilter = toggle.Node.Name == "ALL" ? null : toggle.Node.Name;
    }

    /// <summary>Updates the list after an item was equipped or unequipped: a list without worn items is rebuilt, any other only redraws its marks.</summary>
    public void RemoveItem()
    {
        if (!m_withoutEquipped)
            m_wrapContent.OrNull()?.Refresh();
        else if (IsInitialized)
            UpdateList();
    }

    public void OnUpdateNotiTags()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        foreach (var tab in m_filterInfo)
            tab.m_newInstanceMark.Reveal(player.Inventory.GetList(false, item => item.IsNew && item.Reference!.Category == tab.m_name && IsOffered(item)).Count > 0);
        foreach (var tab in m_typeInfoArray)
            tab.m_newInstanceMark.Reveal(player.HasNewItemInstance(m_defFilter, tab.m_name, null));
    }

    public void SetExcludeItem(Instance.Item? item)
    {
        m_excludeItem = item;
        Relist();
    }

    public void SetExcludeUpgradedItem(bool exclude)
    {
        m_excludeUpgraded = exclude;
        Relist();
    }

    public void SetFilterMaxUpgrade(bool onlyMax)
    {
        m_onlyUpgradedMax = onlyMax;
        Relist();
    }

    /// <summary>Lists the player's present items. When the focused one is gone, the first gets the focus.</summary>
    public override void UpdateList() => UpdateList(m_focusedData is { Count: > 0 } focused && PlayerManager.LocalPlayer?.Inventory.Find(focused.Id) == focused);

    public void OnSort()
    {
        if (!IsInitialized || Toggle.Current is not { } toggle || toggle.Value == IsGradeAscending)
            return;
        IsGradeAscending = toggle.Value;
        UpdateList(true);
    }

    public void SelectItem(Instance.Item item, bool state)
    {
        if (!item.IsEquipped && m_elementList.Exists(row => row.SetSelect(item, state)))
            m_wrapContent.OrNull()?.Refresh();
    }

    public void ClearSelection(Instance.Item? exceptItem)
    {
        foreach (var row in m_elementList)
            row.ClearSelection(exceptItem);
        m_wrapContent.OrNull()?.Refresh();
    }

    /// <summary>
    /// Selects the listed items of the grades that are newly chosen, up to the limit, and deselects those of grades that are
    /// no longer chosen; index 0 stands for grade 1. All others stay as they are, also upgraded and worn ones.
    /// </summary>
    public void SetGradeSelection(bool[] gradeSelection)
    {
        var room = MostSelected - GetSelectedList().Count;
        foreach (var status in PlainItems)
            if (status.m_data.Reference!.Grade is var grade && gradeSelection[grade - 1] is var isChosen && isChosen != m_gradeSelection[grade - 1])
                (status.m_toggleState, status.m_count) = (isChosen && (status.m_toggleState || room-- > 0), 1);
        m_gradeSelection = gradeSelection;
        m_wrapContent.OrNull()?.Refresh();
    }

    /// <summary>Whether the list has items of a grade that <see cref="SetGradeSelection"/> can select.</summary>
    public bool HasGrade(int grade) => PlainItems.Any(status => status.m_data.Reference!.Grade == grade);

    /// <summary>Forgets the chosen grades of which no item is selected any more, and returns the others.</summary>
    public bool[] UpdateGradeSelection() => m_gradeSelection =
        [.. m_gradeSelection.Select((isChosen, i) => isChosen && PlainItems.Any(status => status.m_toggleState && status.m_data.Reference!.Grade == i + 1))];

    /// <summary>Whether one more item can be selected.</summary>
    public bool CheckSelectMaxItem() => GetSelectedList().Count < MostSelected;

    /// <summary>Whether the list shows an item if its filters let it pass.</summary>
    protected virtual bool IsOffered(Instance.Item item) => true;

    protected virtual bool IsPassedFilter(Instance.Item item)
    {
        if (m_excludeItem?.Equals(item) == true || m_excludeUpgraded && item.Upgrade > 0 || m_onlyUpgradedMax && item.IsUpgradable)
            return false;
        return item.Reference is { } reference && IsOffered(item)
            && (m_filter.Length == 0 || reference.Category == m_filter)
            && (m_filterGrade < 0 || reference.Grade == m_filterGrade)
            && (m_filterType.Length == 0 || reference.Type == m_filterType)
            && (m_filterPart.Length == 0 || reference.Parts == m_filterPart);
    }

    protected override List<Instance.Item> GetDataSource()
    {
        var list = PlayerManager.LocalPlayer?.Inventory.GetList(m_withoutEquipped, IsPassedFilter) ?? [];
        var isSortable = ItemTable.IsSortable(m_filter);
        m_sortToggle.Reveal(isSortable);
        list.Sort(isSortable ? CompareGrade : CompareCategory);
        return list;
    }

    protected override void OnInitializeItem(Node go, int wrapIndex, int realIndex)
    {
        base.OnInitializeItem(go, wrapIndex, realIndex);
        if (OnPickerShown is { } shown)
            foreach (var picker in go.GetAllBelow<ItemCountPanel>())
                shown(picker);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ITEM_LIST, UpdateList);
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, RemoveItem);
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, OnUpdateNotiTags);
    }

    private IEnumerable<ListRows<Instance.Item>.SlotStatus> PlainItems =>
        All.Where(static status => status.m_data is { IsEquipped: false, Upgrade: 0, Reference.Grade: > 0 });

    private static int MostSelected => Configure.Instance.GetInteger("GRADE_SELECTION", 0);

    private int CompareGrade(Instance.Item a, Instance.Item b)
    {
        if (a.IsEquipped != b.IsEquipped)
            return a.IsEquipped ? -1 : 1;
        var byGrade = a.Reference!.Grade.CompareTo(b.Reference!.Grade);
        if (byGrade != 0)
            return IsGradeAscending ? byGrade : -byGrade;
        if (a.Upgrade != b.Upgrade)
            return b.Upgrade.CompareTo(a.Upgrade);
        return CompareText(a.RefId, b.RefId) is var byKind and not 0 ? byKind : CompareText(a.Id, b.Id);
    }

    private static int CompareCategory(Instance.Item a, Instance.Item b) =>
        CompareText(a.Reference!.Category, b.Reference!.Category) is var byCategory and not 0 ? byCategory : CompareText(a.RefId, b.RefId);

    private static int CompareText(string a, string b) => string.Compare(a, b, CultureInfo.InvariantCulture, CompareOptions.None);

    private void Filtered()
    {
        if (m_autoListUp)
            Relist();
    }

    private void Relist()
    {
        if (IsInitialized)
            UpdateList(false);
    }
}
