/*
 * Checks the built tables and the builder that makes them. Some tests load the real tables through
 * RealTables and follow their links: stage to scene, stage to next stage, unit to next grade.
 * Others write small sources with deliberate mistakes into a temporary folder, run
 * TableBuilder.ReadRows on it and compare the reported places and messages. The last two drive
 * TableManager through Loop frames, and so depend on static engine state that they reset first.
 * xUnit makes a new instance for each test case, so each has its own folder, which Dispose
 * deletes.
 */
using System.Text;
using OVMod.ContentBuilder;
using OVMod.ContentBuilder.Tables;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Content;

namespace OVMod.Tests.Content.Tables;

/// <summary>Tests the game's real tables, built as for a release.</summary>
public sealed class ContentTableTests : IDisposable
{
    private readonly string m_folder = Directory.CreateTempSubdirectory("ovmod-tables").FullName;

    public void Dispose() => Directory.Delete(m_folder, recursive: true);

    [Fact]
    public void Each_stages_scene_needs_no_download_but_that_of_its_episode()
    {
        RealTables.Load();
        var content = ContentFolder.Locate()!;
        // The bundle named Windows holds the manifest, which maps the name of each bundle to the
        // names of those it depends on.
        var json = Bundle.Open(Path.Combine(content.FullPath, "Windows"), "Windows").Read("manifest.json");
        var dependencies = System.Text.Json.JsonSerializer.Deserialize<Dictionary<string, string[]>>(json.Span)!;

        Assert.All(AllStages(), stage =>
        {
            // An episode called EP2 would have its scenes in ep2/scenes; a stage without an
            // episode has a bundle named after the scene itself.
            var bundle = stage.Episode.Length > 0 ? stage.Episode.ToLowerInvariant() + "/scenes" : stage.Scene;
            Assert.True(content.Has($"{bundle}:{stage.Scene}"), $"The scene of stage {stage.Id} is not in {bundle}");
            // Bundles of an episode have a slash in their name, so a dependency with a slash would
            // mean another download.
            Assert.DoesNotContain(dependencies[bundle], needed => needed.Contains('/'));
        });
    }

