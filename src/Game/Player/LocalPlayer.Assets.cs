/*
 * Keeps the local player's balances by currency and one charger for each ticket type that has
 * arrived. The named properties are shorthands for these two tables, where a missing currency
 * reads as 0 and a missing ticket as null. UpdatePoints and UpdateTickets write an answer's
 * amounts into the tables. The Increase methods change nothing: they compare an answer with the
 * present state and return what it would add, by type or item kind.
 */
using OVMod.Timebase;

namespace OVMod.Instance;

// Currencies and tickets.
public sealed partial class LocalPlayer
{
    private readonly Dictionary<EPOINT_TYPE, uint> m_assetTable = [];
    private readonly Dictionary<ETICKET_TYPE, Charger> m_ticketCharger = [];

    public uint GamePoints { get => GetAsset(EPOINT_TYPE.GAME_POINTS); set => SetAsset(EPOINT_TYPE.GAME_POINTS, value); }
    public uint FriendshipPoints { get => GetAsset(EPOINT_TYPE.FRIENDSHIP_POINTS); set => SetAsset(EPOINT_TYPE.FRIENDSHIP_POINTS, value); }
    public uint PvPPoints { get => GetAsset(EPOINT_TYPE.PVP_POINTS); set => SetAsset(EPOINT_TYPE.PVP_POINTS, value); }
    public uint SurPoints { get => GetAsset(EPOINT_TYPE.SUR_POINTS); set => SetAsset(EPOINT_TYPE.SUR_POINTS, value); }
    public uint RvRPoints { get => GetAsset(EPOINT_TYPE.RVR_POINTS); set => SetAsset(EPOINT_TYPE.RVR_POINTS, value); }
    public uint Mileage { get => GetAsset(EPOINT_TYPE.MILEAGE); set => SetAsset(EPOINT_TYPE.MILEAGE, value); }
    public uint TechPoints { get => GetAsset(EPOINT_TYPE.TECH_POINTS); set => SetAsset(EPOINT_TYPE.TECH_POINTS, value); }
    public uint SgwPoints { get => GetAsset(EPOINT_TYPE.SGW_POINTS); set => SetAsset(EPOINT_TYPE.SGW_POINTS, value); }
    public uint SGWPoints { get => SgwPoints; set => SgwPoints = value; }
    public uint AchievementPoint { get => GetAsset(EPOINT_TYPE.ACH_POINTS); set => SetAsset(EPOINT_TYPE.ACH_POINTS, value); }

    /// <summary>All crystals, bought and given ones. Setting it changes the bought part only.</summary>
    public uint CashPoints
    {
        // The sum must not be written back: with 100 bought and 20 given crystals it reads 120,
        // and setting 120 would make it read 140.
        get => GetAsset(EPOINT_TYPE.CASH_POINTS) + GetAsset(EPOINT_TYPE.EVENT_POINTS);
        set => SetAsset(EPOINT_TYPE.CASH_POINTS, value);
    }

    public Charger? EnergyCharger => GetTicketCharger(ETICKET_TYPE.ENERGY_TICKET);
    public Charger? PvPTicketCharger => GetTicketCharger(ETICKET_TYPE.PVP_TICKET);
    public Charger? SurTicketCharger => GetTicketCharger(ETICKET_TYPE.SUR_TICKET);
    public Charger? SurResetTicketCharger => GetTicketCharger(ETICKET_TYPE.SUR_RESET_TICKET);
    public Charger? RvRTicketCharger => GetTicketCharger(ETICKET_TYPE.RVR_TICKET);
    public Charger? TagTicketCharger => GetTicketCharger(ETICKET_TYPE.TAG_TICKET);
    public Charger? TeleportTicketCharger => GetTicketCharger(ETICKET_TYPE.TELEPORT_TICKET);

    public uint GetAsset(EPOINT_TYPE type) => m_assetTable.GetValueOrDefault(type);

    public void SetAsset(EPOINT_TYPE type, uint value) => m_assetTable[type] = value;

    public Charger? GetTicketCharger(ETICKET_TYPE type) => m_ticketCharger.GetValueOrDefault(type);

    /// <summary>Whether the player can pay an amount. False for currencies that nothing is sold for.</summary>
    public bool HaveAsset(EPOINT_TYPE type, double value) => type switch
    {
        EPOINT_TYPE.FREE => true,
        EPOINT_TYPE.CASH_POINTS => value <= CashPoints,
        EPOINT_TYPE.GAME_POINTS or EPOINT_TYPE.FRIENDSHIP_POINTS or EPOINT_TYPE.PVP_POINTS or EPOINT_TYPE.SUR_POINTS
            or EPOINT_TYPE.RVR_POINTS or EPOINT_TYPE.MILEAGE or EPOINT_TYPE.TECH_POINTS or EPOINT_TYPE.SGW_POINTS => value <= GetAsset(type),
        _ => false,
    };

    /// <summary>
    /// Gives the present balance, the most that the player could spend, and not a limit of the
    /// currency. Null and types not listed give 0, even when there is a balance, as with mileage.
    /// </summary>
    public uint MaxPoints(string? type) => type switch
    {
        Configure.FRIENDSHIP_POINTS => FriendshipPoints,
        Configure.GAME_POINTS => GamePoints,
        Configure.CASH_POINTS => CashPoints,
        Configure.PVP_POINTS => PvPPoints,
        Configure.SUR_POINTS => SurPoints,
        _ => 0,
    };

