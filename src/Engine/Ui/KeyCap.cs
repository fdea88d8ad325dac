namespace OVMod.Engine.Ui;

/// <summary>Where its label was written with a single letter, shows what the player's layout has on that key.</summary>
public sealed class KeyCap : Component
{
    protected override void OnCreate()
    {
        if (Node.Get<Label>() is { Text: [>= 'A' and <= 'Z' and var letter] } label)
            label.Text = (Key.A + (letter - 'A')).Cap();
    }
}
