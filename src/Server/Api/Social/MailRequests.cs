using System.Globalization;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.RealmWar;
using OVMod.Server.Api.SiegeWar;

namespace OVMod.Server.Api.Social;

public static class MailRequests
{
    /// <summary>
    /// Sends the mails. Both wars and the missions pay by mail, so they are first brought up to the present.
    /// </summary>
    [Request<ANS_MAILLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Mail)]
    public static byte[] List(Call call)
    {
        // The wars come first: they save their mails themselves, and a mailbox that this call had read before would lose them.
        Call.Run(call.Server, 0, wars =>
        {
            _ = new War(wars);
            Siege.Open(wars);
        });
        AchievementRequests.Current(call);
        var box = Mailbox.Current(call);
        return Answer.Of(default(ANS_MAILLIST), box.Mails);
    }

    /// <summary>
    /// Gives the content of mails to the player and deletes them. Mails for which there is no room stay, and so do gifts, for
    /// which the game still asks.
    /// </summary>
    [Request<ANS_MAILDELETE>(EHttpVer.DELETE, HttpNetworkManager.Cmd_Mail)]
    public static byte[] Take(Call call)
    {
        var wanted = call.ReadList<MAILID_INFO>(call.Read<REQ_MAILDELETE>().MailDeleteInfoNum);
        var box = call.My<Mailbox>();
        var delivery = new Delivery(call);
        var taken = new List<MAILID_INFO>();
        Refusal.Unless(wanted.Exists(id => box.Mails.Exists(mail => mail.MailId == id.MailId)), DEF.DB_NODATA);
        foreach (var id in wanted)
        {
            var at = box.Mails.FindIndex(m => m.MailId == id.MailId);
            if (at < 0 || !delivery.HasRoomFor(Contents(box.Mails[at])))
                continue;
            foreach (var (article, amount) in Contents(box.Mails[at]))
                delivery.GiveChosen(article, amount);
            if (box.Mails[at].Message == Mailbox.MissionText && uint.TryParse(box.Mails[at].Param, CultureInfo.InvariantCulture, out var exp))
                delivery.GiveExp(exp);
            box.Mails.RemoveAt(at);
            taken.Add(id);
        }

        Refusal.Unless(taken.Count > 0, DEF.OVERFLOW_INVEN);
        return Answer.Of(new ANS_MAILDELETE { Lev = delivery.Lev, Exp = delivery.Exp }, [.. delivery.Lists, taken]);
    }

    /// <summary>The content of a mail. Articles that were removed from the tables are skipped, as in the game's list.</summary>
    private static (string Article, uint Amount)[] Contents(in MAIL_INFO mail) =>
    [
        .. new[]
        {
            (mail.szArticleType1, mail.ArticleValue1), (mail.szArticleType2, mail.ArticleValue2),
            (mail.szArticleType3, mail.ArticleValue3), (mail.szArticleType4, mail.ArticleValue4),
        }.Where(a => !string.IsNullOrEmpty(a.Item1) && Delivery.Knows(a.Item1)),
    ];

    /// <summary>
    /// Moves one waiting gift to the mails. The game asks once for each and then counts one mail more, so it is refused when the
    /// mail list has already brought them all.
    /// </summary>
    [Request<ANS_SELECTGIFT>(EHttpVer.POST, HttpNetworkManager.Cmd_Gift)]
    public static byte[] TakeGifts(Call call)
    {
        var box = call.My<Mailbox>();
        Refusal.Unless(box.Gifts.Count > 0, DEF.DB_NODATA);
        box.Mails.Add(box.Gifts[0]);
        box.Gifts.RemoveAt(0);
        return Answer.Of(new ANS_SELECTGIFT { GiftNum = 1 });
    }
}
