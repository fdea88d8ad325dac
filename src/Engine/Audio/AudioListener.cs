namespace OVMod.Engine;

/// <summary>The ears: the world is heard from this object.</summary>
[Order(Orders.Cameras + 20)]
public sealed class AudioListener : Component
{
    protected override void OnLateUpdate() => AudioMixer.Main.Listen(Node.WorldPosition, Node.WorldRotation);
}
