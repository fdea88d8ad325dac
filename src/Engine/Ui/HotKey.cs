using OVMod.Engine.Templates;

namespace OVMod.Engine.Ui;

/// <summary>Presses the control on its object by a key, as long as nothing covers it. Locks and refusals stay with the control.</summary>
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

    /// <summary>Shows the key's name.</summary>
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

    protected override void OnEnable() => KeyButtons.Add(this);
    protected override void OnDisable() => KeyButtons.Remove(this);

    internal bool IsReachable => Picker.Reaches(Node);
}
