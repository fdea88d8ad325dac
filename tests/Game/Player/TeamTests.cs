/*
 * Checks the player's teams: who stands in which slot, what bonuses the members bring, how they
 * share experience and how the unit lists treat them. The sample player has units 11 and 12 in
 * team 0, while 13 belongs to no team. SetMember and ResetTeam take the slot first and the team
 * last, and both keep the Team and TeamSlot of the units in step with the table.
 */
using OVMod.Engine;
using OVMod.Instance;

namespace OVMod.Tests.Game.Player;

public class TeamTests
{
    private readonly LocalPlayer m_player = SamplePlayer.SignIn();

    /// <summary>
    /// Gives the ids in slot order, with 0 for an empty slot.
    /// </summary>
    private string Members(int team) => string.Join(' ', Enumerable.Range(0, 3).Select(m_player.TeamTable!.Find(team)!.GetMemberId));

    [Fact]
    public void Members_move_swap_and_stay_with_their_team()
    {
        var teams = m_player.TeamTable!;
        Assert.Null(teams.Find(9));
        Assert.Null(m_player.CharacterInventory.Find("13")!.Team);

        // Slot 1 is taken by 12, so the two change places.
        Assert.True(teams.SetMember(1, "11", 0));
        Assert.Equal("12 11 0", Members(0));
        // With -1 the unit stays in the team it has. Slot 2 is empty, so nobody comes back in
        // exchange and slot 1 is left empty.
        Assert.True(teams.SetMember(2, "11", -1));
        Assert.Equal("12 0 11", Members(0));
        Assert.Equal(2, m_player.CharacterInventory.Find("11")!.TeamSlot);
        // Refused because the unit already stands there; the next call is refused because 11
        // belongs to another team.
        Assert.False(teams.SetMember(2, "11", 0));
        Assert.False(teams.SetMember(0, "11", 1));
        // 13 comes from outside and has no slot to give in exchange, so 12 loses its team.
        Assert.True(teams.SetMember(0, "13", 0));
        Assert.Equal("13 0 11", Members(0));
        Assert.Null(m_player.CharacterInventory.Find("12")!.Team);
        Assert.True(teams.ResetTeam(0, 0));
        Assert.Equal("0 0 11", Members(0));
    }

    [Fact]
    public void Bonuses_follow_the_members()
    {
        var team = m_player.ActiveTeam!;
        Assert.Equal(("TWO", null, "PAIR"), (team.GradeTeamBonus?.BuffId, team.VocationTeamBonus?.BuffId, team.MixTeamBonus?.BuffId));
        // fighter 410; shooter 80, and 260 with the sword, which both have equipped; bonuses of 6 % and 24 %, which make 224 as floats
        Assert.Equal((750, 225), (team.TotalAttack, team.AttackIncrease));
        m_player.TeamTable!.Prepare(null);
        // 0.06 + 0.24: preparing the teams again must not add the bonuses a second time.
        Assert.Equal(0.3f, team.GetMember(0)!.StatController.DamageIncrease, 4);
        m_player.ClearStatusInField();
        Assert.Equal(0, team.GetMember(0)!.StatController.DamageIncrease);
        m_player.TeamTable.ResetTeam(1, 0);
        Assert.Null(team.GradeTeamBonus ?? team.MixTeamBonus);
    }

    [Fact]
    public void The_active_team_learns_together()
    {
        var rises = 0;
        Bus.Listen(Message.OV_MESSAGE_UPDATE_CHARACTER_LEVEL, () => rises++);
        m_player.AddExp(0);
        Assert.Equal(0, rises);
        m_player.AddExp(5000);
        // One notice for the whole team, however many members rise.
        Assert.Equal(1, rises);
        Assert.All(m_player.ActiveTeam!.GetList(), unit => Assert.Equal(unit.Reference!.MaxExp, unit.Exp));
    }

    [Fact]
    public void Lists_for_the_unit_screens()
    {
        // This leaves each unit in a different state: 11 is free, 12 is in the team and 13 is
        // about to explore. Only 11 can therefore be deployed.
        m_player.TeamTable!.ResetTeam(0, 0);
        string List(CharacterUtils.Filter filter, CharacterUtils.FilterSettings settings) =>
            string.Join(' ', CharacterUtils.GetSortedCharacterList(m_player, filter, settings)!.Select(unit => unit.Id));

        m_player.CharacterInventory.Find("13")!.StartExploration(4, SamplePlayer.Ago(-100));
        Assert.Equal("12 13 11", List(CharacterUtils.Filter.ALL, new()));
        Assert.Equal("11", List(CharacterUtils.Filter.DEPLOYABLE, new()));
        Assert.Equal("13", List(CharacterUtils.Filter.EXPLORING, new()));
        Assert.Equal("11", List(CharacterUtils.Filter.ALL, new() { m_withoutExplorer = true, m_vocation = "INFIGHTER" }));
        Assert.Equal("12", List(CharacterUtils.Filter.ALL, new() { m_withoutExplorer = true, m_except = "11" }));
    }
}
