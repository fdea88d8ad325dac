using OVMod.Engine.Models;
using OVMod.Engine.Motion;
using OVMod.Engine.Ui;

namespace OVMod.Engine.Content;

/// <summary>Registers all kinds of assets that templates can name.</summary>
public static class EngineAssets
{
    public static void Use(ContentFolder content)
    {
        TemplateAssets.Use(content);
        UiAssets.Use(content);
        ModelAssets.Use(content);
        MotionLibrary.Use(content);
        AudioClip.Use(content);
    }
}
