/*
 * Plays the hangar as a user would, by commands to the game, and compares the outcome with the
 * state of the local player. Enter comes first in each test: it starts the game, passes the
 * opening dialogs and returns the open hangar. One test moves units in and out of the team and
 * restarts the game to see what the server kept, the other upgrades a unit.
 */
using OVMod.Engine;
using OVMod.Engine.Driving;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Tests.Core;

/// <summary>The hangar on the real server, with an account that has played for a while.</summary>
public sealed class HangarTests : IDisposable
{
    private readonly Game m_game = new("middle");

    /// <summary>
    /// Looked up at each use, because a restart brings a new player object.
    /// </summary>
    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_unit_joins_and_leaves_the_team_by_being_dragged_and_the_server_remembers()
    {
        var hangar = Enter();
        var team = Player.ActiveTeam!;
        var leader = team.GetMember(0)!;
        var second = team.GetMember(1)!;
        // Only a unit that is free can join: in no team, not exploring and no ship.
        var newcomer = Player.CharacterInventory.GetList().First(unit => unit is { IsAssignedTeam: false, IsExploring: false, isShip: false });
        // Index 0 is the leader's place and 1 the second's; a unit dropped on -1 leaves the team.
        // Two places with the same index would throw here.
        var places = hangar.Node.GetAllBelow<CharDropHelper>().ToDictionary(place => place.SlotIndex);

        Assert.False(places[-1].OnDropCharacter(leader)); // nobody else would lead
        Assert.Same(leader, team.GetMember(0));
        // The refusal is answered by a dialog, which must be closed before the drag.
        m_game.Play("click Confirm");

        Assert.True(new Hands().Drag(Card(second), places[-1].Node, out var fault), fault);
        // The change need not be there as soon as the card is dropped, so the game runs on until
        // it shows.
        Assert.True(Game.Until(() => !second.IsAssignedTeam && team.GetMember(1) is null));
        Assert.True(places[1].OnDropCharacter(newcomer));
        Assert.False(places[1].OnDropCharacter(newcomer)); // there already
        Assert.True(places[0].OnDropCharacter(newcomer)); // they change places
        // The newcomer came to place 1 beside the leader at 0, and the drop on 0 exchanged them.
        Assert.Equal([newcomer.Id, leader.Id], [team.GetMemberId(0), team.GetMemberId(1)]);
        m_game.Play("run 2", "restart", "wait Go 10", "click Go", "wait LOBBY_DIALOG 90");
        // The team is read from the new player; the variable above still holds the one from before
        // the restart.
        Assert.Equal([newcomer.Id, leader.Id], [Player.ActiveTeam!.GetMemberId(0), Player.ActiveTeam.GetMemberId(1)]);

        Node Card(Character unit) => hangar.Node.GetAllBelow<CharDropHelper>().First(place => place.Node.Get<CharInstanceInfo>()?.Instance == unit).Node;
    }

    [Fact]
    public void A_unit_is_upgraded_by_one_step_and_then_as_far_as_the_materials_go()
    {
        var hangar = Enter();
        // Starting at upgrade 0 makes the result of a single step exactly 1.
        var unit = Player.CharacterInventory.GetList().First(one => one is { Upgrade: 0, Reference.Grade: 1 });
        hangar.OnSelectedCharacter(unit);
        m_game.Play("wait CHARACTER_INFO_DIALOG", "run 1");
        Assert.Same(unit, CharacterInfoDialog.Current);
        var (gold, strength) = (Player.GamePoints, unit.StatController.TotalAttack);

        m_game.Play("click Home/Upgrade", "wait UPGRADE_CHAR_DIALOG", "run 1", "click Functions/Execute", "click Confirm");
        Assert.Equal(1u, unit.Upgrade);
        Assert.True(Player.GamePoints < gold);
        Assert.True(unit.StatController.TotalAttack > strength);

        m_game.Play("run 1", "click Functions/Max", "wait MAX_UPGRADE_ITEM_DIALOG", "run 1", "click MAX_UPGRADE_ITEM_DIALOG/Plate/Yes", "click Confirm");
        // How far it goes depends on the materials of the account, so only more than the first
        // step is asked for.
        Assert.True(unit.Upgrade > 1);
    }

    private HangarDialog Enter()
    {
        m_game.Start();
        // The commands follow the dialogs in the order they appear; each wait must find its dialog
        // before the next click can hit it.
        m_game.Play(
            "click Accept1", "click Accept2", "click Yes", "wait Skip 30", "click Skip", "click Guest", "click Go", "wait LOBBY_DIALOG 90", "gone Waiting 20",
            "click ROOKIE_CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok", "wait CHECK_IN_REWARD_LIST_DIALOG", "run 1", "click CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok",
            "click Take", "click Confirm", "gone CHECK_IN_REWARD_DIALOG", "run 1",
            "click Bar/Row/Hangar", "wait HANGAR_DIALOG", "run 1");
        return HangarDialog.Instance!;
    }
}
