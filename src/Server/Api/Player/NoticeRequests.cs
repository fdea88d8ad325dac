namespace OVMod.Server.Api.Player;

public static class NoticeRequests
{
    /// <summary>One notice a line of "content/server/notices.txt": plain words, or a text id to have it in the player's language.</summary>
    [Request<ANS_NOTICELIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Notice)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_NOTICELIST), ServerContent.Read("notices.txt")
        .Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
        .Select(line => new NOTICE_INFO { Notice = line })
        .ToList());

    /// <summary>Answers with an empty list: this server runs no boost campaigns.</summary>
    [Request<ANS_BOOSTING>(EHttpVer.POST, HttpNetworkManager.Cmd_Boosting)]
    public static byte[] Campaigns(Call call) => Answer.Of(default(ANS_BOOSTING), new List<BOOST_INFO>());
}
