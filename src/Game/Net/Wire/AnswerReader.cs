using System.Reflection;

namespace OVMod.Network;

/// <summary>
/// Reads an answer: its head record, and then the lists that the head counts in its fields "...Num". A list takes the next
/// count each time.
/// </summary>
public sealed class AnswerReader
{
    private readonly CPacketReader m_reader;
    private readonly Queue<int> m_counts;

    public AnswerReader(byte[]? data, Type head)
    {
        m_reader = new CPacketReader(data);
        Head = Call(nameof(CPacketReader.Read), head);
        m_counts = new(CountsOf(head).Select(field => (int)(ushort)field.GetValue(Head)!));
    }

    public object Head { get; }

    public ushort Rtn => (ushort)Head.GetType().GetField(nameof(Rtn))!.GetValue(Head)!;

    /// <summary>True when the answer has ended before everything was read.</summary>
    public bool IsShort => m_reader.IsShort;

    /// <summary>The fields in which an answer's head counts its lists, in the order of these lists.</summary>
    public static IEnumerable<FieldInfo> CountsOf(Type head) => head.GetFields()
        .Where(field => field.FieldType == typeof(ushort) && field.Name.EndsWith("Num", StringComparison.Ordinal))
        .OrderBy(field => field.MetadataToken);

    /// <summary>Reads the next part: one list, or the five lists of a reward.</summary>
    public object Read(Type part) =>
        part == typeof(SAsset) ? ReadReward()
        : part == typeof(List<SUnitInfo>) ? m_reader.Read_UNIT_INFO(NextCount())
        : part.IsGenericType && part.GetGenericTypeDefinition() == typeof(List<>) ? Call(nameof(CPacketReader.ReadList), part.GetGenericArguments()[0], NextCount())
        : throw new InvalidOperationException($"After {Head.GetType().Name} follow lists, not a {part.Name}.");

    /// <summary>Also calculates what the reward adds to the player's possessions, so it must be called before anything is applied.</summary>
    private SAsset ReadReward() => SAsset.Create(
        Number("Lev"),
        Number("Exp"),
        m_reader.ReadList<TICKET_INFO>(NextCount()),
        m_reader.ReadList<POINT_INFO>(NextCount()),
        m_reader.ReadList<ITEM_INFO>(NextCount()),
        m_reader.ReadList<DECAL_INFO>(NextCount()),
        m_reader.Read_UNIT_INFO(NextCount()));

    private int NextCount() => m_counts.TryDequeue(out var count) ? count
        : throw new InvalidOperationException($"{Head.GetType().Name} counts fewer lists than its decoder takes.");

    /// <summary>A number of the head; 0 if it has none of this name.</summary>
    private uint Number(string name) => (uint?)Head.GetType().GetField(name)?.GetValue(Head) ?? 0;

    private object Call(string method, Type record, params object[] arguments) => typeof(CPacketReader)
        .GetMethod(method)!.MakeGenericMethod(record).Invoke(m_reader, arguments)!;
}
