using OVMod.Data;

namespace OVMod.Server.Api.Player;

/// <summary>
/// The total price of a request, in currencies and materials. It is paid all at once, so that the answer contains each of
/// them only once.
/// </summary>
public sealed class Bill
{
    private readonly Dictionary<EPOINT_TYPE, ulong> m_points = [];
    private readonly Dictionary<string, ulong> m_materials = [];

    public Bill Add(Reproduce recipe)
    {
        Add(recipe.Currency, recipe.Cost);
        foreach (var material in recipe.MaterialList)
            Add(material);
        return this;
    }

    public Bill Add(EPOINT_TYPE type, double price)
    {
        Refusal.Unless(price >= 0);
        if (price > 0)
            m_points[type] = m_points.GetValueOrDefault(type) + (ulong)price;
        return this;
    }

    public Bill Add(CPack material)
    {
        if (material.count > 0)
            m_materials[material.id] = m_materials.GetValueOrDefault(material.id) + material.count;
        return this;
    }

    /// <summary>Takes the whole price. Refuses the request when the player has too little of anything.</summary>
    public (List<POINT_INFO> Points, List<USEITEM_INFO> Used) Pay(Call call)
    {
        var points = new List<POINT_INFO>();
        foreach (var (type, price) in m_points)
        {
            Refusal.Unless(price <= uint.MaxValue);
            points.AddRange(call.My<Wallet>().Pay(type, (uint)price));
        }

        var used = new List<USEITEM_INFO>();
        foreach (var (item, amount) in m_materials)
        {
            Refusal.Unless(amount <= uint.MaxValue);
            used.AddRange(call.My<Bag>().TakeKind(item, (uint)amount));
        }

        return (points, used);
    }
}
