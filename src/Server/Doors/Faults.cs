namespace OVMod.Server.Doors;

public enum FaultKind
{
    /// <summary>Answers with a result code instead of doing the work.</summary>
    Refuse,

    /// <summary>Answers with an HTTP status instead of doing the work.</summary>
    Status,

    /// <summary>Does the work but sends no answer.</summary>
    Drop,

    /// <summary>Does the work and sends the answer after the given number of milliseconds.</summary>
    Delay,

    /// <summary>Does the work and sends only the given number of bytes of the answer, or half of the answer for a negative number.</summary>
    Cut,
}

public sealed record Fault(FaultKind Kind, int Value);

/// <summary>The faults that tests have ordered for the next requests.</summary>
public sealed class Faults
{
    private readonly List<(string Path, Fault Fault)> m_waiting = [];
    private readonly HashSet<string> m_seenRequests = [];

    /// <summary>Cuts the first answer to every request to half its length. When the game repeats the request, it gets the whole answer.</summary>
    public bool CutsFirstAnswers { get; set; }

    /// <summary>Orders a fault for the next requests to a path. An empty path means any request.</summary>
    public void Add(string path, Fault fault, int times = 1)
    {
        lock (m_waiting)
            for (var i = 0; i < times; i++)
                m_waiting.Add((path, fault));
    }

    /// <summary>Removes and returns the fault for a request; null when it has none.</summary>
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
