namespace OVMod.Network;

/// <summary>Reuses the buffers in which received messages pass from the socket's threads to the game.</summary>
public sealed class CBufferPool
{
    public static readonly CBufferPool g_Instance = new();

    private readonly Queue<CBuffer> m_Pool = new();

    public CBuffer Alloc(int BuffSize)
    {
        CBuffer? buffer;
        lock (m_Pool)
            m_Pool.TryDequeue(out buffer);
        buffer ??= new CBuffer(BuffSize);
        buffer.Expand(BuffSize);
        return buffer;
    }

    public void Free(CBuffer Buff)
    {
        Buff.Clear();
        lock (m_Pool)
            m_Pool.Enqueue(Buff);
    }

    public void Clear()
    {
        lock (m_Pool)
            m_Pool.Clear();
    }
}
