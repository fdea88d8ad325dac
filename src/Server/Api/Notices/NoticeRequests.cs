/*
 * Answers the notice request from a text file: each trimmed, non-empty line becomes one notice, in
 * file order, and blank lines are dropped.
 */
namespace OVMod.Server.Api.Notices;

public static class NoticeRequests
{
    /// <summary>One notice a line of "content/server/notices.txt".</summary>
    [Request<ANS_NOTICELIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Notice)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_NOTICELIST), ServerContent.Read("notices.txt")
        .Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
        .Select(line => new NOTICE_INFO { Notice = line })
        .ToList());
}
