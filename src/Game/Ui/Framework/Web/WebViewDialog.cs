/*
 * Loads a page into a web view and lets that page lead the player into the store. SetUrl has to
 * come before OnOpened, which reads the caption and address, subscribes to the web view and starts
 * the load. The load events raise and lower the progress cover, and OnReceivedMessage acts on a
 * page's messages only if IsOurs accepts its address. Close stops the web view and lowers the
 * cover on the way out.
 */
using OVMod.Engine.Ui;
using OVMod.SubSystem;
using OVMod.UI.Web;

namespace OVMod.UI;

/// <summary>Shows a web page inside the game. Pages of the game's own servers can open the store.</summary>
public class WebViewDialog : Dialog
{
    private const string UserAgent = "Mozilla / 5.0( Linux; Android 5.1.1; Nexus 5 Build / LMY48B; wv) AppleWebKit / 537.36( KHTML, like Gecko ) Version / 4.0 Chrome / 43.0.2357.65 Mobile Safari/ 537.36";

    /// <summary>
    /// Static like WebView.UserAgent itself, so the first dialog created sets the agent for the
    /// later ones too.
    /// </summary>
    private static bool s_initialized;

    private Label? m_captionLabel;
    private string m_url = "";
    private WebView? m_webView;
    /// <summary>
    /// Set by OnLoadBegin and cleared by Uncover, so closing after a finished load does not call
    /// HideProgress again.
    /// </summary>
    private bool m_hasCover;

    public static string LocalAddress(string filePath) => WebView.Local + filePath;

    public void SetUrl(string caption, string? url, Action? closeCallback)
    {
        m_url = url ?? "";
        m_captionLabel.Print(TextTable.Localization(caption));
        AddCloseCallback(closeCallback);
    }

    public void OnLoadBegin(string url)
    {
        m_hasCover = true;
        DialogManager.ShowProgress();
    }

    public void OnLoadCompleteDelegate(bool isSuccess, string error) => Uncover();

    public void OnReceivedMessage(WebMessage message)
    {
        // IsOurs gets the web view's own Url, not m_url, which stays at the address that SetUrl
        // was given.
        if (message.Path != "store" || message.Args.Count == 0 || !IsOurs(m_webView!.Url) || PlayerManager.LocalPlayer is null)
            return; // at the title there is nobody who could buy
        if (message.Args.TryGetValue("category", out var category))
        {
            MainStoreDialog.Open(category, store =>
            {
                if (store is not null)
                {
                    // Hands the close callbacks to the store and empties this dialog's own before
                    // Close, so they go with the store. If no store opened, they stay here.
                    store.OnCloseCallback += OnCloseCallback;
                    OnCloseCallback = null;
                }
                Close();
            });
            return;
        }
        // The purchase dialog is opened by the last condition, so an unknown or unpurchasable
        // product opens nothing and leaves the page up.
        if (!message.Args.TryGetValue("product", out var id) || Manager.GetSystem<Store>()?.Find(id) is not { IsPurchasable: true } product
            || DialogManager.Open<PurchaseDialog>("PURCHASE_DIALOG") is not { } purchase)
            return;
        // The callback below captures this copy, so a later SetUrl on this dialog cannot change
        // which page comes back after the purchase.
        var url = m_url;
        Close();
        purchase.SetProduct(product, false);
        purchase.OnCloseCallback += () => DialogManager.OpenWeb("", url);
    }

    public bool OnWebViewShouldClose()
    {
        Close();
        return true;
    }

    public override void Close()
    {
        m_webView.OrNull()?.Stop();
        Uncover();
        base.Close();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        if (s_initialized)
            return;
        s_initialized = true;
        WebView.UserAgent = UserAgent;
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        if (!m_webView.Alive())
            return;
        m_webView.LoadBegin += OnLoadBegin;
        m_webView.LoadComplete += OnLoadCompleteDelegate;
        m_webView.MessageReceived += OnReceivedMessage;
        m_webView.HasCaption = m_captionLabel is { Text.Length: > 0 };
        m_webView.Load(m_url);
    }

    /// <summary>Hides the progress cover that this dialog has shown, also when the player leaves before the page has loaded.</summary>
    private void Uncover()
    {
        if (m_hasCover)
            DialogManager.HideProgress();
        m_hasCover = false;
    }

    /// <summary>Only pages of the configured servers may lead into the store.</summary>
    private static bool IsOurs(string url) =>
        url.StartsWith(WebView.Local, StringComparison.Ordinal)
        || Uri.TryCreate(url, UriKind.Absolute, out var page)
        && Array.Exists(
            (string?[])[App.AssetServer, App.AssetLanguage, App.GetConfigServerData(App.EConfigData.web_notice_url), App.GetConfigServerData(App.EConfigData.web_campaign_url)],
            known => Uri.TryCreate(known, UriKind.Absolute, out var server) && server.Authority == page.Authority);
}
