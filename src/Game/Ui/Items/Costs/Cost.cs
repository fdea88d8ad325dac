using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A price: the icon of the currency and the amount. With m_autoCheck, the amount is red when the player cannot pay it.</summary>
public sealed class Cost : Component
{
    private Color m_shortColor = new(1, 0, 0);
    private Sprite? m_currencyIcon;
    private Label? m_costLabel;
    private bool m_autoCheck, m_prepared, m_atOrigin;
    private Color m_defColor;
    private Vector3 m_costLabelPos;

    public void SetCost(double cost, EPOINT_TYPE currencyType)
    {
        var canPay = !m_autoCheck || PlayerManager.LocalPlayer?.HaveAsset(currencyType, cost) != false;
        Show(Utils.Format("{0:n0}", cost), canPay);
        ShowIcon(currencyType.ToString());
    }

    public void SetCost(double cost, ETICKET_TYPE ticketType)
    {
        Show(Utils.Format("{0:n0}", cost));
        ShowIcon(ticketType.ToString());
    }

    public void SetCost(double cost, Item item)
    {
        Show(Utils.Format("{0:n0}", cost), toOrigin: true);
        m_currencyIcon.Reveal(true);
        IconTable.SetIconToUISprite(m_currencyIcon, item);
    }

    /// <summary>Shows a text instead of a price, without the icon.</summary>
    public void SetCost(string cost)
    {
        Show(cost, toOrigin: true);
        m_currencyIcon.Reveal(false);
    }

    /// <summary>Remembers the label's own colour before the first price changes it.</summary>
    public void Prepare()
    {
        if (!m_prepared && m_costLabel.Alive())
            (m_prepared, m_defColor) = (true, m_costLabel.Color);
    }

    private void ShowIcon(string name)
    {
        if (!m_currencyIcon.Alive())
            return;
        m_currencyIcon.Node.SetActive(true);
        m_currencyIcon.Name = name;
    }

    /// <param name="toOrigin">Moves a centred label to its parent's origin, until the next price in a currency moves it back</param>
    private void Show(string text, bool canPay = true, bool toOrigin = false)
    {
        if (!m_costLabel.Alive())
            return;
        Prepare();
        if (toOrigin && !m_atOrigin && m_costLabel.Pivot == Pivot.Center)
            (m_atOrigin, m_costLabelPos, m_costLabel.Node.Position) = (true, m_costLabel.Node.Position, Vector3.Zero);
        else if (!toOrigin && m_atOrigin)
            (m_atOrigin, m_costLabel.Node.Position) = (false, m_costLabelPos);
        m_costLabel.Text = text;
        m_costLabel.Color = canPay ? m_defColor : m_shortColor;
    }
}
