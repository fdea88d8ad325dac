/*
 * Builds the reader and writer of a record type when that type is first used. The static
 * constructor walks the fields, gets from Field an expression to read, one to write and a size for
 * each, and compiles them into Read and Write. CPacket, CPacketReader and CPacketWriter call these
 * delegates and must provide Size bytes from the offset on. A field that cannot be sent throws
 * during this setup, so the record type then fails at every use.
 */
using System.Linq.Expressions;
using System.Reflection;

namespace OVMod.Network;

/// <summary>
/// Reads and writes a record as it is sent: its fields in the order of their declaration, back to back, little-endian. Both
/// methods are compiled once per record type, from the declaration alone.
/// </summary>
public static class RecordLayout<T>
    where T : struct
{
    public delegate void Writer(ref T record, byte[] buff, int offset);

    public static readonly int Size;
    public static readonly Func<byte[], int, T> Read;
    public static readonly Writer Write;

    static RecordLayout()
    {
        var buff = Expression.Parameter(typeof(byte[]), "buff");
        var offset = Expression.Parameter(typeof(int), "offset");
        var source = Expression.Parameter(typeof(T).MakeByRefType(), "record");
        var target = Expression.Variable(typeof(T), "record");
        var reads = new List<Expression>();
        var writes = new List<Expression>();

        // Reflection promises no order of fields, so they are sorted by metadata token, which
        // follows the declaration. Moving a field in a record therefore changes its bytes on the
        // wire.
        foreach (var field in typeof(T).GetFields(BindingFlags.Public | BindingFlags.Instance).OrderBy(f => f.MetadataToken))
        {
            // Size is still the sum of the fields before this one, and is fixed here as a
            // constant. For ushort, uint, byte the offsets are 0, 2 and 6 and the final Size is 7,
            // without padding.
            var at = Expression.Add(offset, Expression.Constant(Size));
            var (read, write, size) = Field(field, buff, at, Expression.Field(source, field));
            reads.Add(Expression.Assign(Expression.Field(target, field), read));
            writes.Add(write);
            Size += size;
        }

        // The last expression of a block is its value, so this makes Read return the filled
        // record.
        reads.Add(target);
        Read = Expression.Lambda<Func<byte[], int, T>>(Expression.Block([target], reads), buff, offset).Compile();
        Write = Expression.Lambda<Writer>(Expression.Block(typeof(void), writes), source, buff, offset).Compile();
    }

    private static (Expression Read, Expression Write, int Size) Field(
        FieldInfo field, Expression buff, Expression at, Expression value)
    {
        var type = field.FieldType;
        if (type == typeof(string))
        {
            var wide = field.GetCustomAttribute<WideTextAttribute>();
            // WideText counts UTF-16 units and Text counts bytes: 16 units take 32 bytes, a Size
            // of 16 takes 16.
            var size = wide?.Units ?? field.GetCustomAttribute<TextAttribute>()?.Size
                ?? throw new InvalidOperationException($"{typeof(T).Name}.{field.Name} does not say how long it is.");
            var names = wide is null
                ? (nameof(WireValue.ReadText), nameof(WireValue.WriteText))
                : (nameof(WireValue.ReadWideText), nameof(WireValue.WriteWideText));
            return (
                Expression.Call(typeof(WireValue), names.Item1, null, buff, at, Expression.Constant(size)),
                Expression.Call(typeof(WireValue), names.Item2, null, value, buff, at, Expression.Constant(size)),
                wide is null ? size : size * 2);
        }

        if (type.IsPrimitive)
        {
            // Finds the method by the .NET type name, so a ushort leads to ReadUInt16. A bool or
            // short has no such method and throws.
            var read = typeof(WireValue).GetMethod("Read" + type.Name)
                ?? throw new InvalidOperationException($"{typeof(T).Name}.{field.Name}: {type.Name} does not travel.");
            return (
                Expression.Call(read, buff, at),
                Expression.Call(typeof(WireValue), nameof(WireValue.Write), null, value, buff, at),
                System.Runtime.InteropServices.Marshal.SizeOf(type));
        }

        // Any other type is taken as a nested record. Reading its static fields runs its own
        // static constructor first, so its Size and delegates are complete here.
        var inner = typeof(RecordLayout<>).MakeGenericType(type);
        object Static(string name) => inner.GetField(name)!.GetValue(null)!;
        return (
            Expression.Invoke(Expression.Constant(Static(nameof(Read))), buff, at),
            Expression.Invoke(Expression.Constant(Static(nameof(Write))), value, buff, at),
            (int)Static(nameof(Size)));
    }
}
