namespace OVMod.Engine.Ui;

/// <summary>Replaces a single letter in its object's label by what the player's keyboard layout has on that key.</summary>
public sealed class KeyCap : Component
{
    protected override void OnCreate()
    {
        if (Node.Get<Label>() is { Text: [>= 'A' and <= 'Z' and var letter] } label)
            label.Text = (Key.A + (letter - 'A')).Cap();
    }
}
