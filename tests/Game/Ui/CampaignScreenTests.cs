/*
 * Checks where the campaign map opens, and plays through it as a player would. The first test only
 * needs tables and play records. The second starts the headless game, reaches the map by script,
 * and then mixes direct calls to the dialog with scripted clicks and waits. Its steps build on
 * each other: records opened early on decide which tours and stages can be chosen later.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Instance;
using OVMod.Scene;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui;

public sealed class CampaignScreenTests : IDisposable
{
    private readonly HeadlessGame m_game = new();

    public void Dispose()
    {
        // The records are static, so the stages won here would otherwise be open in the next test.
        PlayRecordManager.Reset();
        m_game.Dispose();
    }

    /// <summary>The won stages, the stage played last, and the stage at which the map must open.</summary>
    [Theory]
    [InlineData("", "", "100101")]
    [InlineData("", "100101", "100101")]
    [InlineData("100101", "100101", "100102")]
    [InlineData("100101 100102 100103", "100101", "100101")]
    public void The_map_opens_where_the_player_goes_on(string cleared, string last, string expected)
    {
        TableManager.LoadAll(HeadlessGame.Content);
        PlayRecordManager.Initialize(last, []);
        foreach (var id in cleared.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            PlayRecordManager.Update(id, 60, 1);
        // Set again after the updates, so that they do not decide which stage was played last.
        PlayRecordManager.LastRecordId = last;
        // The map goes on to the next stage only if the last one is won and the next is not. With
        // 100101 to 100103 won and 100101 played last, it stays at 100101.
        Assert.Equal(expected, AdventureMapDialog.GetAvailableStage()?.Id);
        AdventureMapDialog.ReservedStage = StageTable.Instance.Find("100305");
        // A reserved stage goes before all this and is used up by the first reading, as the next
        // check shows.
        Assert.Equal("100305", AdventureMapDialog.GetAvailableStage()?.Id);
        Assert.Null(AdventureMapDialog.ReservedStage);
    }

    [Fact]
    public void A_touch_turns_to_a_stage_and_only_open_ones_lead_to_their_deck()
    {
        m_game.Start();
        m_game.Play("play ways/newcomer.txt", "click LOBBY_DIALOG/Campaign", "wait Marks/Mark 20", "run 3");
        var map = (AdventureMapDialog)DialogManager.Instance!.GetDialog("PVE_MAP_DIALOG")!;
        var points = Loop.FindFirst<OVPlanetController>()!.Points;
        Assert.Equal(StageTable.Instance.GetStageList("EARTH", 0), points.Select(point => point.Stage));

        // The first touch on a point only turns the planet to it. After four seconds it must face
        // the viewer, near the middle and in front.
        map.OnOpenStageInfoPanel(points[3]);
        m_game.Play("run 4");
        var place = points[3].Node.WorldPosition;
        Assert.True(place.Z < -45 && Math.Abs(place.X) < 3, $"{place}");
        map.OnOpenStageInfoPanel(points[3]); // a locked stage
        // The locked stage answers with a message in place of its deck, which must be closed
        // before going on.
        m_game.Play("wait Confirm", "click Confirm");
        Assert.False(DialogManager.IsOpen("DECK_PVE_ADVENTURE_DIALOG"));

        // The hell tour opens with the last stage of the hard one, and can then be left and chosen again.
        map.OnSelectedDiffLevel("HELL");
        // The guide appears on the first choice of this tour and must be gone before the map is
        // used again.
        m_game.Play("wait COMMON_GUIDE_DIALOG", "run 1", "click COMMON_GUIDE_DIALOG/Plate/Next", "gone COMMON_GUIDE_DIALOG");
        PlayRecordManager.Update(StageTable.Instance.PrevStage("120101")!.Id, 60, 3);
        // Going back and forth twice shows that the same points take on the stages of each tour,
        // with nothing left from the one before.
        foreach (var (name, difficulty) in ((string, int)[])[("HELL", 2), ("NORMAL", 0), ("HELL", 2), ("NORMAL", 0)])
        {
            map.OnSelectedDiffLevel(name);
            Assert.Equal(StageTable.Instance.GetStageList("EARTH", difficulty), points.Select(point => point.Stage));
        }
        m_game.Play("run 1");

        // Behind each tour the sky has a colour of its own, also after the way back from a deck.
        var sky = DisplayGroup.Current!.m_skyboxMaterial!;
        var colour = sky.Tint;
        map.OnSelectedDiffLevel("HELL");
        Assert.NotEqual(colour, sky.Tint);
        // From here on this is the colour of the hell tour, which must survive the visit to the
        // deck.
        colour = sky.Tint;
        m_game.Play("run 1");
        map.OnStageEnter();
        m_game.Play("wait DECK_PVE_ADVENTURE_DIALOG", "run 1", "key Escape", "gone DECK_PVE_ADVENTURE_DIALOG");
        Assert.Equal(colour, sky.Tint);
        // Back to the tour whose first stage is open from the start.
        map.OnSelectedDiffLevel("NORMAL");
        m_game.Play("run 1");

        // The first call turns to the stage and the second opens its deck.
        map.OnOpenStageInfoPanel(points[0]);
        map.OnOpenStageInfoPanel(points[0]);
        m_game.Play("wait DECK_PVE_ADVENTURE_DIALOG", "run 1");
        Assert.Same(points[0].Stage, Play.Stage);

        var deck = (DeckDialog)DialogManager.Instance!.GetDialog("DECK_PVE_ADVENTURE_DIALOG")!;
        m_game.Play("click Booster1", "run 0.2");
        Assert.Equal(["BOOST_EXP"], deck.BoosterItemList.Select(item => item.RefId));
        // A second click on the first booster takes it out again. The third asks a question
        // instead, and confirming it adds nothing to the list.
        m_game.Play("click Booster1", "click Booster3", "wait Confirm", "click Confirm");
        Assert.Empty(deck.BoosterItemList);
        deck.OnBack();
        // Leaving the deck must also drop the chosen stage.
        Assert.Null(Play.Stage);
        Assert.Empty(m_game.Errors);
    }

    /// <summary>
    /// Marks have full size at 60, half at 85 and vanish by 120, compared to three decimals.
    /// </summary>
    [Theory]
    [InlineData(60, 1)]
    [InlineData(85, 0.5f)]
    [InlineData(120, 0)]
    public void Marks_shrink_with_the_way_to_them(float distance, float scale) => Assert.Equal(scale, PlanetIndicator.ScaleAt(distance), 3);
}
