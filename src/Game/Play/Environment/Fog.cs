using OVMod.Template;

namespace OVMod.Env;

/// <summary>A scene's fog, with a way back to what it was.</summary>
public partial class Fog : Singleton<Fog>
{
    /// <summary>Applies what was last kept, and forgets it.</summary>
    public static void Pop() => NotBuilt.Yet();
}
