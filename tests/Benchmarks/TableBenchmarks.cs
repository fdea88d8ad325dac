/*
 * Times loading the reference tables, looking up rows by id, and fetching texts. The setup loads
 * the tables once and collects the ids beforehand, so the queries are measured without the cost of
 * listing them. Both query benchmarks return a sum, which keeps their lookups from being optimised
 * away.
 */
using BenchmarkDotNet.Attributes;
using OVMod.Data;
using OVMod.Engine.Content;

namespace OVMod.Benchmarks;

/// <summary>Measures opening the reference database of the built content, and the most frequent queries.</summary>
[MemoryDiagnoser]
public class TableBenchmarks
{
    private readonly ContentFolder m_content = ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first");
    private string[] m_units = [];
    private string[] m_items = [];
    private string[] m_texts = [];

    [GlobalSetup]
    public void Load()
    {
        TableManager.LoadAll(m_content);
        m_units = [.. CharacterTable.GetList().Select(unit => unit.Id)];
        m_items = [.. ArticleTable.Instance.GetList().Where(article => article.IsItem).Select(article => article.Id)];
        m_texts = [.. TextTable.Instance.GetList().Select(text => text.Id)];
    }

    [Benchmark]
    public void LoadAllTables() => TableManager.LoadAll(m_content);

    [Benchmark]
    public int Rows100000()
    {
        var found = 0;
        // Four lookups a round make 100,000 in all. The casts bind before the remainder, so the
        // numbers run through 0 to 3 and 0 to 9: round 7 asks for 3 and 7.
        for (var i = 0; i < 25_000; i++)
        {
            var unit = CharacterTable.Instance.Find(m_units[i % m_units.Length])!;
            var item = ItemTable.Instance.Find(m_items[i % m_items.Length])!;
            found += unit.BaseStatList((uint)i % 4)?.Count ?? 0;
            found += UpgradeTable.Instance.Find(item.UpgradeRef, (uint)i % 10) is null ? 0 : 1;
        }
        return found;
    }

    [Benchmark]
    public int Texts10000()
    {
        var length = 0;
        for (var i = 0; i < 10_000; i++)
            length += TextTable.Localization(m_texts[i % m_texts.Length]).Length;
        return length;
    }
}
