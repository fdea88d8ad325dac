using System.Text.RegularExpressions;
using OVMod.Engine.Ui;

namespace OVMod.Tools.Driving;

/// <summary>
/// Presses random controls, those pressed least often first. It reports each text that does not fit or has no translation,
/// once. Errors are logged as always.
/// </summary>
/// <param name="avoided">Controls with one of these words in their path are not pressed, and questions with one of them are answered with no</param>
internal sealed partial class RandomClicker(IInputDriver hands, Action<float> run, TextWriter output, IReadOnlyList<string> avoided)
{
    /// <summary>Seconds without any control to press, after which the run fails.</summary>
    private const int Patience = 90;

    private readonly Dictionary<string, int> m_presses = [];
    private readonly HashSet<string> m_told = [];
    private readonly Queue<string> m_trail = [];
    private readonly Random m_random = new(GameRandom.Range(0, int.MaxValue));
    private string m_hindrance = "";

    /// <summary>Presses so many controls. Returns null, or the reason why it had to stop.</summary>
    public string? Play(int presses)
    {
        Log.Written += OnWritten;
        try
        {
            for (int done = 0, idle = 0; done < presses;)
            {
                Look();
                if (Press())
                    (done, idle) = (done + 1, 0);
                else if (++idle > Patience)
                    return $"is stuck after {string.Join(", ", m_trail)}: {m_hindrance}";
                // Sometimes the next press comes early, while the screen is still moving.
                run(idle > 0 ? 1 : m_random.Next(6) == 0 ? 0.04f : 0.7f);
            }
            output.WriteLine($"  {m_presses.Count} different controls");
            return null;
        }
        finally
        {
            Log.Written -= OnWritten;
        }
    }

    private bool Press()
    {
        List<Node> controls = [.. Loop.FindAll<IClickable>().OfType<Component>().Where(control => control.IsRunning).Select(control => control.Node)
            .Where(node => hands.IsSeen(node) && !IsAvoided(node)).OrderBy(node => m_presses.GetValueOrDefault(Kind(node)) + m_random.NextDouble() * 2)];
        if (m_random.Next(30) == 0 && controls.Count > 0 && Pointer.MouseOn)
            return hands.Key(nameof(Key.Escape), 0) && Note("Esc", false);
        foreach (var control in controls)
        {
            var kind = Kind(control);
            if (hands.Click(control, out var why))
                return Note(kind, true);
            m_hindrance = $"{kind} {why}";
        }
        return false;
    }

    private bool Note(string kind, bool isPressed)
    {
        m_presses[kind] = m_presses.GetValueOrDefault(kind) + 1;
        if (m_trail.LastOrDefault() != kind)
            m_trail.Enqueue(kind);
        if (m_trail.Count > 4)
            m_trail.Dequeue();
        return isPressed;
    }

    private bool IsAvoided(Node control) =>
        avoided.Any(word => control.Path.Contains(word, StringComparison.Ordinal) || (control.Name == "Yes" && hands.TextOf(control.GetAbove<UI.Dialog>()?.Node ?? control.Parent!).Contains(word, StringComparison.Ordinal)));

    /// <summary>The path of a node without digits, so that all rows of a list count as the same control.</summary>
    private static string Kind(Node node) => Digits().Replace(node.Path, "");

    private void Look()
    {
        if (UiRoot.Current is not { } screen)
            return;
        foreach (var misfit in DriveScript.Misfits(hands))
            Tell(misfit.Label, $"does not fit: {misfit}");
        foreach (var label in screen.Node.GetAllBelow<Label>())
            if (RawText().IsMatch(label.Text) && hands.IsSeen(label.Node))
                Tell(label, $"is no text: \"{label.Text}\" ({label.Node.Path})");
    }

    private void Tell(Label label, string news)
    {
        if (m_told.Add(Kind(label.Node)))
            output.WriteLine("  " + news);
    }

    private void OnWritten(LogLevel level, string text)
    {
        if (level == LogLevel.Error && m_told.Add(Digits().Replace(text, "")))
            output.WriteLine($"  error: {string.Join(" | ", text.Split('\n').Take(3))}\n    after {string.Join(", ", m_trail)}");
    }

    [GeneratedRegex(@"\d+")]
    private static partial Regex Digits();

    [GeneratedRegex(@"\b[A-Z0-9]+_[A-Z0-9_]{2,}\b|\{\d")]
    private static partial Regex RawText();
}
