using System.Collections;
using OVMod.Data;

namespace OVMod.Server.Api.Player;

/// <summary>
/// Gives articles to a player or takes them, and collects the new amounts for the answer, each only once. An answer with a
/// reward part contains <see cref="Lev"/>, <see cref="Exp"/> and <see cref="Lists"/>.
/// </summary>
public sealed class Delivery(Call call)
{
    private readonly List<TICKET_INFO> m_tickets = [];
    private readonly List<POINT_INFO> m_points = [];
    private readonly List<ITEM_INFO> m_items = [];
    private readonly List<DECAL_INFO> m_decals = [];
    private readonly List<SUnitInfo> m_units = [];

    /// <summary>The player's new level; 0 when it has not changed.</summary>
    public uint Lev { get; private set; }

    public uint Exp { get; private set; }

    /// <summary>The changed tickets, currencies, items, decals and units, in the order that all answers use.</summary>
    public IList?[] Lists => [m_tickets, m_points, m_items, m_decals, m_units];

    public IList Tickets => m_tickets;

    public IList Points => m_points;

    public IList Items => m_items;

    public IList Units => m_units;

    /// <summary>
    /// Gives what the player has earned, won or drawn: an article by its id or a currency by its name. Without room for it, it
    /// comes by mail, so that no reward is lost and no draw is taken back.
    /// </summary>
    public void Give(string article, uint amount)
    {
        if (amount == 0 || HasRoomFor([(article, amount)]))
            Add(article, amount);
        else
            Social.Mailbox.Post(call, Social.Mailbox.Write(call, "MAIL_NO_ROOM", article, amount));
    }

    /// <summary>Gives what the player has chosen. Refuses the request without room for it, so that nothing is paid.</summary>
    public void GiveChosen(string article, uint amount)
    {
        Refusal.Unless(HasRoomFor([(article, amount)]), DEF.OVERFLOW_INVEN);
        Add(article, amount);
    }

    private void Add(string article, uint amount)
    {
        if (amount == 0)
            return;
        var type = ArticleTable.Instance.Find(article)?.Type ?? EARTICLE_TYPE.UNKNOWN_ARTICLE;
        if (type is EARTICLE_TYPE.ASST or EARTICLE_TYPE.UNKNOWN_ARTICLE && Enum.TryParse<EPOINT_TYPE>(article, out var points))
            Tell(m_points, call.My<Wallet>().Add(points, amount), p => p.Type);
        else if (type == EARTICLE_TYPE.TICK && Enum.TryParse<ETICKET_TYPE>(article, out var ticket))
            Tell(m_tickets, call.My<Wallet>().Change(ticket, (int)amount, call.Now), t => t.Type);
        else if (type == EARTICLE_TYPE.CHAR)
            for (var i = 0; i < amount; i++)
                GiveUnit(article);
        else if (type == EARTICLE_TYPE.DECAL)
            GiveDecal(article);
        else if (ItemTable.Instance.Find(article) is { } item)
            GiveItem(item, amount);
        else
            throw new InvalidOperationException($"Nobody knows the article \"{article}\"");
    }

    /// <summary>True when the tables contain the article. An old mail may name one that has been removed.</summary>
    public static bool Knows(string article) =>
        ArticleTable.Instance.Find(article) is not null || ItemTable.Instance.Find(article) is not null || Enum.TryParse<EPOINT_TYPE>(article, out _);

    public bool HasRoomFor(IEnumerable<(string Article, uint Amount)> things)
    {
        var (bag, profile) = (call.My<Bag>(), call.My<Profile>());
        var places = Instance.Places.For(things, id => bag.Items.Exists(item => item.ItemRefId == id));
        return places.FitItems(bag.Items.Count, profile.ItemInvenSize) && places.FitUnits(call.My<Barracks>().Units.Count, profile.UnitInvenSize);
    }

