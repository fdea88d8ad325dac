/*
 * Looks up a title and an address by key and opens them in a web dialog, but does nothing if
 * either is empty or the address equals its own key.
 */
namespace OVMod.UI;

/// <summary>Opens the web pages whose addresses are in the language data.</summary>
internal static class WebPages
{
    public static void OpenTerms() => Open("terms_of_service_title", "url_terms_of_service");

    public static void OpenPrivacy() => Open("privacy_policy_title", "url_privacy_policy");

    private static void Open(string titleKey, string urlKey)
    {
        var title = App.GetLanguageData(titleKey);
        var url = App.GetLanguageData(urlKey);
        if (title.Length > 0 && url.Length > 0 && url != urlKey)
            DialogManager.OpenWeb(title, url);
    }
}