    /// <summary>Sets the balances that the server has sent. With <paramref name="bAch"/>, increases count for achievements.</summary>
    public void UpdatePoints(List<POINT_INFO>? assetList, HashSet<string>? messageList, bool bAch)
    {
        if (assetList is null)
            return;
        foreach (var info in assetList)
        {
            var type = (EPOINT_TYPE)info.Type;
            // Has to be taken before SetAsset overwrites the old balance. It is computed as long
            // because unsigned values would wrap on a fall: from 100 to 70 it is -30, which the
            // test below leaves out.
            var increase = (long)info.Value - GetAsset(type);
            SetAsset(type, info.Value);
            // Given crystals are counted under the same currency as bought ones.
            if (bAch && increase > 0)
                AchievementManager.Counters?.ASSET_COLLECT(type == EPOINT_TYPE.EVENT_POINTS ? EPOINT_TYPE.CASH_POINTS : type, (uint)increase);
        }
        // Any entry is enough for the message, even if no balance has changed. As a set, the list
        // holds the message once, however many updates add it.
        if (assetList.Count > 0)
            messageList?.Add(Message.UPDATE_ASSETS);
    }

    /// <summary>Updates the tickets. The maximum and the refill rate are set only when a ticket first arrives.</summary>
    public void UpdateTickets(List<TICKET_INFO>? ticketList, HashSet<string>? messageList)
    {
        // A null list is treated as an empty one.
        foreach (var info in ticketList ?? [])
        {
            var type = (ETICKET_TYPE)info.Type;
            if (GetTicketCharger(type) is { } charger)
            {
                charger.Update(info);
                messageList?.Add(Message.UPDATE_ASSETS);
            }
            else
            {
                // If a new type occurs twice in the list, the second entry already finds this
                // charger and goes through Update.
                charger = new Charger();
                charger.Init(info);
                m_ticketCharger.Add(type, charger);
            }
        }
    }

    // What an answer adds to the player's possessions, for the reward screens. To be called before the answer is applied.

    public Dictionary<uint, int>? Increase_Ticket(List<TICKET_INFO>? TicketInfo) => Increases(TicketInfo, static info => info.Type,
        info => (int)info.Point - (int)MathF.Floor(GetTicketCharger((ETICKET_TYPE)info.Type)?.Current ?? 0));

    /// <summary>
    /// Subtracts the present balance, so after UpdatePoints the same answer would show no increase.
    /// The unchecked cast turns a wrapped difference back into a negative one: 70 less 100 wraps to
    /// 4294967266 and is read as -30, which Increases drops. This holds for differences within the
    /// range of int.
    /// </summary>
    public Dictionary<uint, int>? Increase_Point(List<POINT_INFO>? PointInfo) => Increases(
        PointInfo?.FindAll(static info => info.Type != (uint)EPOINT_TYPE.TECH_POINTS), static info => info.Type,
        info => unchecked((int)(info.Value - GetAsset((EPOINT_TYPE)info.Type))));

    /// <summary>
    /// For a stackable item, Amount is taken as the new total: 8 in the answer with 5 held makes 3
    /// more. For other kinds it counts in full, and entries of the same kind add up, so two with an
    /// Amount of 1 give 2. The held stack is found by Idx, but the result is keyed by ItemRefId.
    /// </summary>
    public Dictionary<string, int>? Increase_Item(List<ITEM_INFO>? ItemInfo) => Increases(ItemInfo, static info => info.ItemRefId,
        info => IsStackable(info) ? unchecked((int)(info.Amount - (Inventory.Find(info.Idx)?.Count ?? 0))) : (int)info.Amount,
        info => !IsStackable(info));

    /// <summary>
    /// A kind missing from the table counts as not stackable, so its Amount is taken in full.
    /// </summary>
    private static bool IsStackable(ITEM_INFO info) => Data.ItemTable.Instance.Find(info.ItemRefId)?.IsStackable ?? false;

    /// <summary>
    /// The increases by key. If a key occurs twice, its amounts are added up if addsUp says so; otherwise the later one is
    /// counted from the earlier.
    /// </summary>
    private static Dictionary<K, int>? Increases<T, K>(List<T>? list, Func<T, K> key, Func<T, int> difference, Predicate<T>? addsUp = null)
        where K : notnull
    {
        // Null means that the answer had no entries; an empty dictionary means that it had some
        // but none brought an increase.
        if (list is not { Count: > 0 })
            return null;
        var all = new Dictionary<K, int>();
        foreach (var info in list)
        {
            var more = difference(info);
            var before = all.GetValueOrDefault(key(info));
            // For the first entry of a key, before is 0 and both ways give the plain difference.
            // Differences of 20 and then 50 for one key give 70 if they add up, and 30 if not.
            all[key(info)] = addsUp?.Invoke(info) ?? false ? before + more : more - before;
        }
        // Filtered only at the end, because a zero or negative amount still enters into the
        // reckoning of a later entry with the same key.
        return all.Where(static entry => entry.Value > 0).ToDictionary();
    }
}
