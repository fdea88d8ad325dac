using System.Text;
using OVMod.Engine.Text;

namespace OVMod.Engine.Ui;

public enum InputKind { Text, Digits, Name, Password }

/// <summary>The window's clipboard.</summary>
public static class Clipboard
{
    public static Func<string> Read { get; set; } = () => "";
    public static Action<string> Write { get; set; } = _ => { };
}

/// <summary>
/// A field for one line of text. Its label moves when the text is longer than the field. The field itself adds the caret and
/// the selection.
/// </summary>
public sealed class TextInput : Component, IPressable, IDraggable, IFocusable
{
    private const float BlinkSeconds = 0.53f;
    private const int LongestText = 1000;

    private string m_value = "", m_composed = "";
    private int m_caret, m_anchor;
    private float m_blink, m_left;
    private Sprite? m_caretMark, m_selectionMark;
    private Color m_color;

    public Label? Label
    {
        get;
        set
        {
            field = value;
            if (m_isMade)
                Prepare();
        }
    }

    /// <summary>Shown while the field is empty and not in use.</summary>
    public string Placeholder { get; set { field = value; Show(); } } = "";
    public Color PlaceholderColor { get; set; } = new(0.39f, 0.47f, 0.56f);

    /// <summary>Most characters; 0 allows a thousand.</summary>
    public int MaxLength { get; set; }

    public InputKind Kind { get; set; }

    public Color CaretColor { get; set; } = new(0.25f, 0.82f, 1);
    public Color SelectionColor { get; set; } = new(0.25f, 0.82f, 1, 0.35f);

    /// <summary>Played when the player types.</summary>
    public AudioClip? Sound { get; set; }

    /// <summary>Takes the keyboard whenever nothing covers the field, for dialogs with a single field. Esc still closes the dialog.</summary>
    public bool AutoFocus { get; set; }

    /// <summary>Leaves Esc to the dialog, as a chat line does.</summary>
    public bool LeavesEscape { get; set; }

    /// <summary>Enter was pressed. Without a handler Enter leads to the next field, as Tab does.</summary>
    public Handlers Submit { get; } = new();

    /// <summary>The player has changed the text.</summary>
    public Handlers Change { get; } = new();

    /// <summary>The field lost the keyboard.</summary>
    public Handlers Deselect { get; } = new();

    /// <summary>Setting it raises no event.</summary>
    public string Value
    {
        get => m_value;
        set
        {
            m_value = Fit(value ?? "");
            m_caret = m_anchor = m_value.Length;
            Show();
        }
    }

    /// <summary>Characters as the player counts them.</summary>
    public int Length => CountOf(m_value);

    public bool IsFocused
    {
        get => Keyboard.Focused == this;
        set
        {
            if (value)
                Keyboard.Focus(this);
            else if (IsFocused)
                Keyboard.Focus(null);
        }
    }

    protected override void OnCreate()
    {
        Node.GetOrAdd<TouchBox>();
        m_isMade = true;
        Label ??= Node.GetBelow<Label>(true);
        if (m_caretMark == null)
            Prepare(); // a label that the template gave
    }

    private bool m_isMade;

    /// <summary>Something has covered the field while the player was typing. It takes the keyboard back as soon as it is free.</summary>
    private bool m_isInterrupted;

    /// <summary>How many syllables were finished by the game. Then the input method must begin a new one.</summary>
    public static int Syllables { get; private set; }

    /// <summary>Takes the syllable in progress as it is, for example before a click on a button that reads the field.</summary>
    public static void FinishSyllable()
    {
        if (Keyboard.Focused is TextInput field && field.Alive())
            field.Finish();
    }

    /// <summary>Takes the keyboard from the field in use until nothing covers that field any more.</summary>
    public static void Interrupt()
    {
        var field = Keyboard.Focused as TextInput;
        Keyboard.Focus(null);
        if (field.Alive())
            field.m_isInterrupted = true;
    }

    /// <summary>Whether a button stands beside the field in use. A press on it does not end the typing, since it may lead to a refusal.</summary>
    internal static bool IsServedBy(Node? button) =>
        Keyboard.Focused is TextInput field && field.Alive() && button?.Parent == field.Node.Parent && button?.Get<Button>() is not null;

    private void Prepare()
    {
        if (Label == null)
            return;
        Label.Literal = true;
        m_color = Label.Color;
        m_left = float.IsNaN(Label.Left) ? 0 : Label.Left;
        m_selectionMark = Mark("Selection", SelectionColor);
        m_selectionMark.Node.SiblingIndex = Label.Node.SiblingIndex; // behind the letters
        m_caretMark = Mark("Caret", CaretColor);
        Show();
    }

    private Sprite Mark(string name, Color color)
    {
        var node = new Node(name, Label!.Node.Parent);
        var mark = new Sprite { Color = color, Pivot = Pivot.TopLeft, Depth = Label.Depth, Width = 2, Height = 2 };
        node.Add(mark);
        node.SetActive(false);
        return mark;
    }

