namespace OVMod.Server.Requests;

/// <summary>One request under way: what was sent, who sent it, and the state that it may read and change.</summary>
public sealed class Call(GameServer server, byte[] body)
{
    private readonly CPacketReader m_reader = new(body);

    public GameServer Server { get; } = server;

    public Ledger Ledger { get; } = new(server.Store);

    /// <summary>The sender's user index; 0 in requests without a session.</summary>
    public ulong User { get; init; }

    /// <summary>Equal on every resend of the request; empty when the caller sent none.</summary>
    public string RequestId { get; init; } = "";

    /// <summary>The same moment throughout the request.</summary>
    public DateTime Now { get; } = server.Clock.Now;

    public DateOnly Today => DateOnly.FromDateTime(Now);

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
