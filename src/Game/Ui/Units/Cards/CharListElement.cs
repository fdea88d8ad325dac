/*
 * Shows one row of catalogue units and passes a clicked unit to the callback held in the row's
 * data. SetData fills the cards and then highlights them from the data's flags. A click does not
 * change the flags itself; that takes SetSelect.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A row of a list of catalogue units.</summary>
public class CharListElement : Component
{
    private const int MAX_ELEMENTS = 10;

    public sealed class Data
    {
        public Action<Character>? m_selectCallback;
        public readonly List<Character> m_characterList = [];
        public readonly bool[] m_selectedTable = new bool[MAX_ELEMENTS];

        public void Add(Character row) => m_characterList.Add(row);

        /// <summary>Selects the given unit and no other.</summary>
        public void SetSelect(Character row)
        {
            // Compares by Id and clears the other units' flags in this row only. The cards change
            // with the next UpdateSelection.
            for (var i = 0; i < m_characterList.Count; i++)
                m_selectedTable[i] = m_characterList[i].Id == row.Id;
        }
    }

    private CharInfo[] m_characterInfoArray = [];
    private Data? m_characterData;

    public void SetData(Data data)
    {
        m_characterData = data;
        UpdateData();
    }

    public void UpdateData()
    {
        var rows = m_characterData?.m_characterList ?? [];
        for (var i = 0; i < m_characterInfoArray.Length; i++)
        {
            m_characterInfoArray[i].Reveal(i < rows.Count);
            if (i < rows.Count)
                m_characterInfoArray[i].SetCharacter(rows[i]);
        }
        UpdateSelection();
    }

    public void UpdateSelection()
    {
        // Without data the comparison with true yields false, so each card loses its highlight.
        for (var i = 0; i < m_characterInfoArray.Length; i++)
            m_characterInfoArray[i].SetSelected(m_characterData?.m_selectedTable[i] == true);
    }

    /// <summary>A click on one of the cards.</summary>
    public void OnSelected()
    {
        if (Button.Current?.Node.Get<CharInfo>()?.DBCharacter is { } row)
            m_characterData?.m_selectCallback?.Invoke(row);
    }
}
