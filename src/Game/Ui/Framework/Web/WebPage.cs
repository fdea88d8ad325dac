/*
 * Turns HTML into a flat list of blocks for labels and pictures. Read parses the page and walks
 * its nodes in document order; words and inline codes collect in m_line until a block element,
 * rule or picture calls End, which stores them as one block. The kind passed down the walk is the
 * one that loose text gets, so nested elements inherit it. Each instance serves a single Read.
 */
using System.Text;
using System.Text.RegularExpressions;
using AngleSharp.Dom;
using AngleSharp.Html.Parser;

namespace OVMod.UI.Web;

public enum BlockKind { Title, Heading, Text, Item, Rule, Image }

/// <summary>One piece of a page. Links in the text are written as the codes that a label reads. The text of an image is its address.</summary>
public readonly record struct Block(BlockKind Kind, string Text);

/// <summary>A page as the game shows it: words, links, lists and pictures. Scripts, forms and styles are left out.</summary>
public sealed partial class WebPage
{
    /// <summary>
    /// Put drops the blocks beyond this number, while the walk still runs to the end.
    /// </summary>
    private const int MostBlocks = 400;

    private readonly StringBuilder m_line = new();
    private readonly Uri? m_base;

    /// <summary>
    /// Without a base, full links still work, but relative ones such as page2.html resolve to null.
    /// </summary>
    private WebPage(string? address) => m_base = Uri.TryCreate(address, UriKind.Absolute, out var uri) ? uri : null;

    public string Title { get; private set; } = "";
    public List<Block> Blocks { get; } = [];

    public static WebPage Read(string html, string? address)
    {
        var page = new WebPage(address);
        var document = new HtmlParser().ParseDocument(html);
        page.Title = document.Title ?? "";
        if (document.Body is { } body)
            page.Walk(body, BlockKind.Text);
        // Stores the text that follows the last block element.
        page.End(BlockKind.Text);
        return page;
    }

    private void Walk(INode parent, BlockKind kind)
    {
        foreach (var node in parent.ChildNodes)
        {
            if (node is IText text)
                AddWords(text.Data);
            else if (node is IElement element)
                Add(element, kind);
        }
    }

    private void Add(IElement element, BlockKind kind)
    {
        switch (element.LocalName)
        {
            case "script" or "style" or "head" or "form" or "iframe" or "template" or "noscript":
                return;
            case "br":
                m_line.Append('\n');
                return;
            case "hr":
                End(kind);
                Put(BlockKind.Rule, "");
                return;
            case "img":
                // Ends the text before the picture, so that the picture keeps its place between
                // the words around it.
                End(kind);
                if (Address(element.GetAttribute("src")) is { } picture && WebRequest.IsWebAddress(picture))
                    Put(BlockKind.Image, picture);
                return;
            // A link without a usable address falls through to the default case and leaves only
            // its words.
            case "a" when Address(element.GetAttribute("href")) is { } link:
                m_line.Append("[3FD0FF][url=").Append(link).Append(']');
                Walk(element, kind);
                m_line.Append("[/url][-]");
                return;
            case "b" or "strong" or "em" or "i":
                m_line.Append("[E6EEF8]");
                Walk(element, kind);
                m_line.Append("[-]");
                return;
            case "h1":
                Whole(element, kind, BlockKind.Title);
                return;
            case "h2" or "h3" or "h4" or "h5" or "h6":
                Whole(element, kind, BlockKind.Heading);
                return;
            case "li":
                Whole(element, kind, BlockKind.Item);
                return;
            case "p" or "div" or "section" or "article" or "ul" or "ol" or "table" or "tr" or "blockquote" or "header" or "footer" or "main" or "pre":
                Whole(element, kind, kind);
                return;
            default:
                Walk(element, kind);
                return;
        }
    }

    private void Whole(IElement element, BlockKind before, BlockKind kind)
    {
        // Text already collected belongs to the outer kind and must be stored first. An li with a,
        // then a p with b, then c gives three items: a, b and c.
        End(before);
        Walk(element, kind);
        End(kind);
    }

    /// <summary>Appends text. Several blanks become one, and brackets that a label would read as a code are made harmless.</summary>
    private void AddWords(string words)
    {
        // A word joiner goes after the bracket, so [-] no longer reads as a code, while [12]
        // matches nothing and stays as it is.
        foreach (var c in CodeLike().Replace(words, "[\u2060"))
        {
            if (!char.IsWhiteSpace(c))
                m_line.Append(c);
            else if (m_line.Length > 0 && m_line[^1] is not (' ' or '\n'))
                m_line.Append(' ');
        }
    }

    private void End(BlockKind kind)
    {
        var text = m_line.ToString().Trim();
        m_line.Clear();
        if (text.Length > 0)
            Put(kind, text);
    }

    private void Put(BlockKind kind, string text)
    {
        if (Blocks.Count < MostBlocks)
            Blocks.Add(new Block(kind, text));
    }

    /// <summary>
    /// Matches only the bracket itself; the rest is a lookahead: six or eight hex digits, a minus,
    /// or url with or without a slash.
    /// </summary>
    [GeneratedRegex(@"\[(?=([0-9a-fA-F]{6}|[0-9a-fA-F]{8}|-|/?url[^\]]*)\])")]
    private static partial Regex CodeLike();

    /// <summary>The full address of a link; null when it would break out of the label's link code.</summary>
    private string? Address(string? link) =>
        link is { Length: > 0 } && Uri.TryCreate(m_base, link, out var uri) && uri.IsAbsoluteUri && !uri.AbsoluteUri.Contains(']') ? uri.AbsoluteUri : null;
}
