/*
 * Sells the player a larger unit or item inventory for CASH_POINTS. SetType must run first: it
 * stores the kind, the present size, the limit and the price, which OnSelectedExtend then checks
 * before it sends the request. A successful answer leads to OnExtendCompleted, which reports the
 * old and new size and closes the dialog.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Buys room for more units or items.</summary>
public partial class ExtendSlotDialog : Dialog
{
    public enum Type { CHARACTER = 0, EQUIPMENT = 1 }

    private Type m_type;
    private Label? m_labelCurrent, m_labelAfter, m_labelGuide;
    private Cost? m_cost;
    private int m_curCapacity, m_maxCapacity, m_costValue;

    /// <summary>Each step costs more than the one before.</summary>
    public void SetType(Type type)
    {
        m_type = type;
        var stem = type == Type.CHARACTER ? "CHAR_SLOT" : "ITEM_SLOT";
        m_curCapacity = Capacity;
        m_maxCapacity = Configure.Instance.GetInteger("MAX_" + stem, 0);
        var after = m_curCapacity + Configure.Instance.GetInteger(stem + "_EXTEND_VALUE", 0);
        // The price grows with all room above the base size. With base 30, size 40, step 5 and
        // cost 2, this step costs (45 - 30) * 2 = 30 and the next one 40.
        m_costValue = (int)((after - Configure.Instance.GetInteger(stem + "_BASE", 0)) * Configure.Instance.GetDouble(stem + "_EXTEND_COST", 0));
        Show(m_labelCurrent, Utils.Format("{0}", m_curCapacity));
        Show(m_labelAfter, Utils.Format("{0}", after));
        Show(m_labelGuide, Utils.SafeFormat(TextTable.Localization("EXPAND_SLOT_GUIDE"), m_maxCapacity));
        m_cost.OrNull()?.SetCost(m_costValue, EPOINT_TYPE.CASH_POINTS);
    }

    public void OnSelectedExtend()
    {
        // Both checks use the values stored by SetType. Without a local player the comparison with
        // true fails, so nothing is sent.
        if (m_curCapacity >= m_maxCapacity)
            DialogManager.Message("EXPAND_SLOT_MESSAGE");
        else if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, m_costValue) != true)
            DialogManager.Message("NOT_ENOUGH_CASH_POINTS");
        else
            HttpNetworkManager.Instance?.ReqExpansionInven(m_type == Type.EQUIPMENT, answer =>
            {
                // The answer arrives later, when the dialog may already be gone.
                if (this.Alive() && answer is { isSuccess: true })
                    OnExtendCompleted();
            });
    }

    private void OnExtendCompleted()
    {
        var text = TextTable.Localization(m_type == Type.EQUIPMENT ? "OV_ADD_INV_SLOT_AMOUNT_WEA" : "OV_ADD_INV_SLOT_AMOUNT_CHAR");
        // m_curCapacity still holds the size from before the purchase, while Capacity reads the
        // player's present one.
        DialogManager.MessageIndirect(Utils.SafeFormat(text, m_curCapacity, Capacity));
        Close();
    }

    private int Capacity => (int)((m_type == Type.CHARACTER ? PlayerManager.LocalPlayer?.CharInvenSize : PlayerManager.LocalPlayer?.ItemInvenSize) ?? 0);

    private static void Show(Label? label, string text)
    {
        if (label.Alive())
            label.Text = text;
    }
}
