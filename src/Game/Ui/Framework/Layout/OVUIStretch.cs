using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>As high as the screen, in the picture's own shape.</summary>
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
