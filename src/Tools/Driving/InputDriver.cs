/*
 * Turns the steps of a script into pointer and keyboard input and runs headless frames so that the
 * game reacts to them. Clicks and drags first pass through Reach, which picks what lies at the
 * target's centre and gives a reason when that is something else; ReachRead adds the test whether
 * a click would count yet. TextOf and Dump report what is on the screen, and both rely on IsSeen
 * to leave out hidden objects.
 */
using System.Text;
using OVMod.Engine.Ui;

namespace OVMod.Tools.Driving;

/// <summary>Uses the same pointer, keyboard and hit tests as a player's input.</summary>
public sealed class InputDriver(Func<string, bool>? shoot = null) : IInputDriver
{
    public bool Click(Node target, out string fault)
    {
        if (!ReachRead(target, out var pixel, out fault))
            return false;
        Pointer.Click(pixel);
        DriveScript.HeadlessFrame(0.04f);
        return true;
    }

    public bool DoubleClick(Node target, out string fault)
    {
        // Taken before the first click, which may move or remove the target.
        var pixel = Pointer.PixelOf(target);
        if (!Click(target, out fault))
            return false;
        // Four frames here and one in Click put 0.2 s between the two presses. The second press is
        // not checked again, so it hits whatever is there by then.
        for (var t = 0f; t < 0.14f; t += 0.04f)
            DriveScript.HeadlessFrame(0.04f);
        Pointer.Down(pixel);
        Pointer.Up(pixel);
        DriveScript.HeadlessFrame(0.04f);
        return true;
    }

    public bool Drag(Node from, Node to, out string fault)
    {
        if (!Reach(from, out var start, out fault))
            return false;
        // Only the start has to be reachable; the end may be covered.
        Pointer.Drag(start, Pointer.PixelOf(to));
        DriveScript.HeadlessFrame(0.04f);
        return true;
    }

    public void Type(string text) => Keyboard.Type(text);

    public bool Key(string name, float seconds)
    {
        // Enum.TryParse would also accept a number such as "13", so numbers are refused first.
        if (int.TryParse(name, out _) || !Enum.TryParse(name, true, out Key key) || key == Engine.Ui.Key.None)
            return false;
        Keyboard.Press(key);
        // Time passes in whole frames: 0.1 s takes three, and 0 s releases the key without any
        // frame between.
        for (float t = 0; t < seconds; t += 0.04f)
            DriveScript.HeadlessFrame(0.04f);
        Keyboard.Release(key);
        return true;
    }

    public void Wheel(float steps) => Pointer.Scroll(new Vector2(0, steps));

    public string TextOf(Node node)
    {
        var text = new StringBuilder();
        foreach (var label in node.GetAllBelow<Label>())
            if (label.Text.Length > 0 && IsSeen(label.Node))
                text.Append(text.Length > 0 ? "\n" : "").Append(label.Text);
        return text.ToString();
    }

    public bool IsSeen(Node node)
    {
        if (!node.IsActive)
            return false;
        float alpha = 1;
        // Transparency multiplies up the tree: a widget at 0.2 within another at 0.2 gives 0.04
        // and counts as hidden.
        for (var up = node; up != null; up = up.Parent)
            if (up.Get<Widget>() is { } widget)
                alpha *= widget.Alpha;
        return alpha > 0.05f;
    }

    public bool Shoot(string file) => shoot?.Invoke(file) ?? true;

    /// <summary>Like <see cref="Reach"/>, but also returns false as long as the target has only just appeared: a click would not count.</summary>
    public static bool ReachRead(Node target, out Vector2 pixel, out string fault)
    {
        if (!Reach(target, out pixel, out fault))
            return false;
        fault = Pointer.WouldCount(pixel) ? "" : "has only just appeared";
        return fault.Length == 0;
    }

    /// <summary>Finds the pixel at the centre of the target. Returns false with the reason when a click there would hit something else.</summary>
    public static bool Reach(Node target, out Vector2 pixel, out string fault)
    {
        pixel = Pointer.PixelOf(target);
        fault = "";
        if (!Pointer.MouseOn)
            fault = "input is switched off";
        else if (pixel.X < 0 || pixel.Y < 0 || pixel.X > Screen.Width || pixel.Y > Screen.Height)
            fault = "lies outside the picture";
        else
        {
            // Widgets go before bodies. A hit on a descendant of the target counts as the target.
            var met = Picker.PickWidget(pixel) ?? Picker.PickBody(pixel);
            for (var up = met; up != null; up = up.Parent)
                if (up == target)
                    return true;
            // A hit on an ancestor counts too, as with a label whose button takes the click.
            for (var up = target; up != null && met != null; up = up.Parent)
                if (up == met)
                    return true;
            fault = met == null ? "cannot be touched" : $"is covered by {met.Path}";
        }
        return false;
    }

    /// <summary>Prints the tree of visible objects with their texts.</summary>
    public void Dump(TextWriter output)
    {
        foreach (var root in Loop.Roots)
            Dump(root, 0, output);
    }

    private void Dump(Node node, int depth, TextWriter output)
    {
        // A hidden node ends its whole branch.
        if (!IsSeen(node))
            return;
        output.Write(new string(' ', depth * 2) + node.Name);
        if (node.Get<Label>() is { Text.Length: > 0 } label)
            output.Write($"  \"{label.Text.Replace("\n", "\\n")}\"");
        output.WriteLine();
        foreach (var child in node.Children)
            Dump(child, depth + 1, output);
    }
}
