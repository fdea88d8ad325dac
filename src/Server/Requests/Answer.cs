using System.Collections;
using System.Reflection;

namespace OVMod.Server.Requests;

/// <summary>Writes answers: a head record, then its lists.</summary>
public static class Answer
{
    /// <summary>
    /// The lists follow in the order of the head's counts (its 16-bit fields "...Num"), which are filled in from them.
    /// A list of units takes each unit's equipment along.
    /// </summary>
    public static byte[] Of<T>(T head, params ReadOnlySpan<IList?> lists)
        where T : struct
    {
        if (lists.Length > 0)
        {
            object boxed = head;
            var counts = Counts<T>.Fields;
            for (var i = 0; i < lists.Length; i++)
                counts[i].SetValue(boxed, checked((ushort)(lists[i]?.Count ?? 0)));
            head = (T)boxed;
        }

        var writer = new CPacketWriter();
        writer.Write(head);
        foreach (var list in lists)
        {
            if (list is List<SUnitInfo> units)
                units.ForEach(u => writer.Write_UNIT_INFO(Whole(u)));
            else if (list is { Count: > 0 })
                WriteList(writer, list);
        }

        return writer.Buff!;
    }

    /// <summary>A head record of zeros with a result code at its end.</summary>
    public static byte[] Refused(Type head, ushort code)
    {
        var record = Activator.CreateInstance(head)!;
        head.GetField("Rtn")!.SetValue(record, code);
        return (byte[])typeof(CPacket).GetMethod(nameof(CPacket.PacketToBytes))!.MakeGenericMethod(head).Invoke(null, [record])!;
    }

    private static SUnitInfo Whole(SUnitInfo unit)
    {
        unit.UnitInfo.EquipInfoNum = (ushort)(unit.EquipInfo?.Count ?? 0);
        return unit;
    }

    private static void WriteList(CPacketWriter writer, IList list) => typeof(CPacketWriter)
        .GetMethod(nameof(CPacketWriter.WriteList))!
        .MakeGenericMethod(list.GetType().GetGenericArguments()[0])
        .Invoke(writer, [list]);

    private static class Counts<T>
    {
        public static readonly FieldInfo[] Fields = [.. AnswerReader.CountsOf(typeof(T))];
    }
}
