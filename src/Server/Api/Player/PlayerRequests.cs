/*
 * Answers requests for a player's own full state, the view of another player, a new name, more
 * inventory room and reports of time played. Handlers work on the sender's stored records through
 * the call, while the view of another player reads the ledger by user id. Time rewards keep their
 * progress in ContactState, where Count selects the settings of the next reward. Contact adds the
 * time first, then pays a claim, and only then starts a new day.
 */
using System.Globalization;
using System.Text;
using System.Text.Json.Serialization;
using OVMod.Data;

namespace OVMod.Server.Api.Player;

/// <summary>Requests about the player's account and name, other players, and the time played.</summary>
public static class PlayerRequests
{
    [Request<ANS_PLAYERINFO>(EHttpVer.POST, HttpNetworkManager.Cmd_Player)]
    public static byte[] Info(Call call)
    {
        // Runs before the profile, fleet and wallet are read, so that the answer already contains
        // whatever it changes in them.
        RealmWar.RealmBattleRequests.Forfeit(call);
        var profile = call.My<Profile>();
        // Finishes upgrades whose time is over, so the ships sent below already have their new
        // levels.
        var fleet = Fleet.Current(call);
        var wallet = call.My<Wallet>();
        return Answer.Of(
            new ANS_PLAYERINFO
            {
                szPlayerId = call.User.ToString(CultureInfo.InvariantCulture),
                szName = call.Server.Accounts.Name(call.User),
                szIcon = profile.Icon,
                Lev = profile.Lev,
                Exp = profile.Exp,
                ItemInvenSize = profile.ItemInvenSize,
                UnitInvenSize = profile.UnitInvenSize,
                ActiveTeam = profile.ActiveTeam,
                RequiredFriends = Social.FriendRequests.Waiting(call),
                PveArrival = profile.PveArrival,
                ShipRefId = fleet.Active,
                ShipBuildRefId = fleet.Building,
                ShipBuildTime = ServerClock.Text(fleet.BuildTime),
                TutorialChapterRefId = profile.TutorialChapterRefId,
            },
            new List<REALM_INFO> { profile.Realm },
            wallet.Tickets,
            wallet.All,
            call.My<Bag>().Items,
            call.My<Teams>().All,
            fleet.Ships,
            call.My<Barracks>().Units);
    }

    [Request<ANS_VIEWPLAYERINFO>(EHttpVer.POST, HttpNetworkManager.Cmd_ViewPlayerInfo)]
    public static byte[] View(Call call)
    {
        var other = call.Read<REQ_VIEWPLAYERINFO>().OtherUserIdx;
        var name = call.Server.Accounts.Name(other);
        // An empty name counts as an unknown player and ends the request before the ledger is read
        // for that id.
        Refusal.Unless(name.Length > 0, DEF.INVALID_PLAYER);
        var profile = call.Ledger.Of<Profile>(other);
        var fleet = call.Ledger.Of<Fleet>(other);
        // Unlike the answer to the player's own request, this one contains no tickets or
        // currencies.
        return Answer.Of(
            new ANS_VIEWPLAYERINFO
            {
                OtherUserIdx = other,
                szName = name,
                Lev = profile.Lev,
                Exp = profile.Exp,
                ShipRefId = fleet.Active,
                Icon = profile.Icon,
            },
            new List<REALM_INFO> { profile.Realm },
            call.Ledger.Of<Bag>(other).Items,
            call.Ledger.Of<Teams>(other).All,
            fleet.Ships,
            call.Ledger.Of<Barracks>(other).Units);
    }

    [Request<ANS_PLAYERNAME>(EHttpVer.PUT, HttpNetworkManager.Cmd_Player)]
    public static byte[] Rename(Call call)
    {
        var name = call.Read<REQ_PLAYERNAME>().Name.Trim();
        // The name is already trimmed, so outer spaces don't count towards its length. IsName
        // measures UTF-8 bytes, not characters: "é" counts as two.
        Refusal.Unless(IsName(name) && ForbiddenNameTable.IsValidNameFormat(name) && !ForbiddenNameTable.Instance.IsForbidden(name));
        Refusal.Unless(call.Server.Accounts.Rename(call.User, name), DEF.ALREADY_EXISTS_NAME);
        return Answer.Of(new ANS_PLAYERNAME { Name = name });
    }

    /// <summary>True when a text has a valid length for the name of a player or a team.</summary>
    public static bool IsName(string name) =>
        Encoding.UTF8.GetByteCount(name) is >= Configure.MIN_NAME_LENGTH and <= Configure.MAX_NAME_LENGTH && !name.Any(char.IsControl);

