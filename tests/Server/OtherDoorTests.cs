/*
 * Checks the server's plain HTTP routes under /config, /assets and /control with a bare
 * HttpClient, and once with the game's own WebRequest. The fixture holds one server for the whole
 * class, while xUnit builds a new test object, and with it a new client, for each test. What the
 * control requests do to sessions and answers therefore happens on a server that the other tests
 * share.
 */
using System.Net;
using System.Text.Json;
using WebRequest = OVMod.Engine.WebRequest;

namespace OVMod.Tests.Server;

public sealed class OtherDoorTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    private readonly HttpClient m_client = new() { BaseAddress = new Uri(fixture.Server.Address) };

    [Fact]
    public async Task The_configuration_leads_to_everything_else()
    {
        var config = JsonDocument.Parse(await m_client.GetStringAsync("/config/aos/0.1.0")).RootElement;
        Assert.Equal(0, config.GetProperty("service_status").GetInt32());
        Assert.Equal(fixture.Server.Address, config.GetProperty("server_session").GetString());
        Assert.EndsWith("/", config.GetProperty("server_asset").GetString());
        var texts = JsonDocument.Parse(await m_client.GetStringAsync(config.GetProperty("server_asset_language").GetString())).RootElement;
        Assert.Equal(("Skip", "건너뛰기"), (texts.GetProperty("en").GetProperty("skip").GetString(), texts.GetProperty("kr").GetProperty("skip").GetString()));
    }

    [Fact]
    public void The_game_asks_no_proxy_for_a_server_on_this_computer()
    {
        var usual = HttpClient.DefaultProxy;
        // The default proxy is a process-wide setting, hence the restore in the finally block. A
        // request that went to this address would not reach the server and could not bring its
        // status 200.
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:9");
        try
        {
            using var request = new WebRequest(fixture.Server.Address + "/config/aos/0.1.0");
            SpinWait.SpinUntil(() => request.IsDone, 10_000);
            Assert.Equal((200, ""), (request.Status, request.Error));
        }
        finally
        {
            HttpClient.DefaultProxy = usual;
        }
    }

    /// <summary>
    /// The first name yields "/assets//etc/passwd": a path join in which a rooted second part
    /// replaces the first would leave the folder.
    /// </summary>
    [Theory]
    [InlineData("/etc/passwd")]
    [InlineData(".steps/state.json")]
    [InlineData("program/tables")]
    [InlineData("PROGRAM/tables")] // the same file on Windows and macOS
    public async Task Only_published_files_leave_the_asset_folder(string name) =>
        Assert.Equal(HttpStatusCode.NotFound, (await m_client.GetAsync("/assets/" + name)).StatusCode);

    [Fact]
    public async Task The_control_door_expires_sessions_but_not_for_web_pages()
    {
        var player = await fixture.Login("tester");
        // Browsers add an Origin header to cross-site posts. The accepted request further down
        // differs only by lacking it.
        using var fromPage = new HttpRequestMessage(HttpMethod.Post, "/control/expire") { Headers = { { "Origin", "http://example.com" } } };
        Assert.Equal(HttpStatusCode.Forbidden, (await m_client.SendAsync(fromPage)).StatusCode);
        // The result code is a 16-bit number at byte 2. Zero shows that the refused request left
        // the session alive.
        Assert.Equal(0, BitConverter.ToUInt16((await fixture.Ask("POST", "decal", player.Head.Done))!, 2));

        (await m_client.PostAsync("/control/expire", null)).EnsureSuccessStatusCode();
        Assert.Equal(1102, BitConverter.ToUInt16((await fixture.Ask("POST", "decal", player.Head.Done))!, 2));
        (await m_client.PostAsync("/control/cut?path=session&code=10", null)).EnsureSuccessStatusCode();
        // The code in the query above is the length in bytes to which the session answer is cut.
        Assert.Equal(10, (await fixture.Ask("PUT", "session", player.Head.Done))!.Length);
    }
}
