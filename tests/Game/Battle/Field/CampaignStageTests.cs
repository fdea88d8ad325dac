using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using OVMod.Field;
using OVMod.Tools.Arena;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class CampaignStageTests : IDisposable
{
    private readonly DirectoryInfo m_folder = Directory.CreateTempSubdirectory("ovmod-stages");
    private readonly List<string> m_errors = [];

    public CampaignStageTests()
    {
        TableManager.LoadAll(ContentFolder.Locate()!); // others leave theirs behind
        Loop.Reset();
        Boot.Start(new BootSettings { Content = ContentFolder.Locate()!, DataPath = m_folder.FullName }, "Arena");
        Assert.NotNull(ArenaFights.Open());
        Log.Written += OnWritten;
    }

    public void Dispose()
    {
        Log.Written -= OnWritten;
        Loop.Reset();
        m_folder.Delete(recursive: true);
    }

    [Theory]
    [InlineData("100111", 2)] // a boss, who takes his guard along
    [InlineData("100206", 0)] // an escort, past drums and boulders
    [InlineData("100207", 2)] // lifts
    public void A_fit_unit_finds_its_own_way_through_every_area(string id, int leader)
    {
        var outcome = StageTrial.Fight(StageTable.Instance.Find(id)!, leader, seed: 1);
        Assert.True(outcome is { IsWon: true, Phase: >= 2 }, $"{outcome}");
        Assert.InRange(outcome.Seconds, 60, 200);
        Assert.InRange(outcome.LeastLife, 0.05, 0.99);
        Assert.Empty(m_errors);
    }

    [Fact]
    public void Every_deck_has_a_picture_of_its_stage_and_of_all_foes_who_grow_in_number_with_the_difficulty()
    {
        var portraits = Assets.Load<Atlas>(new AssetName("uipack", "foes"))!;
        foreach (var versions in StageTable.Instance.GetStageList("PVE").GroupBy(stage => stage.Scene))
        {
            Assert.True(Assets.Exists(typeof(Texture), new AssetName("stages", versions.Key)), versions.Key);
            var fewer = 0;
            foreach (var stage in versions.OrderBy(stage => stage.Diff))
            {
                var foes = PhaseController.CountUnits(stage);
                Assert.All(foes.Keys, id => Assert.True(portraits.Find(id) != null && NPCTable.Instance.Find(id, stage.Diff, stage.NpcLevel) != null, $"{id} in {stage.Id}"));
                Assert.Equal(stage.Emphasis == "BOSS", foes.Keys.Any(id => id.StartsWith("boss-", StringComparison.Ordinal)));
                Assert.True(foes.Values.Sum() > fewer, stage.Id);
                fewer = foes.Values.Sum();
            }
        }
    }

    private void OnWritten(LogLevel level, string text)
    {
        if (level == LogLevel.Error)
            m_errors.Add(text);
    }
}
