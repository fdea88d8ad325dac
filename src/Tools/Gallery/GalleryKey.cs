using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>The keys of a developers' scene, which has no back key of its own: F10 opens the gallery's menu, Esc closes dialogs.</summary>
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
