namespace OVMod.Engine.Ui;

/// <summary>A text that does not fit where it stands, and why.</summary>
public readonly record struct Misfit(Label Label, string Why)
{
    public override string ToString() => $"\"{Label.Text.ReplaceLineEndings(" ")}\" {Why} ({Label.Node.Path})";
}

/// <summary>Finds texts that run out of their boxes, by the widths of the real glyphs.</summary>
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
        foreach (var label in top.GetAllBelow<Label>())
            if (label.Node.IsActive && label.Enabled && label.Text.Length > 0 && Judge(label) is { } why)
                found.Add(new Misfit(label, why));
        return found;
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

    /// <summary>Whether a widget has visible edges that a text must stay inside.</summary>
    private static bool IsPlate(Widget widget) => widget switch
    {
        UiRoot => true,
        Sprite => widget.HasOwnWidth || widget.Node.Get<Arrangement>() != null,
        _ => widget.HasOwnWidth && (widget.Node.Get<Button>() != null || widget.Node.Get<Toggle>() != null),
    };
}
