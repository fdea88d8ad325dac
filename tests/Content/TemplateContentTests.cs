/*
 * Builds small trees of templates, scenes and stages in a temporary directory and checks which
 * bundles they reach and which faults are told. Build writes the given files, runs the two
 * builders and the reference checker, and returns the faults as text. Files stay on disk from one
 * Build to the next within a test, so each call works on the sum of all calls before it, and their
 * order matters.
 */
using OVMod.ContentBuilder;
using OVMod.ContentBuilder.Stages;
using OVMod.ContentBuilder.Templates;
using OVMod.Engine.Content;

namespace OVMod.Tests.Content;

public sealed class TemplateContentTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so no test sees another's files.
    /// </summary>
    private readonly string m_root = Directory.CreateTempSubdirectory("ovmod-templates").FullName;

    public void Dispose() => Directory.Delete(m_root, recursive: true);

    private string Build(params (string File, string Text)[] files)
    {
        foreach (var (file, text) in files)
        {
            var path = Path.Combine(m_root, "content", file);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // A file of the same name is replaced, which is how a later call mends or breaks what
            // an earlier one wrote.
            File.WriteAllText(path, text);
        }
        var log = new StringWriter();
        var done = new ContentBuild(new Sources(m_root), Path.Combine(m_root, "out"), log).Run([new TemplateBuilder(), new StageBuilder()], [new ReferenceChecker()]);
        // Faults are the log lines that begin with their place under content/; other lines are
        // dropped. Line ends are made equal first, so the expected texts hold on every platform.
        var errors = string.Join('\n', log.ToString().ReplaceLineEndings("\n").Split('\n').Where(line => line.StartsWith("content/")));
        // The result of the run and its log must agree: it succeeds exactly when no fault was
        // told.
        Assert.Equal(done, errors.Length == 0);
        return errors;
    }

    [Fact]
    public void Templates_go_to_their_bundles_whole_and_follow_their_fragments()
    {
        Assert.Equal("", Build(
            ("ui/kit/pair.xml", """<Fragment side="x"><Pair><One name="{side}1"/></Pair></Fragment>"""),
            ("ui/shop/list.xml", """<List><Use file="kit/pair" side="Left"/></List>"""),
            ("ui/start/quit.xml", "<Quit/>"),
            ("scenes/lobby.xml", "<Scene/>"),
            ("scenes/ep01/gate.xml", "<Scene/>")));
        var output = Path.Combine(m_root, "out");
        // List, Pair and One make three: the content of the fragment stands where the Use was.
        Assert.Equal(3, TemplateAssets.Read(new ContentFolder(output).Open("uipack")!, "List")!.Count);
        // The side given by the Use replaces the fragment's default: "{side}1" becomes "Left1",
        // not "x1".
        Assert.Contains("Left1", new ContentFolder(output).Open("uipack")!.ReadText("list"));
        // The folder decides the bundle: ui/start goes to program/ui, a scene at the top gets a
        // bundle of its own name, and one in ep01 goes to ep01/scenes.
        foreach (var name in (string[])["program/ui:quit", "lobby:lobby", "ep01/scenes:gate"])
            Assert.True(new ContentFolder(output).TryRead(name, out _), name);

        // Only the fragment is written again. The list must still be rebuilt, since it holds the
        // fragment's content.
        Assert.Equal("", Build(("ui/kit/pair.xml", """<Fragment side="x"><Pair><Two name="{side}2"/></Pair></Fragment>""")));
        Assert.Contains("Left2", new ContentFolder(output).Open("uipack")!.ReadText("list"));
    }

    [Fact]
    public void A_name_that_leads_nowhere_is_told_at_its_place()
    {
        Assert.Equal("content/ui/shop/list.xml:2: there is no text \"PLUM\"", Build(
            ("texts/fruit.txt", "PEAR  Pear || 배"),
            ("ui/shop/list.xml", "<List>\n<A is=\"Label\" text=\"PLUM\"><C type=\"OVLocalize\"/></A><B is=\"Label\" text=\"PEAR\"><C type=\"OVLocalize\"/></B></List>")));
        Assert.Equal("content/ui/shop/list.xml:2: no file \"kit/pear\"", Build(
            ("ui/shop/list.xml", "<List>\n<Use file=\"kit/pear\"/></List>")));
        // The list of the last call still uses kit/pear, which now exists. The fault is told once,
        // in the fragment where it is written, and not at the place of use.
        Assert.Equal("content/ui/kit/pear.xml:2: no component \"Pear\"", Build(
            ("ui/kit/pear.xml", "<Fragment>\n<Fruit is=\"Pear\"/></Fragment>")));
        // Each field takes names of another kind. The fragment is written anew as well, because
        // its unknown component would otherwise be told again.
        foreach (var (component, field, kind) in new[]
                 {
                     ("TechBooster", "techArray", "tb_technique.ID"), ("ButtonGuide", "textId", "tb_text"), ("OVUIButtonDialogOpener", "dialogName", "dialog"),
                     ("TeamplayParticipant", "m_layer", "layer"), ("Scene.Lobby", "nextScene", "scene"), ("DisplayGroupActivator", "groupName", "view"),
                 })
            Assert.Equal($"content/ui/shop/list.xml:2: there is no PLUM in {kind}", Build(
                ("ui/kit/pear.xml", "<Fragment><Pear/></Fragment>"), ("ui/shop/list.xml", $"<List>\n<C type=\"{component}\" {field}=\"PLUM\"/></List>")));
        Assert.Equal("content/ui/shop/list.xml:2: nobody has the operation \"^OnPlum\"", Build(
            ("ui/shop/list.xml", "<List>\n<Pear is=\"Button\" click=\"^OnPlum\"/></List>")));
        Assert.Equal("content/clips/pear.xml:2: no component has a number Widget.plum", Build(
            ("ui/shop/list.xml", "<List/>"), ("clips/pear.xml", "<clip>\n<value of=\"Widget.plum\" keys=\"0: 1; 1: 0\"/></clip>")));
        // The broken clip of the last call is still on disk, yet the stage's fault is the only
        // line expected.
        Assert.Equal("content/stages/earth.xml:2: Area has no \"coverr\"", Build(
            ("ui/shop/list.xml", "<List/>"), ("stages/kit.xml", "<Kit/>"), ("stages/earth.xml", "<Stages><Stage scene=\"earth_01\">\n<Area coverr=\"crates\"/></Stage></Stages>")));
        Assert.Contains("content/stages/earth.xml:3: there is no PLUM in dialog", Build(
            ("stages/kit.xml", """<Kit><World name="earth" light="day"/><Floor name="yard" half="5,5" cover=""/><Piece name="cap"/><Light name="day"/><Camera name="chase"/></Kit>"""),
            ("templates/npc/npc-pear.xml", "<Pear/>"),
            ("scenes/sets/campaign.xml", """<Fragment mode="" hud="" escort="" boss="" bossTurn="" pose="" middle="" size=""><Field><C type="OVUIButtonDialogOpener" dialogName="{hud}"/></Field></Fragment>"""),
            ("stages/earth.xml", "<Stages world=\"earth\">\n\n<Stage scene=\"earth_01\" hud=\"PLUM\">\n<Area floor=\"yard\"><Wave units=\"pear\"/></Area></Stage></Stages>")));
    }
}
