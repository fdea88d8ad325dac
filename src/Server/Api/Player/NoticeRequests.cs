namespace OVMod.Server.Api.Player;

public static class NoticeRequests
{
    /// <summary>
    /// Sends the notices. Each line of "content/server/notices.txt" is one, either as plain text or as a text id, which the
    /// game translates.
    /// </summary>
    [Request<ANS_NOTICELIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Notice)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_NOTICELIST), ServerContent.Read("notices.txt")
        .Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
        .Select(line => new NOTICE_INFO { Notice = line })
        .ToList());

    /// <summary>Sends an empty list, because this server has no campaigns with bonuses.</summary>
    [Request<ANS_BOOSTING>(EHttpVer.POST, HttpNetworkManager.Cmd_Boosting)]
    public static byte[] Campaigns(Call call) => Answer.Of(default(ANS_BOOSTING), new List<BOOST_INFO>());
}
