/*
 * Checks that sending a unit exploring leaves the rest of the game as it should be: the values of
 * the team at home, the place of an open list, and the start of a battle right afterwards. Each
 * test begins with a game of its own that the constructor has played in. Send walks through the
 * dialogs for those tests that need a real launch; the list test starts its explorations directly
 * on the units.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;

namespace OVMod.Tests.Journeys;

/// <summary>An explorer is launched like a unit that goes into battle, but no battle follows.</summary>
public sealed class ExplorerTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");

    public ExplorerTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    public void Dispose() => m_game.Dispose();

    /// <summary>
    /// Must be called from the lobby. It ends as soon as the confirmation has closed, without
    /// waiting for what follows, and this is what the last test relies on.
    /// </summary>
    private void Send() => m_game.Play(
        "click Row/RvR", "click Red/Front/Join", "wait RVR_MAP_DIALOG/Marks/Points/Point1", "run 2", "click Points/Point1", "wait RVR_BATTLE_POINT_DIALOG", "run 2",
        "click Exploring/Explore", "wait DECK_EXPLORE_DIALOG", "run 1", "click Rows/Row/Unit0", "run 1", "click Units/Send", "wait CONSUME_MESSAGE_BOX", "run 0.5", "key Enter", "gone CONSUME_MESSAGE_BOX");

    [Fact]
    public void The_team_at_home_is_no_stronger_afterwards_and_mends_on()
    {
        var worn = PlayerManager.LocalPlayer!.ActiveTeam!.GetMember(0)!;
        var healthy = Values();
        // The first member is worn down to a fifth, 20 of 100, and the check below makes sure that
        // this lowers the team's values.
        worn.SetDurability(worn.MaxDurability / 5, UCTime.ToString(UCTime.Now));
        Assert.NotEqual(healthy, Values());

        Send();
        // Ten hours go by, enough for the wear to mend. The values must then be those from before:
        // lower would mean that mending stopped, higher that the launch had strengthened the team.
        m_game.Play("run 4", "later 36000", "run 3");

        Assert.Contains(PlayerManager.LocalPlayer.CharacterInventory.GetList(), static unit => unit.IsExploring);
        Assert.Equal(healthy, Values());

        static List<(uint, int, int)> Values() => PlayerManager.LocalPlayer!.ActiveTeam!.GetList().ConvertAll(static unit =>
            (unit.StatController.MaxLife, unit.StatController.TotalAttack, unit.StatController.PhyscalArmor));
    }

    [Fact]
    public void The_open_list_of_explorers_stays_where_it_is_when_one_is_done()
    {
        m_game.Play("click Row/RvR", "click Red/Front/Join", "wait RVR_MAP_DIALOG/Marks/Points/Point1", "run 2");
        var units = PlayerManager.LocalPlayer!.CharacterInventory.GetList().Where(static unit => !unit.IsAssignedTeam).Take(10);
        // Only the eighth explorer is done after 100 s; the others need two hours.
        foreach (var (i, unit) in units.Index())
            unit.StartExploration(1, UCTime.ToString(UCTime.AfterSeconds(i == 7 ? 100 : 7200)));
        m_game.Play("click Dock/Explorers", "wait EXPLORER_MANAGEMENT_DIALOG", "run 1");
        // The wheel turns what lies under the pointer, so the pointer is put over the list first.
        Pointer.Move(new(960, 560));
        m_game.Play("wheel -3", "wheel -3", "run 1");
        var before = Places();

        // 101 s is just past the end of that one exploration and far from the others.
        m_game.Play("later 101", "run 3");
        Assert.Equal(before, Places());

        // Ids in their order together with heights reveal both a new sorting and a list that has
        // jumped back. Cards without a unit are left out.
        static List<(string, float)> Places() => [.. Loop.Find("EXPLORER_MANAGEMENT_DIALOG")!.GetAllBelow<UI.CharInstanceInfo>()
            .Where(static card => card.Instance is not null).Select(static card => (card.Instance!.Id, card.Node.WorldPosition.Y))];
    }

    [Fact]
    public void A_battle_that_is_started_at_once_begins()
    {
        Send();
        // Leaves the exploring dialogs after pauses of a fraction of a second and attacks from the
        // same point, so the battle is asked for soon after the launch.
        m_game.Play("run 0.1", "key Escape", "run 0.2", "wait DECK_EXPLORE_DIALOG", "run 2", "key Escape",
            "wait RVR_BATTLE_POINT_DIALOG", "run 0.1", "click Side/Attack", "wait DECK_RVR_TEAMPLAY_DIALOG", "run 0.1", "click Front/Fight", "wait RVR_MATCH_INFO_DIALOG 40");
    }
}
