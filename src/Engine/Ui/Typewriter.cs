namespace OVMod.Engine.Ui;

/// <summary>Shows the text of the label on its object letter by letter, on real time. It switches itself off at the end.</summary>
public sealed class Typewriter : Component
{
    private Label? _label;
    private float _time;
    private string _text = "";

    public float CharactersPerSecond { get; set; } = 45;

    public Handlers Finished { get; } = new();

    /// <summary>Still typing.</summary>
    public bool IsActive { get; private set; }

    /// <summary>Begins the label's present text.</summary>
    public void ResetToBeginning()
    {
        _label ??= Node.Get<Label>();
        if (_label == null) return;
        _text = _label.Text;
        _time = 0;
        _label.Shown = 0;
        IsActive = true;
        Enabled = true;
    }

    /// <summary>Shows the whole text at once.</summary>
    public void Finish()
    {
        if (!IsActive) return;
        IsActive = false;
        if (_label.Alive()) _label.Shown = -1;
        Enabled = false;
        Finished.Call(Node);
    }

    protected override void OnEnable()
    {
        if (!IsActive) ResetToBeginning();
    }

    protected override void OnDisplay()
    {
        if (!_label.Alive() || !IsActive) return;
        if (!ReferenceEquals(_label.Text, _text)) ResetToBeginning();
        _time += Math.Min(Loop.DisplayDelta, 0.1f);
        int shown = (int)(_time * CharactersPerSecond);
        if (shown >= _label.CharacterCount) Finish();
        else _label.Shown = shown;
    }
}
