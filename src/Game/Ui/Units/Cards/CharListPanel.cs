using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the catalogue's units at grade 1. After each change of the filters it selects the first unit.</summary>
public sealed class CharListPanel : Panel
{
    private ScrollView? m_scrollView;

    /// <summary>The entry template; entries are cloned under its parent.</summary>
    private Node? m_elementPrefab;
    private string m_categoryFilter = "NORMAL", m_vocationFilter = "", m_tendencyFilter = "NORMAL";
    private readonly List<CharInfo> m_elementList = [];
    private Action<Character>? m_selectCallback;

    /// <summary>Whether the list has been filled; before that the toggles have no effect.</summary>
    public bool IsInitialized { get; private set; }

    public Character? SelectedCharacter { get; private set; }

    public void SetSelectHandler(Action<Character>? handler) => m_selectCallback = handler;

    public void UpdateList()
    {
        var rows = CharacterTable.GetList(m_categoryFilter, m_vocationFilter, m_tendencyFilter, 1);
        while (m_elementList.Count < rows.Count && m_elementPrefab.OrNull()?.Clone(m_elementPrefab!.Parent).Get<CharInfo>() is { } card)
        {
            card.Node.Name = Utils.Format("Char {0:00}", m_elementList.Count);
            m_elementList.Add(card);
        }
        ClearList();
        foreach (var (card, row) in m_elementList.Zip(rows))
        {
            card.Reveal(true);
            card.SetCharacter(row);
        }
        IsInitialized = true;
        if (rows is [var first, ..])
            Select(first);
    }

    public void ClearList()
    {
        foreach (var card in m_elementList)
            card.Reveal(false);
        m_scrollView.OrNull()?.ResetPosition();
    }

    public void OnSelectCharacter()
    {
        if (Button.Current?.Node.Get<CharInfo>()?.DBCharacter is { } row)
            Select(row);
    }

    /// <summary>Sets the vocation to list; "ALL" lists every one. Returns false when that one is set already.</summary>
    public bool SetVocationFilter(string vocation, bool update) => Narrow(ref m_vocationFilter, vocation, update);

    public bool SetTendencyFilter(string tendency, bool update) => Narrow(ref m_tendencyFilter, tendency, update);

    // The node name of a pressed toggle is the vocation or tendency to list.
    public void OnVocationFilter()
    {
        if (IsInitialized && Toggle.Current is { Value: true } toggle)
            SetVocationFilter(toggle.Node.Name, true);
    }

    public void OnTendencyFilter()
    {
        if (IsInitialized && Toggle.Current is { Value: true } toggle)
            SetTendencyFilter(toggle.Node.Name, true);
    }

    /// <summary>Highlights the card of the given unit and no other.</summary>
    public void UpdateSelecion(Character row)
    {
        foreach (var card in m_elementList)
            card.SetSelected(card.DBCharacter?.Id == row.Id);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_elementPrefab.Reveal(false);
    }

    protected override void OnDisable() => SelectedCharacter = null;

    private bool Narrow(ref string filter, string name, bool update)
    {
        var wanted = name == "ALL" ? "" : name;
        if (filter.Length > 0 && filter == wanted)
            return false;
        filter = wanted;
        if (update)
            UpdateList();
        return true;
    }

    private void Select(Character row)
    {
        UpdateSelecion(row);
        if (SelectedCharacter?.Id == row.Id)
            return;
        SelectedCharacter = row;
        m_selectCallback?.Invoke(row);
    }
}
