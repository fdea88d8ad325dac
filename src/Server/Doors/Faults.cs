namespace OVMod.Server.Doors;

public enum FaultKind
{
    /// <summary>Answers with a result code instead of doing the work.</summary>
    Refuse,

    /// <summary>Answers with an HTTP status instead of doing the work.</summary>
    Status,

    /// <summary>Does the work and loses the answer.</summary>
    Drop,

    /// <summary>Does the work and holds the answer back for so many milliseconds.</summary>
    Delay,

    /// <summary>Does the work and sends only so many bytes of the answer; half of them for a number below 0.</summary>
    Cut,
}

public sealed record Fault(FaultKind Kind, int Value);

/// <summary>What is to go wrong with the next requests, for tests.</summary>
public sealed class Faults
{
    private readonly List<(string Path, Fault Fault)> m_waiting = [];
    private readonly HashSet<string> m_seenRequests = [];

    /// <summary>Cuts the first answer of every request to half its length; resends are answered whole.</summary>
    public bool CutsFirstAnswers { get; set; }

    /// <summary>An empty path means any request.</summary>
    public void Add(string path, Fault fault, int times = 1)
    {
        lock (m_waiting)
            for (var i = 0; i < times; i++)
                m_waiting.Add((path, fault));
    }

    public Fault? Take(string path, string requestId)
    {
        lock (m_waiting)
        {
            var at = m_waiting.FindIndex(f => f.Path.Length == 0 || f.Path == path);
            if (at < 0)
                return CutsFirstAnswers && m_seenRequests.Add(requestId) ? new Fault(FaultKind.Cut, -1) : null;
            var fault = m_waiting[at].Fault;
            m_waiting.RemoveAt(at);
            return fault;
        }
    }
}
