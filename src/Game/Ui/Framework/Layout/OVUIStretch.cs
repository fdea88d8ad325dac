using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Scales its sprite to the height of the screen and keeps the proportions.</summary>
public sealed class OVUIStretch : Component
{
    protected override void OnStart()
    {
        if (Get<Sprite>() is not { Height: > 0 } sprite)
            return;
        var width = sprite.Width * (UiRoot.UnitsHigh / sprite.Height);
        sprite.Size = new Vector2((int)width, UiRoot.UnitsHigh);
    }
}
