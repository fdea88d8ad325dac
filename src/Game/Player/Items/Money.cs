namespace OVMod.Instance;

/// <summary>An amount of a currency, as rewards and prices show it.</summary>
public sealed class Money : Asset
{
    public Money(EPOINT_TYPE type, uint value)
    {
        MoneyType = type;
        Value = value;
    }

    /// <summary>For an unknown currency name, the amount is 0.</summary>
    public Money(string typeName, uint value)
    {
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
