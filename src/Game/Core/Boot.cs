using System.Globalization;
using OVMod.Engine.Content;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Where the program finds and keeps things, and who it plays with.</summary>
public sealed class BootSettings
{
    public required ContentFolder Content { get; init; }

    /// <summary>Settings, downloads and the local account.</summary>
    public required string DataPath { get; init; }

    /// <summary>Gives the address of the configuration server; waits while the game's own one is still starting.</summary>
    public Func<string> Server { get; init; } = () => "";
    public bool Debug { get; init; }
}

/// <summary>Brings the game up to its first scene, with a window or without.</summary>
public static class Boot
{
    private const string ProgramScenes = ContentFolder.Program + "/scenes";

    public static BootSettings Settings { get; private set; } = null!;

    /// <summary>The usual place for a player's own files.</summary>
    public static string UsualDataPath => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } folder ? folder : Path.GetTempPath(),
        "ovmod", "data");

    /// <summary>One culture everywhere: numbers and dates look the same on every machine.</summary>
    public static void SetCulture()
    {
        CultureInfo culture = CultureInfo.GetCultureInfo("en-US");
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = culture;
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = culture;
    }

    public static void Start(BootSettings settings, string? firstScene = null)
    {
        SetCulture();
        Settings = settings;
        App.DataPath = settings.DataPath;
        Directory.CreateDirectory(settings.DataPath);
        Prefs.Initialize(new PreferenceStore(Path.Combine(settings.DataPath, "settings.json")));
        ComponentTypes.Add(typeof(Boot).Assembly);
        EngineAssets.Use(settings.Content);
        if (settings.Content.Open(ProgramScenes) is { } bundle)
            foreach (string file in bundle.Files) RegisterScene(ProgramScenes, Path.GetFileNameWithoutExtension(file));
        if (firstScene != null && !Scenes.Exists(firstScene)) RegisterPlace(firstScene);
        Scenes.Load(firstScene ?? "start");
    }

    /// <summary>Lets a developer open any scene ("show/fleet") or a single screen ("gallery") from the command line.</summary>
    private static void RegisterPlace(string place)
    {
        int cut = place.LastIndexOf('/');
        string name = place[(cut + 1)..];
        AssetName scene = new(cut < 0 ? name : place[..cut] + "/scenes", name);
        AssetName screen = new(cut < 0 ? ContentFolder.Program + "/ui" : place[..cut], name);
        if (Settings.Content.Open(scene.Bundle)?.Find(name, ".xml") != null)
            Scenes.Register(place, () => new TemplateScene(() => Assets.Load<NodeTemplate>(scene)));
        else
            Scenes.Register(place, () => new ScreenScene(screen));
    }

    /// <summary>Nothing but one screen.</summary>
    private sealed class ScreenScene(AssetName screen) : ISceneContent
    {
        private NodeTemplate? _template;

        public void Prepare() => _template = Assets.Load<NodeTemplate>(screen);

        public void Build()
        {
            var root = new Node("Screen", null, Layers.Index("UI"));
            root.Add<UiRoot>();
            _template?.Instantiate(root);
        }
    }

    /// <summary>Makes a scene of a bundle known by its name. False when the bundle has none such.</summary>
    public static bool RegisterScene(string bundle, string name)
    {
        if (Settings.Content.Open(bundle)?.Find(name, ".xml") == null) return false;
        Scenes.Register(name, () => new TemplateScene(() => Assets.Load<NodeTemplate>(new AssetName(bundle, name))));
        return true;
    }
}
