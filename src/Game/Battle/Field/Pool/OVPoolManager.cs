using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Template;

/// <summary>Keeps what comes and goes all the time: shots, flashes, explosions.</summary>
public sealed partial class OVPoolManager : Singleton<OVPoolManager>
{
    /// <summary>None without a template or a pool.</summary>
    public static Node? Spawn(NodeTemplate? template, Vector3 position, Quaternion rotation) => NotBuilt.Yet<Node?>(null);

    public static Node? Spawn(NodeTemplate? template) => Spawn(template, Vector3.Zero, Quaternion.Identity);

    /// <summary>Gives an instance back.</summary>
    public static void Destroy(Node? instance) => NotBuilt.Yet();
}
