/*
 * Loads the mails, takes their articles and asks for announced gifts. List and delete share a path
 * and differ by verb. Taking articles applies the reward to the player and then tells the callback
 * which mails are gone; the local list of mails is not touched here.
 */
using HttpRecvData;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const string Cmd_Mail = "mail";
    public const string Cmd_Gift = "select/gift";

    public bool ReqMailList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Mail,
        (idx, token) => new REQ_MAILLIST { UserIdx = idx, szToken = token }, AnsMailList, ReceiveCall);

    /// <summary>Takes the articles of mails. These mails are deleted.</summary>
    public bool ReqMailDelete(List<string>? MailIdList, ReceiveCallback? ReceiveCall) => AskFor(
        EHttpVer.DELETE, Cmd_Mail, MailIdList?.Select(id => new MAILID_INFO { MailId = id }),
        (idx, token, count) => new REQ_MAILDELETE { UserIdx = idx, szToken = token, MailDeleteInfoNum = count }, AnsMailDelete, ReceiveCall);

    /// <summary>Requests a gift that the real-time connection has announced; it arrives as a mail.</summary>
    public bool ReqSelectGift(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Gift,
        (idx, token) => new REQ_SELECTGIFT { UserIdx = idx, szToken = token }, AnsSelectGift, ReceiveCall, Quiet: true);

    private static IRecv AnsMailList(byte[] data) => Decode(data, (ANS_MAILLIST ans, List<MAIL_INFO> mails) => SMailInfoRecv.Create(ans.Rtn, mails));

    /// <summary>
    /// The removed ids come from the answer, so a caller should drop these mails and not assume
    /// that they are the ones it asked for.
    /// </summary>
    private static IRecv AnsMailDelete(byte[] data) => Decode(data, (ANS_MAILDELETE ans, SAsset reward, List<MAILID_INFO> removed) =>
    {
        Apply(reward);
        return SMailIdInfoRecv.Create(ans.Rtn, removed, reward);
    });

    /// <summary>
    /// Nothing is applied, because the gift comes as a mail: it shows up once the mail list is
    /// loaded again.
    /// </summary>
    private static IRecv AnsSelectGift(byte[] data) => Decode(data, (ANS_SELECTGIFT _) => { });
}