    /// <summary>Gives experience to the player, and research points for each new level.</summary>
    public void GiveExp(uint amount)
    {
        var profile = call.My<Profile>();
        profile.Exp += WeightedDraw.Round(amount * (1 + Progress.ResearchState.Bonus(call, "CAPTAIN_EXP")));
        while (PlayerLevelTable.Instance.Find(profile.Lev + 1) is { } next && profile.Exp >= next.Exp)
        {
            profile.Lev++;
            Give(nameof(EPOINT_TYPE.TECH_POINTS), next.TechPoints);
        }

        (Lev, Exp) = (profile.Lev, profile.Exp);
    }

    /// <summary>Gives a battle's reward, including the bonus from the player's research.</summary>
    public void Earn(string article, uint amount) => Give(article, Progress.ResearchState.Earned(call, article, amount));

    /// <summary>Takes a price. Refuses the request when the player has too little.</summary>
    public void Pay(EPOINT_TYPE type, uint price)
    {
        foreach (var point in call.My<Wallet>().Pay(type, price))
            Tell(m_points, point, p => p.Type);
    }

    public void Spend(ETICKET_TYPE type, int amount)
    {
        if (amount > 0)
            Tell(m_tickets, call.My<Wallet>().Change(type, -amount, call.Now), t => t.Type);
    }

    /// <summary>Takes a number of items. Refuses the request when a unit wears them.</summary>
    public void Take(string idx, uint amount)
    {
        Refusal.Unless(!call.My<Barracks>().IsWorn(idx));
        var bag = call.My<Bag>();
        var item = bag.Items[bag.At(idx)];
        Tell(m_items, item with { Amount = bag.Take(idx, amount).Amount }, i => i.Idx);
    }

    /// <summary>Removes a unit. The answer says so by a level of 0. The unit's equipment stays with the player.</summary>
    public void Dismiss(string idx)
    {
        var barracks = call.My<Barracks>();
        var at = barracks.At(idx);
        Refusal.Unless(barracks.Units.Count > 1 && barracks.IsFree(at) && !call.My<Teams>().Contains(idx));
        var unit = barracks.Units[at];
        barracks.Units.RemoveAt(at);
        unit.UnitInfo.Lev = 0;
        unit.EquipInfo = [];
        m_units.Add(unit);
    }

    private void GiveItem(Item item, uint amount)
    {
        var bag = call.My<Bag>();
        var owned = item.IsStackable ? bag.Items.FindIndex(i => i.ItemRefId == item.Id) : -1;
        if (owned >= 0)
        {
            bag.Items[owned] = bag.Items[owned] with { Amount = bag.Items[owned].Amount + amount };
            Tell(m_items, bag.Items[owned], i => i.Idx);
            return;
        }

        for (var i = 0u; i < (item.IsStackable ? 1 : amount); i++)
        {
            var info = new ITEM_INFO
            {
                Idx = Ids.New(call),
                ItemRefId = item.Id,
                Amount = item.IsStackable ? amount : 1,
                BaseStatKey = AnyVariant(item.Id),
            };
            bag.Items.Add(info);
            Tell(m_items, info, x => x.Idx);
        }
    }

    private void GiveUnit(string unit)
    {
        var barracks = call.My<Barracks>();
        var info = barracks.Recruit(call, unit, AnyVariant(unit), []);
        m_units.Add(info);
    }

    private void GiveDecal(string decal)
    {
        var owned = call.My<DecalState>().All;
        if (owned.Exists(d => d.RefId == decal))
            return;
        owned.Add(new DECAL_INFO { RefId = decal });
        m_decals.Add(owned[^1]);
    }

    private static uint AnyVariant(string id) =>
        (uint)Dice.Now.Next((int)Math.Max(1, StatsLookupTable.Instance.Find(id)?.Variation ?? 1));

    private static void Tell<T, TKey>(List<T> list, T record, Func<T, TKey> key)
    {
        var at = list.FindIndex(r => EqualityComparer<TKey>.Default.Equals(key(r), key(record)));
        if (at < 0)
            list.Add(record);
        else
            list[at] = record;
    }
}
