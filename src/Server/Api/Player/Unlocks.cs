using OVMod.Data;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Stages;

namespace OVMod.Server.Api.Player;

/// <summary>What the constants "SYSTEM_UNLOCK_…" keep closed until a stage is won or a chapter of the tutorial is done.</summary>
public static class Unlocks
{
    /// <summary>Refuses the request while the system is closed to the sender.</summary>
    public static void Require(Call call, string key) => Refusal.Unless(IsOpen(call, key));

    public static bool IsOpen(Call call, string key)
    {
        var condition = Settings.Text(key);
        if (TutorialTable.Instance.Find(condition) is not { } chapter)
            return string.CompareOrdinal(call.My<Profile>().PveArrival, condition) >= 0;

        // The game runs a lesson whose save is still on its way, so the stage that starts the lesson counts too.
        return call.My<TutorialState>().IsDone(chapter.Id) || call.My<StageState>().IsCleared(chapter.Param1);
    }
}
