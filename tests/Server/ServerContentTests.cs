/*
 * Compares the content that the server hands out with the game's own tables, so that a misspelt or
 * misplaced article fails here. The first test gathers article names from sheets and JSON files
 * into one list and looks them up in ArticleTable; it also checks the neighbours' names. The
 * second goes the other way, from the parts in ItemTable and the stages in StageTable to the
 * places where a player gets them.
 */
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using OVMod.Data;
using OVMod.Server;
using OVMod.UI;

namespace OVMod.Tests.Server;

/// <summary>Checks the names of articles in the server's files. Otherwise a wrong one would only be noticed when a player wins it.</summary>
public sealed class ServerContentTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    [Fact]
    public void Everything_that_the_server_gives_exists()
    {
        Assert.NotNull(fixture.Server.Content);
        var articles = new[] { "products.txt", "offers.txt", "coupons.txt" }.SelectMany(ServerContent.Sheet).Select(line => line["article"])
            .Concat(Regex.Matches(ServerContent.Read("packages.json"), "\"article\": \"([^\"]+)").Select(match => match.Groups[1].Value))
            .Concat(ServerContent.Json<JsonObject>("chapters.json").SelectMany(chapter => chapter.Value!["gifts"]!.AsObject().Select(gift => gift.Key)))
            .Concat(ServerContent.Json<JsonObject>("starter.json").SelectMany(outfit => outfit.Value!["items"]?.AsObject().Select(item => item.Key) ?? []))
            .ToList();
        // An empty list would pass the next assertion, so the count shows first that the files
        // yielded names.
        Assert.InRange(articles.Count, 100, 1000);
        Assert.DoesNotContain(articles, article => ArticleTable.Instance.Find(article) is null);
        var names = ServerContent.Sheet("neighbours.txt").Select(line => line["name"]);
        Assert.DoesNotContain(names, name => !ForbiddenNameTable.IsValidNameFormat(name) || name.Length is < 4 or > 16);
    }

    [Fact]
    public void What_a_unit_needs_is_found_where_the_game_says()
    {
        Assert.NotNull(fixture.Server.Content);
        var (market, shops) = (Articles("offers.txt"), Articles("products.txt"));
        var parts = ItemTable.Instance.GetList("_CATEGORY = 'PROMOTE' AND _TARGET IN ('PROMOTION', 'UNIT')");
        Assert.InRange(parts.Count, 30, 100);
        foreach (var part in parts)
        {
            Assert.NotEmpty(ItemSource.Of(part));
            // The id stands on both sides so that a failure names the part. A part for UNIT must
            // be among the products, another among the offers, exactly when a SHOP_ text exists
            // for it; a text without the article fails as well as the reverse.
            Assert.Equal((part.Id, part.Target == "UNIT" ? shops.Contains(part.Id) : market.Contains(part.Id)), (part.Id, TextTable.IsValid("SHOP_" + part.Id)));
        }
        foreach (var stage in StageTable.Instance.GetStageList("PVE"))
            Assert.Superset(new HashSet<string> { "WEAPON", "BACKPACK", "CORE", "TECHNIQUE" }, stage.Reward.SelectMany(id => StageRewardTable.Instance.FindGroup(id)!.GetItemList()).Select(id => ItemTable.Instance.Find(id)!.Category).ToHashSet());

        static HashSet<string> Articles(string file) => ServerContent.Sheet(file).Select(line => line["article"]).ToHashSet();
    }
}
