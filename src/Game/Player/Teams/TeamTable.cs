using OVMod.Data;
using OVMod.Stats;

namespace OVMod.Instance;

/// <summary>All teams of a player: which one is active, and which ones are prepared for the coming battle.</summary>
public sealed class TeamTable
{
    private readonly List<Team> m_preparedTeamsList = [];
    private Team?[] m_teamList = [];
    private Player? m_player;

    public int ActiveTeamIndex { get; set; }

    /// <summary>The active team, or the first there is.</summary>
    public Team? ActiveTeam => Find(ActiveTeamIndex) ?? Array.Find(m_teamList, team => team is not null);

    /// <summary>The team that fights first.</summary>
    public Team? PreparedTeam { get; private set; }

    public List<Team> PreparedTeamsList => m_preparedTeamsList;

    public bool IsReadyToFight { get; private set; }

    public void Initialize(Player player)
    {
        m_player = player;
        m_teamList = new Team?[Configure.Instance.GetInteger("MAX_TEAM", 0)];
    }

    /// <summary>Sets the team at an index. An index beyond the table is ignored.</summary>
    public void SetTeam(int index, Team team)
    {
        if ((uint)index < (uint)m_teamList.Length)
            m_teamList[index] = team;
    }

    public void AddTeam(int index, string name)
    {
        var team = new Team { Index = index, Name = name };
        if (m_player is not null)
            team.UpdateReference(m_player);
        SetTeam(index, team);
    }

    public void UpdateReference(Player player)
    {
        foreach (var team in m_teamList)
            team?.UpdateReference(player);
    }

    public void ClearReference(Player player)
    {
        foreach (var team in m_teamList)
            team?.ClearReference(player);
    }

    public Team? Find(int index) => (uint)index < (uint)m_teamList.Length ? m_teamList[index] : null;

    public List<Character> GetTeamMemberList()
    {
        var list = new List<Character>();
        foreach (var team in m_teamList)
            list.AddRange(team?.GetList() ?? []);
        return list;
    }

    /// <summary>Changes a slot of a team; a negative team means the active one.</summary>
    public bool SetMember(int slot, string? character, int team) =>
        (team < 0 ? ActiveTeam : Find(team))?.SetMember(slot, character) ?? false;

    public bool SetMember(int slot, Character? charInstance, int team) => SetMember(slot, charInstance?.Id ?? "", team);

    public bool ResetTeam(int slot, int team) => SetMember(slot, "", team);

    /// <summary>Prepares the active team for a battle; for survival, also all other teams that have members.</summary>
    public void Prepare(Stage? stage)
    {
        m_preparedTeamsList.Clear();
        PreparedTeam = ActiveTeam;
        if (PreparedTeam is null)
            return;
        m_preparedTeamsList.Add(PreparedTeam);
        if (stage?.Category == "SURVIVAL")
            foreach (var team in m_teamList)
                if (team is { IsValidMember: true } && team != PreparedTeam)
                    m_preparedTeamsList.Add(team);
        foreach (var team in m_preparedTeamsList)
        {
            team.PrepareToAction();
            team.ApplyTeamBonus();
        }
    }

    public void UpdatePreparedTeam(Team team)
    {
        if (PreparedTeam is not null)
            m_preparedTeamsList.Remove(PreparedTeam);
        PreparedTeam = team;
    }

    public void ReadyToFight(List<Data.Buff>? buffList) => IsReadyToFight = true;

    public void ClearStatusInField()
    {
        IsReadyToFight = false;
        foreach (var team in m_teamList)
            team?.ClearStatusInField();
    }

    public Collection CollectTotalStats()
    {
        var list = new Collection();
        foreach (var team in m_teamList)
            list.Add(team?.CollectMemberStats());
        return list;
    }

    public bool IsValidTeamName(string name) =>
        !Array.Exists(m_teamList, team => string.Equals(team?.Name, name, StringComparison.OrdinalIgnoreCase));
}
