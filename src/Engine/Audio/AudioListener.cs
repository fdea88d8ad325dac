namespace OVMod.Engine;

/// <summary>Sounds in the world are heard from this object's position.</summary>
[Order(Orders.Cameras + 20)]
public sealed class AudioListener : Component
{
    protected override void OnLateUpdate() => AudioMixer.Main.Listen(Node.WorldPosition, Node.WorldRotation);
}
