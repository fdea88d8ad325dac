using System.Text.Json.Serialization;

namespace OVMod.Server.Api.Player;

/// <summary>A player's currencies and tickets. The methods return the changed records with their new amounts, for the answer.</summary>
[Stored("Wallet")]
public sealed class Wallet
{
    public Dictionary<EPOINT_TYPE, uint> Points = [];
    public List<TICKET_INFO> Tickets = [];

    public uint this[EPOINT_TYPE type] => Points.GetValueOrDefault(type);

    [JsonIgnore]
    public List<POINT_INFO> All => [.. Points.Select(p => Record(p.Key))];

    public POINT_INFO Record(EPOINT_TYPE type) => new() { Type = (uint)type, Value = this[type] };

    public POINT_INFO Add(EPOINT_TYPE type, uint amount)
    {
        Points[type] = (uint)Math.Min(uint.MaxValue, (ulong)this[type] + amount);
        return Record(type);
    }

    /// <summary>Takes a price. Refuses the request when the player has too little. Cash is taken from the event balance first.</summary>
    public List<POINT_INFO> Pay(EPOINT_TYPE type, uint price)
    {
        if (type == EPOINT_TYPE.FREE)
            return [];
        if (type != EPOINT_TYPE.CASH_POINTS)
        {
            Refusal.Unless(this[type] >= price, Lacks(type));
            Points[type] = this[type] - price;
            return [Record(type)];
        }

        var fromEvent = Math.Min(price, this[EPOINT_TYPE.EVENT_POINTS]);
        Refusal.Unless(this[type] >= price - fromEvent, Lacks(type));
        Points[EPOINT_TYPE.EVENT_POINTS] = this[EPOINT_TYPE.EVENT_POINTS] - fromEvent;
        Points[type] = this[type] - (price - fromEvent);
        return [Record(EPOINT_TYPE.EVENT_POINTS), Record(type)];
    }

    /// <summary>The number of whole tickets at a moment, including those refilled since the record was stored.</summary>
    public uint Count(ETICKET_TYPE type, DateTime now) => (uint)Current(Tickets.Find(t => t.Type == (uint)type), now);

    /// <summary>
    /// Adds tickets, even beyond the maximum, or takes some. Refuses the request when there are too few. A time in the past
    /// counts from the last change on: tickets have been refilled since then.
    /// </summary>
    public TICKET_INFO Change(ETICKET_TYPE type, int by, DateTime now)
    {
        var at = Tickets.FindIndex(t => t.Type == (uint)type);
        Refusal.Unless(at >= 0);
        var ticket = Tickets[at];
        if (ServerClock.Parse(ticket.UpdateTime) is var changed && now < changed)
            now = changed;
        var current = Current(ticket, now);
        Refusal.Unless(current + by >= 0, DEF.NOTENOUGH_TICKETS);

        // A partly refilled ticket is stored by moving the update time back.
        var part = current < ticket.MaxPoint ? (current - Math.Floor(current)) * ticket.FillingRate : 0;
        ticket.Point = (uint)(Math.Floor(current) + by);
        ticket.UpdateTime = ServerClock.RefillText(now.AddSeconds(-part));
        return Tickets[at] = ticket;
    }

    private static ushort Lacks(EPOINT_TYPE type) => (ushort)(DEF.NOTENOUGH_POINTS + (ushort)type);

    private static double Current(in TICKET_INFO ticket, DateTime now)
    {
        if (ticket.Point >= ticket.MaxPoint || ticket.FillingRate == 0)
            return ticket.Point;
        var seconds = Math.Max(0, (now - ServerClock.Parse(ticket.UpdateTime)).TotalSeconds);
        return Math.Min(ticket.MaxPoint, ticket.Point + (seconds / ticket.FillingRate));
    }
}
