/*
 * Pairs a ticket type with an amount; the type's enum name doubles as the text key for Name.
 */
namespace OVMod.Instance;

public sealed class Ticket(ETICKET_TYPE type, uint value) : Asset
{
    public ETICKET_TYPE TicketType { get; } = type;

    public uint Value { get; private set; } = value;

    public override string Type => TicketType.ToString();

    public override string Name => TextTable.Localization(Type);

    public override void Reset() => Value = 0;
}
