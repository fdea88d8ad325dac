using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Lists a player's units, several to a row, members of teams first. In the select mode several units can be chosen at once.</summary>
public class CharInstanceListPanel : Panel
{
    private readonly List<CharInstanceListElement.CharacterData> m_characterList = [];
    private readonly CharacterUtils.FilterSettings m_filterSettings = new() { m_gradeAscending = true, m_levelAscending = true };
    private OVUIWrapContent? m_wrapContent;
    private CharacterUtils.Filter m_mainFilter;
    private Node? m_emptyGuide;
    private int m_columns = 5;

    /// <summary>Shows the local player's units when no player is given.</summary>
    private bool m_isLocalPlayer = true;

    /// <summary>Leaves out units that are in a team.</summary>
    private bool m_withoutTeamMember;

    /// <summary>Lists only units that have completed their exploration.</summary>
    private bool m_onlyReturned;

    /// <summary>Highlights the unit that was picked last.</summary>
    private bool m_usingToggle;
    private Player? m_player;
    private Character? m_selectedCharacter;
    private Action<Character>? m_selectCallback;
    private bool m_initialized, m_isSelectMode;
    private bool[] m_gradeSelection = new bool[6];

    /// <summary><see cref="UpdateList"/> was called while the panel was hidden, so it runs again when the panel is shown.</summary>
    private bool m_updatedList;

    public Character? SelectedCharacter => m_selectedCharacter;

    public bool IsInitialized => m_initialized;

    /// <summary>The number of rows, not of units.</summary>
    public int Count => m_characterList.Count;

    public bool WithoutMaxDur { set => m_filterSettings.WithoutMaxDur = value; }

    public bool WithoutMaxLevel { set => m_filterSettings.WithoutMaxLevel = value; }

    public bool WithoutExplorer { set => m_filterSettings.m_withoutExplorer = value; }

    public bool ShipFilter { set => m_filterSettings.m_isShip = value; }

    public int UpgradeFilter { set => m_filterSettings.m_upgrade = value; }
    public int LevelFilter { set => m_filterSettings.m_level = value; }

    public int GradeFilter { set => m_filterSettings.m_grade = value; }

    public string? SpecifyFilter { set => m_filterSettings.m_except = value; }

    /// <summary>Takes effect with the next <see cref="UpdateList"/>.</summary>
    public void SetPlayer(Player? player) => m_player = player;

    /// <summary>Leaves a unit out from the next <see cref="UpdateList"/> on.</summary>
    public void SetExceptionCharacter(Character? unit) => SpecifyFilter = unit?.Id;

    public void SetSelectHandler(Action<Character>? handler) => m_selectCallback = handler;

    /// <summary>Lists the player's present units from the start, with nobody chosen.</summary>
    public void UpdateList()
    {
        if (m_player is null && m_isLocalPlayer)
            m_player = PlayerManager.LocalPlayer;
        m_updatedList = !Node.IsActive;
        if (m_updatedList)
            return;
        ClearList();
        foreach (var unit in ListedUnits())
        {
            if (m_characterList.Count == 0 || m_characterList[^1].m_characterList.Count >= m_columns)
                m_characterList.Add(new() { m_selectCallback = OnSelectCharacter });
            m_characterList[^1].Add(unit);
        }
        m_wrapContent.OrNull()?.Show(m_characterList.Count, OnInitializeItem);
        m_emptyGuide.Reveal(m_characterList.Count == 0);
        m_initialized = true;
        SelectionChanged?.Invoke();
    }

    /// <summary>Removes all rows, and with them the selection.</summary>
    public void ClearList() => m_characterList.Clear();

    public void Refresh() => m_wrapContent.OrNull()?.Refresh();

    /// <summary>Lets the player pick the same unit again.</summary>
    public void ForgetSelected() => m_selectedCharacter = null;

    /// <summary>Selects a unit; selecting the same one again does nothing.</summary>
    public void OnSelectCharacter(Character unit)
    {
        if (m_selectedCharacter?.Id == unit.Id)
            return;
        m_selectedCharacter = unit;
        m_selectCallback?.Invoke(unit);
        if (m_usingToggle)
            Refresh();
    }

    /// <summary>Marks a unit as the picked one without telling the select handler.</summary>
    public void MarkOnly(Character unit)
    {
        m_selectedCharacter = unit;
        Refresh();
    }

    public bool IsSelected(Character unit) => m_selectedCharacter?.Id == unit.Id;

    public bool IsMarked(Character unit) => m_usingToggle && !m_isSelectMode && IsSelected(unit);

    public void OnSelectedExpand() => ExtendSlotDialog.Offer(ExtendSlotDialog.Type.CHARACTER);

    private void OnInitializeItem(Node row, int number) => row.Get<CharInstanceListElement>()?.SetData(m_characterList[number], this);

    private IEnumerable<Character> ListedUnits() => (CharacterUtils.GetSortedCharacterList(m_player, m_mainFilter, m_filterSettings) ?? [])
        .Where(unit => !(m_withoutTeamMember && unit.IsAssignedTeam) && !(m_onlyReturned && !unit.IsCompletedExplore));

    // ---------- filters ----------

