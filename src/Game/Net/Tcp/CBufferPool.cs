namespace OVMod.Network;

/// <summary>Reuses the buffers in which received messages pass from the socket's threads to the game.</summary>
public sealed class CBufferPool
{
    public static readonly CBufferPool g_Instance = new();

    private readonly Queue<CBuffer> m_pool = new();

    public CBuffer Alloc(int BuffSize)
    {
        CBuffer? buffer;
        lock (m_pool)
            m_pool.TryDequeue(out buffer);
        buffer ??= new CBuffer(BuffSize);
        buffer.Expand(BuffSize);
        return buffer;
    }

    public void Free(CBuffer Buff)
    {
        Buff.Clear();
        lock (m_pool)
            m_pool.Enqueue(Buff);
    }

    public void Clear()
    {
        lock (m_pool)
            m_pool.Clear();
    }
}
