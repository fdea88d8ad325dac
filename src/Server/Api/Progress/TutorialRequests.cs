using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;

namespace OVMod.Server.Api.Progress;

[Stored("TutorialState")]
public sealed class TutorialState
{
    public List<TUTORIAL_INFO> Done = [];

    public bool IsDone(string chapter) => Done.Exists(d => d.RefId == chapter);
}

public static class TutorialRequests
{
    /// <summary>The reward for a chapter.</summary>
    private sealed record Thanks(uint Exp, Dictionary<string, uint>? Gifts = null);

    private static readonly Dictionary<string, Thanks> s_thanks = ServerContent.Json<Dictionary<string, Thanks>>("chapters.json");

    [Request<ANS_TUTORIALLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Tutorial)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_TUTORIALLIST), call.My<TutorialState>().Done);

    /// <summary>
    /// Records that a chapter is done and pays its reward. The things come by mail, because the game does not show this answer to
    /// the player. A repeated report is accepted but pays nothing.
    /// </summary>
    [Request<ANS_TUTORIALCHAPTER>(EHttpVer.PUT, HttpNetworkManager.Cmd_Tutorial)]
    public static byte[] Chapter(Call call)
    {
        var chapter = TutorialTable.Instance.Find(call.Read<REQ_TUTORIALCHAPTER>().RefId);
        var state = call.My<TutorialState>();
        Refusal.Unless(chapter is not null && (chapter.Required.Length == 0 || state.IsDone(chapter.Required)));
        var delivery = new Delivery(call);
        if (!state.IsDone(chapter!.Id))
        {
            state.Done.Add(new TUTORIAL_INFO { RefId = chapter.Id });
            call.My<Profile>().TutorialChapterRefId = chapter.Id;
            if (s_thanks.GetValueOrDefault(chapter.Id) is { } thanks)
            {
                if (thanks.Exp > 0)
                    delivery.GiveExp(thanks.Exp);
                foreach (var mail in Mailbox.Write(call, "MAIL_LESSON", (thanks.Gifts ?? []).Select(gift => (gift.Key, gift.Value))))
                    Mailbox.Post(call, mail);
            }
        }

        return Answer.Of(new ANS_TUTORIALCHAPTER { Lev = delivery.Lev, Exp = delivery.Exp }, delivery.Lists);
    }
}
