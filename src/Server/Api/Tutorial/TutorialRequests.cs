/*
 * Answers the tutorial list request with the entries that the player's TutorialState holds, in
 * their stored order.
 */
namespace OVMod.Server.Api.Tutorial;

public sealed class TutorialState
{
    public List<TUTORIAL_INFO> Done = [];
}

public static class TutorialRequests
{
    [Request<ANS_TUTORIALLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Tutorial)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_TUTORIALLIST), call.My<TutorialState>().Done);
}
