using OVMod.Engine.Templates;

namespace OVMod.ContentBuilder.Templates;

/// <summary>Finds templates and their fragments, and knows the bundle of each.</summary>
public sealed class TemplateFiles(Sources sources)
{
    /// <summary>
    /// The bundle for each folder; the first entry that fits counts. Everything that the start needs is part of the program,
    /// and the rest is downloaded.
    /// </summary>
    private static readonly (string Folder, string Bundle)[] s_bundles =
    [
        ("content/ui/atlas/", ""),
        ("content/ui/start/", "program/ui"),
        ("content/ui/dev/gallery/", "program/ui"),
        ("content/ui/", "uipack"),
        ("content/scenes/start/", "program/scenes"),
        ("content/templates/start/", "program/templates"),
        ("content/scenes/dev/show/", "show/scenes"),
        ("content/scenes/dev/", "program/scenes"),
        ("content/templates/system/", "system"),
        ("content/templates/techniques/", "technique"),
        ("content/templates/planets/", "planets"),
        ("content/templates/battleships/", "battleship"),
        ("content/templates/npc/rvr/", "rvr/npc"),
        ("content/templates/npc/", "npc"),
        ("content/templates/effects/", "effects"),
        ("content/templates/mechs/", "mech"),
        ("content/templates/weapons/", "weapon"),
        ("content/templates/backpacks/", "backpack"),
    ];

    private readonly ILookup<bool, string> m_files = s_bundles.Select(place => place.Folder).Append("content/scenes/")
        .SelectMany(folder => sources.Files(folder[..^1], "*.xml")).Distinct().Where(file => BundleOf(file).Length > 0)
        .ToLookup(file => sources.ReadText(file).Contains("<Fragment"));

    public IEnumerable<string> Templates => m_files[false];

    /// <summary>Parts that several templates use. They are inserted into these templates and have no bundle.</summary>
    public IEnumerable<string> Fragments => m_files[true];

    /// <summary>
    /// The bundle of a template. Each scene has its own, such as "lobby" for content/scenes/lobby.xml. The scenes of an
    /// episode share one, such as "ep01/scenes" for content/scenes/ep01.
    /// </summary>
    public static string BundleOf(string file)
    {
        foreach (var (folder, bundle) in s_bundles)
            if (file.StartsWith(folder, StringComparison.Ordinal))
                return bundle;
        var parts = file.Split('/');
        return parts is ["content", "scenes", var scene] ? Path.GetFileNameWithoutExtension(scene) : parts[2] + "/scenes";
    }

    /// <summary>
    /// The file of a template's name: "kit/button" is content/ui/kit/button.xml, and "templates/npc/foe" is
    /// content/templates/npc/foe.xml.
    /// </summary>
    public string PathOf(string name)
    {
        if (name.StartsWith("content/", StringComparison.Ordinal))
            return name;
        var inUi = $"content/ui/{name}.xml";
        return sources.Exists(inUi) ? inUi : $"content/{name}.xml";
    }

    /// <summary>
    /// Reads a template and inserts its fragments. Errors name the files in which they are. If a text is given, it is read
    /// instead of the file.
    /// </summary>
    public Markup? Read(string file, List<TemplateFault> faults, string? text = null)
    {
        var reader = new MarkupReader(name => name == file && text != null ? text : sources.Exists(PathOf(name)) ? sources.ReadText(PathOf(name)) : null);
        var markup = reader.Read(file);
        faults.AddRange(reader.Faults);
        return markup;
    }
}
