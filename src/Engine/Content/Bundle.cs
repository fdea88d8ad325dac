using System.Buffers.Binary;
using System.IO.Compression;
using System.Text;

namespace OVMod.Engine.Content;

/// <summary>
/// A bundle file held in memory. The file is closed once read, so that a newer one may replace it
/// at any time. Reading is safe from several threads.
/// </summary>
public sealed class Bundle
{
    private const uint DirectoryEnd = 0x06054b50, DirectoryEntry = 0x02014b50;

    private readonly byte[] m_bytes;
    private readonly Dictionary<string, Entry> m_entries = new(StringComparer.Ordinal);
    private readonly List<string> m_files = [];

    private readonly record struct Entry(string File, int Header, int PackedLength, int Length, bool Packed);

    private Bundle(string name, byte[] bytes)
    {
        Name = name;
        m_bytes = bytes;
        ReadDirectory();
    }

    public string Name { get; }

    /// <summary>The files inside, with their endings, in alphabetical order.</summary>
    public IReadOnlyList<string> Files => m_files;

    public static Bundle Open(string path, string name) => new(name, File.ReadAllBytes(path));

    public static Bundle FromBytes(byte[] bytes, string name) => new(name, bytes);

    /// <summary>
    /// The file that an asset name stands for, or null. Only the part after the last "/" counts, and case does not matter.
    /// Several files may share a name: the endings, such as ".png", say which kinds are wanted, the preferred one first.
    /// </summary>
    public string? Find(string asset, params ReadOnlySpan<string> endings)
    {
        var key = asset[(asset.LastIndexOf('/') + 1)..].ToLowerInvariant();
        if (m_entries.TryGetValue(key, out var entry) && (endings.Length == 0 || endings.Contains(Path.GetExtension(entry.File))))
            return entry.File;
        foreach (var ending in endings)
            if (m_entries.TryGetValue(key + ending, out entry))
                return entry.File;
        return null;
    }

    public bool TryRead(string asset, out ReadOnlyMemory<byte> bytes, params ReadOnlySpan<string> endings)
    {
        bytes = default;
        if (Find(asset, endings) is not { } file)
            return false;
        var entry = m_entries[file];
        // The local header repeats the name and may carry other extra fields than the directory.
        var header = m_bytes.AsSpan(entry.Header);
        var start = entry.Header + 30 + BinaryPrimitives.ReadUInt16LittleEndian(header[26..])
            + BinaryPrimitives.ReadUInt16LittleEndian(header[28..]);
        if (!entry.Packed)
        {
            bytes = m_bytes.AsMemory(start, entry.Length);
            return true;
        }
        var unpacked = new byte[entry.Length];
        using var stream = new DeflateStream(new MemoryStream(m_bytes, start, entry.PackedLength), CompressionMode.Decompress);
        stream.ReadExactly(unpacked);
        bytes = unpacked;
        return true;
    }

    public ReadOnlyMemory<byte> Read(string asset) => TryRead(asset, out var bytes)
        ? bytes
        : throw new FileNotFoundException($"There is no \"{asset}\" in bundle {Name}");

    public string ReadText(string asset)
    {
        var bytes = Read(asset).Span;
        return Encoding.UTF8.GetString(bytes.StartsWith("\uFEFF"u8) ? bytes[3..] : bytes);
    }

    private void ReadDirectory()
    {
        ReadOnlySpan<byte> bytes = m_bytes;
        var end = bytes.Length - 22;
        while (end >= 0 && BinaryPrimitives.ReadUInt32LittleEndian(bytes[end..]) != DirectoryEnd)
            end--;
        if (end < 0)
            throw new InvalidDataException($"{Name} is not a bundle");
        int count = BinaryPrimitives.ReadUInt16LittleEndian(bytes[(end + 10)..]);
        var at = BinaryPrimitives.ReadInt32LittleEndian(bytes[(end + 16)..]);
        for (var i = 0; i < count; i++)
        {
            var entry = bytes[at..];
            if (BinaryPrimitives.ReadUInt32LittleEndian(entry) != DirectoryEntry)
                throw new InvalidDataException($"{Name} is damaged");
            int nameLength = BinaryPrimitives.ReadUInt16LittleEndian(entry[28..]);
            var file = Encoding.UTF8.GetString(entry.Slice(46, nameLength));
            var found = new Entry(
                file,
                Header: BinaryPrimitives.ReadInt32LittleEndian(entry[42..]),
                PackedLength: BinaryPrimitives.ReadInt32LittleEndian(entry[20..]),
                Length: BinaryPrimitives.ReadInt32LittleEndian(entry[24..]),
                Packed: BinaryPrimitives.ReadUInt16LittleEndian(entry[10..]) != 0);
            m_files.Add(file);
            m_entries[file] = found;
            m_entries.TryAdd(Path.GetFileNameWithoutExtension(file), found);
            at += 46 + nameLength + BinaryPrimitives.ReadUInt16LittleEndian(entry[30..])
                + BinaryPrimitives.ReadUInt16LittleEndian(entry[32..]);
        }
    }
}
