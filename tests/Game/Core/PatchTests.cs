/*
 * Checks how the client compares the server's file list with its own, which names and addresses it
 * accepts, and what remains on disk after pictures and assets are downloaded. Every test runs in a
 * temporary folder: the constructor boots the game with its data path there, and Dispose resets
 * the loop, restores the path and deletes the folder. Asset entries come from one helper that
 * derives checksum and length from a short text, so a scripted server can send matching or broken
 * content on purpose.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using OVMod.Engine;

namespace OVMod.Tests.Game.Core;

public sealed class PatchTests : IDisposable
{
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-patch-");
    /// <summary>
    /// A field initializer runs before the constructor body, so this holds the path from before
    /// Boot.Start replaces it.
    /// </summary>
    private readonly string m_before = App.DataPath;

    public PatchTests()
    {
        Loop.Reset();
        Boot.Start(new BootSettings { Content = HeadlessGame.Content, DataPath = Path.Combine(m_folder.FullName, "data") }, "EmptyScene");
        // The tests write straight into this folder, so it has to exist before they begin.
        Directory.CreateDirectory(AssetManager.DataPath);
    }

    public void Dispose()
    {
        // The loop is reset before the folder goes, so that no running component still works with
        // files in it.
        Loop.Reset();
        App.DataPath = m_before;
        m_folder.Delete(recursive: true);
    }

    /// <summary>
    /// The checksum is the first four bytes of the MD5 hash, read as a little-endian number. The
    /// length counts characters, which equals the bytes only for ASCII text such as is used here.
    /// The method's name hides System.IO.File in this class, hence the full name elsewhere.
    /// </summary>
    private static AssetVersion.Asset File(string name, string text, string group = "") => new()
    {
        name = name,
        src_crc = BinaryPrimitives.ReadUInt32LittleEndian(MD5.HashData(Encoding.UTF8.GetBytes(text))),
        src_length = text.Length,
        group = group,
    };

    [Theory]
    [InlineData("uipack", true)]
    [InlineData("ep01/scenes", true)]
    [InlineData("Android", true)]
    [InlineData("../settings.json", false)]
    [InlineData("ep01/../../settings.json", false)]
    [InlineData("/etc/passwd", false)]
    [InlineData("C:/Windows/win.ini", false)]
    [InlineData("ep01\\..\\..\\settings.json", false)]
    [InlineData("ep01//scenes", false)]
    [InlineData("...", false)]
    [InlineData("", false)]
    public void Names_that_lead_out_of_the_folder_are_refused(string name, bool isTaken)
    {
        var server = new AssetVersion { filelist = [File(name, "abc")] };
        // The stored version is empty, so an accepted name always gives one entry to fetch and a
        // refused one gives none.
        Assert.Equal(isTaken, server.CollectPatchList(new AssetVersion(), AssetManager.DataPath).Count == 1);
    }

    [Fact]
    public void What_is_on_disk_as_the_server_has_it_is_not_fetched_again()
    {
        // "old" has the right length but other content, so only the checksum gives it away.
        // "unknown" has the right content but is missing from the stored list below, and "gone" is
        // listed there but not on disk.
        foreach (var (name, text) in (ValueTuple<string, string>[])[("same", "abc"), ("old", "abd"), ("empty", ""), ("unknown", "abc")])
            System.IO.File.WriteAllText(Path.Combine(AssetManager.DataPath, name), text);
        // The MD5 hash of "abc" begins with the bytes 90 01 50 98, which read little-endian are
        // 0x98500190, or 2555380112. The helper above has to follow the same rule.
        Assert.Equal(2555380112u, AssetDownloader.GetCRC(Path.Combine(AssetManager.DataPath, "same")));

        var stored = AssetVersion.Parse("""{"version":"1","filelist":[{"name":"same"},{"name":"old"},{"name":"empty"},{"name":"gone","group":null}]}""")!;
        var server = new AssetVersion { filelist = [.. new[] { "same", "old", "empty", "gone", "unknown" }.Select(name => File(name, "abc"))] };
        // Only "same" is left out, being both listed and unchanged. The result keeps the order of
        // the server's list.
        Assert.Equal(["old", "empty", "gone", "unknown"], server.CollectPatchList(stored, AssetManager.DataPath).Select(asset => asset.name));
        // An answer that is not JSON, such as an error page, gives null and does not throw.
        Assert.Null(AssetVersion.Parse("<html>"));
    }

    [Fact]
    public void A_picture_is_fetched_from_the_web_alone_and_kept_in_its_folder_alone()
    {
        var png = System.IO.File.ReadAllBytes(Directory.EnumerateFiles(Path.Combine(HeadlessGame.Journeys, "../../content/pictures"), "*.png", SearchOption.AllDirectories).First());
        var secret = Path.Combine(m_folder.FullName, "secret.png");
        System.IO.File.WriteAllBytes(secret, png);
        Directory.CreateDirectory(App.InstantPath);
        using var server = new ScriptedServer(_ => (200, png));
        var node = new Node("Face");
        node.Persist();
        var (picture, image) = (node.Add<OVMod.Engine.Ui.Picture>(), node.Add<RemoteImage>());
        // Taken after the secret file is written, so that the comparison at the end shows just
        // what the downloads added.
        var before = Files();

        // These are a local file as address and as path, then server addresses whose last part is
        // a parent folder, holds backslashes or a colon, or is empty. For half a second after
        // each, no picture may appear.
        foreach (var url in (string[])[new Uri(secret).AbsoluteUri, secret, $"{server.Address}/..", $"{server.Address}/..\\..\\out.png", $"{server.Address}/C:out.png", $"{server.Address}/"])
        {
            image.SetProfile("x", url);
            Assert.False(HeadlessGame.Until(() => picture.Enabled, 0.5f), url);
        }

        // When an image is used again, it must show the last picture requested.
        image.SetProfile("a", $"{server.Address}/first.png");
        // The second and third requests follow at once, while the earlier ones may still be under
        // way.
        image.SetProfile("b", $"{server.Address}/../../second.png?at=/");
        image.SetProfile("c", $"{server.Address}/../../third.png");
        Assert.True(HeadlessGame.Until(() => picture.Enabled && !PendingWork.IsBusy));
        // Gives a late answer to an earlier request time to replace the picture wrongly before it
        // is checked.
        HeadlessGame.Until(() => false, 0.5f);
        Assert.EndsWith("third.png", picture.Texture!.Name);
        // One new file in all: the overtaken requests leave none behind, and the "../../" in the
        // address does not move the last one out of InstantPath.
        var kept = Assert.Single(Files().Except(before));
        Assert.Equal(Path.GetFullPath(Path.Combine(App.InstantPath, "third.png")), kept);
        var jpeg = System.IO.File.ReadAllBytes(kept);
        Assert.Equal([0xFF, 0xD8], jpeg[..2]); // whatever its name says
        // JPEG loses detail, so the colour values may differ by up to 5 from the PNG. Subtracting
        // two bytes gives an int, so negative differences do not wrap around.
        Assert.All(Pixels(png).Zip(Pixels(jpeg)), static pair => Assert.InRange(pair.First - pair.Second, -5, 5));

        // The second star also finds names that go on after the extension, so leftovers of that
        // kind would be counted too.
        string[] Files() => Directory.GetFiles(m_folder.FullName, "*.png*", SearchOption.AllDirectories);

        static byte[] Pixels(byte[] file) => StbImageSharp.ImageResult.FromMemory(file, StbImageSharp.ColorComponents.RedGreenBlue).Data;
    }

    /// <summary>One file arrives, one always breaks off, and one has the wrong checksum.</summary>
    [Fact]
    public void A_failed_download_is_no_success()
    {
        // "bad" has the expected three bytes but another checksum. Other paths, "short" among
        // them, get two bytes where three are announced.
        using var server = new ScriptedServer(request => request.Path switch
        {
            "/good" => (200, "abc"u8.ToArray()),
            "/bad" => (200, "abd"u8.ToArray()),
            _ => (200, "ab"u8.ToArray()),
        });
        App.SetConfigServerData($$"""{"server_asset":"{{server.Address}}/"}""");
        var downloader = new Node("Downloader").Add<AssetDownloader>();
        downloader.VerifyUpdateFiles(new AssetVersion { filelist = [File("good", "abc"), File("short", "abc"), File("bad", "abc"), File("later", "abc", "ep01")] });
        // Three files of three bytes each make 9. The file in group "ep01" is not part of this sum
        // and is found by its group, whatever the case of the letters.
        Assert.Equal(9, downloader.HasUpdateFileSize);
        Assert.True(downloader.IsAvailableUpdate("EP01"));

        // Null means that no answer has come yet, so the wait can tell this from a reported
        // failure.
        bool? result = null;
        downloader.Download(null, null, null, isWhole => result = isWhole);
        Assert.True(HeadlessGame.Until(() => result is not null));
        Assert.False(result);
        // Only the 3 bytes of "good" have been taken off the 9.
        Assert.Equal(6, downloader.HasUpdateFileSize);
        Assert.Equal(["asset.info", "good"], Directory.GetFiles(AssetManager.DataPath).Select(Path.GetFileName).Order());
        // The saved list names nothing but the file that arrived whole, so a later comparison
        // still asks for the others.
        Assert.Equal("good", Assert.Single(AssetVersion.Load(Path.Combine(AssetManager.DataPath, "asset.info"))!.filelist).name);
    }
}
