using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Crops a square picture to the widget's proportions, keeping its middle.</summary>
public sealed class OVUITextureHelper : Component
{
    protected override void OnStart()
    {
        if (Get<Picture>() is not { Width: > 0, Height: > 0 } picture)
            return;
        var (width, height) = (picture.Width, picture.Height);
        picture.Part = width < height ? new Vector4((1 - width / height) * 0.5f, 0, width / height, 1) : new Vector4(0, (1 - height / width) * 0.5f, 1, height / width);
    }
}
