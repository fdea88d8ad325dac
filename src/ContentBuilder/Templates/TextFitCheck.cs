using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;

namespace OVMod.ContentBuilder.Templates;

/// <summary>
/// Checks that the texts of a screen fit into their widgets, in every language, in the narrowest and in the widest window.
/// The screen's own code does not run. Texts that code sets are checked when journeys take pictures.
/// </summary>
public static class TextFitCheck
{
    /// <summary>The language columns of the text table. The first one replaces empty texts.</summary>
    public static readonly string[] Languages = ["EN", "KR"];

    private static readonly (int Width, int Height)[] s_windows = [(1280, 720), (1280, 960), (1680, 720)];

    /// <param name="texts">The texts by id, each in the order of <see cref="Languages"/></param>
    public static IEnumerable<string> Run(Markup screen, Lazy<Dictionary<string, string[]>> texts)
    {
        var found = new SortedSet<string>(StringComparer.Ordinal);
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
            template.Instantiate(root);
            foreach (var (width, height) in s_windows)
            {
                Screen.Resize(width, height);
                root.Get<UiRoot>()!.Size = new(UiRoot.UnitsWide, UiRoot.UnitsHigh);
                found.UnionWith(TextFit.Find(root).Where(misfit => named.Contains(misfit.Label.Text)).Select(misfit => misfit.ToString()));
            }
            root.DestroyNow();
        }
        Screen.Resize(before.Width, before.Height);
        return found;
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
