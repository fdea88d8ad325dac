/*
 * Tests the guide, which types out its messages page by page, and the web dialog, which turns a
 * page into blocks and loads its pictures. Local servers on the loopback address stand in for the
 * web, so a test can end a server or leave a request unanswered. Dialogs close over several
 * frames, which is why the tests run frames after a close before they look at what is left.
 */
using System.Net;
using System.Net.Sockets;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;
using OVMod.UI.Web;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class GuideAndPageTests : DialogTest
{
    [Fact]
    public void The_guide_takes_face_and_name_out_of_the_text_and_ends_with_its_last_page()
    {
        // The tag between the two # signs sets the face and leaves the text. The places $name$ and
        // {0} come out empty here, so "hello !" remains.
        var guide = DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")!.SetMessage("#suprise#hello$name$ {0}!");
        // A single # has no partner and is therefore no tag.
        guide.AddMessage("One # alone stays");
        Assert.Equal(("hello !", GuideDialog.Expression.Surprise), (guide.Node.Find("Words")!.Get<Label>()!.Text, guide.CurExpression));
        guide.OnNext(); // the text is still being typed, so this only completes it
        Frames(60);
        Click(Loop.Find("Next")!);
        Assert.Equal("One # alone stays", guide.Node.Find("Words")!.Get<Label>()!.Text);
        guide.OnHurry();
        Frames(2);
        guide.OnNext();
        Frames(20);
        Assert.False(guide.Alive());
    }

    [Fact]
    public void A_page_becomes_blocks_without_scripts_and_without_foreign_codes()
    {
        // Links and pictures are resolved against the page address: "/next" starts at the host,
        // "x.png" in "/dir/". The script and the file: picture yield no block. The invisible
        // U+2060 after the bracket keeps a label from reading [FF0000] of the page as a colour
        // code, while the codes for bold words and links are added by the reader.
        var page = WebPage.Read("""
            <title>T</title><body><h1>Big</h1> loose <b>words</b><p>see <a href="/next?a=1">this</a> [FF0000]</p>
            <script>alert(1)</script><ul><li>one</li></ul><hr><img src="x.png"><img src="file:///etc/passwd"><a href="game://store?category=GOLD">shop</a></body>
            """, "http://host/dir/page");
        Assert.Equal(
            [
                new Block(BlockKind.Title, "Big"), new Block(BlockKind.Text, "loose [E6EEF8]words[-]"),
                new Block(BlockKind.Text, "see [3FD0FF][url=http://host/next?a=1]this[/url][-] [\u2060FF0000]"),
                new Block(BlockKind.Item, "one"), new Block(BlockKind.Rule, ""), new Block(BlockKind.Image, "http://host/dir/x.png"),
                new Block(BlockKind.Text, "[3FD0FF][url=game://store/?category=GOLD]shop[/url][-]"),
            ],
            page.Blocks);
    }

    /// <summary>The second time the server is gone, and the picture comes from the device.</summary>
    [Fact]
    public void A_page_shows_its_pictures_from_the_web_and_keeps_them()
    {
        var jpeg = JpegFile.From(File.ReadAllBytes(Path.Combine(HeadlessGame.Journeys, "../../content/pictures/units/unit-shrike.png")))!;
        Directory.CreateDirectory(App.CachePath);
        // A new name for each run keeps a picture cached by an earlier run from answering the
        // first request.
        var name = $"page-{Guid.NewGuid():N}.jpg";
        var pictureServer = new ScriptedServer(_ => (200, jpeg));
        using var pageServer = new ScriptedServer(_ => (200, System.Text.Encoding.UTF8.GetBytes($"<body><p>A mech</p><img src=\"{pictureServer.Address}/{name}\"></body>")));

        // The picture server ends between the two calls while the page server goes on, so the
        // second picture can come just from the cache.
        var first = Show();
        pictureServer.Dispose();
        var second = Show();

        Assert.Equal(first, second);
        Assert.InRange(first.Height, 100, 2000);
        var kept = File.ReadAllBytes(Path.Combine(App.CachePath, name));
        // The kept file has the PNG signature in bytes 1 to 3 although its name ends in .jpg. The
        // bytes thus differ from those served, and both go through JpegFile.From to compare the
        // pictures.
        Assert.Equal("PNG"u8, kept.AsSpan(1, 3));
        Assert.Equal(JpegFile.From(jpeg), JpegFile.From(kept));

        (float Width, float Height, int Pixels) Show()
        {
            DialogManager.OpenWeb("TITLE", $"{pageServer.Address}/page");
            Picture? picture = null;
            Assert.True(HeadlessGame.Until(() => (picture = Loop.FindFirst<OVUIURLImage>()?.Get<Picture>()) is { Texture: not null }, 5));
            // The sizes are read before the dialog closes. The frames after the close let it go,
            // so that the next call does not find the old dialog.
            var size = (picture!.Width, picture.Height, picture.Texture!.Width);
            Loop.FindFirst<WebViewDialog>()!.Close();
            Frames(20);
            return size;
        }
    }

    [Fact]
    public void Only_pages_of_the_games_own_servers_open_the_store_and_only_for_a_captain()
    {
        using var own = new ScriptedServer(static _ => (200, []));
        using var foreign = new ScriptedServer(static _ => (200, []));
        // The address is known once the server runs, so the configuration follows it. It names
        // "/notice", yet "/sale" on the same server must pass too: the server counts, not the
        // path.
        App.SetConfigServerData($$"""{"web_notice_url":"{{own.Address}}/notice"}""");
        Assert.False(Opens(own.Address + "/sale"));
        PlayerManager.Initialize(new Common.SPlayerInfo { PlayerId = "1", Name = "Okoro", Icon = "" });
        // The foreign page must go first. The store opened by the second call stays open and would
        // make a later IsOpen true whatever the page did.
        Assert.Equal((false, true), (Opens(foreign.Address + "/notice"), Opens(own.Address + "/sale")));

        static bool Opens(string address)
        {
            DialogManager.OpenWeb("TITLE", address);
            Frames(20);
            var page = Loop.FindFirst<WebViewDialog>()!;
            page.OnReceivedMessage(new WebMessage("store", new Dictionary<string, string> { ["category"] = "GOLD" }));
            page.Close();
            Frames(20);
            return DialogManager.IsOpen("STORE_DIALOG");
        }
    }

    [Fact]
    public void A_page_left_while_it_loads_takes_its_cover_along()
    {
        // Port 0 picks a free port. The listener accepts no connection and sends nothing, so the
        // page keeps loading until it is closed.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var closed = 0;
        DialogManager.OpenWeb("TITLE", $"http://{silent.LocalEndpoint}/never", () => closed++);
        Frames(20);
        Assert.Equal((true, false), (ProgressDialog.IsVisible, OVUISystem.EnableInput));
        Loop.FindFirst<WebViewDialog>()!.Close();
        Frames(20);
        Assert.Equal((false, true, 1), (ProgressDialog.IsVisible, OVUISystem.EnableInput, closed));
    }
}
