/*
 * Shows one row of owned units and turns clicks on its cards into a callback or a change of the
 * selection. The panel builds the CharacterData and hands it over through SetData, which fills the
 * cards and then highlights them. The selection flags live in that data and not in the cards, so
 * they stay with the units when the row is given other data. The panel reads the same flags to
 * collect the chosen units.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>One row of a <see cref="CharInstanceListPanel"/>, with a card for each unit.</summary>
public class CharInstanceListElement : Component
{
    private const int MAX_ELEMENTS = 10;

    public sealed class CharacterData
    {
        public Action<Character>? m_selectCallback;
        public readonly List<Character> m_characterList = [];
        /// <summary>
        /// Runs parallel to m_characterList: flag i belongs to unit i. An eleventh unit makes Add
        /// throw, so a row must not be wider than MAX_ELEMENTS.
        /// </summary>
        public readonly bool[] m_selectedTable = new bool[MAX_ELEMENTS];

        public void Add(Character unit)
        {
            m_selectedTable[m_characterList.Count] = false;
            m_characterList.Add(unit);
        }

        public void GetSelectedList(List<Character> list)
        {
            for (var i = 0; i < m_characterList.Count; i++)
                if (m_selectedTable[i])
                    list.Add(m_characterList[i]);
        }
    }

    private CharInstanceInfo[] m_characterInfoArray = [];
    private CharacterData? m_characterData;
    private CharInstanceListPanel? m_list;
    /// <summary>
    /// A copy of the panel's mode, taken in SetData. A later change reaches a filled row only
    /// through SetSelectMode.
    /// </summary>
    private bool m_isSelectMode;

    public void SetData(CharacterData data, CharInstanceListPanel? list = null)
    {
        (m_characterData, m_list, m_isSelectMode) = (data, list, list is { IsSelectMode: true });
        UpdateData();
    }

    public virtual void UpdateData()
    {
        var units = m_characterData?.m_characterList ?? [];
        for (var i = 0; i < m_characterInfoArray.Length; i++)
        {
            var card = m_characterInfoArray[i];
            card.Node.SetActive(i < units.Count);
            // OnSelected uses this index to find the unit's flag, so it must match the position in
            // m_characterList.
            card.Index = i;
            if (i < units.Count)
                card.SetCharacter(units[i]);
        }
        UpdateSelection();
    }

    public virtual void UpdateSelection()
    {
        var units = m_characterData?.m_characterList ?? [];
        // The bounds check comes first because missing data counts as an empty list; past it,
        // m_characterData cannot be null.
        for (var i = 0; i < m_characterInfoArray.Length; i++)
            m_characterInfoArray[i].SetSelected(i < units.Count && (m_characterData!.m_selectedTable[i] || m_list?.IsMarked(units[i]) == true));
    }

    /// <summary>Highlights the row's free units by grade; index 0 stands for grade 1. This changes only the cards, not what counts as selected.</summary>
    public virtual void UpdateSelection(bool[] gradeSelection)
    {
        for (var i = 0; i < m_characterInfoArray.Length; i++)
        {
            var unit = i < m_characterData?.m_characterList.Count ? m_characterData.m_characterList[i] : null;
            // Busy units, and grades beyond the array, keep their present highlight. A free unit
            // of grade 3 follows gradeSelection[2].
            if (unit is null)
                m_characterInfoArray[i].SetSelected(false);
            else if (unit is { IsAssignedTeam: false, IsExploring: false, Reference.Grade: > 0 and var grade } && grade <= gradeSelection.Length)
                m_characterInfoArray[i].SetSelected(gradeSelection[grade - 1]);
        }
    }

    /// <summary>Entering and leaving the select mode both clear the row's selection.</summary>
    public void SetSelectMode(bool isSelectMode)
    {
        m_isSelectMode = isSelectMode;
        if (m_characterData is { } data)
            Array.Clear(data.m_selectedTable);
        UpdateSelection();
    }

    /// <summary>A click on one of the cards.</summary>
    public void OnSelected()
    {
        if (Button.Current?.Node.Get<CharInstanceInfo>() is not { Instance: { } unit } card || m_characterData is not { } data)
            return;
        if (!m_isSelectMode || m_list is not { } list)
        {
            data.m_selectCallback?.Invoke(unit);
            return;
        }
        // The limit counts the whole panel's selection and applies only to adding, so a free unit
        // can still be deselected when the limit is reached.
        var selected = data.m_selectedTable[card.Index];
        if (unit.IsAssignedTeam)
            DialogManager.Message("CAN_NOT_SELL_DEPLOYED_CHARACTER");
        else if (unit.IsExploring)
            DialogManager.Message("OV_MESSAGE_CANNOT_SELL_EXPLORATING_CHARACTER");
        else if (unit.isShip)
            DialogManager.Message("SIEGEWAR_CHARACTER_CAN_NOT");
        else if (!selected && !list.CheckSelectMaxCharacter())
            DialogManager.Message("FULL_SELECT_CHARACTER");
        else
        {
            // The flag is stored before the event is raised, so that a listener calling the
            // panel's GetSelectedList sees the new state.
            card.SetSelected(data.m_selectedTable[card.Index] = !selected);
            list.SelectionChanged?.Invoke();
        }
    }
}
