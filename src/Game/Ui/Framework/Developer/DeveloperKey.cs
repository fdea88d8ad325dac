using OVMod.Engine.Ui;

namespace OVMod.UI.Dev;

/// <summary>With the debug setting, F10 opens the developer's menu.</summary>
public sealed class DeveloperKey : Component
{
    protected override void OnUpdate()
    {
        if (App.IsDebugMode && Pointer.MouseOn && Keyboard.WentDown(Key.F10))
            DialogManager.Open("DEV_MENU_DIALOG");
    }
}
