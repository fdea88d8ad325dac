namespace OVMod.Engine.Ui;

/// <summary>A text that does not fit where it stands, and why.</summary>
/// <param name="Over">The other text, if the two lie over each other</param>
public readonly record struct Misfit(Label Label, string Why, Label? Over = null)
{
    public override string ToString() => $"\"{Label.Text.ReplaceLineEndings(" ")}\" {Why} ({Label.Node.Path})";
}

/// <summary>Finds texts that run out of their boxes or over each other, by the widths of the real glyphs.</summary>
public static class TextFit
{
    /// <summary>An overflow of so many units is too small to see.</summary>
    private const float Slack = 1.5f;

    /// <summary>Looks at all active texts below an object, as they stand now.</summary>
    public static List<Misfit> Find(Node top)
    {
        // Twice: tables take the size of their content, and those round them follow.
        Layout.Run(top);
        Layout.Run(top);
        var found = new List<Misfit>();
        var labels = top.GetAllBelow<Label>().Where(label => label.Node.IsActive && label.Enabled && label.Text.Length > 0).ToList();
        foreach (var label in labels)
            if ((Judge(label) ?? JudgeRow(label)) is { } why)
                found.Add(new Misfit(label, why));
        foreach (var panel in labels.GroupBy(label => label.Node.GetAbove<UiPanel>()))
            found.AddRange(Overlaps([.. panel.Where(label => !IsFaded(label.Node, panel.Key)).Select(label => (label, LettersOf(label)))]));
        return found;
    }

    /// <summary>Whether a text is transparent on its panel, such as that of a switch's other state.</summary>
    private static bool IsFaded(Node text, UiPanel? panel)
    {
        for (var up = text; up != null && up != panel?.Node; up = up.Parent)
            if (up.Get<Widget>() is { Alpha: < 0.05f })
                return true;
        return false;
    }

    /// <summary>Pairs of a panel's texts that lie over each other, in the order in which they are drawn.</summary>
    private static IEnumerable<Misfit> Overlaps(List<(Label Label, Box Letters)> texts)
    {
        for (var i = 0; i < texts.Count; i++)
            for (var k = i + 1; k < texts.Count; k++)
            {
                var (lower, upper) = (texts[i], texts[k]);
                var both = new Box(
                    Math.Max(lower.Letters.Left, upper.Letters.Left), Math.Max(lower.Letters.Bottom, upper.Letters.Bottom),
                    Math.Min(lower.Letters.Right, upper.Letters.Right), Math.Min(lower.Letters.Top, upper.Letters.Top));
                // The same text twice is one control in two states.
                if (both.Width > Slack && both.Height > Slack && lower.Label.Text != upper.Label.Text && !IsCovered(lower.Label, upper.Label, both.Center))
                    yield return new Misfit(upper.Label, $"lies over \"{lower.Label.Text.ReplaceLineEndings(" ")}\" of {lower.Label.Node.Path}", lower.Label);
            }
    }

    /// <summary>The printed lines on the screen, without the empty room above the first and below the last.</summary>
    private static Box LettersOf(Label label)
    {
        var (box, empty) = (label.PrintedBox, label.LineStep / 5);
        return (box with { Bottom = box.Bottom + empty, Top = box.Top - empty }).Under(label.Node.World);
    }

    /// <summary>Whether the upper text brings a plate of its own that hides the lower one.</summary>
    private static bool IsCovered(Label lower, Label upper, Vector2 point)
    {
        for (var up = upper.Node; up != null && !IsBelow(lower.Node, up); up = up.Parent)
            if (up.GetAllBelow<Sprite>().Any(plate => plate.Node.IsActive && plate.Box.Under(plate.Node.World).Contains(point)))
                return true;
        return false;
    }

    private static bool IsBelow(Node? node, Node top)
    {
        while (node != null && node != top)
            node = node.Parent;
        return node == top;
    }

    private static string? Judge(Label label)
    {
        var printed = label.PrintedSize;
        // What other players wrote may end in three dots.
        if (label.IsCut && !label.Literal)
            return $"is cut at a width of {label.Width:0}";
        if (label.HasOwnHeight && printed.Y > label.LineStep * 1.5f && printed.Y > label.Height + label.LineStep / 3)
            return $"needs a height of {printed.Y:0} and has {label.Height:0}";

        for (var up = label.Node.Parent; up != null; up = up.Parent)
        {
            if (up.Get<Widget>() is not { } holder)
                continue;
            if (holder is UiPanel { Clip: true })
                return null; // the text can be scrolled
            if (!IsPlate(holder) || !Matrix4x4.Invert(up.World, out var back))
                continue;
            Box text = label.PrintedBox.Under(label.Node.World * back), plate = holder.Box;
            if (!plate.Contains(text.Center))
                continue; // a caption beside its picture
            var over = Math.Max(plate.Left - text.Left, text.Right - plate.Right);
            if (printed.Y > label.LineStep * 1.5f)
                over = Math.Max(over, Math.Max(plate.Bottom - text.Bottom, text.Top - plate.Top) - label.LineStep / 4);
            return over > Slack ? $"reaches {over:0} over the edge of {up.Name}" : null;
        }
        return null;
    }

    /// <summary>Whether the text is the first one of a row that runs over the end of the page to which it belongs.</summary>
    private static string? JudgeRow(Label label)
    {
        for (var row = label.Node; row?.Parent?.Get<Widget>() is { } page; row = row.Parent)
        {
            if (page is UiPanel { Clip: true })
                return null;
            if (page.IsPage && row.Get<Widget>()!.Overhang(page.Box) is var over and > Slack && row.GetBelow<Label>() == label)
                return $"stands in the row {row.Name}, which hangs {over:0} out of {page.Node.Name}";
        }
        return null;
    }

    /// <summary>Whether a widget has visible edges that a text must stay inside.</summary>
    private static bool IsPlate(Widget widget) => widget switch
    {
        UiRoot => true,
        Sprite => widget.HasOwnWidth || widget.Node.Get<Arrangement>() != null,
        _ => widget.HasOwnWidth && (widget.Node.Get<Button>() != null || widget.Node.Get<Toggle>() != null),
    };
}
