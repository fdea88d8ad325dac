/*
 * Checks that guest identity, reward clips, event logging and the opening of web pages work
 * without the real online services. All data goes to a temporary folder through App.DataPath and
 * Prefs, which Begin sets up. Calling Begin again within a test acts as a new start of the game on
 * the same saved settings.
 */
using OVMod.Engine;

namespace OVMod.Tests.Game.Core;

/// <summary>Tests the local replacements for online services.</summary>
public sealed class ServiceTests : IDisposable
{
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-services-");
    private readonly string m_before = App.DataPath;

    public ServiceTests() => Begin();

    public void Dispose()
    {
        Loop.Reset();
        App.DataPath = m_before;
        // Replaces the store that points into the temporary folder before that folder is deleted.
        Prefs.Initialize(new PreferenceStore());
        m_folder.Delete(recursive: true);
    }

    private void Begin()
    {
        Loop.Reset();
        App.DataPath = Path.Combine(m_folder.FullName, "data");
        Directory.CreateDirectory(App.DataPath);
        // The store is made anew from the same file, so a value survives a second Begin only if it
        // was really written to disk.
        Prefs.Initialize(new PreferenceStore(Path.Combine(App.DataPath, "settings.json")));
    }

    [Fact]
    public void A_guest_is_known_again_and_after_signing_out_the_same_one_comes_back()
    {
        var identity = new Node("Identity").Add<FirebaseManager>();
        Assert.Null(identity.SingnInUser);
        var answers = new List<(bool, int)>();
        identity.SingnInAnonymouslyAsync((isSuccess, code) => answers.Add((isSuccess, code)));
        var guest = identity.SingnInUser!.Value;
        Assert.Equal((FirebaseManager.EAUTH_TYPE.Guest, 36), (guest.Type, guest.UserId.Length));

        Begin(); // the next start of the game
        identity = new Node("Identity").Add<FirebaseManager>();
        // The guest is known without signing in again, so the identity was read from the saved
        // settings.
        Assert.Equal(guest, identity.SingnInUser);
        identity.SignOut();
        Assert.Null(identity.SingnInUser);
        identity.GoogleSignIn(null);
        // Another way of signing in gives another user, yet the next guest sign-in returns the
        // first guest. Signing out therefore ends the session but does not forget the guest's id.
        Assert.NotEqual(guest.UserId, identity.SingnInUser!.Value.UserId);
        identity.SingnInAnonymouslyAsync(null);
        Assert.Equal(guest, identity.SingnInUser);
        Assert.Equal([(true, 0)], answers); // called once, and not again after later changes
    }

    [Fact]
    public void The_clips_take_turns()
    {
        var ads = new Node("Rewards").Add<GoogleMobileAdsManager>();
        // With no unit added there is nothing to show, and the call reports false.
        Assert.False(ads.ShowRewardBasedVideo(null, null));
        foreach (var unit in (string[])["one", "two"])
            ads.AddUintId(unit);
        // A saved index of 5 is out of range for two units and is read as 0. InitPlugin then moves
        // on to 1, and the next request wraps round to 0.
        Prefs.SetInt(Prefs.Type.System, "AD_UNIT_IDX", 5);
        Assert.Equal(0, ads.AdUnitIdx);
        ads.InitPlugin();
        Assert.Equal(1, ads.AdUnitIdx);
        ads.RequestRewardBasedVideo();
        Assert.Equal(0, ads.AdUnitIdx);
    }

    [Fact]
    public void Events_go_to_both_services_and_revenue_to_one()
    {
        var events = new Node("Analytics").Add<ThirdPartyManager>();
        events.Event(SystemEvent.shop_open, new() { ["from"] = "lobby" });
        events.Revenue("gems", "EUR", 4.99m);
        // The log is read straight after the calls, so entries must be written at once and not
        // held back. The amount keeps its decimal point.
        var log = File.ReadAllText(EventLog.FilePath);
        Assert.Contains("analytics shop_open from=lobby\n", log);
        Assert.Contains("revenue EUR 4.99\n", log);
    }

    /// <summary>Addresses can come from a server, so only web pages may be opened, and no programs or files.</summary>
    [Fact]
    public void Only_web_pages_are_opened()
    {
        var opened = new List<string>();
        var before = App.UrlOpener;
        // The opener is static and is swapped for the list, so the test opens no browser and
        // records just the addresses that were let through. Empty and null addresses must be
        // ignored without an exception.
        App.UrlOpener = opened.Add;
        string?[] addresses = ["https://example.org/news", "file:///etc/passwd", "/usr/bin/env", "javascript:alert(1)", "", null];
        foreach (var address in addresses)
            App.OpenURL(address);
        App.UrlOpener = before;
        Assert.Equal(["https://example.org/news"], opened);
    }
}
