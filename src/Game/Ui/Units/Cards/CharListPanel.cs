using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The units of the catalogue at their first grade. After every change of the filters the first one is picked.</summary>
public sealed class CharListPanel : Panel
{
    private ScrollView? m_scrollView;

    /// <summary>The card of one unit; its copies stand beside it.</summary>
    private Node? m_elementPrefab;
    private string m_categoryFilter = "NORMAL", m_vocationFilter = "", m_tendencyFilter = "NORMAL";
    private readonly List<CharInfo> m_elementList = [];
    private Action<Character>? m_selectCallback;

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
        for (var i = 0; i < m_elementList.Count; i++)
        {
            m_elementList[i].Node.SetActive(i < rows.Count);
            m_elementList[i].SetCharacter(i < rows.Count ? rows[i] : null);
        }
        m_scrollView.OrNull()?.ResetPosition();
        if (rows is [var first, ..])
            Select(first);
    }

    public void OnSelectCharacter()
    {
        if (Button.Current?.Node.Get<CharInfo>()?.DBCharacter is { } row)
            Select(row);
    }

    /// <summary>The pressed toggle is called like the vocation.</summary>
    public void OnVocationFilter()
    {
        if (Toggle.Current is { Value: true } toggle)
            Narrow(ref m_vocationFilter, toggle.Node.Name == "ALL" ? "" : toggle.Node.Name);
    }

    public void OnTendencyFilter()
    {
        if (Toggle.Current is { Value: true } toggle)
            Narrow(ref m_tendencyFilter, toggle.Node.Name);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_elementPrefab.Reveal(false);
    }

    private void Narrow(ref string filter, string wanted)
    {
        if (filter == wanted)
            return;
        filter = wanted;
        UpdateList();
    }

    private void Select(Character row)
    {
        foreach (var card in m_elementList)
            card.SetSelected(card.DBCharacter?.Id == row.Id);
        if (SelectedCharacter?.Id == row.Id)
            return;
        SelectedCharacter = row;
        m_selectCallback?.Invoke(row);
    }
}
