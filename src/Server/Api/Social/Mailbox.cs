using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Social;

/// <summary>A player's mails, and gifts that become mails when the player asks for them.</summary>
[Stored("Mailbox")]
public sealed class Mailbox
{
    public List<MAIL_INFO> Mails = [];
    public List<MAIL_INFO> Gifts = [];

    /// <summary>Adds a mail for the sender of the request. If the game is connected, it is notified and loads the mail.</summary>
    public static void Post(Call call, MAIL_INFO mail)
    {
        var link = call.Server.RealTime.Players().Find(player => player.User == call.User);
        (link is null ? call.My<Mailbox>().Mails : call.My<Mailbox>().Gifts).Add(mail);
        link?.Send(new SYN_INSERTGIFT { Header = { Cmd = (ushort)_CMD.ESYN_INSERTGIFT } });
    }

    /// <summary>The sender's mails. Those of older versions had a last day, but what was earned waits until it is taken.</summary>
    public static Mailbox Current(Call call)
    {
        var box = call.My<Mailbox>();
        // Waiting gifts are included, because their notification may have been lost.
        box.Mails.AddRange(box.Gifts);
        box.Gifts.Clear();
        box.Mails = box.Mails.ConvertAll(mail => mail with { ExpireDate = "" });
        return box;
    }

    /// <summary>Creates a mail with one article and a text.</summary>
    public static MAIL_INFO Write(Call call, string textId, string article, uint amount) => new()
    {
        MailId = Ids.New(call),
        szArticleType1 = article,
        ArticleValue1 = amount,
        Message = textId,
    };
}
