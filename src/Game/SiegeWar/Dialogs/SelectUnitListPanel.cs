/*
 * Splits units into rows and shows them through SelectUnitListElement. The panel owns the
 * selection: a row reports a click to OnSelectCharacter, which stores the unit, calls the handler
 * and lets the rows repaint their marks. UpdateList replaces the units but leaves
 * SelectedCharacter as it was.
 */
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
        List<SelectUnitListElement.CharacterData> rows = [];
        foreach (var (at, character) in m_characterList.Index())
        {
            // With three columns a row starts at 0, 3 and 6, so seven units make rows of 3, 3 and
            // 1.
            if (at % m_columns == 0)
                rows.Add(new());
            rows[^1].Add(character);
        }

        m_wrapContent.OrNull()?.Show(rows.Count, (row, number) => row.Get<SelectUnitListElement>()?.SetData(rows[number], OnSelectCharacter, IsSelected));
    }

    public void AddList(Character character) => UpdateList([.. m_characterList, character]);

    public void ClearList() => UpdateList(null);

    private void OnSelectCharacter(Character character)
    {
        // Picking the selected unit again does not call the handler.
        if (IsSelected(character))
            return;
        SelectedCharacter = character;
        m_selectCallback?.Invoke(character);
        foreach (var row in Node.GetAllBelow<SelectUnitListElement>(inactiveToo: true))
            row.UpdateSelection();
    }

    private bool IsSelected(Character character) => SelectedCharacter?.Id == character.Id;
}
