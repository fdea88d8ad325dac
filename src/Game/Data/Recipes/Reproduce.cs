/*
 * Reads what recipes have in common: id, price, probability and materials. Derived Load methods
 * call this one first, stop if it returns false, and may then set Result, which stays empty
 * otherwise.
 */
namespace OVMod.Data;

/// <summary>A recipe: the price and the materials of a result.</summary>
public abstract class Reproduce : Row
{
    public const int MAX_MATERIAL = 10;

    private readonly List<CPack> m_materialList = [];

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public EPOINT_TYPE Currency { get; private set; } = EPOINT_TYPE.UNKNOWN;
    public uint Cost { get; private set; }
    public double Probability { get; private set; }
    public IReadOnlyList<CPack> MaterialList => m_materialList;
    public string Result { get; protected set; } = "";

    public override bool Load(Query row)
    {
        Id = row.String("_ID");
        if (Id.Length == 0)
            return false;
        Currency = row.Enum("_PAYMENT_TYPE", EPOINT_TYPE.UNKNOWN);
        Cost = row.UInt("_PAYMENT");
        Probability = row.Double("_PROBABILITY");
        // Gaps are closed: with _MID1 and _MID3 filled, the list holds two packs and the third
        // column's pack is at index 1.
        for (var i = 1; i <= MAX_MATERIAL; i++)
            if (row.String($"_MID{i}") is { Length: > 0 } material)
                m_materialList.Add(new CPack(material, row.UInt($"_MA{i}")));
        return true;
    }
}
