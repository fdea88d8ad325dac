using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Switches the camera button off in battles whose camera has only one view.</summary>
public sealed class ViewButton : Component
{
    protected override void OnStart() => Get<Button>().Allow(Cam.Controller.Active is { HasModes: true });
}
