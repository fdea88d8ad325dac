using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Some units as cards in rows; one of them can be picked.</summary>
public sealed class SelectUnitListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;
    private int m_columns = 3;
    private List<Character> m_characterList = [];
    private Action<Character>? m_selectCallback;

    public Character? SelectedCharacter { get; private set; }

    public void SetSelectHandler(Action<Character>? selectCallback) => m_selectCallback = selectCallback;

    public void UpdateList(List<Character>? characterList)
    {
        m_characterList = characterList ?? [];
        var rows = m_characterList.Chunk(m_columns).ToList();
        m_wrapContent.OrNull()?.Show(rows.Count, (row, number) => row.Get<SelectUnitListElement>()?.SetData(rows[number], OnSelectCharacter, IsSelected));
    }

    public void AddList(Character character) => UpdateList([.. m_characterList, character]);

    public void ClearList() => UpdateList(null);

    /// <summary>Only whoever listens gets a choice.</summary>
    private void OnSelectCharacter(Character character)
    {
        if (m_selectCallback is null || IsSelected(character))
            return;
        SelectedCharacter = character;
        m_selectCallback(character);
        m_wrapContent.OrNull()?.Refresh();
    }

    private bool IsSelected(Character character) => SelectedCharacter?.Id == character.Id;
}
