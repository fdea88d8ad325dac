namespace OVMod.Server.Api.Mail;

/// <summary>Mails to take, and gifts that wait until the player asks for them.</summary>
public sealed class Mailbox
{
    public List<MAIL_INFO> Mails = [];
    public List<MAIL_INFO> Gifts = [];
}

public static class MailRequests
{
    [Request<ANS_MAILLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Mail)]
    public static byte[] List(Call call)
    {
        var box = call.My<Mailbox>();
        box.Mails.RemoveAll(m => ServerClock.Parse(m.ExpireDate) < call.Now);
        return Answer.Of(default(ANS_MAILLIST), box.Mails);
    }

    /// <summary>Moves the waiting gifts into the mail.</summary>
    [Request<ANS_SELECTGIFT>(EHttpVer.POST, HttpNetworkManager.Cmd_Gift)]
    public static byte[] TakeGifts(Call call)
    {
        var box = call.My<Mailbox>();
        var count = box.Gifts.Count;
        box.Mails.AddRange(box.Gifts);
        box.Gifts.Clear();
        return Answer.Of(new ANS_SELECTGIFT { GiftNum = (ushort)count });
    }
}
