using System.Globalization;
using OVMod.Data;
using OVMod.Engine.Content;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Starts the game, with or without a window, and loads its first scene.</summary>
public static class Boot
{
    private const string ProgramScenes = ContentFolder.Program + "/scenes", FirstScene = "Entry";

    public static BootSettings Settings { get; private set; } = null!;

    /// <summary>The usual place for a player's own files.</summary>
    public static string UsualDataPath => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } folder ? folder : Path.GetTempPath(),
        "ovmod", "data");

    /// <summary>One culture everywhere: numbers and dates look the same on every machine.</summary>
    public static void SetCulture()
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.DefaultThreadCurrentUICulture = Utils.Culture;
        CultureInfo.CurrentCulture = CultureInfo.CurrentUICulture = Utils.Culture;
    }

    public static void Start(BootSettings settings, string? firstScene = null)
    {
        SetCulture();
        // Scenes opened by name come from the built content, not from earlier downloads.
        if (firstScene == null)
            settings = settings with { Content = new ContentFolder(Path.Combine(settings.DataPath, "assets"), settings.Content) };
        Settings = settings;
        if (settings.Debug)
            BuildSettings.Current = BuildSettings.Current with { Debug = true };
        App.DataPath = settings.DataPath;
        Directory.CreateDirectory(settings.DataPath);
        var preferences = Path.Combine(settings.DataPath, CaptainFiles.Settings);
        Prefs.Initialize(new PreferenceStore(preferences, CaptainFiles.CopiesOf(preferences)));
        Language.SetData(Language.ReadBuiltIn());
        App.ChooseLanguage(settings.Language);
        ComponentTypes.Add(typeof(Boot).Assembly);
        EngineAssets.Use(settings.Content);
        Inks.Set("00FF00", "5BE08A");
        Inks.Set("FF0000", "FF5A4F");
        Inks.Set("00FFFF", "3FD0FF");
        Inks.Set("FFFF00", "FFC15A");
        RegisterScene(ProgramScenes, FirstScene);
        if (settings.Content.Open(ProgramScenes) is { } bundle)
            foreach (var file in bundle.Files)
                RegisterScene(ProgramScenes, Path.GetFileNameWithoutExtension(file));
        if (firstScene != null && !Scenes.Exists(firstScene))
            RegisterPlace(firstScene);
        Scenes.LoadBeside(firstScene ?? FirstScene); // is read while the window opens
    }

    /// <summary>Returns whether a scene comes with the program, and so needs no bundle of its own.</summary>
    public static bool IsProgramScene(string name) => Settings.Content.Open(ProgramScenes)?.Find(name, ".xml") != null;

    /// <summary>Lets a developer open any scene ("show/fleet") or a single screen ("gallery") from the command line.</summary>
    private static void RegisterPlace(string place)
    {
        var cut = place.LastIndexOf('/');
        var name = place[(cut + 1)..];
        AssetName scene = new(cut < 0 ? name : place[..cut] + "/scenes", name);
        AssetName screen = new(cut < 0 ? ContentFolder.Program + "/ui" : place[..cut], name);
        if (Settings.Content.Open(scene.Bundle)?.Find(name, ".xml") != null)
            Scenes.Register(place, () => new TemplateScene(() => Assets.Load<NodeTemplate>(scene)));
        else
            Scenes.Register(place, () => new ScreenScene(screen));
    }

    /// <summary>A scene that shows a single screen.</summary>
    private sealed class ScreenScene(AssetName screen) : ISceneContent
    {
        private NodeTemplate? m_template;

        public void Prepare() => m_template = Assets.Load<NodeTemplate>(screen);

        public void Build()
        {
            // Nothing has loaded the texts and numbers that the screen may show.
            if (!TextTable.IsRegistered)
                TableManager.LoadAll(Settings.Content);
            var root = new Node("Screen", null, Layers.Index("UI"));
            root.Add<UiRoot>();
            m_template?.Instantiate(root);
        }
    }

    /// <summary>Registers a scene of a bundle by its name. Returns false when the bundle has no such scene.</summary>
    public static bool RegisterScene(string bundle, string name)
    {
        if (Settings.Content.Open(bundle)?.Find(name, ".xml") == null)
            return false;
        Scenes.Register(name, () => new TemplateScene(() => Assets.Load<NodeTemplate>(new AssetName(bundle, name))));
        return true;
    }
}
