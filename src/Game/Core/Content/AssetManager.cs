using OVMod.Engine.Content;
using OVMod.Engine.Templates;
using OVMod.Template;

namespace OVMod;

/// <summary>Loads content from bundles. Counts the references to each bundle and closes it when none is left.</summary>
public sealed partial class AssetManager : SystemSingleton<AssetManager>
{
    /// <summary>An open bundle and how many references are held on it.</summary>
    public sealed class Bundle(string name, Engine.Content.Bundle bundle) : IDisposable
    {
        private bool m_isOpen = true;

        public string Name => name;

        public int RefCount { get; private set; }

        internal Engine.Content.Bundle File => bundle;

        public int Increase() => ++RefCount;

        public int Decrease(bool autoDispose)
        {
            if (--RefCount <= 0 && autoDispose)
                Dispose();
            return RefCount;
        }

        public void Dispose()
        {
            if (!m_isOpen)
                return;
            m_isOpen = false;
            Logger.Trace("Dispose bundle - name: " + name);
            Content.Close(name);
        }
    }

    /// <summary>Added to copies of a template: releases the reference to their bundle when the copy is destroyed.</summary>
    public sealed class Helper : Component
    {
        public Bundle? Bundle { get; set; }

        protected override void OnDestroy()
        {
            if (Bundle is not null && IsValidInstance)
                Instance!.DestroyInstance(Bundle);
        }
    }

    public delegate void callbackProgress(float progress);

    /// <summary>A plain shadow for units, where the graphic level asks for it.</summary>
    public NodeTemplate? m_shadowPrefab;

    /// <summary>Bundles that are opened at the start and stay open.</summary>
    public string[] m_defaultBundles = [];

    // The templates of the bundle "system" from which units are made.
    public string m_charPrefabName = "", m_charPrefabNameForShow = "", m_charPrefabNameForOpponent = "", m_charPrefabNameForRtBOpponent = "";

    private readonly Dictionary<string, Bundle> m_assetBundleTable = new(StringComparer.Ordinal);

    public NodeTemplate? CharPrefab { get; private set; }
    public NodeTemplate? CharPrefabForShow { get; private set; }
    public NodeTemplate? CharPrefabForOpponent { get; private set; }
    public NodeTemplate? CharPrefabForRtBOpponent { get; private set; }

    /// <summary>Where downloaded bundles lie.</summary>
    public static string DataPath => App.DataPath + "/assets";

    private static ContentFolder Content => Boot.Settings.Content;

    /// <summary>
    /// Call once the patch is complete. What the first scene has read from the program's own copy is then read again from the
    /// downloads.
    /// </summary>
    public static void UseDownloads()
    {
        if (!Content.MarkPatched())
            return;
        TemplateAssets.Use(Content);
        Engine.Ui.UiAssets.ForgetPatchable();
        Data.IconTable.ReloadAtlases();
    }

    /// <summary>The bundle if it is open, or else a newly opened one without any reference. Null when there is no such file.</summary>
    public Bundle? LoadBundle(string bundleName)
    {
        if (m_assetBundleTable.TryGetValue(bundleName, out var bundle))
            return bundle;
        Logger.Trace("Load bundle - name: " + bundleName);
        try
        {
            if (Content.Open(bundleName) is { } file)
                return m_assetBundleTable[bundleName] = new Bundle(bundleName, file);
            Log.Error($"File not found - path: {DataPath}/{bundleName}");
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentOutOfRangeException)
        {
            Log.Error($"ASSET BUNDLE IS NULL - PATH: {DataPath}/{bundleName}: {e.Message}");
        }
        return null;
    }

    public T? LoadAsset<T>(string bundleName, string? assetName, out Bundle? bundleRef) where T : class
    {
        bundleName = bundleName.ToLowerInvariant();
        var asset = new AssetName(bundleName, AssetOf(bundleName, assetName).ToLowerInvariant());
        bundleRef = LoadBundle(bundleName);
        if (bundleRef is null)
            return null;
        if (Assets.Exists(typeof(T), asset) && Assets.Load<T>(asset) is { } loaded)
        {
            bundleRef.Increase();
            return loaded;
        }
        Log.Error($"There is no asset with name \"{asset.Name}\" in {bundleName}");
        return null;
    }

    public T? LoadAsset<T>(string bundleName, out Bundle? bundle) where T : class => LoadAsset<T>(bundleName, null, out bundle);

    public T? LoadAsset<T>(string bundleName, string? assetName) where T : class => LoadAsset<T>(bundleName, assetName, out _);

    /// <summary>Creates a copy of a template. Its bundle stays open for as long as the copy lives.</summary>
    public Node? Instantiate(string bundleName, string? assetName) => Create(bundleName, AssetOf(bundleName, assetName));

    /// <summary>
    /// <see cref="LoadAsset{T}(string, string?)"/> for code that also runs in a scene without managers. The reference is
    /// never given back, so this is for bundles that stay open.
    /// </summary>
    public static T? Load<T>(string bundleName, string assetName) where T : class => IsValidInstance
        ? Instance!.LoadAsset<T>(bundleName, assetName)
        : Assets.Load<T>(new AssetName(bundleName.ToLowerInvariant(), assetName.ToLowerInvariant()));

    /// <summary><see cref="Instantiate"/> below a parent and under a name, also in a scene without managers.</summary>
    public static Node? Create(string bundleName, string assetName, Node? parent = null, string? name = null)
    {
        Bundle? bundle = null;
        var template = IsValidInstance ? Instance!.LoadAsset<NodeTemplate>(bundleName, assetName, out bundle) : Load<NodeTemplate>(bundleName, assetName);
        var copy = template?.Instantiate(parent, name);
        if (bundle is not null)
            copy?.Add(new Helper { Bundle = bundle });
        return copy;
    }

    public void UnloadAsset(object? asset, Bundle? bundle) => Release(bundle);

    public void UnloadAsset(object? asset, string bundleName) => Release(m_assetBundleTable.GetValueOrDefault(bundleName));

    public void UnloadBundle(Bundle? bundle) => Release(bundle);

    public void UnloadBundle(string bundleName)
    {
        if (m_assetBundleTable.TryGetValue(bundleName, out var bundle))
            Release(bundle);
        else
            Logger.Error("Invalid bundle name: " + bundleName);
    }

    public void DestroyInstance(Bundle bundle) => Release(bundle);

    public void DestroyInstance(string bundleName) => Release(m_assetBundleTable.GetValueOrDefault(bundleName));

    public void ClearAssetBundle()
    {
        foreach (var bundle in m_assetBundleTable.Values)
            bundle.Dispose();
        m_assetBundleTable.Clear();
    }

    protected override void Initialize()
    {
        base.Initialize();
        Directory.CreateDirectory(DataPath);
    }

    protected override void OnDestroy()
    {
        ClearAssetBundle();
        base.OnDestroy();
    }

    /// <summary>An empty asset name stands for the last part of the bundle's name.</summary>
    private static string AssetOf(string bundleName, string? assetName) =>
        string.IsNullOrEmpty(assetName) ? bundleName[(bundleName.LastIndexOf('/') + 1)..] : assetName;

    private void Release(Bundle? bundle)
    {
        if (bundle is null || bundle.Decrease(autoDispose: true) > 0)
            return;
        // A bundle that was closed earlier may have been opened anew since, as another record.
        if (m_assetBundleTable.GetValueOrDefault(bundle.Name) == bundle)
            m_assetBundleTable.Remove(bundle.Name);
    }
}
