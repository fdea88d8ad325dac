/*
 * Shows one row of unit cards and reports clicks on them. SetData stores the row's units and two
 * callbacks, then repaints. The row keeps no selection of its own: it asks the check callback
 * which card to mark, so its owner must call UpdateSelection when the choice changes.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A row of a <see cref="SelectUnitListPanel"/>.</summary>
public sealed class SelectUnitListElement : Component
{
    public delegate void IsSelectDelegate(Character character);

    public delegate bool IsCheckSelectDelegate(Character character);

    private CharInstanceInfo[] m_characterInfoArray = [];
    private CharacterData m_characterData = new();
    private IsSelectDelegate? m_onSelectCallback;
    private IsCheckSelectDelegate? m_selectCheckCallback;

    /// <summary>The units of one row.</summary>
    public sealed class CharacterData
    {
        public readonly List<Character> m_characterList = [];

        public void Add(Character character) => m_characterList.Add(character);
    }

    public void SetData(CharacterData characterData, IsSelectDelegate onSelectCallback, IsCheckSelectDelegate selectCheckCallback)
    {
        (m_characterData, m_onSelectCallback, m_selectCheckCallback) = (characterData, onSelectCallback, selectCheckCallback);
        UpdateData();
    }

    public void UpdateData()
    {
        foreach (var (at, card) in m_characterInfoArray.Index())
        {
            // Gives null past the end of the list, so with three cards and two units the third
            // card is hidden.
            var unit = m_characterData.m_characterList.ElementAtOrDefault(at);
            card.Node.SetActive(unit is not null);
            if (unit is not null)
                card.SetCharacter(unit);
        }

        UpdateSelection();
    }

    public void UpdateSelection()
    {
        // Zip stops at the shorter side, so cards without a unit are left alone.
        foreach (var (card, unit) in m_characterInfoArray.Zip(m_characterData.m_characterList))
            card.SetSelected(m_selectCheckCallback?.Invoke(unit) == true);
    }

    public void OnSelected()
    {
        if (Button.Current?.Node.Get<CharInstanceInfo>()?.Instance is { } character)
            m_onSelectCallback?.Invoke(character);
    }
}
