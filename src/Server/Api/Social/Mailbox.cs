using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Social;

/// <summary>Mails to take, and gifts that wait until the player asks for them.</summary>
[Stored("Mailbox")]
public sealed class Mailbox
{
    public List<MAIL_INFO> Mails = [];
    public List<MAIL_INFO> Gifts = [];

    /// <summary>Sends the player a mail. Whoever is connected is told, and fetches it.</summary>
    public static void Post(Call call, MAIL_INFO mail)
    {
        var link = call.Server.RealTime.Players().Find(player => player.User == call.User);
        (link is null ? call.My<Mailbox>().Mails : call.My<Mailbox>().Gifts).Add(mail);
        link?.Send(new SYN_INSERTGIFT { Header = { Cmd = (ushort)_CMD.ESYN_INSERTGIFT } });
    }

    /// <summary>The sender's own, without what has expired. A mail without a date waits for ever.</summary>
    public static Mailbox Current(Call call)
    {
        var box = call.My<Mailbox>();
        // The notice of a gift may have been lost.
        box.Mails.AddRange(box.Gifts);
        box.Gifts.Clear();
        box.Mails.RemoveAll(m => !string.IsNullOrEmpty(m.ExpireDate) && ServerClock.Parse(m.ExpireDate) < call.Now);
        return box;
    }

    /// <summary>A mail with one thing in it and the text of an id; it waits a month.</summary>
    public static MAIL_INFO Write(Call call, string textId, string article, uint amount) => new()
    {
        MailId = Ids.New(call),
        szArticleType1 = article,
        ArticleValue1 = amount,
        Message = textId,
        ExpireDate = ServerClock.Text(call.Now.AddDays(30)),
    };
}
