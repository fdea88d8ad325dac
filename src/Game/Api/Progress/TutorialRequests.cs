/*
 * Loads the completed tutorial chapters and reports progress through them. Both requests use one
 * command: POST fetches the list and PUT reports a chapter.
 */
using HttpRecvData;
using OVMod.SubSystem;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const string Cmd_Tutorial = "tutorial";

    public bool ReqTutorialList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Tutorial,
        (idx, token) => new REQ_TUTORIALLIST { UserIdx = idx, szToken = token }, AnsTutorialList, ReceiveCall);

    /// <summary>Reports the start of a chapter, and in a second call its end.</summary>
    public bool ReqTutorialChapter(string RefId, ReceiveCallback? ReceiveCall, bool Quiet = false) => Ask(EHttpVer.PUT, Cmd_Tutorial,
        (idx, token) => new REQ_TUTORIALCHAPTER { UserIdx = idx, szToken = token, RefId = RefId }, AnsTutorialChapter, ReceiveCall, Quiet);

    private static IRecv AnsTutorialList(byte[] data) => Decode(data, (ANS_TUTORIALLIST _, List<TUTORIAL_INFO> chapters) =>
    {
        if (Manager.GetSystem<TutorialManager>() is not { } tutorial)
            return;
        // The answer is the full list, so it replaces the old one; without this, chapters the
        // server no longer names would stay completed.
        tutorial.RemoveAllCompleted();
        foreach (var chapter in chapters)
            tutorial.AddCompleted(chapter.RefId);
    });

    /// <summary>
    /// The chapter is not marked as completed here; the handler applies just the reward.
    /// </summary>
    private static IRecv AnsTutorialChapter(byte[] data) => Decode(data, (ANS_TUTORIALCHAPTER _, SAsset reward) => Apply(reward));
}
