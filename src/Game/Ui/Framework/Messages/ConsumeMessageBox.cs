/*
 * Adds a cost display to the yes-or-no box; the SetCost overloads fill it, whether the price is in
 * points, tickets or an item.
 */
namespace OVMod.UI;

/// <summary>A question that shows what a yes costs.</summary>
public class ConsumeMessageBox : OptionalMessageBox
{
    private Cost? m_costInfo;

    public void SetCost(EPOINT_TYPE type, double value) => m_costInfo.OrNull()?.SetCost(value, type);

    public void SetCost(ETICKET_TYPE type, double value) => m_costInfo.OrNull()?.SetCost(value, type);

    public void SetCost(Data.Item item, double value) => m_costInfo.OrNull()?.SetCost(value, item);
}
