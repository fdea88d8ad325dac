namespace OVMod.Server.Requests;

/// <summary>
/// One request under way, or some work of the server's own: what was sent, who sent it, and the state that it may read and
/// change. <see cref="Run"/> is the only way to a call, and saves what was changed in it.
/// </summary>
public sealed class Call
{
    private readonly CPacketReader m_reader;

    private Call(GameServer server, Ledger ledger, ulong user, byte[] body, string requestId)
    {
        (Server, Ledger, User, RequestId, Now) = (server, ledger, user, requestId, server.Clock.Now);
        m_reader = new CPacketReader(body);
    }

    public GameServer Server { get; }

    public Ledger Ledger { get; }

    /// <summary>The sender's user index; 0 in requests without a session.</summary>
    public ulong User { get; }

    /// <summary>Equal on every resend of the request; empty when the caller sent none.</summary>
    public string RequestId { get; }

    /// <summary>The same moment throughout the request.</summary>
    public DateTime Now { get; }

    public DateOnly Today => DateOnly.FromDateTime(Now);

    /// <summary>Makes a call, runs some work with it in one transaction, and saves what the work has changed.</summary>
    /// <param name="user">Whose call it is; 0 for nobody's</param>
    public static T Run<T>(GameServer server, ulong user, Func<Call, T> work, byte[]? body = null, string requestId = "") =>
        Ledger.Work(server.Store, ledger => work(new Call(server, ledger, user, body ?? [], requestId)));

    public static void Run(GameServer server, ulong user, Action<Call> work) => Run(server, user, call =>
    {
        work(call);
        return true;
    });

    /// <summary>The next record of the body. A body that is too short refuses the request.</summary>
    public T Read<T>()
        where T : struct
    {
        var record = m_reader.Read<T>();
        Refusal.Unless(!m_reader.IsShort);
        return record;
    }

    public List<T> ReadList<T>(int count)
        where T : struct
    {
        Refusal.Unless(count * (long)RecordLayout<T>.Size <= m_reader.Left);
        return m_reader.ReadList<T>(count);
    }

    /// <summary>The sender's own state in one area of the game.</summary>
    public T My<T>()
        where T : class, new() => Ledger.Of<T>(User);
}