    /// <summary>Buys room for more items or units.</summary>
    [Request<ANS_EXPANSIONINVEN>(EHttpVer.POST, HttpNetworkManager.Cmd_PlayerInvenSize)]
    public static byte[] Expand(Call call)
    {
        var isItem = call.Read<REQ_EXPANSIONINVEN>().bItem != 0;
        var profile = call.My<Profile>();
        var before = isItem ? profile.ItemInvenSize : profile.UnitInvenSize;
        var (size, price) = Prices.MoreRoom(isItem, before);
        // A size that does not grow means there is no more room to buy, and the request is refused
        // before anything is paid.
        Refusal.Unless(size > before);
        if (isItem)
            profile.ItemInvenSize = size;
        else
            profile.UnitInvenSize = size;
        return Answer.Of(
            new ANS_EXPANSIONINVEN { bItem = (byte)(isItem ? 1 : 0), InvenSize = size },
            call.My<Wallet>().Pay(EPOINT_TYPE.CASH_POINTS, price));
    }

    /// <summary>
    /// Adds the seconds played since the last request, but not more than have really passed, and pays the next time reward
    /// when it is due. Each day begins with the first reward; one that was due before comes by mail.
    /// </summary>
    [Request<ANS_CONTACT>(EHttpVer.POST, HttpNetworkManager.Cmd_Contact)]
    public static byte[] Contact(Call call)
    {
        var request = call.Read<REQ_CONTACT>();
        var contact = call.My<ContactState>();
        // The first report has no earlier one to measure from, so it counts no time.
        var passed = contact.LastReport == default ? 0 : (call.Now - contact.LastReport).TotalSeconds;
        // The smaller of reported and real time counts: 60 reported with 45 passed adds 45, 30
        // reported adds 30. A clock that went back adds 0, and fractions of a second are dropped.
        contact.PlayTime += (uint)Math.Clamp(passed, 0, request.PlayTime);
        contact.LastReport = call.Now;

        var delivery = new Delivery(call);
        if (request.bReward != 0)
        {
            Unlocks.Require(call, "SYSTEM_UNLOCK_TIME_REWARD");
            Refusal.Unless(contact.IsDue);
            // Article and Amount depend on Count, so the reward must be given before Count moves
            // on. Time beyond what the reward needed is not carried over.
            delivery.Give(contact.Article, contact.Amount);
            contact.PlayTime = 0;
            contact.Count++;
        }

        // Comes after the claim, so that a claim in the first report of a new day still pays
        // yesterday's reward. The claim has then reset PlayTime, which keeps the same reward from
        // also going out by mail. Seconds added in this report count for the old day.
        if (call.Today > contact.Day)
        {
            if (contact.IsDue && Unlocks.IsOpen(call, "SYSTEM_UNLOCK_TIME_REWARD"))
                Social.Mailbox.Post(call, Social.Mailbox.Write(call, "MAIL_SUPPLIES", contact.Article, contact.Amount));
            (contact.Day, contact.Count, contact.PlayTime) = (call.Today, 0, 0);
        }

        return Answer.Of(
            new ANS_CONTACT { Count = contact.Count, PlayTime = contact.PlayTime, bReward = request.bReward, Lev = delivery.Lev, Exp = delivery.Exp },
            delivery.Lists);
    }

    /// <summary>The seconds played since the last time reward, and the number of rewards today.</summary>
    [Stored("ContactState")]
    public sealed class ContactState
    {
        public uint PlayTime, Count;

        /// <summary>The next time reward. There is none when the article is empty.</summary>
        [JsonIgnore]
        public string Article => Settings.Text($"CONTACT_REWARD_ASSET_{Count}");

        /// <summary>
        /// Calculated from Count and the settings on each read, so it is not stored.
        /// </summary>
        [JsonIgnore]
        public uint Amount => Settings.Number($"CONTACT_REWARD_AMOUNT_{Count}", 0);

        /// <summary>
        /// Reaching the required time exactly is enough. After the last reward of the day the
        /// article is empty, so nothing is due however long the player stays.
        /// </summary>
        [JsonIgnore]
        public bool IsDue => Article.Length > 0 && PlayTime >= Settings.Number($"CONTACT_REWARD_TIME_{Count}", 0);

        /// <summary>
        /// The default value means that the player has not reported yet. Day is the date to which
        /// Count and PlayTime belong.
        /// </summary>
        public DateTime LastReport;
        public DateOnly Day;
    }
}
