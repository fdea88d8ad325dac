/*
 * Gives UI tests a working DialogManager whose dialogs are compiled from the real template files.
 * The constructor registers the asset loaders, fills the manager's template fields by name and
 * only then activates it. Tests can add templates with Write and use the dialogs with Click.
 * Compiled templates stay in a static cache that Read and Write share.
 */
using OVMod.ContentBuilder;
using OVMod.ContentBuilder.Templates;
using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Support;

/// <summary>A screen with the game's dialog manager and all real templates of content/ui.</summary>
public abstract class DialogTest : UiTest
{
    /// <summary>
    /// Outlives a single test. A template added with Write therefore remains for later tests and
    /// takes the place of a file with the same name.
    /// </summary>
    private static readonly Dictionary<string, NodeTemplate> s_templates = [];

    protected readonly DialogManager Manager;

    protected DialogTest()
    {
        PlayerManager.Clear();
        RegisterAssets();
        var holder = new Node("Managers");
        // While the holder is inactive, the manager does not wake up with empty template fields.
        holder.SetActive(false);
        Manager = holder.Add<DialogManager>();
        foreach (var (field, template) in s_ownTemplates)
            Member.Find(typeof(DialogManager), field)!.Set(Manager, Read(template));
        holder.SetActive(true);
        DialogManager.ResetSystem();
    }

    /// <summary>
    /// Both names are looked up as text, so renaming a field of DialogManager or a template file
    /// needs a change here too.
    /// </summary>
    private static readonly (string Field, string Template)[] s_ownTemplates =
    [
        ("messageBoxPrefab", "message-box"), ("optionalBoxPrefab", "question-box"), ("noticePrefab", "notice"), ("systemWaitingPrefab", "waiting"),
        ("progressDialogPrefab", "progress"), ("systemOptionPrefab", "options"), ("webViewPrefab", "web-view"), ("termsDialogPrefab", "terms"),
    ];

    /// <summary>Adds a template written in a test.</summary>
    protected static void Write(string name, string xml)
    {
        var faults = new List<TemplateFault>();
        var sources = Sources;
        var files = new TemplateFiles(sources);
        // Only the template's own name gives the test's text. Other names are read from disk, so a
        // written template can refer to real ones.
        var reader = new MarkupReader(file => file == name ? xml : sources.ReadText(files.PathOf(file)));
        s_templates[name] = TemplateCompiler.Compile(name, reader.Read(name)!, faults);
        Assert.Empty(faults);
    }

    /// <summary>Clicks like a player. A widget that covers the object gets the click instead.</summary>
    protected static void Click(Node node)
    {
        Pointer.Click(node);
        // Gives the click's effects time to appear before the test goes on.
        Frames(2);
    }

    private static Sources Sources
    {
        get
        {
            var root = new DirectoryInfo(AppContext.BaseDirectory);
            while (!File.Exists(Path.Combine(root.FullName, "OVMod.slnx")))
                root = root.Parent!;
            return new Sources(root.FullName);
        }
    }

    /// <summary>Finds a template by its name. Each file is read when it is first used.</summary>
    private static NodeTemplate? Read(string name)
    {
        if (s_templates.TryGetValue(name, out var known))
            return known;
        var files = new TemplateFiles(Sources);
        // The folder below content/ui and the extension do not count: "notice" finds the file
        // wherever it lies there. With equal names, the first one wins.
        var file = files.Templates.FirstOrDefault(file => file.StartsWith("content/ui/", StringComparison.Ordinal) && Path.GetFileNameWithoutExtension(file) == name);
        // A miss is not cached, so a template added later with Write can still be found.
        if (file == null)
            return null;
        var faults = new List<TemplateFault>();
        var template = TemplateCompiler.Compile(file, files.Read(file, faults)!, faults);
        Assert.Empty(faults);
        return s_templates[name] = template;
    }

    private static void RegisterAssets()
    {
        ComponentTypes.Add(typeof(Dialog).Assembly);
        var atlas = Atlas.Read("program/ui:ui", "ui 4 4");
        Assets.Register(_ => atlas);
        Assets.Register(_ => UiAssets.DefaultFont);
        // Sounds and textures load as null, so these tests need no such files.
        Assets.Register<AudioClip>(_ => null, _ => true);
        Assets.Register<Texture>(_ => null, _ => true);
        Assets.Register(name => Read(name.Name));
    }
}
