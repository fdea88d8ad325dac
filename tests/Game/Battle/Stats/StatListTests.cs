/*
 * Checks how stats are turned into text and how lists of them are read from table rows, data
 * records and XML elements. The readers share their rules: names match in any case, empty and zero
 * values make no entry, and the order of the result does not follow the columns. Collections are
 * also added up and copied.
 */
using System.Data;
using System.Xml.Linq;
using OVMod.Stats;
using Type = OVMod.Stats.Type;

namespace OVMod.Tests.Game.Battle.Stats;

public class StatListTests
{
    /// <summary>
    /// A half goes to the even neighbour: 1234.5 gives 1,234 but 1235.5 gives 1,236.
    /// </summary>
    [Theory]
    [InlineData(Type.MLI, 1234.5f, false, "1,234")]
    [InlineData(Type.MLI, 1235.5f, false, "1,236")]
    [InlineData(Type.DMB, -12f, false, "-12")]
    [InlineData(Type.DMB, -12f, true, "12")]
    [InlineData(Type.CRC, 0.125f, false, "12.5%")]
    [InlineData(Type.MS, 3f, false, "3.0")]
    [InlineData(Type.HIT_CHANCE, 0.9f, false, "0.9")]
    public void Values_are_shown_by_their_kind(Type type, float value, bool ignoreSign, string text) =>
        Assert.Equal(text, OVMod.Stats.Stats.MakeString(type, value, ignoreSign));

    [Fact]
    public void Rows_merge_by_name_and_give_upgrade_bonuses()
    {
        SmallDatabase.Load("""
            tb_character_base_stat: ID AM mli HIT_CHANCE MLI2 CRC DMB UPGRADE_STAT UPGRADE_VALUE
            X01 40.0 100.0 0.5 9.0 0.0 - AM 0.05
            X02 - - - - - - nonsense 1.0
            """);
        var list = Data.CharBaseStatsTable.Instance.Find("X", 1)!;
        Assert.Equal(["MLI", "AM", "HIT_CHANCE"], list.Select(stat => stat.m_name));
        // 40 x 0.05 x 3 levels = 6. Level 0 gives null, and so does a row whose UPGRADE_STAT names
        // no stat.
        Assert.Equal(6, list.GetUpgradeStat(3)!.m_maxValue, 4);
        Assert.Null(list.GetUpgradeStat(0));
        Assert.Null(Data.CharBaseStatsTable.Instance.Find("X", 2)!.GetUpgradeStat(3));

        var sum = new Collection(list);
        // Adding the list to itself doubles the values and must cope with reading and changing the
        // same list. The source keeps its 40, so the copy has stats of its own.
        sum.Add(sum);
        sum.Add(new OVMod.Stats.Stats(Type.DMB) { m_maxValue = 7 });
        Assert.Equal((3, 80), (sum.Count, sum.GetValue(Type.AM)));
        Assert.Equal(40, list.GetValue(Type.AM));
    }

    [Fact]
    public void Records_and_elements_are_read_like_rows()
    {
        using var table = new DataTable { Columns = { { "am", typeof(double) }, { "MLI", typeof(float) }, { "CRC", typeof(double) }, { "NAME", typeof(string) } } };
        table.Rows.Add(40.0, 100f, DBNull.Value, "7");
        using var record = table.CreateDataReader();
        record.Read();
        // Of AM and am, 40 remains; they are not added up. In the record, NAME is ignored although
        // its text is a number.
        var element = XElement.Parse("<row><AM>40</AM><am>3</am><DMB>0</DMB><CRC></CRC><MLI>100</MLI></row>");

        Assert.All([OVMod.Stats.Stats.Load(record), OVMod.Stats.Stats.Load(element)], list =>
            Assert.Equal([(Type.MLI, 100f), (Type.AM, 40f)], list.Select(stat => (stat.m_statType, stat.m_maxValue))));
    }
}
