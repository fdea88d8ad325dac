using System.Text.Json;

namespace OVMod;

/// <summary>The data of the configuration server, and the texts that come with it.</summary>
public partial class App
{
    /// <summary>The keys of the configuration data; a member's name is its key.</summary>
    public enum EConfigData
    {
        ad_max_count = 0,
        ad_id = 1,
        auth_guest = 2,
        auto = 3,
        cheat_code = 4,
        coupon = 5,
        server_asset = 7,
        server_asset_language = 8,
        server_session = 9,
        service_status = 10,
        url_app_store = 11,
        url_galaxy_store = 12,
        url_google_play_store = 13,
        url_one_store = 14,
        web_notice_enable = 15,
        web_notice_url = 16,
        web_campaign_enable = 17,
        web_campaign_url = 18,
    }

    private static Dictionary<string, string>? s_configData;

    /// <summary>Base address of the version file and the bundles.</summary>
    public static string AssetServer { get; private set; } = "";

    /// <summary>Address of the language data.</summary>
    public static string AssetLanguage { get; private set; } = "";

    /// <summary>The store's page, opened when this version is too old.</summary>
    public static string AppUpdateUrl { get; private set; } = "";

    public static ESTORE_TYPE StoreType => BuildSettings.Current.Store;

    public static string? GetConfigServerData(EConfigData Type) => GetConfigServerData(Type.ToString());

    /// <summary>The value of a key, or null. A "@@" in it becomes a line break.</summary>
    public static string? GetConfigServerData(string str) =>
        s_configData?.GetValueOrDefault(str)?.Replace("@@", "\n", StringComparison.Ordinal);

    /// <summary>Stores the configuration. Throws when the text is no JSON object.</summary>
    public static void SetConfigServerData(string Json)
    {
        var data = new Dictionary<string, string>(StringComparer.Ordinal);
        using (var document = JsonDocument.Parse(Json))
            foreach (var value in document.RootElement.EnumerateObject())
                data[value.Name] = value.Value.ValueKind == JsonValueKind.String ? value.Value.GetString()! : value.Value.GetRawText();
        s_configData = data;

        AssetServer = GetConfigServerData(EConfigData.server_asset) ?? "";
        AssetLanguage = GetConfigServerData(EConfigData.server_asset_language) ?? "";
        AppUpdateUrl = StoreType switch
        {
            ESTORE_TYPE.STORE_TYPE_GOOGLE => GetConfigServerData(EConfigData.url_google_play_store) ?? "",
            ESTORE_TYPE.STORE_TYPE_APPLE => GetConfigServerData(EConfigData.url_app_store) ?? "",
            ESTORE_TYPE.STORE_TYPE_ONESTORE => GetConfigServerData(EConfigData.url_one_store) ?? "",
            ESTORE_TYPE.STORE_TYPE_GALAXY => GetConfigServerData(EConfigData.url_galaxy_store) ?? "",
            _ => AppUpdateUrl,
        };
        CurrentHttpServer.m_address = Network.HttpNetworkManager.GetServer() == EServerGate.pl_12
            ? BuildSettings.Current.SessionServerDev
            : OneOf(GetConfigServerData(EConfigData.server_session));
    }

    /// <summary>Stores the texts for each language. Throws when the text is not of that form.</summary>
    public static void SetLanguageData(string Json) =>
        OVMod.Language.SetData(JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, string>>>(Json) ?? []);

    public static string GetLanguageData(string key) =>
        OVMod.Language.GetData(key.ToLowerInvariant()) is var text && text == key.ToLowerInvariant() ? key : text;

    private static string OneOf(string? addresses)
    {
        var list = (addresses ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        return list.Length == 0 ? "" : list[Random.Shared.Next(list.Length)];
    }
}
