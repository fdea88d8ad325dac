using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using OVMod.Engine;

namespace OVMod.Server.Doors;

/// <summary>
/// Serves the game API below "/v1". A refused request, too, gets the status 200 and a complete record, which carries the
/// reason as its code. A request that is repeated under the same number gets the first answer again and changes nothing.
/// </summary>
public static class GameDoor
{
    /// <summary>How many answers to each kind of request are kept for a player.</summary>
    private const int KeptAnswers = 50;

    public static void Open(WebApplication web, GameServer server)
    {
        var requests = new RequestTable();
        web.Map("/v1/{**path}", async context =>
        {
            var path = ((string?)context.Request.RouteValues["path"] ?? "").Trim();
            var verb = context.Request.Method;
            if (requests.Find(verb, path) is not { } entry)
            {
                Log.Warning($"No answer to {verb} {path}");
                context.Response.StatusCode = StatusCodes.Status404NotFound;
                return;
            }

            var body = new MemoryStream();
            await context.Request.Body.CopyToAsync(body, context.RequestAborted);
            var number = context.Request.Headers[HttpNetworkManager.RequestIdHeader].ToString();
            var fault = server.Faults.Take(path, number);
            if (fault is { Kind: FaultKind.Status })
            {
                context.Response.StatusCode = fault.Value;
                return;
            }

            var answer = fault is { Kind: FaultKind.Refuse }
                ? Refused(server, entry, (ushort)fault.Value)
                : Run(server, entry, body.ToArray(), number);
            if (answer is null)
            {
                context.Response.StatusCode = HttpNetworkManager.InsufficientStorage;
                return;
            }

            if (fault is { Kind: FaultKind.Delay })
                await Task.Delay(fault.Value, context.RequestAborted);
            if (fault is { Kind: FaultKind.Drop })
            {
                context.Abort();
                return;
            }

            if (fault is { Kind: FaultKind.Cut })
                answer = answer[..(fault.Value < 0 ? answer.Length / 2 : Math.Min(fault.Value, answer.Length))];
            context.Response.Headers[HttpNetworkManager.TimeHeader] = ServerClock.Text(server.Clock.Now);
            context.Response.ContentLength = answer.Length;
            await context.Response.Body.WriteAsync(answer, context.RequestAborted);
        });
    }

    /// <summary>Returns the answer, or null when the state file cannot be written.</summary>
    private static byte[]? Run(GameServer server, RequestTable.Entry entry, byte[] body, string number)
    {
        try
        {
            server.Clock.Keep();
            return server.Store.Work(() => entry.Mark.Open ? Handle(server, entry, body, 0, number) : AnswerOnce(server, entry, body, number));
        }
        catch (Refusal refusal)
        {
            return Refused(server, entry, refusal.Code);
        }
        catch (Exception e)
        {
            Log.Error($"{entry.Mark.Verb} {entry.Mark.Path}", e);
            return StateException.ReasonOf(e) == StateException.NotWritable ? null : Refused(server, entry, DEF.SERVER_FAULT);
        }
    }

    /// <summary>
    /// Returns the answer to a refused request. A refused login also tells the time, because the game sets its clock by every
    /// answer to a login.
    /// </summary>
    private static byte[] Refused(GameServer server, RequestTable.Entry entry, ushort code) => entry.Mark.Answer == typeof(ANS_LOGIN)
        ? Answer.Of(new ANS_LOGIN { szServerTime = ServerClock.Text(server.Clock.Now), Rtn = code })
        : Answer.Refused(entry.Mark.Answer, code);

    /// <summary>Handles a request, or returns its first answer when the game has repeated it.</summary>
    private static byte[] AnswerOnce(GameServer server, RequestTable.Entry entry, byte[] body, string number)
    {
        var (user, token) = Sender(entry.Mark.Path, body);
        Refusal.Unless(server.Accounts.IsValid(user, token), DEF.EXPIRE_TOKEN);
        if (number.Length is 0 or > 64)
            return Handle(server, entry, body, user, number);

        var request = $"{entry.Mark.Verb} {entry.Mark.Path} {number}";
        var store = server.Store;
        if (store.Ask("SELECT body FROM answer WHERE account = $1 AND request = $2", (long)user, request) is byte[] first)
            return first;

        // An answer is kept only when the request has changed something. Any other request can simply be handled again.
        var before = (long)store.Ask("SELECT total_changes()")!;
        var answer = Handle(server, entry, body, user, number);
        if ((long)store.Ask("SELECT total_changes()")! == before)
            return answer;
        // They go by their number and not by their age: a game may repeat its request a night later, and a clock can jump.
        store.Run("INSERT INTO answer VALUES ($1, $2, $3, $4)", (long)user, request, answer, ServerClock.Text(server.Clock.Now));
        store.Run(
            """
            DELETE FROM answer WHERE account = $1 AND request IN (
                SELECT request FROM answer WHERE account = $1 AND request >= $2 || ' ' AND request < $2 || '!' ORDER BY given DESC LIMIT -1 OFFSET $3)
            """,
            (long)user, $"{entry.Mark.Verb} {entry.Mark.Path}", KeptAnswers);
        return answer;
    }

    private static byte[] Handle(GameServer server, RequestTable.Entry entry, byte[] body, ulong user, string number) =>
        Dice.Throw($"{entry.Mark.Verb} {entry.Mark.Path}", () => Call.Run(server, user, entry.Run, body, number));

    /// <summary>Reads the player's number and token, with which every request begins. Only the check-in has another field between them.</summary>
    private static (ulong User, string Token) Sender(string path, byte[] body)
    {
        var reader = new CPacketReader(body);
        if (path == HttpNetworkManager.Cmd_Attend)
        {
            var attend = reader.Read<REQ_ATTEND>();
            return (attend.UserIdx, attend.szToken);
        }

        var head = reader.Read<REQ_UPDATESESSION>();
        return (head.UserIdx, head.szToken);
    }
}
