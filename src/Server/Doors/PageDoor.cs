using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace OVMod.Server.Doors;

/// <summary>The pages that the game opens, below "/pages", in the reader's language: "terms" is content/server/terms-en.html.</summary>
public static class PageDoor
{
    private static readonly string[] s_pages = ["terms", "privacy", "notice", "campaign"];

    public static void Open(WebApplication web) => web.MapGet("/pages/{name}", (string name, HttpRequest request) =>
    {
        if (!s_pages.Contains(name))
            return Results.NotFound();
        var language = request.Headers.AcceptLanguage.ToString().StartsWith("ko", StringComparison.OrdinalIgnoreCase) ? "kr" : "en";
        return Results.Text(ServerContent.Read($"{name}-{language}.html"), "text/html; charset=utf-8");
    });
}