    protected override void OnUpdate()
    {
        if (!AutoFocus && !(m_isInterrupted && Keyboard.Focused is null))
            return;
        if (Pointer.MouseOn && Picker.Reaches(Node))
            IsFocused = true;
        else if (IsFocused)
            Interrupt();
    }

    protected override void OnDisable() => IsFocused = false;

    // ---------- the player ----------

    void IPressable.OnPress(bool down)
    {
        if (!down || !IsRunning)
            return;
        IsFocused = true;
        m_caret = CaretUnderPointer();
        if (!Keyboard.IsHeld(Key.Shift))
            m_anchor = m_caret;
        Show();
    }

    void IDraggable.OnDrag(Vector2 by)
    {
        m_caret = CaretUnderPointer();
        Show();
    }

    private int CaretUnderPointer()
    {
        if (Label == null || m_value.Length == 0 || !Picker.ToLocal(Label.Node, Picker.ViewOf(Node), Pointer.Position, out var place))
            return 0;
        return Math.Clamp(Label.IndexAt(place), 0, m_value.Length);
    }

    void IFocusable.OnFocus(bool has)
    {
        var isBack = has && m_isInterrupted;
        m_isInterrupted = false;
        Finish();
        m_blink = 0;
        if (isBack && !LeavesEscape)
            (m_anchor, m_caret) = (0, m_value.Length); // mostly a refused text, which the next letter replaces
        else if (!has)
            m_anchor = m_caret;
        Show();
        if (!has)
            Deselect.Call(Node);
    }

    void IFocusable.OnType(string text)
    {
        var before = m_value;
        Insert(text);
        if (m_value != before)
            UiSounds.Play(Sound);
    }

    void IFocusable.OnCompose(string text)
    {
        if (text.Length > 0 && m_caret != m_anchor)
            Insert(""); // the syllable replaces the selection
        m_composed = Fit(text, CountOf(m_value));
        Show();
    }

    private void Finish()
    {
        if (m_composed.Length == 0)
            return;
        var syllable = m_composed;
        m_composed = "";
        Syllables++;
        Insert(syllable);
    }

    bool IFocusable.OnKey(Key key)
    {
        bool shift = Keyboard.IsHeld(Key.Shift), control = Keyboard.IsHeld(Key.Control);
        if (control)
            key = key.ByLetter();
        switch (key)
        {
            case Key.Escape:
                IsFocused = false;
                return !LeavesEscape && !AutoFocus; // a field that always has the keyboard leaves Esc to its dialog
            case Key.Enter when Submit.Count == 0:
                GoToNeighbour(1);
                return true;
            case Key.Enter:
                Submit.Call(Node);
                return true;
            case Key.Tab:
                GoToNeighbour(shift ? -1 : 1);
                return true;
            case Key.Left:
                MoveTo(control ? WordFrom(m_caret, -1) : m_caret != m_anchor && !shift ? Math.Min(m_caret, m_anchor) : StepFrom(m_caret, -1), shift);
                return true;
            case Key.Right:
                MoveTo(control ? WordFrom(m_caret, 1) : m_caret != m_anchor && !shift ? Math.Max(m_caret, m_anchor) : StepFrom(m_caret, 1), shift);
                return true;
            case Key.Home or Key.Up:
                MoveTo(0, shift);
                return true;
            case Key.End or Key.Down:
                MoveTo(m_value.Length, shift);
                return true;
            case Key.Backspace:
                if (m_caret == m_anchor)
                    m_anchor = control ? WordFrom(m_caret, -1) : StepFrom(m_caret, -1);
                Insert("");
                return true;
            case Key.Delete:
                if (m_caret == m_anchor)
                    m_anchor = control ? WordFrom(m_caret, 1) : StepFrom(m_caret, 1);
                Insert("");
                return true;
            case Key.A when control:
                (m_anchor, m_caret) = (0, m_value.Length);
                Show();
                return true;
            case Key.C or Key.X when control:
                if (m_caret != m_anchor && Kind != InputKind.Password)
                    Clipboard.Write(m_value[Math.Min(m_caret, m_anchor)..Math.Max(m_caret, m_anchor)]);
                if (key == Key.X && Kind != InputKind.Password)
                    Insert("");
                return true;
            case Key.V when control:
                Insert(Clipboard.Read());
                return true;
            case >= Key.F1 and <= Key.F12:
                return false;
            default:
                return true; // letters arrive in OnType; the game must not take them for commands
        }
    }

    /// <summary>Gives the keyboard to the next field on the same plate, or to the previous one.</summary>
    private void GoToNeighbour(int by)
    {
        TextInput[] fields = [.. (Node.Parent ?? Node).GetAllBelow<TextInput>().Where(field => field.IsRunning)];
        if (fields.Length > 1)
            fields[(Array.IndexOf(fields, this) + by + fields.Length) % fields.Length].IsFocused = true;
    }

