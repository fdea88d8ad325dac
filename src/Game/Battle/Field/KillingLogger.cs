using OVMod.Entity;

namespace OVMod.Field;

/// <summary>Counts the enemies killed in the current battle.</summary>
public static partial class KillingLogger
{
    public static void KILL_ENEMY(NpcBooster.Type type) => NotBuilt.Yet();
}
