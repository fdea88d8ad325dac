/*
 * Keeps a static total and a count for each enemy type, which Initialize clears and KILL_ENEMY
 * raises.
 */
using OVMod.Entity;

namespace OVMod.Field;

/// <summary>Counts the enemies killed in a battle. The numbers stay readable until the next battle begins.</summary>
public static class KillingLogger
{
    private static readonly int[] s_killedEnemies = new int[(int)NpcBooster.Type._Max];
    private static int s_killedCount;
    private static Action<NpcBooster.Type>? s_callback;

    public static int Total => s_killedCount;

    public static void Initialize(Action<NpcBooster.Type>? callback)
    {
        s_callback = callback;
        s_killedCount = 0;
        Array.Clear(s_killedEnemies);
    }

    public static void KILL_ENEMY(NpcBooster.Type type)
    {
        // The total rises before the type is checked, so a kill with a negative or too large type
        // counts in Total but reaches neither the counts by type nor the callback.
        s_killedCount++;
        if (type < 0)
            return;
        if (type >= NpcBooster.Type._Max)
        {
            Logger.Error($"INVALID NPC GRADE - CURRENT: {type}, MAX: {(int)NpcBooster.Type._Max}");
            return;
        }
        s_killedEnemies[(int)type]++;
        // Both counts are already raised here, so the callback can read the new numbers.
        s_callback?.Invoke(type);
    }

    /// <summary>
    /// The type must be from 0 to _Max - 1; otherwise the array access throws.
    /// </summary>
    public static int COUNT(NpcBooster.Type type) => s_killedEnemies[(int)type];
}
