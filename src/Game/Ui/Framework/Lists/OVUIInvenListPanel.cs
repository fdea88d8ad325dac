/*
 * Keeps the filter, sort order and direction of a list and starts a new build when one of them
 * changes. The setters lead to OnUpdateList, which runs the subclass's _updateList as a routine,
 * or only notes the request while the node is inactive, for OnEnable to make good. A build should
 * call CleanupList first and ResetList last. Elements report back through the On...Element
 * methods, of which the two for selection call the registered handlers.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>
/// The base of lists with a filter and a sort order. Subclasses build the elements. A change while the panel is hidden
/// takes effect when it shows again.
/// </summary>
public abstract class OVUIInvenListPanel : Panel
{
    /// <summary>A button or toggle that sets the filter.</summary>
    public sealed class Filter
    {
        public string m_name = "";

        /// <summary>The sub-filter that it stands for; empty for any.</summary>
        public string m_sub = "";
        public Button? m_button;
        public Toggle? m_toggle;

        /// <summary>Shown while the toggle is on.</summary>
        public Node? m_subObjects;
        public bool m_withoutEquipped;
    }

    protected bool m_listUpAtOpen = true;
    protected string m_defSortType = "GRADE", m_defFilter = "", m_defSubFilter = "";
    protected Filter[] m_filterInfo = [];
    protected OVUIScrollViewHelper? m_scrollViewHelper;
    protected Node? m_loadingObject;
    protected Toggle? m_defSortToggle;
    protected Label? m_labelElementCount;
    protected bool m_withoutEquipped;
    protected Filter? m_curFilter;

    private readonly List<Action<OVInvenElement>> m_selectHandler = [], m_deselectHandler = [];
    private string m_forceFilter = "", m_forceSubFilter = "", m_filter = "", m_subFilter = "", m_sortType = "";
    private Action<string>? m_filterHandler;
    /// <summary>
    /// m_initialized turns true with the first finished build; m_reservedUpdateList marks an update
    /// asked for while the node was inactive.
    /// </summary>
    private bool m_ascending, m_initialized, m_reservedUpdateList;
    private Routine? m_updating;

    public string SortType => m_sortType;
    public bool IsAscending => m_ascending;
    public string MainFilter => m_filter;
    public string SubFilterType => m_subFilter;
    public bool IsInitialized => m_initialized;

    /// <summary>
    /// Read by Open, where a filter that is not empty goes before the default. Call it before
    /// opening.
    /// </summary>
    public void SetForceFilter(string? filter, string? subFilter) => (m_forceFilter, m_forceSubFilter) = (filter ?? "", subFilter ?? "");

    public void SetFilterHandler(Action<string>? handler) => m_filterHandler = handler;

    public void AddSelectHandler(Action<OVInvenElement>? select, Action<OVInvenElement>? deselect = null)
    {
        if (select is not null)
            m_selectHandler.Add(select);
        if (deselect is not null)
            m_deselectHandler.Add(deselect);
    }

    public override void Open()
    {
        base.Open();
        // Set directly and not through SetSortType, which would start a build before the filter is
        // chosen.
        m_sortType = m_defSortType;
        if (m_defSortToggle.Alive())
            m_defSortToggle.Value = true;
        if (!m_listUpAtOpen)
            return;
        if (m_forceFilter.Length > 0)
            SetFilter(m_forceFilter, m_forceSubFilter);
        else
            SetFilter(m_defFilter, m_defSubFilter);
    }

    public bool SetFilter(string? filter) => SetFilter(filter, null);

    /// <summary>Sets the filter and rebuilds the list. Returns false, without rebuilding, if the filter was set already.</summary>
    public virtual bool SetFilter(string? filter, string? subFilter)
    {
        if (string.IsNullOrEmpty(filter))
            filter = m_defFilter;
        subFilter ??= "";
        // An empty stored filter never counts as set already, so the first call goes through even
        // if the default is empty too.
        if (m_filter.Length > 0 && m_filter == filter && m_subFilter == subFilter)
            return false;
        // Stored first, because the toggles below report their change at once, and that call must find the filter set.
        (m_filter, m_subFilter) = (filter, subFilter);
        // Holds if no entry fits; m_curFilter then keeps its former entry. If several fit, the
        // last one decides both.
        m_withoutEquipped = true;
        foreach (var info in m_filterInfo)
        {
            // An entry without a sub-filter fits each sub-filter of its name; one with "A" fits
            // only when "A" is asked for.
            var fits = info.m_name == filter && (info.m_sub.Length == 0 || info.m_sub == subFilter);
            if (fits)
                (m_curFilter, m_withoutEquipped) = (info, info.m_withoutEquipped);
            // The button of the active filter is disabled, so it cannot be pressed again.
            if (info.m_button.Alive())
                info.m_button.Enabled = !fits;
            if (info.m_toggle.Alive())
                info.m_toggle.Value = fits;
            // Read back from the toggle, so the objects follow the state it really took; without a
            // toggle they follow the match.
            info.m_subObjects.Reveal(info.m_toggle.OrNull()?.Value ?? fits);
        }
        // The handler hears of the filter before the build starts, so what it sets up is ready for
        // the new elements.
        m_filterHandler?.Invoke(filter);
        OnUpdateList();
        return true;
    }

    public virtual bool SetSortType(string type)
    {
        if (m_sortType.Length > 0 && m_sortType == type)
            return false;
        m_sortType = type;
        OnUpdateList();
        return true;
    }

    public virtual bool SetAscending(bool enable)
    {
        if (m_ascending == enable)
            return false;
        m_ascending = enable;
        OnUpdateList();
        return true;
    }

    public void OnSelectedSortGrade() => OnSort(() => SetSortType("GRADE"));

    public void OnSelectedSortLevel() => OnSort(() => SetSortType("LEVEL"));

    public void OnSelectedSortGradeAscending() => OnSort(() => SetAscending(true));

    public void OnSelectedSortGradeDescending() => OnSort(() => SetAscending(false));

    public virtual void UpdateList() => OnUpdateList();

    public virtual void OnUpdateList()
    {
        // Assigned on each call, so an update on an active node also clears an older reservation.
        m_reservedUpdateList = !Node.IsActive;
        if (m_reservedUpdateList)
            return;
        m_updating?.Stop(); // two updates at once would list everything twice
        m_updating = Run(_updateList());
    }

    /// <summary>Updates every element in place.</summary>
    public virtual void Refresh()
    {
        foreach (var element in m_scrollViewHelper.OrNull()?.Elements ?? [])
            element.Get<OVInvenElement>()?.UpdateInfo();
    }

    public void Remove(string id)
    {
        // Takes the first element with this id; an unknown id or a missing view leaves list and
        // count alone.
        if (m_scrollViewHelper?.Elements.FirstOrDefault(element => element.Get<OVInvenElement>()?.GetElementId() == id) is not { } found)
            return;
        m_scrollViewHelper.Remove(found);
        SetElementCount(m_scrollViewHelper.Elements.Count);
    }

    public void SetElementCount(int current, int max = 0)
    {
        // Without a maximum only the count appears: 12 gives "12", and 12 with a maximum of 50
        // gives "12/50".
        m_labelElementCount.Print(max <= 0 ? Utils.Format("{0}", current) : Utils.Format("{0}/{1}", current, max));
    }

    public virtual void OnSelectedElement(OVInvenElement element)
    {
        // Loops over a copy, because a handler that adds another one would otherwise break the
        // enumeration.
        foreach (var handler in m_selectHandler.ToArray())
            handler(element);
    }

    public virtual void OnDeselectedElement(OVInvenElement element)
    {
        foreach (var handler in m_deselectHandler.ToArray())
            handler(element);
    }

    /// <summary>
    /// This and the four methods below do nothing here; a subclass overrides those its elements'
    /// buttons need.
    /// </summary>
    public virtual void OnSellElement(OVInvenElement element) { }

    public virtual void OnUpgradeElement(OVInvenElement element) { }

    public virtual void OnEquipElement(OVInvenElement element) { }

    public virtual void OnUnequipElement(OVInvenElement element) { }

    public virtual void OnInfoElement(OVInvenElement element) { }

    /// <summary>Builds the list: <see cref="CleanupList"/>, the elements, <see cref="ResetList"/>.</summary>
    protected abstract IEnumerator<Wait> _updateList();

    protected virtual void CleanupList()
    {
        // The loading object stays visible until ResetList hides it, so a build that ends without
        // that call leaves it showing.
        m_loadingObject.Reveal(true);
        m_scrollViewHelper.OrNull()?.Clear();
    }

    protected void ResetList()
    {
        m_scrollViewHelper.OrNull()?.ResetPosition();
        m_loadingObject.Reveal(false);
        // From here on the sort methods react.
        m_initialized = true;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // The node is active again, so this call runs the build and clears the reservation.
        if (m_reservedUpdateList)
            OnUpdateList();
    }

    private void OnSort(Func<bool> change)
    {
        // A toggle also reports when it goes off, and it may report before the first build is
        // done; only being switched on after that counts as a choice.
        if (m_initialized && Toggle.Current is { Value: true })
            change();
    }
}
