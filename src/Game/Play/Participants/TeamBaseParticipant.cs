using OVMod.Instance;

namespace OVMod.Participant;

/// <summary>A side that fights with the team that its player has prepared.</summary>
public abstract class TeamBaseParticipant : UnitParticipant
{
    /// <summary>One start position for each unit of the team.</summary>
    public Node[] m_spawnPosition = [];

    protected Team? m_team;

    /// <summary>The members of the team in battle order, without empty places.</summary>
    protected Instance.Character?[] m_characterTable = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<Team>(Message.ENTER_A_WAR_BY_NEW_TEAM, OnEnterNewTeam);
    }

    public override void Initialize(Scene.Play playScene, List<Data.Buff> envBuffList, Player? player, System.Action? deathCallback)
    {
        base.Initialize(playScene, envBuffList, player, deathCallback);
        IsAvailable = true;
    }

    public override uint PrepareParticipant(Player player) => SetTeam(player.PreparedTeam);

    public virtual uint SetTeam(Team? team)
    {
        if (team is null)
            return 0;
        m_team = team;
        m_characterTable = new Instance.Character?[Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0)];
        var count = 0;
        for (var i = 0; i < m_characterTable.Length; i++)
            if (team.BattleOrder[i] is { } member)
                m_characterTable[count++] = Ready(member);
        return (uint)count;
    }

    /// <summary>Prepares a unit, which starts with full life, including the bonuses of its team and the battlefield.</summary>
    private Instance.Character Ready(Instance.Character member)
    {
        foreach (var buff in m_envBuffList)
            member.AddBuff(buff, true);
        member.StatController.LifeRefill();
        return member;
    }

    protected virtual void OnEnterNewTeam(Team team)
    {
        SetTeam(team);
        DeployCharacters();
        Bus.Send(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE);
    }

    public override void SetSpawnPositionArray(Node[] positions)
    {
        if (positions.Length > 0)
            m_spawnPosition = positions;
    }

    public override Instance.Character? GetCharacter(int index) => m_team is { } team && (uint)index < (uint)team.BattleOrder.Length ? team.BattleOrder[index] : null;

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        m_team?.Update(GameTime.Delta);
    }
}
