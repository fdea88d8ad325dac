using OVMod.Template;

namespace OVMod;

/// <summary>Settings of the realm war.</summary>
public partial class RvRConfigure : Singleton<RvRConfigure>
{
    public static string GetEnemyShip(int league) => NotBuilt.Yet<string>("");
}
