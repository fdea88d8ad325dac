/*
 * Checks the framing of the TCP stream, the pool of buffers behind it and the packing of bytes.
 * FrameReader.Append writes a frame into a buffer; on the other side bytes are added to a reader's
 * Buffer and Take hands each complete payload to a handler, returning false once the stream is
 * broken. The expected bytes are spelled out by hand or built with HandFrame, so an error shared
 * by writer and reader would still show.
 */
using System.Text;
using Compression;
using Encryption;
using OVMod.Network;

namespace OVMod.Tests.Game.Net;

public class FrameTests
{
    /// <summary>
    /// The header has 12 bytes, with numbers in little-endian order: the version, three bytes of
    /// total length (0x15 = 21 = 12 + 9), four of checksum (0x6EB4) and four of running number,
    /// which starts at 1.
    /// </summary>
    private static readonly byte[] s_first =
        [0xEE, 0x15, 0, 0, 0xB4, 0x6E, 0, 0, 1, 0, 0, 0, .. "123456789"u8];

    [Fact]
    public void The_first_frame_is_the_one_that_peers_expect()
    {
        var payload = Encoding.ASCII.GetBytes("123456789");
        var buffer = new CBuffer(0);
        FrameReader.Append(buffer, payload, payload.Length, 1);
        Assert.Equal(s_first, buffer.Buff[..buffer.Offset]);
        Assert.Equal((0x6EB4, 0xFFFF), (CCRC.CRC16(payload, 9), CCRC.CRC16([], 0)));
    }

    [Fact]
    public void A_stream_cut_anywhere_gives_the_same_messages()
    {
        byte[] stream = [.. s_first, .. HandFrame.Of(2, "a"), .. HandFrame.Of(3, new string('b', 40))];
        // Both ends are included, so one of the two parts is also empty at times. Each cut needs a
        // new reader, because the running number must start again at 1.
        for (var cut = 0; cut <= stream.Length; cut++)
        {
            var seen = new List<string>();
            var reader = new FrameReader();
            foreach (var part in (byte[][])[stream[..cut], stream[cut..]])
            {
                reader.Buffer.Add(part);
                // Take gives true for an incomplete frame as well, which simply stays in the
                // buffer until the next part arrives.
                Assert.True(reader.Take((data, size) =>
                {
                    seen.Add(Encoding.ASCII.GetString(data, 0, size));
                    return true;
                }));
            }

            Assert.Equal(["123456789", "a", new string('b', 40)], seen);
        }
    }

    /// <summary>
    /// Each case spoils one byte of a valid frame. With 0x10 in byte 3 the length becomes 0x100015,
    /// and the reader must refuse it at once instead of waiting for a megabyte that never comes.
    /// </summary>
    [Theory]
    [InlineData(0, 0xEF)] // version
    [InlineData(1, 12)] // no payload
    [InlineData(3, 0x10)] // a megabyte
    [InlineData(4, 0)] // checksum
    [InlineData(8, 2)] // running number
    [InlineData(12, 0)] // payload
    public void A_wrong_frame_ends_the_link(int at, byte value)
    {
        var frame = s_first.ToArray();
        frame[at] = value;
        var reader = new FrameReader();
        reader.Buffer.Add(frame);
        Assert.False(reader.Take((_, _) => throw new InvalidOperationException("accepted")));
    }

    [Fact]
    public void Buffers_come_back_in_turn_and_keep_what_they_have_grown_to()
    {
        var pool = new CBufferPool();
        var small = pool.Alloc(6);
        var large = pool.Alloc(16_384);
        pool.Free(small);
        pool.Free(large);
        // The pool hands buffers out in the order they were freed, not by best fit. The large one
        // therefore comes second and has to grow from 16,384 to hold 20,000; its Offset is 0
        // because room is not content.
        Assert.Same(small, pool.Alloc(2));
        Assert.Equal(8, small.BuffSize);
        Assert.Same(large, pool.Alloc(20_000));
        Assert.Equal((52_768, 0), (large.BuffSize, large.Offset));
    }

    [Theory]
    [InlineData("")]
    [InlineData("no runs at all here")]
    [InlineData("aaaaaaaaaaaaaaaaaaaaaaaaaaaabcccccccccccccccccccccccccccccccc")]
    public void Packed_bytes_unpack_again_and_never_beyond_the_room(string text)
    {
        var source = Encoding.ASCII.GetBytes(text + new string('z', text.Length * 9));
        var packed = new byte[source.Length + 8];
        var size = packed.Length;
        Assert.True(CLHA.Compress(source, source.Length, packed, ref size));
        var unpacked = new byte[source.Length];
        var length = unpacked.Length;
        Assert.Equal(source.Length > 0, CLHA.Uncompress(packed, size, unpacked, ref length));
        Assert.Equal(source, unpacked);
        // The result is ignored here: input that ends too early may give true or false, but it
        // must not throw by reading or writing outside the arrays.
        for (var cut = 0; cut < size; cut++)
        {
            length = unpacked.Length;
            CLHA.Uncompress(packed, cut, unpacked, ref length);
        }
    }
}
