using System.Buffers.Binary;
using System.Security.Cryptography;

namespace OVMod;

/// <summary>
/// Downloads files one after another in the background. A file is put in place only when it is complete and matches the
/// version file. Each is tried three times.
/// </summary>
internal sealed class FileDownload : IDisposable
{
    public sealed record Item(string Url, string SavePath, AssetVersion.Asset Asset);

    private const int Tries = 3;

    private static readonly HttpClient s_client = WebClient.New();
    // A download fails when no data arrives for this time.
    private static readonly TimeSpan s_silence = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan s_crashNoticed = TimeSpan.FromSeconds(0.2);

    private readonly CancellationTokenSource m_cancel = new();
    private readonly Item[] m_items;
    private readonly List<Item> m_done = [];
    private int m_left, m_failed, m_current;
    private float m_progress;

    public FileDownload(IEnumerable<Item> items)
    {
        m_items = [.. items];
        m_left = m_items.Length;
        _ = PendingWork.Track(Task.Run(RunAll));
    }

    public int Total => m_items.Length;

    /// <summary>The number of files not finished yet, including the current one.</summary>
    public int Left => Volatile.Read(ref m_left);

    public int Failed => Volatile.Read(ref m_failed);

    /// <summary>True when a file could not be written to disk.</summary>
    public bool HasDiskFault { get; private set; }

    public Item Current => m_items[Math.Min(Volatile.Read(ref m_current), m_items.Length - 1)];

    /// <summary>The progress of the current file, 0 to 1.</summary>
    public float Progress => Volatile.Read(ref m_progress);

    /// <summary>Returns each downloaded file once; false when there is no further one yet.</summary>
    public bool TryTake(out Item item)
    {
        lock (m_done)
        {
            item = m_done.Count > 0 ? m_done[0] : null!;
            if (item is null)
                return false;
            m_done.RemoveAt(0);
            return true;
        }
    }

    public void Dispose() => m_cancel.Cancel();

    private async Task<bool> RunAll()
    {
        for (var i = 0; i < m_items.Length && !m_cancel.IsCancellationRequested; i++)
        {
            Volatile.Write(ref m_current, i);
            var arrived = false;
            for (var tries = 0; tries < Tries && !arrived && !m_cancel.IsCancellationRequested; tries++)
            {
                if (tries > 0)
                    await WaitForServer();
                arrived = await Fetch(m_items[i]);
            }
            if (arrived)
                lock (m_done)
                    m_done.Add(m_items[i]);
            else
                Interlocked.Increment(ref m_failed);
            Interlocked.Decrement(ref m_left);
        }
        return true;
    }

    /// <summary>
    /// The game's own server is started again after a crash, and the next try must not come before it answers. The crash is
    /// noticed a moment after the connection breaks, hence the first pause. Once a file has failed, the others go without it.
    /// </summary>
    private async Task WaitForServer()
    {
        if (Failed == 0)
            await Task.Delay(s_crashNoticed);
        while (!Boot.Settings.IsServerReady() && !m_cancel.IsCancellationRequested)
            await Task.Delay(s_crashNoticed);
    }

    private async Task<bool> Fetch(Item item)
    {
        var beside = item.SavePath + ".new";
        try
        {
            Volatile.Write(ref m_progress, 0);
            if (!WebRequest.IsWebAddress(item.Url))
                throw new HttpRequestException("Not a web address");
            using var patience = CancellationTokenSource.CreateLinkedTokenSource(m_cancel.Token);
            patience.CancelAfter(s_silence);
            using var response = await s_client.GetAsync(item.Url, HttpCompletionOption.ResponseHeadersRead, patience.Token);
            response.EnsureSuccessStatusCode();
            using var md5 = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
            long length = 0;
            Directory.CreateDirectory(Path.GetDirectoryName(item.SavePath)!);
            await using (var from = await response.Content.ReadAsStreamAsync(patience.Token))
            await using (var to = File.Create(beside))
            {
                var buffer = new byte[64 << 10];
                while (await from.ReadAsync(buffer, patience.Token) is > 0 and var count)
                {
                    patience.CancelAfter(s_silence);
                    length += count;
                    if (length > item.Asset.src_length)
                        break;
                    md5.AppendData(buffer, 0, count);
                    await to.WriteAsync(buffer.AsMemory(0, count), patience.Token);
                    Volatile.Write(ref m_progress, (float)length / item.Asset.src_length);
                }
            }
            if (length != item.Asset.src_length || BinaryPrimitives.ReadUInt32LittleEndian(md5.GetHashAndReset()) != item.Asset.src_crc)
                throw new InvalidDataException("is not what the version file says");
            File.Move(beside, item.SavePath, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is HttpRequestException or IOException or OperationCanceledException or InvalidDataException or UnauthorizedAccessException)
        {
            HasDiskFault |= e is UnauthorizedAccessException or (IOException and not HttpIOException and { InnerException: not System.Net.Sockets.SocketException });
            if (!m_cancel.IsCancellationRequested)
                Logger.Error($"Download {item.Url}: {e.Message}");
            return false;
        }
        finally
        {
            TryDelete(beside);
        }
    }

    private static void TryDelete(string file)
    {
        try
        {
            File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // The next download writes over it.
        }
    }
}
