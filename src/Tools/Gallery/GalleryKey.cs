using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>The keys of the developers' scenes: F10 opens the gallery's menu, and Esc closes dialogs.</summary>
public sealed class GalleryKey : Component
{
    public void OnMenu() => DialogManager.Open(GalleryMenu.DialogName);

    protected override void OnUpdate()
    {
        if (!Pointer.MouseOn)
            return;
        if (Keyboard.WentDown(Key.F10))
            OnMenu();
        else if (Keyboard.WentDown(Key.Escape))
            DialogManager.Instance?.BackKeyProcessing();
    }
}
