/*
 * Packs a buffer by run-length coding and unpacks it again, keeping no state between calls.
 * Compress asks NextRun for the next run, writes the bytes before it as plain blocks and the run
 * as packed ones, and turns to Store for a plain copy when packing does not pay. The head tells
 * Uncompress which form it has: zero for a plain copy, otherwise the top bit plus the unpacked
 * length. DestSize brings in the room and takes out a length.
 */
using System.Buffers.Binary;

namespace Compression;

/// <summary>
/// Compresses runs of equal bytes. After a head of four bytes come blocks: a count below 0x80 and so many plain bytes, or
/// 0x80 + count - 3 and the one byte that repeats. The frames of the real-time link are not compressed at present.
/// </summary>
public static class CLHA
{
    private const uint COMP_BLOCK = 0x80000000;
    private const uint COMP_MASK = 0x7FFFFFFF;
    private const int INDICATOR_MASK = 0x7F;
    private const int MAX_BLOCK_SIZE = 127;
    /// <summary>
    /// Shorter runs are not packed, so the seven bits 0 to 127 stand for lengths of 3 to 130.
    /// </summary>
    private const int MAX_COMP_BLOCK_SIZE = 130;
    private const int HeadSize = 4;
    private const int ShortestRun = 3;

    public static bool Compress(byte[] Src, int SrcSize, byte[] Dest, ref int DestSize) => Compress(Src, SrcSize, Dest, 0, ref DestSize);

    public static bool Compress(byte[] Src, int SrcSize, byte[] Dest, int DestIdx, ref int DestSize)
    {
        var room = DestSize;
        // Stays 0 on each failure below, though Dest may be partly written by then.
        DestSize = 0;
        if (room <= HeadSize)
            return false;

        var dest = Dest.AsSpan(DestIdx, room);
        var done = HeadSize;
        for (var at = 0; at < SrcSize;)
        {
            var run = NextRun(Src, at, SrcSize, out var start);
            // Adds the plain bytes ahead to what is written, without their count bytes. Five bytes
            // without a run give 4 + 5 >= 5 and are stored.
            if (done + start - at >= SrcSize)
                return Store(Src, SrcSize, dest, ref DestSize);
            while (at < start)
            {
                var size = Math.Min(start - at, MAX_BLOCK_SIZE);
                if (done + size >= room)
                    return false;
                dest[done] = (byte)size;
                Src.AsSpan(at, size).CopyTo(dest[(done + 1)..]);
                done += size + 1;
                at += size;
            }

            if (run > 0 && done + 2 >= SrcSize)
                return Store(Src, SrcSize, dest, ref DestSize);
            // A run of 132 gives one block of 130, marked 0xFF. The two bytes left are too few to
            // pack; since at stops before them, the next round writes them as plain bytes.
            for (; run >= ShortestRun; run -= Math.Min(run, MAX_COMP_BLOCK_SIZE))
            {
                var size = Math.Min(run, MAX_COMP_BLOCK_SIZE);
                if (done + 1 >= room)
                    return false;
                dest[done++] = (byte)(0x80 | size - ShortestRun);
                dest[done++] = Src[at];
                at += size;
            }
        }

        BinaryPrimitives.WriteUInt32LittleEndian(dest, (uint)SrcSize | COMP_BLOCK);
        DestSize = done;
        return true;
    }

    /// <summary>Returns false for damaged data, which would read or write beyond the arrays.</summary>
    public static bool Uncompress(byte[] Src, int SrcSize, byte[] Dest, ref int DestSize)
    {
        var room = DestSize;
        DestSize = 0;
        if (SrcSize <= HeadSize)
            return false;

        var head = BinaryPrimitives.ReadUInt32LittleEndian(Src);
        var length = head == 0 ? SrcSize - HeadSize : (int)(head & COMP_MASK);
        // Set before the room is checked, so a caller refused for lack of room learns the length
        // it needs.
        DestSize = length;
        if (length > room)
            return false;
        if (head == 0)
        {
            Src.AsSpan(HeadSize, length).CopyTo(Dest);
            return true;
        }

        var at = HeadSize;
        for (var done = 0; done < length;)
        {
            if (at + 1 >= SrcSize)
                return false;
            int mark = Src[at++];
            var packed = mark > INDICATOR_MASK;
            var size = packed ? (mark & INDICATOR_MASK) + ShortestRun : mark;
            // Limiting done + size to length keeps the writes within the room checked above.
            if (size == 0 || done + size > length || (!packed && at + size > SrcSize))
                return false;
            if (packed)
                Dest.AsSpan(done, size).Fill(Src[at]);
            else
                Src.AsSpan(at, size).CopyTo(Dest.AsSpan(done));
            at += packed ? 1 : size;
            done += size;
        }

        return true;
    }

    /// <summary>The length of the next run of three or more, 0 when there is none before the end.</summary>
    private static int NextRun(byte[] src, int at, int end, out int start)
    {
        for (start = at; start < end; start++)
        {
            var stop = start + 1;
            while (stop < end && src[stop] == src[start])
                stop++;
            if (stop - start >= ShortestRun)
                return stop - start;
            // Skips one or two equal bytes: with the loop's own step, the search goes on at stop.
            start = stop - 1;
        }

        start = end;
        return 0;
    }

    private static bool Store(byte[] src, int size, Span<byte> dest, ref int destSize)
    {
        if (dest.Length < size + HeadSize)
            return false;
        dest[..HeadSize].Clear();
        src.AsSpan(0, size).CopyTo(dest[HeadSize..]);
        destSize = size + HeadSize;
        return true;
    }
}
