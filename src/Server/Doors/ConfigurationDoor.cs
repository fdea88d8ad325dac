/*
 * Builds both answers anew for each request from built-in content, and puts the server's own
 * address into them so that the game's further calls and pages lead back here.
 */
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace OVMod.Server.Doors;

/// <summary>
/// Answers the game's first requests: "/config/aos/{version}" for its configuration, and "/language" for the texts that it
/// shows before its tables are loaded.
/// </summary>
public static class ConfigurationDoor
{
    public static void Open(WebApplication web, GameServer server)
    {
        // The platform and the version in the path are not read: all of them get the same
        // configuration.
        web.MapGet("/config/{platform}/{version}", () => Json(Configuration(server)));
        web.MapGet("/language", () => Results.Json(LanguageData(server)));
    }

    private static IResult Json(JsonObject json) => Results.Text(json.ToJsonString(), "application/json");

    private static JsonObject Configuration(GameServer server)
    {
        var config = JsonNode.Parse(ServerContent.Read("config.json"))!.AsObject();
        config["server_session"] = server.Address;
        config["server_asset"] = server.Address + "/assets/";
        config["server_asset_language"] = server.Address + "/language";
        config["web_notice_url"] = server.Address + "/pages/notice";
        config["web_campaign_url"] = server.Address + "/pages/campaign";
        // These entries come last and so replace any key set above or in config.json. After the
        // control command "set?key=service_status&value=1", the next answer has the text "1" under
        // that key.
        foreach (var (key, value) in server.Configuration)
            config[key] = value;
        return config;
    }

    private static Dictionary<string, Dictionary<string, string>> LanguageData(GameServer server)
    {
        var languages = Language.ReadBuiltIn();
        foreach (var texts in languages.Values)
        {
            // Each language gets the same two addresses, since PageDoor picks the language of a
            // page from the request's Accept-Language header.
            texts["url_terms_of_service"] = server.Address + "/pages/terms";
            texts["url_privacy_policy"] = server.Address + "/pages/privacy";
        }

        return languages;
    }
}
