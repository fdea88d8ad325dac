using System.Text;

namespace OVMod.Engine.Ui;

public enum InputKind { Text, Digits, Name, Password }

/// <summary>The window's clipboard.</summary>
public static class Clipboard
{
    public static Func<string> Read { get; set; } = () => "";
    public static Action<string> Write { get; set; } = _ => { };
}

/// <summary>
/// One line of text that the player writes. The label shows it and moves under the edge of its panel when the text is
/// longer than the field; caret and selection are made here.
/// </summary>
public sealed class TextInput : Component, IPressable, IDraggable, IFocusable
{
    private const float BlinkSeconds = 0.53f;

    private string _value = "";
    private int _caret, _anchor;
    private float _blink, _left;
    private Sprite? _caretMark, _selectionMark;
    private Color _color;

    public Label? Label
    {
        get;
        set
        {
            field = value;
            if (_isMade) Prepare();
        }
    }

    /// <summary>Shown while the field is empty and not in use.</summary>
    public string Placeholder { get; set { field = value; Show(); } } = "";
    public Color PlaceholderColor { get; set; } = new(0.39f, 0.47f, 0.56f);

    /// <summary>Most characters; 0 is any number.</summary>
    public int MaxLength { get; set; }

    public InputKind Kind { get; set; }

    public Color CaretColor { get; set; } = new(0.25f, 0.82f, 1);
    public Color SelectionColor { get; set; } = new(0.25f, 0.82f, 1, 0.35f);

    /// <summary>Stays in use after Enter, as a chat line does.</summary>
    public bool KeepFocus { get; set; }

    /// <summary>The field that the Tab key goes to.</summary>
    public TextInput? Next { get; set; }

    /// <summary>Enter was pressed.</summary>
    public Handlers Submit { get; } = new();

    /// <summary>The player has changed the text.</summary>
    public Handlers Change { get; } = new();

    /// <summary>The field lost the keyboard.</summary>
    public Handlers Deselect { get; } = new();

    /// <summary>Setting it raises no event.</summary>
    public string Value
    {
        get => _value;
        set
        {
            _value = Fit(value ?? "");
            _caret = _anchor = _value.Length;
            Show();
        }
    }

    /// <summary>Characters as the player counts them.</summary>
    public int Length => CountOf(_value);

    public bool IsFocused
    {
        get => Keyboard.Focused == this;
        set
        {
            if (value) Keyboard.Focus(this);
            else if (IsFocused) Keyboard.Focus(null);
        }
    }

    protected override void OnCreate()
    {
        Node.GetOrAdd<TouchBox>();
        _isMade = true;
        Label ??= Node.GetBelow<Label>(true);
        if (_caretMark == null) Prepare(); // a label that the template gave
    }

    private bool _isMade;

