using OVMod.Server.Api.Player;
using OVMod.Server.Api.Pvp;

namespace OVMod.Server.Api.Social;

/// <summary>A player's mails, and gifts that become mails when the player asks for them.</summary>
[Stored("Mailbox")]
public sealed class Mailbox
{
    /// <summary>The number of articles that one mail can hold.</summary>
    public const int MostArticles = 4;

    /// <summary>The text of mails with the rewards of missions. Their parameter is the experience that belongs to them.</summary>
    public const string MissionText = "MAIL_MISSION";

    public List<MAIL_INFO> Mails = [];
    public List<MAIL_INFO> Gifts = [];

    /// <summary>Adds a mail for the sender of the request.</summary>
    public static void Post(Call call, MAIL_INFO mail) => Post(call, call.User, mail);

    /// <summary>Adds a mail for any player. If his game is connected, it is notified and loads the mail.</summary>
    public static void Post(Call call, ulong user, MAIL_INFO mail)
    {
        var link = call.Server.RealTime.Players().Find(player => player.User == user);
        var box = call.Ledger.Of<Mailbox>(user);
        (link is null ? box.Mails : box.Gifts).Add(mail);
        link?.Send(new SYN_INSERTGIFT { Header = { Cmd = (ushort)_CMD.ESYN_INSERTGIFT } });
    }

    /// <summary>
    /// The sender's mails, with the pay of the arenas in which he has been. Mails from before 28 December 2026 had a last day,
    /// but what was earned waits until it is taken.
    /// </summary>
    public static Mailbox Current(Call call)
    {
        var box = call.My<Mailbox>();
        foreach (var arena in Enum.GetValues<EPVP_TYPE>())
            if (call.My<ArenaState>().Of(arena).Week > 0)
                PvpRequests.PayWeek(call, arena);
        // Waiting gifts are included, because their notification may have been lost.
        box.Mails.AddRange(box.Gifts);
        box.Gifts.Clear();
        box.Mails = box.Mails.ConvertAll(mail => mail with { ExpireDate = "" });
        return box;
    }

    /// <summary>Creates mails with a text and up to four articles each.</summary>
    public static IEnumerable<MAIL_INFO> Write(Call call, string textId, IEnumerable<(string Article, uint Amount)> things)
    {
        foreach (var four in things.Chunk(MostArticles))
        {
            var mail = Write(call, textId, four[0].Article, four[0].Amount);
            if (four.Length > 1)
                (mail.szArticleType2, mail.ArticleValue2) = four[1];
            if (four.Length > 2)
                (mail.szArticleType3, mail.ArticleValue3) = four[2];
            if (four.Length > 3)
                (mail.szArticleType4, mail.ArticleValue4) = four[3];
            yield return mail;
        }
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
