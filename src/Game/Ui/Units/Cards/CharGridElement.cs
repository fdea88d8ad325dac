namespace OVMod.UI;

/// <summary>A fixed row of catalogue cards, filled one by one.</summary>
public sealed class CharGridElement : Component
{
    private CharInfo[] m_characterInfoArray = [];
    private readonly List<Data.Character> m_characterList = [];

    public bool IsAvailableSlot => m_characterList.Count < m_characterInfoArray.Length;

    public void Initialize()
    {
        m_characterList.Clear();
        foreach (var card in m_characterInfoArray)
            card.Reveal(false);
    }

    /// <summary>Shows a unit on the next free card. Does nothing visible when all cards are in use.</summary>
    public void Add(Data.Character row)
    {
        if (IsAvailableSlot)
        {
            m_characterInfoArray[m_characterList.Count].Reveal(true);
            m_characterInfoArray[m_characterList.Count].SetCharacter(row);
        }
        m_characterList.Add(row);
    }
}
