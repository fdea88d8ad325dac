using System.Text;
using OVMod.Engine.Ui;

namespace OVMod.UI.Web;

/// <summary>A message from a page to the game: a link that is no web address, such as "game://store?category=GOLD".</summary>
public sealed record WebMessage(string Path, IReadOnlyDictionary<string, string> Args);

/// <summary>
/// Loads a web page and shows it as labels and pictures below each other. Its links open another page or send the game a
/// message.
/// </summary>
public sealed class WebView : Component, IClickable
{
    /// <summary>The start of the addresses of pages that come with the game.</summary>
    public const string Local = "package://";

    private const string LocalBundle = "program/pages";

    private ScrollView? m_scrollView;
    private Node? m_title, m_heading, m_text, m_item, m_rule, m_image;
    private Table? m_column;

    private readonly List<Node> m_shown = [];
    private WebRequest? m_request;

    public static string UserAgent { get; set; } = "";

    public string Url { get; private set; } = "";

    /// <summary>Whether a caption above the page says what it is. The page then leaves out its title.</summary>
    public bool HasCaption { get; set; }

    public event Action<string>? LoadBegin;

    /// <summary>Sent when a load has ended, with whether it succeeded and otherwise the error.</summary>
    public event Action<bool, string>? LoadComplete;

    public event Action<WebMessage>? MessageReceived;

    public void Load(string? url)
    {
        Stop();
        Url = url ?? "";
        LoadBegin?.Invoke(Url);
        if (Url.StartsWith(Local, StringComparison.Ordinal))
            ShowPage(Boot.Settings.Content.TryRead($"{LocalBundle}:{Url[Local.Length..]}", out var file, ".html") ? Encoding.UTF8.GetString(file.Span) : null, "");
        else if (!WebRequest.IsWebAddress(Url))
            ShowPage(null, "Not a web page");
        else
            m_request = new WebRequest(Url, headers: [("User-Agent", UserAgent), ("Accept-Language", Language.Code == "kr" ? "ko" : Language.Code)]);
    }

    /// <summary>Cancels a load without sending an event.</summary>
    public void Stop()
    {
        m_request?.Dispose();
        m_request = null;
    }

    void IClickable.OnClick()
    {
        foreach (var node in m_shown)
            if (node.Get<Label>()?.LinkAt(Pointer.Position) is { Length: > 0 } link)
            {
                Follow(link);
                return;
            }
    }

    protected override void OnCreate()
    {
        foreach (var sample in (Node?[])[m_title, m_heading, m_text, m_item, m_rule, m_image])
            sample?.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (m_request is not { IsDone: true } request)
            return;
        m_request = null;
        ShowPage(request.IsNetworkError || request.Error.Length > 0 ? null : Encoding.UTF8.GetString(request.Data), request.Error);
    }

    protected override void OnDestroy() => Stop();

    private void Follow(string link)
    {
        if (WebRequest.IsWebAddress(link))
        {
            Load(link);
            return;
        }
        var address = new Uri(link);
        var args = new Dictionary<string, string>(StringComparer.Ordinal);
        foreach (var pair in address.Query.TrimStart('?').Split('&', StringSplitOptions.RemoveEmptyEntries))
            if (pair.Split('=', 2) is [var key, var value])
                args[Uri.UnescapeDataString(key)] = Uri.UnescapeDataString(value);
        MessageReceived?.Invoke(new WebMessage((address.Host + address.AbsolutePath).Trim('/'), args));
    }

    private void ShowPage(string? html, string fault)
    {
        foreach (var node in m_shown)
            node.DestroyNow();
        m_shown.Clear();
        if (html is not null)
        {
            var page = WebPage.Read(html, Url);
            foreach (var block in page.Blocks)
                if (!HasCaption || block != new Block(BlockKind.Title, page.Title))
                    ShowBlock(block);
        }
        else
            ShowBlock(new Block(BlockKind.Text, TextTable.Localization("PAGE_NOT_FOUND")));
        m_column.OrNull()?.Reposition();
        m_scrollView.OrNull()?.ResetPosition();
        LoadComplete?.Invoke(html is not null, fault);
    }

    private void ShowBlock(Block block)
    {
        var sample = block.Kind switch
        {
            BlockKind.Title => m_title,
            BlockKind.Heading => m_heading,
            BlockKind.Item => m_item,
            BlockKind.Rule => m_rule,
            BlockKind.Image => m_image,
            _ => m_text,
        };
        if (sample is null || !m_column.Alive())
            return;
        var copy = sample.Clone(m_column.Node);
        if (copy.GetBelow<Label>(true) is { } label)
            label.Text = block.Text;
        copy.SetActive(true);
        copy.Get<OVUIURLImage>()?.SetUrl(block.Text, true);
        m_shown.Add(copy);
    }
}
