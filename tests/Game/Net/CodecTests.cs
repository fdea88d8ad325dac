/*
 * Checks the binary message format against byte sequences written field by field with HandBytes,
 * so that the reader and writer are not merely tested against each other. The tests cover reading
 * and writing whole answers, messages that end too early, and texts that are longer or shorter
 * than their field. Narrow text fields have a fixed size in bytes, while counts in front of the
 * lists tell the reader how many records follow.
 */
using System.Text;
using OVMod.Network;
using PacketDataDef;
using PacketDef;

namespace OVMod.Tests.Game.Net;

public class CodecTests
{
    // The answer to a sale: one balance, and two items that are left.
    private static readonly byte[] s_sale = new HandBytes()
        .U16(1).U16(2).U16(0)
        .U32(0).U32(123_456)
        .Text("901", 21).Text("ITEM_CORE_01", 65).U32(7).U32(3).U32(2).Text("UP_CORE_02", 65)
        .Text("902", 21).Text("ITEM_EXP", 65).U32(0).U32(0).U32(0).Text("", 65)
        .Done;

    /// <summary>
    /// The count of 2 before "WEAPON" belongs to the two pairs of slot and item behind it. The
    /// names with characters of several bytes show that a field is measured in bytes, not in
    /// letters.
    /// </summary>
    private static readonly byte[] s_unit = new HandBytes()
        .Text("41", 21).Text("철기병", 65).U32(12).U32(3400).U32(1).U32(5)
        .Text("UP_5", 65).Text("", 65).Text("SKIN_é", 65).Text("SHIP_1", 65)
        .Text("2026-01-02 03:04:05", 33).Text("", 33)
        .U32(2).U32(99).U32(0).U32(1).U32(2).U32(3).U16(2)
        .Text("WEAPON", 65).Text("901", 21)
        .Text("CORE", 65).Text("902", 21)
        .Done;

    [Fact]
    public void A_sale_answer_is_340_bytes_and_reads_both_ways()
    {
        // The head has 6 bytes, the balance 8, and each item 21 + 65 + 3 * 4 + 65 = 163, which
        // makes 340.
        Assert.Equal(340, s_sale.Length);
        var reader = new CPacketReader(s_sale);
        var head = reader.Read<ANS_ITEMSELL>();
        var points = reader.ReadArray<POINT_INFO>(head.PointInfoNum)!;
        var items = reader.ReadList<ITEM_INFO>(head.ItemInfoNum);
        Assert.False(reader.IsShort);
        Assert.Equal(123_456u, points.Single().Value);
        Assert.Equal(("ITEM_CORE_01", 7u, "UP_CORE_02"), (items[0].ItemRefId, items[0].Amount, items[0].UpgradeRefId));
        Assert.Equal(("902", 0u, ""), (items[1].Idx, items[1].Amount, items[1].UpgradeRefId));

        // Writes in the order in which it was read, since the format has no tags: another order
        // would give a message of the right length with the wrong meaning.
        var writer = new CPacketWriter();
        writer.Write(head);
        writer.WriteList(points);
        writer.WriteList(items);
        Assert.Equal(s_sale, writer.Buff);
    }

    [Fact]
    public void A_unit_travels_with_its_equipment_and_a_foreign_name()
    {
        // Two equal units in a row, and the second is examined: it reads correctly only if the
        // first consumed its equipment to the last byte.
        var reader = new CPacketReader([.. s_unit, .. s_unit]);
        var units = reader.Read_UNIT_INFO(2);
        Assert.False(reader.IsShort);
        Assert.Equal("철기병", units[1].UnitInfo.UnitRefId);
        Assert.Equal("SKIN_é", units[1].UnitInfo.SkinRef);
        Assert.Equal(["WEAPON", "CORE"], units[1].EquipInfo!.Select(e => e.Slot));

        var writer = new CPacketWriter();
        writer.Write_UNIT_INFO(units[0]);
        Assert.Equal(s_unit, writer.Buff);
    }

    [Fact]
    public void A_message_cut_anywhere_is_known_to_be_short()
    {
        // Tries each length from 0 to 339. If the head itself is cut, its counts may be 0 and the
        // lists then read nothing, so the reader must remember the shortage from the first failed
        // read.
        for (var length = 0; length < s_sale.Length; length++)
        {
            var reader = new CPacketReader(s_sale, length);
            var head = reader.Read<ANS_ITEMSELL>();
            reader.ReadList<POINT_INFO>(head.PointInfoNum);
            reader.ReadList<ITEM_INFO>(head.ItemInfoNum);
            Assert.True(reader.IsShort, $"{length} bytes pass for the whole answer");
        }
    }

    [Fact]
    public void A_record_that_does_not_fit_reads_as_empty_and_leaves_the_cursor()
    {
        // An item needs 163 bytes and only 8 are there, so it reads as empty. The balance
        // afterwards finds its value 9 in the second half, which proves that the failed read did
        // not move the cursor.
        var reader = new CPacketReader([7, 0, 0, 0, 9, 0, 0, 0]);
        Assert.Equal("", reader.Read<ITEM_INFO>().Idx);
        Assert.Equal(9u, reader.Read<POINT_INFO>().Value);
        Assert.Equal("", reader.ReadUnicode(1));
    }

    /// <summary>
    /// The field has 21 bytes and the last is a zero, which leaves 20 for text. Nineteen digits and
    /// an é, which takes two bytes, would need 21, so the é is dropped whole instead of being
    /// split.
    /// </summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("12345678901234567890", "12345678901234567890")]
    [InlineData("123456789012345678901", "12345678901234567890")]
    [InlineData("1234567890123456789é", "1234567890123456789")]
    [InlineData("a\0b", "a")]
    [InlineData(null, "")]
    public void Texts_fill_their_field_and_are_cut_between_characters(string? text, string kept)
    {
        var bytes = CPacket.PacketToBytes(new MAILID_INFO { MailId = text! });
        Assert.Equal(new HandBytes().Text(kept, 21).Done, bytes);
        Assert.Equal(kept, CPacket.BytesToStruct<MAILID_INFO>(bytes).MailId);
    }

    [Fact]
    public void A_field_without_a_zero_reads_to_its_end_and_no_further()
    {
        var bytes = Encoding.ASCII.GetBytes(new string('x', 40));
        // Without a zero the field's size is the only limit: 21 of the 40 letters are read and the
        // rest is left alone.
        Assert.Equal(new string('x', 21), CPacket.BytesToStruct<MAILID_INFO>(bytes).MailId);
    }

    [Fact]
    public void Wide_texts_travel_in_the_notice_and_behind_a_chat_line()
    {
        // Of 300 characters 250 are kept, with a two-byte zero behind them.
        var notice = CPacket.PacketToBytes(new NOTICE_INFO { Notice = new string('공', 300) });
        Assert.Equal(new HandBytes().Wide(new string('공', 250)).U16(0).Done, notice);

        var writer = new CPacketWriter();
        // The result is the number of bytes written. An empty text adds nothing, so the buffer is
        // not even created, and "ab" takes 4 bytes with no zero at its end.
        Assert.Equal(0, writer.WriteString(""));
        Assert.Null(writer.Buff);
        Assert.Equal(4, writer.WriteString("ab"));
        Assert.Equal([0x61, 0, 0x62, 0], writer.Buff!);
    }
}
