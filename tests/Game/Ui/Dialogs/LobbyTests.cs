/*
 * Drives the lobby's navigation bar through three small dialogs written as markup, so that page
 * changes, the back key and requests to hide the bar are checked without the real content. The
 * dialogs are written first, because the bar shows Home as soon as it runs. A separate test checks
 * how a mail's subject is filled in.
 */
using OVMod.UI;
using PacketDataDef;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class LobbyTests : DialogTest
{
    [Fact]
    public void The_bar_leads_from_page_to_page_and_home_and_shows_when_nobody_hides_it_any_more()
    {
        Write("lobby_dialog", """<Home><C type="UiPanel"/><C type="Dialog" usingStack="true" closeableWithBackKey="false"/></Home>""");
        Write("hangar_dialog", """<Hangar><C type="UiPanel"/><C type="Dialog" usingStack="true" closeableWithBackKey="false"/></Hangar>""");
        Write("wait_dialog", """<Wait><C type="UiPanel"/><C type="Dialog" blocker="#Blocker" closeableWithBackKey="false"/><Blocker/></Wait>""");
        var bar = DialogManager.Open<LobbyNavigationDialog>("LOBBY_NAVIGATION_DIALOG")!;
        Frames(20);
        Assert.Equal("Home", bar.CurrentPage);

        LobbyNavigationDialog.OpenPage("Hangar", null);
        Frames(20);
        Assert.Equal("Hangar", bar.CurrentPage);
        Assert.True(DialogManager.IsOpen("HANGAR_DIALOG"));
        Assert.False(DialogManager.IsOpen("LOBBY_DIALOG"));

        // The page stays while a box is open that only the game closes.
        var wait = DialogManager.Open("WAIT_DIALOG")!;
        // The key counts as handled although nothing moves: the open box refuses to be closed by
        // it and must not let it through to the page.
        Assert.True(Manager.BackKeyProcessing());
        Assert.Equal("Hangar", bar.CurrentPage);
        wait.Close();
        Frames(20);

        Assert.True(Manager.BackKeyProcessing());
        Assert.Equal("Home", bar.CurrentPage);
        Frames(20);
        // Home has no page to go back to, so the key is reported as not handled.
        Assert.False(Manager.BackKeyProcessing());

        // Requests to hide are counted: after two of them, the first Show(true) still leaves one
        // outstanding.
        LobbyNavigationDialog.Show(false);
        LobbyNavigationDialog.Show(false);
        LobbyNavigationDialog.Show(true);
        Assert.False(bar.Node.IsActive);
        LobbyNavigationDialog.Show(true);
        Assert.True(bar.Node.IsActive);
    }

    [Fact]
    public void What_a_mail_names_is_never_read_as_a_format()
    {
        // Param carries placeholders of its own. A second formatting pass over the result would
        // fail on {7}, which has no argument.
        var mail = new MAIL_INFO { Message = "from {0}: {1}", Param = "{0}{7}", ArticleValue1 = 3 };
        Assert.Equal("from {0}{7}: 3", mail.GetSubject());
    }
}