    private void Prepare()
    {
        if (Label == null) return;
        Label.Literal = true;
        _color = Label.Color;
        _left = float.IsNaN(Label.Left) ? 0 : Label.Left;
        _selectionMark = Mark("Selection", SelectionColor);
        _selectionMark.Node.SiblingIndex = Label.Node.SiblingIndex; // behind the letters
        _caretMark = Mark("Caret", CaretColor);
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

    protected override void OnDisable() => IsFocused = false;

    // ---------- the player ----------

    void IPressable.OnPress(bool down)
    {
        if (!down || !IsRunning) return;
        IsFocused = true;
        _caret = CaretUnderPointer();
        if (!Keyboard.IsHeld(Key.Shift)) _anchor = _caret;
        Show();
    }

    void IDraggable.OnDrag(Vector2 by)
    {
        _caret = CaretUnderPointer();
        Show();
    }

    private int CaretUnderPointer()
    {
        if (Label == null || _value.Length == 0 || !Picker.ToLocal(Label.Node, Picker.ViewOf(Node), Pointer.Position, out Vector2 place)) return 0;
        return Math.Clamp(Label.IndexAt(place), 0, _value.Length);
    }

    void IFocusable.OnFocus(bool has)
    {
        _blink = 0;
        if (!has) _anchor = _caret;
        Show();
        if (!has) Deselect.Call(Node);
    }

    void IFocusable.OnType(string text) => Insert(text);

    bool IFocusable.OnKey(Key key)
    {
        bool shift = Keyboard.IsHeld(Key.Shift), control = Keyboard.IsHeld(Key.Control);
        switch (key)
        {
            case Key.Escape: IsFocused = false; return true;
            case Key.Enter:
                Submit.Call(Node);
                if (!KeepFocus) IsFocused = false;
                return true;
            case Key.Tab:
                if (Next.Alive()) Next.IsFocused = true;
                return true;
            case Key.Left: MoveTo(control ? WordFrom(_caret, -1) : _caret != _anchor && !shift ? Math.Min(_caret, _anchor) : StepFrom(_caret, -1), shift); return true;
            case Key.Right: MoveTo(control ? WordFrom(_caret, 1) : _caret != _anchor && !shift ? Math.Max(_caret, _anchor) : StepFrom(_caret, 1), shift); return true;
            case Key.Home or Key.Up: MoveTo(0, shift); return true;
            case Key.End or Key.Down: MoveTo(_value.Length, shift); return true;
            case Key.Backspace:
                if (_caret == _anchor) _anchor = control ? WordFrom(_caret, -1) : StepFrom(_caret, -1);
                Insert("");
                return true;
            case Key.Delete:
                if (_caret == _anchor) _anchor = control ? WordFrom(_caret, 1) : StepFrom(_caret, 1);
                Insert("");
                return true;
            case Key.A when control:
                (_anchor, _caret) = (0, _value.Length);
                Show();
                return true;
            case Key.C or Key.X when control:
                if (_caret != _anchor && Kind != InputKind.Password) Clipboard.Write(_value[Math.Min(_caret, _anchor)..Math.Max(_caret, _anchor)]);
                if (key == Key.X && Kind != InputKind.Password) Insert("");
                return true;
            case Key.V when control:
                Insert(Clipboard.Read());
                return true;
            case >= Key.F1 and <= Key.F12: return false;
            default: return true; // letters come as text; the game must not take them for commands
        }
    }

    private void MoveTo(int place, bool select)
    {
        _caret = place;
        if (!select) _anchor = place;
        Show();
    }

    /// <summary>Puts text in the place of the selection.</summary>
    private void Insert(string text)
    {
        int from = Math.Min(_caret, _anchor), to = Math.Max(_caret, _anchor);
        string rest = _value.Remove(from, to - from), added = Allowed(text);
        if (MaxLength > 0)
            while (added.Length > 0 && CountOf(rest) + CountOf(added) > MaxLength) added = added[..StepBack(added)];
        string value = rest.Insert(from, added);
        _caret = _anchor = from + added.Length;
        bool changed = value != _value;
        _value = value;
        Show();
        if (changed) Change.Call(Node);
    }

    private string Fit(string text)
    {
        text = Allowed(text);
        while (MaxLength > 0 && CountOf(text) > MaxLength) text = text[..StepBack(text)];
        return text;
    }

    private string Allowed(string text)
    {
        var allowed = new StringBuilder(text.Length);
        foreach (Rune rune in text.EnumerateRunes())
            if (!Rune.IsControl(rune) && Kind switch
            {
                InputKind.Digits => Rune.IsDigit(rune) && rune.IsAscii,
                InputKind.Name => Rune.IsLetterOrDigit(rune),
                _ => true,
            }) allowed.Append(rune.ToString());
        return allowed.ToString();
    }

    private static int CountOf(string text)
    {
        int count = 0;
        foreach (Rune _ in text.EnumerateRunes()) count++;
        return count;
    }

    private static int StepBack(string text) => text.Length - (text.Length > 1 && char.IsSurrogatePair(text[^2], text[^1]) ? 2 : 1);

    private int StepFrom(int at, int by)
    {
        int to = Math.Clamp(at + by, 0, _value.Length);
        return to > 0 && to < _value.Length && char.IsSurrogatePair(_value[to - 1], _value[to]) ? to + by : to;
    }

    private int WordFrom(int at, int by)
    {
        int to = at;
        bool inWord = false;
        while (by < 0 ? to > 0 : to < _value.Length)
        {
            bool blank = char.IsWhiteSpace(_value[by < 0 ? to - 1 : to]);
            if (blank && inWord) break;
            inWord |= !blank;
            to += by;
        }
        return to;
    }

    // ---------- showing ----------

    protected override void OnDisplay()
    {
        if (!IsFocused || _caretMark == null) return;
        _blink += Loop.DisplayDelta;
        bool on = _blink % (2 * BlinkSeconds) < BlinkSeconds;
        if (_caretMark.Node.ActiveSelf != on) _caretMark.Node.SetActive(on);
    }

    private void Show()
    {
        if (Label is not { } label || _caretMark == null || _selectionMark == null) return;
        bool focused = IsFocused, empty = _value.Length == 0;
        label.Text = empty && !focused ? Placeholder : Kind == InputKind.Password ? new string('•', _value.Length) : _value;
        label.Color = empty && !focused ? PlaceholderColor : _color;
        _blink = 0;
        _caretMark.Node.SetActive(focused);
        _selectionMark.Node.SetActive(focused && _caret != _anchor);
        if (!focused)
        {
            if (!float.IsNaN(label.Left)) label.Left = _left;
            return;
        }
        Vector2 caret = empty ? Vector2.Zero : label.CaretAt(_caret), anchor = empty ? Vector2.Zero : label.CaretAt(_anchor);
        if (!float.IsNaN(label.Left) && label.Node.Parent?.GetAbove<Widget>() is { } field)
        {
            // Keeps the caret between the field's edges.
            float room = field.Width - 2 * _left - _caretMark.Width, at = caret.X + label.Left;
            if (at < _left) label.Left = _left - caret.X;
            else if (at > _left + room) label.Left = _left + room - caret.X;
            if (label.PrintedSize.X <= room) label.Left = _left;
        }
        label.PlaceNow();
        Vector3 corner = label.Node.Position + new Vector3(label.Box.Left, label.Box.Top, 0);
        float height = label.LineStep;
        _caretMark.Height = _selectionMark.Height = height;
        _caretMark.Node.Position = corner + new Vector3(caret.X, -caret.Y, 0);
        _selectionMark.Node.Position = corner + new Vector3(Math.Min(caret.X, anchor.X), -caret.Y, 0);
        _selectionMark.Width = MathF.Abs(caret.X - anchor.X);
    }
}
