using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using OVMod.Engine.Content;

namespace OVMod.Server.Doors;

/// <summary>
/// Serves the version file, the bundles that it names and the maintenance notice below "/assets". Other files of the folder
/// cannot be downloaded.
/// </summary>
public static class AssetDoor
{
    private const string VersionFile = "asset.info", MaintenanceFile = "maintenance.info";

    public static void Open(WebApplication web, GameServer server) => web.MapGet("/assets/{**name}", (string name) =>
    {
        if (name == MaintenanceFile)
            return Results.Json(new { message = server.Configuration.GetValueOrDefault("maintenance_message", "No service is planned."), startDate = "", endDate = "" });
        if (server.Content is not { } content || !IsPublished(name))
            return Results.NotFound();
        var file = Path.Combine(content.FullPath, name);
        return File.Exists(file) ? Results.File(file, "application/octet-stream") : Results.NotFound();
    });

    /// <summary>
    /// Returns true when a file may be downloaded. The name is tested in lower case, because the main bundle's name is the
    /// only one with capital letters.
    /// </summary>
    private static bool IsPublished(string name) =>
        ContentFolder.IsName(name.ToLowerInvariant())
        && !name.Split('/').Any(part => part.StartsWith('.'))
        && (name == VersionFile || !name.StartsWith(ContentFolder.Program + "/", StringComparison.OrdinalIgnoreCase));
}
