namespace OVMod.UI;

/// <summary>One visible row of a <see cref="ListPanel{T}"/>. It gets other data when the list scrolls.</summary>
public abstract class ListRows<T> : Component where T : class, IEquals, IId
{
    public delegate void onFocusedCallback(T? data);
    public delegate void onToggledCallback(T data, bool state);

    /// <summary>One element of the list: its data, whether it is selected, and with what count.</summary>
    public sealed class SlotStatus(T data, int index)
    {
        public readonly T m_data = data;
        public readonly int m_index = index;
        public bool m_toggleState;
        public uint m_count;
    }

    /// <summary>The elements of one row.</summary>
    public sealed class Elements
    {
        public readonly List<SlotStatus> m_slotList = [];

        public int Count => m_slotList.Count;

        public void Add(T data) => m_slotList.Add(new(data, m_slotList.Count));

        public void GetSelectedList(List<T> list) => list.AddRange(Chosen.Select(status => status.m_data));

        public void GetNonSelectedList(List<T> list) => list.AddRange(m_slotList.Except(Chosen).Select(status => status.m_data));

        public void GetSelectedCountList(List<CPack> list) => list.AddRange(Chosen.Select(status => new CPack(status.m_data.iId(), status.m_count)));

        public void SetCountClear() => m_slotList.ForEach(static status => status.m_count = 0);

        public void ClearSelection(T? exceptItem)
        {
            foreach (var status in m_slotList)
                if (exceptItem is null || !status.m_data.Equals((IEquals)exceptItem))
                    status.m_toggleState = false;
        }

        /// <summary>Selects or deselects an element. Returns false when the row does not have it or it is in that state already.</summary>
        public bool SetSelect(T item, bool state)
        {
            if (m_slotList.Find(status => status.m_toggleState != state && status.m_data.Equals((IEquals)item)) is not { } found)
                return false;
            found.m_toggleState = state;
            if (state)
                found.m_count = 1;
            return true;
        }

        private IEnumerable<SlotStatus> Chosen => m_slotList.Where(static status => status.m_toggleState);
    }

    protected Elements? m_elements;
    private Slot<T>[]? m_slotArray;
    private int m_listnum = -1;

    public ListPanel<T>? OwnerPanel { get; set; }

    /// <summary>The data that the row shows.</summary>
    public Elements? GetElements => m_elements;

    public int SlotCount => Slots.Length;

    /// <summary>The row's slots, in the order of their node names.</summary>
    protected Slot<T>[] Slots => m_slotArray ??=
        [.. Node.GetAllBelow<Slot<T>>(inactiveToo: true).OrderBy(slot => slot.Node.Name, StringComparer.Ordinal)];

    /// <summary>The index of the data that the row shows; -1 before the first data.</summary>
    public int GetListNum() => m_listnum;

    public void SetData(Elements elements, int listnum)
    {
        (m_elements, m_listnum) = (elements, listnum);
        UpdateData();
    }

    public virtual void UpdateData()
    {
        var shown = m_elements?.m_slotList ?? [];
        for (var i = 0; i < Slots.Length; i++)
        {
            Slots[i].Node.SetActive(i < shown.Count);
            if (i < shown.Count)
                Slots[i].SetInstance(shown[i].m_data, shown[i].m_toggleState ? shown[i].m_count : 0);
        }
        UpdateSelection();
        UpdateFocused();
    }

    public void UpdateSelection()
    {
        for (var i = 0; i < (m_elements?.Count ?? 0); i++)
        {
            var status = m_elements!.m_slotList[i];
            Slots[i].ToggleMode = OwnerPanel?.ToggleMode == true && IsSelectable(status.m_data);
            Slots[i].SetToggle(status.m_toggleState);
        }
    }

    public void UpdateFocused()
    {
        for (var i = 0; i < (m_elements?.Count ?? 0); i++)
            Slots[i].SetFocused(OwnerPanel?.FocusedData is { } focused && m_elements!.m_slotList[i].m_data.Equals((IEquals)focused));
    }

    public virtual bool IsSelectable(T? data) => true;

    /// <summary>A click on a slot of the row or on a child of that slot.</summary>
    public virtual void OnSelected(object? pressed)
    {
        if (StatusOf(pressed) is not { } status || OwnerPanel is not { } owner)
            return;
        owner.OnFocusedElement(status.m_data);
        if (owner.ToggleMode && IsSelectable(status.m_data))
            Select(status, !status.m_toggleState, 1);
    }

    protected SlotStatus? StatusOf(object? pressed)
    {
        var node = pressed as Node;
        var slot = node?.Get<Slot<T>>() ?? node?.GetAbove<Slot<T>>();
        var index = slot is null ? -1 : Array.IndexOf(Slots, slot);
        return index >= 0 && index < (m_elements?.Count ?? 0) ? m_elements!.m_slotList[index] : null;
    }

    protected void Select(SlotStatus status, bool state, uint count)
    {
        (status.m_toggleState, status.m_count) = (state, count);
        if (m_elements?.m_slotList.Contains(status) == true)
            UpdateData();
        OwnerPanel?.OnToggleElement(status.m_data, state);
    }
}