    [Fact]
    public void The_content_is_whole_and_every_chain_leads_to_its_end()
    {
        Assert.Empty(RealTables.Errors);
        // A plain SQLite file carries this header as readable text, so finding it anywhere in the
        // image would mean that the tables were stored unencrypted.
        Assert.Equal(-1, RealTables.Image.AsSpan().IndexOf("SQLite format"u8));
        Assert.Throws<InvalidDataException>(() => TableManager.LoadAll(RealTables.Image, "wrong"));
        RealTables.Load();

        var stages = 0;
        // Follows the links from the first stage and counts. A broken link ends the walk early and
        // gives fewer stages than the list has; a link back to an earlier stage would keep the
        // loop from ending.
        for (var stage = StageTable.Instance.Find("100101"); stage != null; stage = StageTable.Instance.NextStage(stage))
            stages++;
        Assert.Equal(StageTable.Instance.GetStageList("PVE").Count, stages);
        foreach (var stage in StageTable.Instance.GetStageList("PVE"))
            Assert.NotNull(NPCTable.Instance.Find("npc-scrapper", stage.Diff, stage.NpcLevel));
        // This takes in every row of tb_stage, not just the PVE list above.
        Assert.DoesNotContain(AllStages(), stage => stage.NpcLevel > CharacterLevelTable.Instance.MaxLevel(6));

        foreach (var unit in CharacterTable.GetList("NORMAL", "", 1))
        {
            var grades = 1;
            // The count starts at 1 for the unit's own first grade, so 6 means five promotions in
            // a row.
            for (var next = CharacterTable.Instance.NextRank(unit); next != null; next = CharacterTable.Instance.NextRank(next))
                grades++;
            Assert.Equal(6, grades);
            Assert.Equal(5u, UpgradeTable.Instance.MaxUpgradeStep(unit.UpgradeRef));
            Assert.Equal(6, CharacterSkinTable.Instance.FindList(unit.Implement).Count);
        }
        Assert.Equal(3, Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0));
        Assert.Equal((13, 19), (MapTable.Instance.Rows, MapTable.Instance.Column));
        Assert.Equal(11, TileMapTable.Instance.GetTileMap(1)!.Rows);
        Assert.NotNull(RvRInfoTable.Instance.Find(5, 2, 1, 99999));
        Assert.Equal(6, ResearchTable.Instance.GetList(1).Count);
    }

    [Fact]
    public void Mistakes_are_told_with_file_and_line()
    {
        var folder = Directory.CreateDirectory(Path.Combine(m_folder, "content/tables")).FullName;
        File.WriteAllText(Path.Combine(folder, "a.txt"), """
            let twice(x) = 2 * x
            list unit
              id    grade  next
              HAWK  1      CROW
              CROW  2
            table tb_character for u in unit
              _ID         {u.id}
              _GRADE      = twice(u.grade)
              _E_TARGET   {u.next}
              _IMPLEMENT  {u.id}
            table tb_daily_reward
              _ID  _TYPE  _VALUE
              1    GOLD   = 1 +
              one  GOLD   1
            texts
              GREETING  Hello
            """, Encoding.UTF8);
        var errors = new List<string>();
        TableBuilder.ReadRows(new Sources(m_folder), (file, line, message) => errors.Add($"{file}:{line}: {message}"));
        // Only the first two errors are compared in order. The rest are looked up anywhere in the
        // list, so further errors do not fail the test.
        Assert.Equal(["content/tables/a.txt:5: There are 2 cells for 3 columns",
            "content/tables/a.txt:13: A formula ends too early"], errors[..2]);
        // A fault in a row made from a list is told at the list's line, here 4 for HAWK, not at
        // the line of the table's template. CROW is missing from tb_character because its own line
        // lacks a cell.
        Assert.Contains("content/tables/a.txt:4: tb_character: there is no text CHAR_HAWK", errors);
        Assert.Contains("content/tables/a.txt:4: tb_character: there is no CROW in tb_character", errors);
        Assert.Contains("content/tables/a.txt:14: tb_daily_reward._ID takes a number, not \"one\"", errors);
        Assert.Contains("content/tables/a.txt:16: GREETING has no Korean text", errors);
    }

    /// <summary>The shape of the files is the real one, with a mistake in nearly every line.</summary>
    [Fact]
    public void Wrong_names_in_the_servers_files_are_told_with_file_and_line()
    {
        Write("tables/a.txt", """
            table tb_article
              _ID          _TYPE
              CASH_POINTS  ASST
              BOX_SUPPLY   PACK
            """);
        Write("server/products.txt", """
            # A remark
            id    category  article     count  price  currency     limit  period  pause  mark  card   picture
            GOOD  SPECIAL   BOX_SUPPLY  3      50     CASH_POINTS  1      ever    0      -     large  crates
            BAD   SPECIALS  BOX_SUPLY   3      50     CASH_POINT   1      ever    0      -     -      crate
            """);
        Write("server/packages.json", """
            // A remark
            {
              "BOX_SUPPLY": {
                "always": [ { "article": "CASH_POINTS", "min": 15 },
                  { "article": "GOLD", "main": 5 } ]
              }
            }
            """);
        Write("server/starter.json", "{\n  \"new\": { \"units\" [] }\n}");
        Write("server/neighbours.txt", "name  level  crew\nBelaBarge  13  lynx comet\n");
        Write("texts/a.txt", "PRODUCT_GOOD  A\nPRODUCT_GOOD_NOTE  B\n");
        // An empty file will do, since the test needs only that a picture of this name exists.
        Write("pictures/store/store-crates.png", "");
        var errors = new List<string>();

        // Shortens each error to file name, line and message. A leading part up to the first colon
        // and space is cut, so "tb_character: there is no text CHAR_HAWK" would become "there is
        // no text CHAR_HAWK".
        TableBuilder.ReadRows(new Sources(m_folder), (file, line, message) => errors.Add($"{file[(file.LastIndexOf('/') + 1)..]}:{line} {message[(message.IndexOf(": ") is var colon and > 0 ? colon + 2 : 0)..]}"));

        // The whole list must match, so an extra error fails the test as a missing one does.
        // Sorting by ordinal value makes the order of reporting irrelevant, and the expected
        // entries must be kept in that same order. Errors about a.txt are left out.
        Assert.Equal(
        [
            "neighbours.txt:2 there is no unit-comet in tb_character._IMPLEMENT", "neighbours.txt:2 there is no unit-lynx in tb_character._IMPLEMENT",
            "packages.json:5 packages.json has no column main", "packages.json:5 there is no GOLD in tb_article",
            "products.txt:4 SPECIALS is none of SPECIAL, LIMITED, GOLD, CASH, ENERGY_TICKET, PVP_TICKET, TAG_TICKET, RVR_TICKET, TELEPORT_TICKET, PVP, SURVIVAL, RVR, SIEGEWAR",
            "products.txt:4 there is no BOX_SUPLY in tb_article", "products.txt:4 there is no CASH_POINT in tb_article",
            "products.txt:4 there is no content/pictures/store/store-crate.png", "products.txt:4 there is no text PRODUCT_BAD", "products.txt:4 there is no text PRODUCT_BAD_NOTE",
            "starter.json:2 '[' is invalid after a property name. Expected a ':'.",
        ], errors.Where(static error => !error.StartsWith("a.txt", StringComparison.Ordinal)).Order(StringComparer.Ordinal));

        void Write(string file, string text)
        {
            var path = Path.Combine(m_folder, "content", file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllText(path, text);
        }
    }

    /// <summary>
    /// There are 68 tables. A value that cannot be read stops the loading after 32 of them, while
    /// an empty one lets all 68 load. A table added to the list changes these numbers.
    /// </summary>
    [Theory]
    [InlineData("tb_achievements", "_CONDITION", "NONSENSE", 32)]
    [InlineData("tb_achievements", "_CONDITION", "", 68)]
    public void Tables_load_one_a_frame_until_one_fails(string table, string column, string value, int loaded)
    {
        // The key column is taken from the schema, so the row gets a valid key whatever that
        // column is called.
        var key = Schema.Tables[table].Columns[0].Name;
        var image = RealTables.Write([new TableRow(table, new() { [key] = "A", [column] = value }, "", 0)], "");
        Loop.Reset();
        var manager = new Node("tables").Add<TableManager>();
        manager.m_sqlPassword = "";
        manager.ReadBundle = _ => image;
        var progress = new List<float>();
        string? failure = null;
        var done = false;
        manager.Initialize(DataTableDef.s_tables, progress.Add, () => done = true, reason => failure = reason);
        // At one table a frame, 100 frames are more than the 68 that a full load needs.
        for (var i = 0; i < 100; i++)
            Loop.Frame(0.02f);
        // Progress must be told once per loaded table, as 1/68, 2/68 and so on. After a failure no
        // further value may follow.
        Assert.Equal(Enumerable.Range(1, loaded).Select(i => i / 68f), progress);
        Assert.Equal((loaded == 68, loaded == 68, loaded == 68), (manager.IsValid, done, failure == null));
        // When all load, the empty text is found in anything and this line checks nothing;
        // otherwise the reason must name the failing table.
        Assert.Contains(loaded == 68 ? "" : table, failure ?? "");
    }

    /// <summary>A downloaded table must replace the program's own one, and a damaged download must be reported.</summary>
    [Fact]
    public void The_tables_of_a_patch_come_first()
    {
        // App.DataPath is static, so its value is kept and put back. That happens before the
        // assertion, so a failing test leaves it restored too.
        var before = App.DataPath;
        Loop.Reset();
        // The torn file stands in the patch folder, with the program's own content behind it. If
        // the own table were read first, loading would not fail, so the error expected below
        // proves which one was opened.
        File.WriteAllText(Path.Combine(m_folder, "reference"), "torn");
        Boot.Start(new BootSettings { Content = new ContentFolder(m_folder, ContentFolder.Locate()), DataPath = Path.Combine(m_folder, "data") }, "EmptyScene");
        Boot.Settings.Content.MarkPatched();
        string? failure = null;
        new Node("tables").Add<TableManager>().Initialize(DataTableDef.s_tables, null, null, reason => failure = reason);
        Loop.Frame(0.02f);
        Loop.Reset();
        App.DataPath = before;
        Assert.Equal("reference is not a bundle", failure);
    }

    /// <summary>
    /// Reads the ids straight from tb_stage, so it includes stages of every kind. The tables must
    /// be loaded before the call.
    /// </summary>
    private static List<Stage> AllStages()
    {
        var stages = new List<Stage>();
        using var query = DBMS.Query("SELECT _ID FROM tb_stage")!;
        while (query.Step())
            stages.Add(StageTable.Instance.Find(query.String("_ID"))!);
        // Checks over an empty list would pass without testing anything.
        Assert.NotEmpty(stages);
        return stages;
    }
}
