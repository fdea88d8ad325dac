/*
 * Holds the conversions that RecordLayout compiles into its readers and writers. Each takes the
 * whole buffer and an absolute position, and numbers are little-endian. Text fields have a fixed
 * width: writing cuts at the first zero or at the field's end and pads with zeros, and reading
 * stops at the first zero.
 */
using System.Buffers.Binary;
using System.Text;
using System.Text.Unicode;

namespace OVMod.Network;

/// <summary>Converts the single values of records to bytes and back. <see cref="RecordLayout{T}"/> finds the Read methods by their names.</summary>
internal static class WireValue
{
    /// <summary>
    /// To support another primitive, add a Read method named after its .NET type name and a Write
    /// overload that takes it.
    /// </summary>
    public static byte ReadByte(byte[] buff, int at) => buff[at];
    public static ushort ReadUInt16(byte[] buff, int at) => BinaryPrimitives.ReadUInt16LittleEndian(buff.AsSpan(at));
    public static uint ReadUInt32(byte[] buff, int at) => BinaryPrimitives.ReadUInt32LittleEndian(buff.AsSpan(at));
    public static int ReadInt32(byte[] buff, int at) => BinaryPrimitives.ReadInt32LittleEndian(buff.AsSpan(at));
    public static ulong ReadUInt64(byte[] buff, int at) => BinaryPrimitives.ReadUInt64LittleEndian(buff.AsSpan(at));
    public static float ReadSingle(byte[] buff, int at) => BinaryPrimitives.ReadSingleLittleEndian(buff.AsSpan(at));
    public static double ReadDouble(byte[] buff, int at) => BinaryPrimitives.ReadDoubleLittleEndian(buff.AsSpan(at));

    public static void Write(byte value, byte[] buff, int at) => buff[at] = value;
    public static void Write(ushort value, byte[] buff, int at) => BinaryPrimitives.WriteUInt16LittleEndian(buff.AsSpan(at), value);
    public static void Write(uint value, byte[] buff, int at) => BinaryPrimitives.WriteUInt32LittleEndian(buff.AsSpan(at), value);
    public static void Write(int value, byte[] buff, int at) => BinaryPrimitives.WriteInt32LittleEndian(buff.AsSpan(at), value);
    public static void Write(ulong value, byte[] buff, int at) => BinaryPrimitives.WriteUInt64LittleEndian(buff.AsSpan(at), value);
    public static void Write(float value, byte[] buff, int at) => BinaryPrimitives.WriteSingleLittleEndian(buff.AsSpan(at), value);
    public static void Write(double value, byte[] buff, int at) => BinaryPrimitives.WriteDoubleLittleEndian(buff.AsSpan(at), value);

    /// <summary>The text up to the first zero, which may be missing.</summary>
    public static string ReadText(byte[] buff, int at, int size)
    {
        var field = buff.AsSpan(at, size);
        // A text that fills the whole field has no zero; then all of its bytes are decoded.
        var end = field.IndexOf((byte)0);
        return Encoding.UTF8.GetString(end < 0 ? field : field[..end]);
    }

    /// <summary>Cuts a text that is too long between two characters, and fills the rest of the field with zeros.</summary>
    public static void WriteText(string? text, byte[] buff, int at, int size)
    {
        var field = buff.AsSpan(at, size);
        // Keeps the last byte free for a zero, so size must be at least 1. Conversion stops before
        // a character that does not fit: with size 4, "abé" would need 4 bytes but has 3, so only
        // "ab" is written.
        Utf8.FromUtf16(UpToZero(text), field[..^1], out _, out var written);
        // Also removes what the buffer held here before, and sets the closing zero.
        field[written..].Clear();
    }

    public static string ReadWideText(byte[] buff, int at, int units)
    {
        var text = Encoding.Unicode.GetString(buff, at, units * 2);
        var end = text.IndexOf('\0');
        return end < 0 ? text : text[..end];
    }

    public static void WriteWideText(string? text, byte[] buff, int at, int units)
    {
        var field = buff.AsSpan(at, units * 2);
        field.Clear();
        var kept = UpToZero(text);
        // Leaves one unit for the closing zero: with 4 units, "abcde" becomes "abc".
        if (kept.Length > units - 1)
            kept = kept[..(units - 1)];
        // The cut may have split a surrogate pair. A high half left at the end is no character by
        // itself, so it is dropped and its place stays zero.
        if (kept.Length > 0 && char.IsHighSurrogate(kept[^1]))
            kept = kept[..^1];
        Encoding.Unicode.GetBytes(kept, field);
    }

    /// <summary>
    /// Readers stop at the first zero, so nothing behind it is sent: "ab\0cd" gives "ab". Null
    /// gives an empty span, which leaves the field all zeros.
    /// </summary>
    private static ReadOnlySpan<char> UpToZero(string? text)
    {
        var end = text?.IndexOf('\0') ?? -1;
        return end < 0 ? text : text.AsSpan(0, end);
    }
}