    public bool SetVocationFilter(string vocation)
    {
        var wanted = vocation == "ALL" ? null : vocation;
        if (m_filterSettings.m_vocation is { } current && current == wanted)
            return false;
        m_filterSettings.m_vocation = wanted;
        UpdateList();
        return true;
    }

    /// <summary>The node name of the pressed toggle is the vocation to list.</summary>
    public void OnVocationFilter()
    {
        if (m_initialized && Toggle.Current is { Value: true } toggle)
            SetVocationFilter(toggle.Node.Name);
    }

    /// <summary>While the toggle is on, high grades come first.</summary>
    public void OnToggleGrade() => Order(ref m_filterSettings.m_gradeAscending);

    public void OnToggleLevel() => Order(ref m_filterSettings.m_levelAscending);

    private void Order(ref bool highFirst)
    {
        if (!m_initialized || Toggle.Current is not { } toggle || toggle.Value == highFirst)
            return;
        highFirst = toggle.Value;
        UpdateList();
    }

    // ---------- choosing several ----------

    public bool IsSelectMode => m_isSelectMode;

    /// <summary>Called when the chosen units may have changed.</summary>
    public Action? SelectionChanged { get; set; }

    /// <summary>Entering or leaving the select mode clears the selection, also in rows that are scrolled out of view.</summary>
    public void EnableSelectMode(bool enable)
    {
        m_isSelectMode = enable;
        foreach (var row in m_characterList)
            Array.Clear(row.m_selectedTable);
        foreach (var element in Node.GetAllBelow<CharInstanceListElement>(inactiveToo: true))
            element.SetSelectMode(enable);
        SelectionChanged?.Invoke();
    }

    /// <summary>The chosen units, except those that have since joined a team or a crew or gone exploring.</summary>
    public List<Character> GetSelectedList()
    {
        var list = new List<Character>();
        foreach (var row in m_characterList)
            row.GetSelectedList(list);
        list.RemoveAll(static unit => !IsFree(unit));
        return list;
    }

    /// <summary>Whether one more unit can be chosen.</summary>
    public bool CheckSelectMaxCharacter() => GetSelectedList().Count < MostSelected;

    /// <summary>
    /// Chooses the listed units of the grades that are newly chosen, up to the limit, and drops those of grades that are no
    /// longer chosen; index 0 stands for grade 1. All others stay as they are: busy, upgraded and trained units, those of which a
    /// player gets only one, and those in a bought skin.
    /// </summary>
    public void SetGradeSelection(bool[] gradeSelection)
    {
        var room = MostSelected - GetSelectedList().Count;
        foreach (var (row, i, grade) in PlainUnits)
            if (gradeSelection[grade - 1] is var isChosen && isChosen != m_gradeSelection[grade - 1])
                row.m_selectedTable[i] = isChosen && (row.m_selectedTable[i] || room-- > 0);
        m_gradeSelection = gradeSelection;
        Refresh();
        SelectionChanged?.Invoke();
    }

    /// <summary>Whether the list has units of a grade that <see cref="SetGradeSelection"/> can choose.</summary>
    public bool HasGrade(int grade) => PlainUnits.Any(place => place.Grade == grade);

    /// <summary>Forgets the chosen grades of which no unit is chosen any more, and returns the others.</summary>
    public bool[] UpdateGradeSelection() => m_gradeSelection =
        [.. m_gradeSelection.Select((isChosen, i) => isChosen && PlainUnits.Any(place => place.Grade == i + 1 && place.Row.m_selectedTable[place.At]))];

    private IEnumerable<(CharInstanceListElement.CharacterData Row, int At, uint Grade)> PlainUnits =>
        from row in m_characterList
        from i in Enumerable.Range(0, row.m_characterList.Count)
        let unit = row.m_characterList[i]
        where unit is { Level: <= 1, Upgrade: 0, Reference: { Grade: > 0, Category: "NORMAL" }, Skin: null or { IsOwnColours: true } } && IsFree(unit)
        select (row, i, unit.Reference!.Grade);

    private static int MostSelected => Configure.Instance.GetInteger("GRADE_SELECTION", 0);

    /// <summary>Drops the chosen units that have joined a team or a crew or gone exploring, so that they are not chosen anew when they are back.</summary>
    private void OnUnitsChanged()
    {
        if (m_isSelectMode)
        {
            foreach (var row in m_characterList)
                for (var i = 0; i < row.m_characterList.Count; i++)
                    row.m_selectedTable[i] &= IsFree(row.m_characterList[i]);
            SelectionChanged?.Invoke();
        }
        Refresh();
    }

    /// <summary>Only fills the rows anew while the panel lists the same units, so that the list stays where it was scrolled to.</summary>
    private void OnListChanged()
    {
        if (!m_isSelectMode && m_characterList.SelectMany(static row => row.m_characterList).SequenceEqual(ListedUnits()))
            Refresh();
        else
            UpdateList();
    }

    private static bool IsFree(Character unit) => !unit.IsAssignedTeam && !unit.IsExploring && !unit.isShip;

    // ---------- life ----------

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, OnUnitsChanged);
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, OnListChanged);
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, OnUnitsChanged);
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

    /// <summary>Lets the same unit be picked again when the panel returns.</summary>
    protected override void OnDisable() => m_selectedCharacter = null;
}
