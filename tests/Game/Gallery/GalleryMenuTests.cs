/*
 * Drives the gallery's menu by keys and typed text, in the dialog show and in the arena. Both
 * tests create a game of their own, so what one of them leaves open cannot reach the other.
 */
using OVMod.Tools.Arena;

namespace OVMod.Tests.Game.Gallery;

public sealed class GalleryMenuTests
{
    [Fact]
    public void The_menu_finds_a_piece_by_a_part_of_its_name_and_comes_back_on_its_key()
    {
        using var game = new HeadlessGame();
        game.Start("show/dialogs");
        // The first result is opened with Enter and the second with a click, so both ways are
        // covered.
        game.Play("click Show/Gallery", "wait Search", "run 0.5", "type t-help", "expect Entry0 \"layout-helpers\"", "key Enter", "wait DEV_LAYOUT_DIALOG", "run 0.5",
            "key Escape", "gone DEV_LAYOUT_DIALOG", "key F10", "wait Search", "run 0.5", "type percent", "click Entry0", "wait PROGRESS_DIALOG", "run 0.5",
            "key Escape", "gone PROGRESS_DIALOG");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_arena_lists_no_dialogs()
    {
        using var game = new HeadlessGame();
        game.Start("Arena");
        Assert.NotNull(ArenaFights.Open());
        // The count's text begins with the number of matches, so "0/" means that the search found
        // nothing here.
        game.Play("key F10", "wait Search", "run 0.5", "type dialog:", "expect Plate/Count \"0/\"", "key Escape", "gone DEV_MENU_DIALOG");
        Assert.Empty(game.Errors);
    }
}
