using OVMod.Engine.Templates;

namespace OVMod.Engine.Ui;

/// <summary>
/// Lets a key press the control on its object, unless something covers it or the player cannot have read it yet. The control
/// reacts as it does to a click.
/// </summary>
[ImpliedBy("key")]
public sealed class HotKey : Component
{
    public Key Key
    {
        get;
        set
        {
            field = value;
            if (Cap.Alive())
                Cap.Text = value.Cap();
        }
    }

    /// <summary>The label that shows the key's name.</summary>
    public Label? Cap
    {
        get;
        set
        {
            field = value;
            if (value.Alive())
                value.Text = Key.Cap();
        }
    }

    /// <summary>
    /// When true, a key that is still down presses the control as soon as it can be reached. For controls that act as long
    /// as they are held.
    /// </summary>
    public bool Waits { get; set; }

    /// <summary>When true, the key clicks the control as it goes down, not when it is let go. For controls that the player needs at once.</summary>
    public bool IsQuick { get; set; }

    protected override void OnEnable() => KeyButtons.Add(this);
    protected override void OnDisable() => KeyButtons.Remove(this);

    internal bool IsReachable => Pointer.MouseOn && Get<Button>() is not { Enabled: false } && Picker.Reaches(Node);
}
