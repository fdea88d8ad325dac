/*
 * Lists a player's units in rows that the scroll view fills on demand. UpdateList fetches the
 * filtered and sorted units, cuts them into rows and tells the wrap content how many there are;
 * that calls back with a row object and a number, and CharInstanceListElement spreads the row's
 * units over its cards. A click travels the other way, from the element through the row's callback
 * to OnSelectCharacter and on to the panel's own handler. While the panel is hidden, rebuilding
 * waits until it is enabled.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The units that a player owns, several in a row; the teams' members come first.</summary>
public partial class CharInstanceListPanel : Panel
{
    private readonly List<CharInstanceListElement.CharacterData> m_characterList = [];
    private readonly CharacterUtils.FilterSettings m_filterSettings = new();
    private OVUIWrapContent? m_wrapContent;
    private CharacterUtils.Filter m_mainFilter;
    private Node? m_emptyGuide;
    private int m_columns = 5;

    /// <summary>Shows the local player's units when no player is given.</summary>
    private bool m_isLocalPlayer = true;
    private Player? m_player;
    private Character? m_selectedCharacter;
    private Action<Character>? m_selectCallback;

    /// <summary>The list changed while nobody saw it.</summary>
    private bool m_updatedList;

    public Character? SelectedCharacter => m_selectedCharacter;

    /// <summary>Rows, not units.</summary>
    public int Count => m_characterList.Count;

    /// <summary>The list shows them with its next <see cref="UpdateList"/>.</summary>
    public void SetPlayer(Player? player) => m_player = player;

    public void SetSelectHandler(Action<Character>? handler) => m_selectCallback = handler;

    public void UpdateList()
    {
        // The local player is stored once found, so later updates keep using that player until
        // SetPlayer gives another.
        if (m_player is null && m_isLocalPlayer)
            m_player = PlayerManager.LocalPlayer;
        // A hidden list is only marked as stale and keeps its old rows; OnEnable sees the mark and
        // rebuilds.
        m_updatedList = !Node.IsActive;
        if (m_updatedList)
            return;
        m_characterList.Clear();
        foreach (var unit in CharacterUtils.GetSortedCharacterList(m_player, m_mainFilter, m_filterSettings) ?? [])
        {
            // Starts a row when there is none or the last is full. Twelve units in 5 columns make
            // rows of 5, 5 and 2.
            if (m_characterList.Count == 0 || m_characterList[^1].m_characterList.Count >= m_columns)
                m_characterList.Add(new() { m_selectCallback = OnSelectCharacter });
            m_characterList[^1].m_characterList.Add(unit);
        }
        // The row is looked up when it is drawn, so number must stay below the count given here; a
        // rebuild has to call Show again.
        m_wrapContent.OrNull()?.Show(m_characterList.Count, (row, number) => row.Get<CharInstanceListElement>()?.SetData(m_characterList[number]));
        m_emptyGuide.OrNull()?.SetActive(m_characterList.Count == 0);
    }

    /// <summary>
    /// Redraws the rows as they are, without fetching or sorting the units again. It is enough when
    /// a unit's values change but not which units there are.
    /// </summary>
    public void Refresh() => m_wrapContent.OrNull()?.Refresh();

    /// <summary>The same unit twice in a row counts once.</summary>
    public void OnSelectCharacter(Character unit)
    {
        // Compared by id, so a new object for the same unit does not count as another choice.
        if (m_selectedCharacter?.Id == unit.Id)
            return;
        m_selectedCharacter = unit;
        m_selectCallback?.Invoke(unit);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, Refresh);
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, UpdateList);
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, Refresh);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateList();
    }

    protected override void OnEnable()
    {
        if (m_updatedList)
            UpdateList();
    }

    /// <summary>
    /// Forgotten without calling the handler, so the same unit can be picked again when the list
    /// comes back.
    /// </summary>
    protected override void OnDisable() => m_selectedCharacter = null;

    protected override void OnDestroy()
    {
        Bus.Unlisten(Message.UPDATE_CHARACTER_FORMATION, Refresh);
        Bus.Unlisten(Message.UPDATE_CHARACTER_LIST, UpdateList);
        Bus.Unlisten(Message.UPDATE_CHARACTER_STATUS, Refresh);
        base.OnDestroy();
    }
}

/// <summary>A row of the list.</summary>
public partial class CharInstanceListElement : Component
{
    public sealed class CharacterData
    {
        public Action<Character>? m_selectCallback;
        public readonly List<Character> m_characterList = [];
    }

    /// <summary>
    /// Needs at least as many cards as the panel has columns, because units beyond its length are
    /// not drawn.
    /// </summary>
    private CharInstanceInfo[] m_characterInfoArray = [];
    private CharacterData? m_characterData;

    public void SetData(CharacterData data)
    {
        m_characterData = data;
        UpdateData();
    }

    public virtual void UpdateData()
    {
        var units = m_characterData?.m_characterList ?? [];
        for (var i = 0; i < m_characterInfoArray.Length; i++)
        {
            // Rows are filled again with other data, so cards left over must be hidden: a row of 2
            // units on 5 cards hides the last three.
            m_characterInfoArray[i].Node.SetActive(i < units.Count);
            if (i < units.Count)
                m_characterInfoArray[i].SetCharacter(units[i]);
        }
    }

    /// <summary>A click on one of the cards.</summary>
    public void OnSelected()
    {
        // One handler serves all cards of the row; the button being clicked tells which card it
        // was.
        if (Button.Current?.Node.Get<CharInstanceInfo>()?.Instance is { } unit)
            m_characterData?.m_selectCallback?.Invoke(unit);
    }
}