    private void MoveTo(int place, bool select)
    {
        m_caret = place;
        if (!select)
            m_anchor = place;
        Show();
    }

    /// <summary>Replaces the selection by a text.</summary>
    private void Insert(string text)
    {
        int from = Math.Min(m_caret, m_anchor), to = Math.Max(m_caret, m_anchor);
        var rest = m_value.Remove(from, to - from);
        var added = Fit(text, CountOf(rest));
        var value = rest.Insert(from, added);
        m_caret = m_anchor = from + added.Length;
        var changed = value != m_value;
        m_value = value;
        Show();
        if (changed)
            Change.Call(Node);
    }

    /// <summary>Returns the characters of a text that the field accepts, as many as there is room for beside those taken.</summary>
    private string Fit(string text, int taken = 0)
    {
        var room = (MaxLength > 0 ? MaxLength : LongestText) - taken;
        var allowed = new StringBuilder();
        foreach (var rune in text.EnumerateRunes())
        {
            if (!Allows(rune))
                continue;
            if (room-- <= 0)
                break;
            allowed.Append(rune.ToString());
        }
        return allowed.ToString();
    }

    private bool Allows(Rune rune) => !Rune.IsControl(rune) && Kind switch
    {
        InputKind.Digits => Rune.IsDigit(rune) && rune.IsAscii,
        InputKind.Name => Rune.IsLetterOrDigit(rune) && CanShow(rune),
        InputKind.Password => true,
        _ => CanShow(rune),
    };

    private bool CanShow(Rune rune) => rune.Value is (>= '가' and <= '힣') or (>= 'ㄱ' and <= 'ㅣ') ? FontLibrary.HasHangul : (Label?.Font ?? UiAssets.DefaultFont) is not { } font || font.FaceFor(rune.Value).Has(rune.Value);

    private static int CountOf(string text)
    {
        var count = 0;
        foreach (var _ in text.EnumerateRunes())
            count++;
        return count;
    }

    private int StepFrom(int at, int by)
    {
        var to = Math.Clamp(at + by, 0, m_value.Length);
        return to > 0 && to < m_value.Length && char.IsSurrogatePair(m_value[to - 1], m_value[to]) ? to + by : to;
    }

    private int WordFrom(int at, int by)
    {
        var to = at;
        var inWord = false;
        while (by < 0 ? to > 0 : to < m_value.Length)
        {
            var blank = char.IsWhiteSpace(m_value[by < 0 ? to - 1 : to]);
            if (blank && inWord)
                break;
            inWord |= !blank;
            to += by;
        }
        return to;
    }

    // ---------- showing ----------

    protected override void OnDisplay()
    {
        if (!IsFocused || m_caretMark == null)
            return;
        m_blink += Loop.DisplayDelta;
        var on = m_blink % (2 * BlinkSeconds) < BlinkSeconds;
        if (m_caretMark.Node.ActiveSelf != on)
            m_caretMark.Node.SetActive(on);
    }

    private void Show()
    {
        if (Label is not { } label || m_caretMark == null || m_selectionMark == null)
            return;
        bool focused = IsFocused, empty = m_value.Length + m_composed.Length == 0;
        label.Text = empty && !focused ? Placeholder : Kind == InputKind.Password ? new string('•', m_value.Length) : m_value.Insert(m_caret, m_composed);
        label.Color = empty && !focused ? PlaceholderColor : m_color;
        m_blink = 0;
        m_caretMark.Node.SetActive(focused);
        var (from, to) = m_composed.Length > 0 && Kind != InputKind.Password ? (m_caret, m_caret + m_composed.Length) : (m_anchor, m_caret);
        m_selectionMark.Node.SetActive(focused && from != to);
        if (!focused)
        {
            if (!float.IsNaN(label.Left))
                label.Left = m_left;
            return;
        }
        Vector2 caret = empty ? Vector2.Zero : label.CaretAt(to), anchor = empty ? Vector2.Zero : label.CaretAt(from);
        if (!float.IsNaN(label.Left) && label.Node.Parent?.GetAbove<Widget>() is { } field)
        {
            // Keeps the caret between the field's edges.
            float room = field.Width - 2 * m_left - m_caretMark.Width, at = caret.X + label.Left;
            if (at < m_left)
                label.Left = m_left - caret.X;
            else if (at > m_left + room)
                label.Left = m_left + room - caret.X;
            if (label.PrintedSize.X <= room)
                label.Left = m_left;
        }
        label.PlaceNow();
        var corner = label.Node.Position + new Vector3(label.Box.Left, label.Box.Top, 0);
        var height = label.LineStep;
        m_caretMark.Height = m_selectionMark.Height = height;
        m_caretMark.Node.Position = corner + new Vector3(caret.X, -caret.Y, 0);
        m_selectionMark.Node.Position = corner + new Vector3(Math.Min(caret.X, anchor.X), -caret.Y, 0);
        m_selectionMark.Width = MathF.Abs(caret.X - anchor.X);
    }
}
