/*
 * Makes the server refuse a new captain's name with different codes and compares the text on
 * screen, then has another name accepted. Codes 102 and 100 must give the general failure text,
 * 1201 the one with the wanted name in it.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Journeys;

public sealed class NameTests
{
    [Fact]
    public void A_new_captain_reads_why_his_name_was_not_accepted()
    {
        using var game = new HeadlessGame("taught");
        game.Start();
        game.Play("play ways/sign-in.txt", "wait PLAYER_NAME_DIALOG", "click Name", "type Okoro", "run 1");

        Assert.Contains(TextTable.Localization("SERVER_FAILED")!, Answer(102));
        Assert.Contains(TextTable.Localization("SERVER_FAILED")!, Answer(100));
        Assert.Contains(TextTable.Format("NAME_IS_ALREADY_USED", "Okoro"), Answer(1201));
        game.Play("run 1", "key Enter", "gone MessageBox", "run 0.5", "type Sunniva", "click Submit", "wait HAND_TYPE_SELECT_DIALOG");
        Assert.Equal("Sunniva", PlayerManager.LocalPlayer!.Name);

        // The refusal is set before Submit sends the request, and the screen is read before the
        // longer run.
        string Answer(int code)
        {
            game.Play($"server refuse?path=player&code={code}", "click Submit", "run 1");
            var screen = new InputDriver().TextOf(UiRoot.Current!.Node);
            game.Play("run 4");
            return screen;
        }
    }
}
