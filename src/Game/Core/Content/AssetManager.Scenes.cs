using System.Text.Json;

namespace OVMod;

// Loads scenes, and the bundles that stay open from the start.
public sealed partial class AssetManager
{
    private const string Manifest = "manifest.json";

    private Dictionary<string, string[]>? m_manifest;
    private Bundle? m_latestSceneBundle;

    /// <summary>The bundle that lists the dependencies of all others. Its name depends on the platform.</summary>
    public static string GetMainBundleName() => OperatingSystem.IsIOS() ? "iOS" : OperatingSystem.IsWindows() ? "Windows" : "Android";

    public void LoadDependencies(string assetBundleName)
    {
        if (m_manifest is null)
        {
            Log.Error("The manifest of the bundles is not initialised");
            return;
        }
        foreach (var name in m_manifest.GetValueOrDefault(assetBundleName) ?? [])
            LoadBundle(name)?.Increase();
    }

    public void UnloadDependencies(string bundleName)
    {
        foreach (var name in m_manifest?.GetValueOrDefault(bundleName) ?? [])
            UnloadBundle(name);
    }

    /// <summary>Loads a scene at once. Loading the running one again takes no further reference to its bundle.</summary>
    public bool LoadScene(string bundleName, string? assetName)
    {
        Logger.Trace($"Load scene - name: {assetName} in {bundleName}");
        if (AssetOf(bundleName, assetName) == Scenes.Current)
            m_latestSceneBundle = null;
        else if (FindScene(ref bundleName, assetName) is null)
            return true;
        Scenes.Load(AssetOf(bundleName, assetName));
        return true;
    }

    /// <summary>
    /// Prepares the next scene while the current one runs on, then switches to it. Reports the progress in every tick, 1 at
    /// the end. When the scene cannot be loaded, the player is told and can restart.
    /// </summary>
    public IEnumerator<Wait> LoadAsyncScene(string bundleName, string? assetName, callbackProgress? callback)
    {
        Logger.Trace($"Load async scene - name: {assetName} in {bundleName}");
        if (FindScene(ref bundleName, assetName) is not { } scene)
        {
            App.AskRetry("ERROR_OCCURRED", App.Restart);
            yield break;
        }
        var loading = Scenes.LoadBeside(scene);
        loading.Activate = false;
        while (!loading.IsReady)
        {
            callback?.Invoke(loading.Progress);
            yield return Wait.Frame;
        }
        callback?.Invoke(1);
        loading.Activate = true;
        while (!loading.IsDone && !loading.HasFailed)
            yield return Wait.Frame;
        if (loading.HasFailed)
            App.AskRetry("ERROR_OCCURRED", App.Restart);
    }

    public void UnloadScene()
    {
        if (m_latestSceneBundle is not { } bundle)
            return;
        Logger.Trace("Unload scene - name: " + bundle.Name);
        m_latestSceneBundle = null;
        UnloadBundle(bundle);
        UnloadDependencies(bundle.Name);
    }

    /// <summary>
    /// Opens the bundles that stay open, then loads the templates of units. Calls either completedCallback or failedCallback;
    /// without the latter, the player can try again.
    /// </summary>
    public void LoadDefaultBundles(Action<float>? loadingCallback, Action? completedCallback, Action<string>? failedCallback = null) =>
        Run(LoadDefaults(loadingCallback, completedCallback, failedCallback));

    /// <summary>
    /// Registers a scene and returns its name, or null when it is missing. Scenes that come with the program are already
    /// registered; any other one is in its bundle.
    /// </summary>
    private string? FindScene(ref string bundleName, string? assetName)
    {
        var scene = AssetOf(bundleName, assetName);
        bundleName = bundleName.ToLowerInvariant();
        m_latestSceneBundle = null;
        if (Boot.IsProgramScene(scene))
            return scene;
        if (LoadBundle(bundleName) is not { } bundle)
            return null;
        LoadDependencies(bundleName);
        m_latestSceneBundle = bundle;
        return Boot.RegisterScene(bundleName, scene) ? scene : null;
    }

    private IEnumerator<Wait> LoadDefaults(Action<float>? loadingCallback, Action? completedCallback, Action<string>? failedCallback)
    {
        ReadManifest();
        for (var i = 0; i < m_defaultBundles.Length; i++)
        {
            var name = m_defaultBundles[i];
            Logger.Trace("Load bundle - name: " + name);
            var reading = PendingWork.Track(Task.Run(() => Content.Open(name)));
            while (!reading.IsCompleted)
            {
                loadingCallback?.Invoke((float)i / m_defaultBundles.Length);
                yield return Wait.Frame;
            }
            if (reading.IsFaulted || reading.Result is null)
            {
                var fault = $"BUNDLE IS NULL - NAME: {name}\nFile: {DataPath}/{name} {reading.Exception?.InnerException?.Message}";
                Log.Error(fault);
                if (failedCallback is not null)
                    failedCallback(fault);
                else
                    App.AskRetry("asset_failed_string", () => LoadDefaultBundles(loadingCallback, completedCallback));
                yield break;
            }
            // The bundle may be open already, for example for the title's music. This reference keeps it open afterwards.
            m_assetBundleTable.TryAdd(name, new Bundle(name, reading.Result));
            m_assetBundleTable[name].Increase();
            loadingCallback?.Invoke((i + 1f) / m_defaultBundles.Length);
        }
        if (loadingCallback is not null)
        {
            loadingCallback(1);
            yield return Wait.Frame;
        }
        CharPrefab = LoadCharPrefab(m_charPrefabName);
        CharPrefabForShow = LoadCharPrefab(m_charPrefabNameForShow);
        CharPrefabForOpponent = LoadCharPrefab(m_charPrefabNameForOpponent);
        CharPrefabForRtBOpponent = LoadCharPrefab(m_charPrefabNameForRtBOpponent);
        completedCallback?.Invoke();
    }

    private Engine.Templates.NodeTemplate? LoadCharPrefab(string name) =>
        name.Length > 0 ? LoadAsset<Engine.Templates.NodeTemplate>("system", name) : null;

    /// <summary>Reads the dependency manifest from the main bundle, whose name is not lower-cased.</summary>
    private void ReadManifest()
    {
        var name = GetMainBundleName();
        try
        {
            if (Content.Find(name) is { } file)
                m_manifest = JsonSerializer.Deserialize<Dictionary<string, string[]>>(Engine.Content.Bundle.Open(file, name).Read(Manifest).Span);
            else
                Log.Error($"File not found - path: {DataPath}/{name}");
        }
        catch (Exception e) when (e is IOException or InvalidDataException or JsonException or UnauthorizedAccessException)
        {
            Log.Error($"ASSET BUNDLE IS NULL - PATH: {DataPath}/{name}: {e.Message}");
        }
    }
}
