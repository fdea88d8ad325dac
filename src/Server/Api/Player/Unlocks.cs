using OVMod.Data;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Stages;

namespace OVMod.Server.Api.Player;

/// <summary>What the constants "SYSTEM_UNLOCK_…" keep closed until a stage is won or a chapter of the tutorial is done.</summary>
public static class Unlocks
{
    /// <summary>Refuses the request while the system is closed to the sender.</summary>
    public static void Require(Call call, string key) => Refusal.Unless(IsOpen(call, key));

    public static bool IsOpen(Call call, string key) => IsOpen(call.Ledger, call.User, key);

    public static bool IsOpen(Ledger ledger, ulong user, string key)
    {
        var condition = Settings.Text(key);
        if (TutorialTable.Instance.Find(condition) is not { } chapter)
            return string.CompareOrdinal(ledger.Of<Profile>(user).PveArrival, condition) >= 0;

        // The game runs a lesson whose save is still on its way, so the stage that starts the lesson counts too.
        return ledger.Of<TutorialState>(user).IsDone(chapter.Id) || ledger.Of<StageState>(user).IsCleared(chapter.Param1);
    }
}
