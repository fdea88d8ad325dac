using OVMod.Data;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Stages;

namespace OVMod.Server.Api.Player;

/// <summary>
/// Checks whether a player has unlocked a system of the game. The constants "SYSTEM_UNLOCK_…" name the stage to win or the
/// tutorial chapter to finish.
/// </summary>
public static class Unlocks
{
    /// <summary>Refuses the request when the sender has not unlocked the system.</summary>
    public static void Require(Call call, string key) => Refusal.Unless(IsOpen(call, key));

    public static bool IsOpen(Call call, string key) => IsOpen(call.Ledger, call.User, key);

    public static bool IsOpen(Ledger ledger, ulong user, string key)
    {
        var condition = Settings.Text(key);
        if (TutorialTable.Instance.Find(condition) is not { } chapter)
            return string.CompareOrdinal(ledger.Of<Profile>(user).PveArrival, condition) >= 0;

        // The request that saves the chapter may still be on its way. So the system also counts as unlocked once the stage
        // that starts the chapter is won.
        return ledger.Of<TutorialState>(user).IsDone(chapter.Id) || ledger.Of<StageState>(user).IsCleared(chapter.Param1);
    }
}
