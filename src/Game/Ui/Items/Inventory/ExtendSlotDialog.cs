using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Buys more places in the inventory of units or of items.</summary>
public class ExtendSlotDialog : Dialog
{
    public enum Type { CHARACTER = 0, EQUIPMENT = 1 }

    private Type m_type;
    private Label? m_labelCurrent, m_labelAfter, m_labelGuide;
    private Cost? m_cost;
    private int m_curCapacity, m_maxCapacity, m_costValue;

    /// <summary>Opens the dialog, or says that the inventory has its maximum size or that the player cannot pay for even one place.</summary>
    public static void Offer(Type type)
    {
        if (CapacityOf(type) >= Configure.Instance.GetInteger("MAX_" + StemOf(type), 0))
            DialogManager.Message("EXPAND_SLOT_MESSAGE");
        else if (Prompt.CanPay(EPOINT_TYPE.CASH_POINTS, Configure.Instance.GetDouble(StemOf(type) + "_EXTEND_COST", 0)))
            DialogManager.Open<ExtendSlotDialog>("EXTEND_SLOT")?.SetType(type);
    }

    /// <summary>Sets which inventory is extended. Each extension costs more than the one before.</summary>
    public void SetType(Type type)
    {
        m_type = type;
        var stem = StemOf(type);
        m_curCapacity = CapacityOf(type);
        m_maxCapacity = Configure.Instance.GetInteger("MAX_" + stem, 0);
        var (after, price) = Prices.MoreRoom(type == Type.EQUIPMENT, (uint)m_curCapacity);
        m_costValue = (int)price;
        m_labelCurrent.Print(Utils.Format("{0}", m_curCapacity));
        m_labelAfter.Print(Utils.Format("{0}", after));
        m_labelGuide.Print(TextTable.Format("EXPAND_SLOT_GUIDE", m_maxCapacity));
        m_cost.OrNull()?.SetCost(m_costValue, EPOINT_TYPE.CASH_POINTS);
    }

    public void OnSelectedExtend()
    {
        if (m_curCapacity >= m_maxCapacity)
            DialogManager.Message("EXPAND_SLOT_MESSAGE");
        else if (Prompt.CanPay(EPOINT_TYPE.CASH_POINTS, m_costValue))
            ServerCall.Send((http, answer) => http.ReqExpansionInven(m_type == Type.EQUIPMENT, answer), OnExtendCompleted);
    }

    private void OnExtendCompleted()
    {
        Prompt.Tell(m_type == Type.EQUIPMENT ? "OV_ADD_INV_SLOT_AMOUNT_WEA" : "OV_ADD_INV_SLOT_AMOUNT_CHAR", m_curCapacity, CapacityOf(m_type));
        if (this.Alive())
            Close();
    }

    private static string StemOf(Type type) => type == Type.CHARACTER ? "CHAR_SLOT" : "ITEM_SLOT";

    private static int CapacityOf(Type type) => (int)((type == Type.CHARACTER ? PlayerManager.LocalPlayer?.CharInvenSize : PlayerManager.LocalPlayer?.ItemInvenSize) ?? 0);
}
