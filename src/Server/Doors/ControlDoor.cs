using System.Globalization;
using System.Net;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using OVMod.Server.Api.Social;

namespace OVMod.Server.Doors;

/// <summary>
/// Takes commands from tests: they cause faults, change the clock, send mails and so on. The door exists only with the
/// option <c>--control</c>, and answers only callers on this machine, never web pages. Send a POST request to "/control/"
/// followed by one of these:
/// <code>
/// refuse?path=mail&amp;code=1204      answer the next request with a result code and do nothing
/// status?path=mail&amp;code=500       answer it with an HTTP status and do nothing
/// drop?path=purchaseproduct       do it, but send no answer
/// delay?path=mail&amp;code=3000       do it and answer so many milliseconds later
/// cut?path=player&amp;code=100        do it and send only so many bytes
/// cut-all                         from now on cut the first answer of every request
/// expire                          end all sessions
/// clock?code=86400                set the system's clock, as the server sees it, so many seconds ahead
/// later?code=86400                set it forward by so many seconds more
/// step?code=40                    let so many milliseconds pass in battle rooms; from now on their time passes only so
/// set?key=service_status&amp;value=1  change the configuration data
/// seed?key=middle                 choose what new accounts begin with from now on
/// say?value=Hello                 show a line to all players on the real-time link
/// mail?key=REPAIR&amp;code=3          send them three REPAIR articles by mail
/// gift?key=REPAIR&amp;code=3          send them as a gift, for which their games then ask
/// garble                          send them a frame with a wrong checksum
/// maintenance                     tell them that the server closes
/// </code>
/// Without a path, the first five commands apply to any request. With "times=3" they apply to the next three.
/// </summary>
public static class ControlDoor
{
    public static void Open(WebApplication web, GameServer server) => web.MapPost("/control/{command}", (HttpContext context, string command) =>
    {
        var request = context.Request;
        if (context.Connection.RemoteIpAddress is not { } peer || !IPAddress.IsLoopback(peer))
            return Results.StatusCode(StatusCodes.Status403Forbidden);

        string Text(string key) => request.Query[key].ToString();
        int Number(string key, int otherwise) => int.TryParse(Text(key), CultureInfo.InvariantCulture, out var value) ? value : otherwise;

        if (Enum.TryParse<FaultKind>(command, ignoreCase: true, out var kind))
        {
            server.Faults.Add(Text("path"), new Fault(kind, Number("code", 0)), Math.Clamp(Number("times", 1), 1, 100));
            return Results.Ok();
        }

        switch (command)
        {
            case "cut-all":
                server.Faults.CutsFirstAnswers = true;
                break;
            case "expire":
                server.Store.Work(() => server.Accounts.ExpireAll());
                break;
            case "clock":
                server.Clock.Shift = TimeSpan.FromSeconds(Number("code", 0));
                break;
            case "later":
                server.Clock.Shift += TimeSpan.FromSeconds(Number("code", 0));
                break;
            case "step":
                server.RealTime.Matchmaker.Step(Math.Clamp(Number("code", 0), 0, 3_600_000) / 1000f);
                break;
            case "set":
                server.Configuration[Text("key")] = Text("value");
                break;
            case "seed":
                server.Seed = Text("key");
                break;
            case "maintenance":
                server.RealTime.TellAll(new SYN_MAINTENANCE { Header = { Cmd = (ushort)_CMD.ESYN_MAINTENANCE } });
                break;
            case "garble":
                server.RealTime.Players().ForEach(player => player.Garble());
                break;
            case "say":
                var text = Text("value");
                server.RealTime.TellAll(
                    new ANS_CHATTING
                    {
                        Header = { Cmd = (ushort)_CMD.EANS_CHATTING },
                        Type = (ushort)ECHATTING_TYPE.CHATTING_TYPE_NOTICE,
                        Len = (ushort)text.Length,
                    },
                    text);
                break;
            case "mail":
                Present(server, Text("key"), (uint)Number("code", 1), box => box.Mails);
                server.RealTime.TellAll(new SYN_INSERTMAIL { Header = { Cmd = (ushort)_CMD.ESYN_INSERTMAIL } });
                break;
            case "gift":
                Present(server, Text("key"), (uint)Number("code", 1), box => box.Gifts);
                server.RealTime.TellAll(new SYN_INSERTGIFT { Header = { Cmd = (ushort)_CMD.ESYN_INSERTGIFT } });
                break;
            default:
                return Results.NotFound();
        }

        return Results.Ok();
    });

    private static void Present(GameServer server, string article, uint amount, Func<Mailbox, List<MAIL_INFO>> place)
    {
        foreach (var player in server.RealTime.Players())
            Call.Run(server, player.User, call => place(call.My<Mailbox>()).Add(Mailbox.Write(call, "MAIL_GIFT", article, amount)));
    }
}
