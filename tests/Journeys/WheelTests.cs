/*
 * Spins the roulette twelve times and checks that the reward paid equals the field at the top of
 * the wheel, in article, count and name. The cells are collected once and only their positions are
 * read anew after each spin.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

public sealed class WheelTests
{
    [Fact]
    public void Every_field_is_named_and_paid_as_the_wheel_shows_it_under_the_pointer()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click LOBBY_DIALOG/Wheel", "click Tab2", "run 1");
        var cells = Loop.FindFirst<RouletteRewardDialog>()!.Node.GetAllBelow<ArticleInfo>().ToList();
        Assert.Equal(8, cells.Count);

        for (var spin = 0; spin < 12; spin++)
        {
            game.Play("click Plate/Pay", "wait REWARD_DIALOG/Ok", "run 1");
            // Read only after the reward page has opened and settled, when the cell with the
            // greatest height is the one that won.
            var top = cells.MaxBy(cell => cell.Node.WorldPosition.Y)!;
            var paid = Assert.Single(Loop.FindFirst<RewardDialog>()!.Node.GetAllBelow<ArticleInfo>());

            Assert.Equal((top.Article!.Id, Count(top)), (paid.Article!.Id, Count(paid)));
            Assert.Equal(top.Article.Name, paid.Node.Find("Name")!.Get<Label>()!.Text);
            game.Play("click REWARD_DIALOG/Ok", "gone REWARD_DIALOG", "gone ACHIEVEMENT_NOTI_DIALOG");
        }

        Assert.Empty(game.Errors);

        static string Count(ArticleInfo cell) => cell.Node.Find("Count")!.Get<Label>()!.Text;
    }
}
