using BenchmarkDotNet.Attributes;
using OVMod.Data;
using OVMod.Engine.Content;

namespace OVMod.Benchmarks;

/// <summary>The reference data of the built content: opening it, and what screens and battles ask it all the time.</summary>
[MemoryDiagnoser]
public class TableBenchmarks
{
    private readonly ContentFolder _content = ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first");
    private string[] _units = [];
    private string[] _items = [];
    private string[] _texts = [];

    [GlobalSetup]
    public void Load()
    {
        TableManager.LoadAll(_content);
        _units = [.. CharacterTable.GetList().Select(unit => unit.Id)];
        _items = [.. ArticleTable.Instance.GetList().Where(article => article.IsItem).Select(article => article.Id)];
        _texts = [.. TextTable.Instance.GetList().Select(text => text.Id)];
    }

    [Benchmark]
    public void LoadAllTables() => TableManager.LoadAll(_content);

    [Benchmark]
    public int Rows100000()
    {
        var found = 0;
        for (var i = 0; i < 25_000; i++)
        {
            var unit = CharacterTable.Instance.Find(_units[i % _units.Length])!;
            var item = ItemTable.Instance.Find(_items[i % _items.Length])!;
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
            length += TextTable.Localization(_texts[i % _texts.Length]).Length;
        return length;
    }
}
