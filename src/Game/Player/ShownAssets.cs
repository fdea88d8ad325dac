/*
 * Represents an amount of currency, an amount of tickets or a decal id as an Asset, so that they
 * can be handled alike; money and tickets look up their display name by the name of their enum
 * member.
 */
using OVMod.Data;

namespace OVMod.Instance;

// Amounts and decals as rewards and prices show them.

public sealed class Money : Asset
{
    public Money(EPOINT_TYPE type, uint value)
    {
        MoneyType = type;
        Value = value;
    }

    /// <summary>A name that is no currency leaves nothing: no game points.</summary>
    public Money(string typeName, uint value)
    {
        // The name is checked first, case-sensitively, because Enum.Parse throws on an unknown
        // name and also accepts numbers as text. On a mismatch Value stays 0.
        if (!Enum.GetNames<EPOINT_TYPE>().Contains(typeName))
            return;
        MoneyType = Enum.Parse<EPOINT_TYPE>(typeName);
        Value = value;
    }

    public EPOINT_TYPE MoneyType { get; }

    public uint Value { get; private set; }

    public override string Type => MoneyType.ToString();

    public override string Name => TextTable.Localization(Type);

    public override void Reset() => Value = 0;
}

public sealed class Ticket(ETICKET_TYPE type, uint value) : Asset
{
    public ETICKET_TYPE TicketType { get; } = type;

    public uint Value { get; private set; } = value;

    public override string Type => TicketType.ToString();

    public override string Name => TextTable.Localization(Type);

    public override void Reset() => Value = 0;
}

public sealed class Decal : Asset
{
    public Decal(string id) => Id = id;

    public override string Name => "DECAL";

    public override string Type => "DECAL";

    public override void Reset() { }
}
