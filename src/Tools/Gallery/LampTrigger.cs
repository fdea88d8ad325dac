using OVMod.Engine.Rendering;

namespace OVMod.Tools.Gallery;

/// <summary>Shows its object's sprite while it is switched on.</summary>
public sealed class LampTrigger : Entity.Trigger
{
    protected override void OnStart() => Off();

    public override void On() => Get<SpriteView>()!.Enabled = true;

    public override void Off() => Get<SpriteView>()!.Enabled = false;
}
