using HttpRecvData;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public bool ReqMailList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Mail,
        (idx, token) => new REQ_MAILLIST { UserIdx = idx, szToken = token }, AnsMailList, ReceiveCall);

    /// <summary>Takes the articles of mails. These mails are deleted.</summary>
    public bool ReqMailDelete(List<string>? MailIdList, ReceiveCallback? ReceiveCall) => AskFor(
        EHttpVer.DELETE, Cmd_Mail, MailIdList?.Select(id => new MAILID_INFO { MailId = id }),
        (idx, token, count) => new REQ_MAILDELETE { UserIdx = idx, szToken = token, MailDeleteInfoNum = count }, AnsMailDelete, ReceiveCall);

    /// <summary>Requests a gift that the real-time connection has announced; it arrives as a mail.</summary>
    public bool ReqSelectGift(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Gift,
        (idx, token) => new REQ_SELECTGIFT { UserIdx = idx, szToken = token }, AnsSelectGift, ReceiveCall, Quiet: true);

    private static IRecv AnsMailList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_MAILLIST>();
        var mails = reader.ReadList<MAIL_INFO>(ans.MailInfoNum);
        return reader.IsShort ? Cut(ans.Rtn) : SMailInfoRecv.Create(ans.Rtn, mails);
    }

    private static IRecv AnsMailDelete(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_MAILDELETE>();
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        var removed = reader.ReadList<MAILID_INFO>(ans.MailIdInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Apply(reward);
        return SMailIdInfoRecv.Create(ans.Rtn, removed, reward);
    }

    private static IRecv AnsSelectGift(byte[] data) => Read<ANS_SELECTGIFT>(data, out var ans) ? SRecv.Create(ans.Rtn) : Cut(ans.Rtn);
}
