using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.ContentBuilder.Templates;

/// <summary>
/// Checks that the texts of a screen fit into their widgets and keep clear of each other, in every language, in the narrowest and
/// in the widest window.
/// The screen's own code does not run. Texts that code sets are checked when journeys take pictures.
/// </summary>
public static class TextFitCheck
{
    /// <summary>The language columns of the text table. The first one replaces empty texts.</summary>
    public static readonly string[] Languages = ["EN", "KR"];

    /// <summary>Stands for a text that the screen's code sets.</summary>
    private const string SetByCode = "00";

    private static readonly (int Width, int Height)[] s_windows = [(1280, 720), (1280, 960), (1680, 720)];

    /// <param name="texts">The texts by id, each in the order of <see cref="Languages"/></param>
    public static IEnumerable<TemplateFault> Run(Markup screen, Lazy<Dictionary<string, string[]>> texts)
    {
        var found = new SortedDictionary<string, TemplateFault>(StringComparer.Ordinal);
        var before = (Screen.Width, Screen.Height);
        for (var language = 0; language < Languages.Length; language++)
        {
            var named = new HashSet<string>();
            var bare = Bare(screen, id =>
            {
                var text = texts.Value[id][language] is { Length: > 0 } own ? own : texts.Value[id][0];
                named.Add(text);
                return text;
            });
            if (named.Count == 0)
                break;
            // Errors are expected and ignored here, because the screen's own components are missing.
            var template = TemplateCompiler.Compile(screen.File, bare, []);
            var root = new Node("Screen");
            root.Add<UiRoot>();
            var (pages, sources) = PagesOf(screen, template.Instantiate(root));
            foreach (var (width, height) in s_windows)
            {
                Screen.Resize(width, height);
                root.Get<UiRoot>()!.Size = new(UiRoot.UnitsWide, UiRoot.UnitsHigh);
                foreach (var misfit in TextFit.Find(root).Where(misfit => misfit.Over is not { } other ? named.Contains(misfit.Label.Text)
                    : (named.Contains(misfit.Label.Text) || named.Contains(other.Text)) && AreSeenTogether(misfit.Label.Node, other.Node, pages)))
                {
                    var message = misfit.ToString().Replace($"\"{SetByCode}\"", "the text that the code sets", StringComparison.Ordinal);
                    found.TryAdd(message, (sources.GetValueOrDefault(misfit.Label.Node) ?? screen).FaultIn(screen.UsedAt?.File ?? screen.File, message));
                }
            }
            root.DestroyNow();
        }
        Screen.Resize(before.Width, before.Height);
        return found.Values;
    }

    /// <summary>
    /// The objects that the screen's code shows and hides: true for those that are hidden at first, false for others that a
    /// component names in a field. Also returns from which element each object comes.
    /// </summary>
    private static (Dictionary<Node, bool> Pages, Dictionary<Node, Markup> Sources) PagesOf(Markup screen, Node top)
    {
        var named = new HashSet<string>();
        var pages = new Dictionary<Node, bool>();
        var sources = new Dictionary<Node, Markup>();
        FindNames(screen);
        Find(screen, top, "");
        return (pages, sources);

        void FindNames(Markup element)
        {
            foreach (var (_, value) in element.Attributes)
                named.UnionWith(value.Split(';').Where(part => part.StartsWith('#')).Select(part => part[1..]));
            element.Children.ForEach(FindNames);
        }

        void Find(Markup element, Node node, string path)
        {
            path += "/" + node.Name;
            sources[node] = element;
            var isHidden = element["active"] == "false";
            if (isHidden || named.Any(name => path.EndsWith("/" + name, StringComparison.Ordinal)))
                pages.Add(node, isHidden);
            foreach (var (child, below) in element.Children.Where(child => child.Name != "C").Zip(node.Children))
                Find(child, below, path);
        }
    }

    /// <summary>Texts on different pages may take turns, and a page that is hidden at first may take the place of anything.</summary>
    private static bool AreSeenTogether(Node one, Node other, Dictionary<Node, bool> pages)
    {
        Node? a = PageOf(one), b = PageOf(other);
        return a == b || a is null && !pages[b!] || b is null && !pages[a!];

        Node? PageOf(Node? node)
        {
            while (node != null && !pages.ContainsKey(node))
                node = node.Parent;
            return node;
        }
    }

    /// <summary>A copy with only the elements that take up space. Hidden pages are shown and text ids replaced by texts.</summary>
    private static Markup Bare(Markup element, Func<string, string> textOf)
    {
        var copy = new Markup(element.Name, element.File, element.Line) { IsScope = element.IsScope };
        var types = TypesOf(element).ToList();
        // In a table or grid, hidden elements are alternatives to the visible ones.
        var takesTurns = element.Parent is { } parent && TypesOf(parent).Any(type => type is nameof(Table) or nameof(Grid));
        foreach (var (name, value) in element.Attributes)
        {
            if (name == "is")
                copy.Set(name, string.Join(' ', value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Where(TakesRoom)));
            else if (name == "text" && types.Contains(nameof(OVLocalize)))
                copy.Set(name, textOf(value));
            else if (name != "active" || takesTurns)
                copy.Set(name, value);
        }
        if (types.Contains(nameof(Label)) && string.IsNullOrEmpty(copy["text"]))
            copy.Set("text", SetByCode);
        foreach (var child in element.Children)
        {
            if (child.Name != "C" || TakesRoom(child["type"] ?? ""))
                copy.Add(Bare(child, textOf));
            else if (child["type"] is nameof(Button) or nameof(Toggle))
                copy.Add(Component(child));
        }
        return copy;
    }

    /// <summary>Makes a control's text fit into the control, even if it has no background.</summary>
    private static Markup Component(Markup control)
    {
        var plain = new Markup("C", control.File, control.Line);
        plain.Set("type", nameof(Button));
        return plain;
    }

    private static IEnumerable<string> TypesOf(Markup element) =>
        (element["is"] ?? "").Split(' ').Concat(element.Children.Where(child => child.Name == "C").Select(child => child["type"] ?? ""));

    private static bool TakesRoom(string type) => ComponentTypes.Find(type, out _) is { } found && found.Assembly == typeof(Widget).Assembly
        && (found.IsAssignableTo(typeof(Widget)) || found.IsAssignableTo(typeof(Arrangement)));
}
