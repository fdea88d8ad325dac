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

    /// <summary>Whether the player can pay the shown price; null for a price in items, and for a text.</summary>
    private Func<Instance.LocalPlayer, bool>? m_isPayable;

    public void SetCost(double cost, EPOINT_TYPE currencyType)
    {
        Show(Utils.Format("{0:n0}", cost));
        ShowIcon(currencyType.ToString());
        m_isPayable = player => player.HaveAsset(currencyType, cost);
        Check();
    }

    public void SetCost(double cost, ETICKET_TYPE ticketType)
    {
        Show(Utils.Format("{0:n0}", cost));
        ShowIcon(ticketType.ToString());
        m_isPayable = player => (int)(player.GetTicketCharger(ticketType)?.Current ?? 0) >= cost;
        Check();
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
            (m_prepared, m_defColor) = (true, Colour);
    }

    /// <summary>Follows the balances, and tickets that refill with time.</summary>
    protected override void OnUpdate() => Check();

    /// <summary>The colour of the amount. A button that changes it with its state gets the one for its normal state.</summary>
    private Color Colour
    {
        get => m_costLabel!.Get<StateStyle>()?.Normal ?? m_costLabel!.Color;
        set
        {
            if (m_costLabel!.Get<StateStyle>() is { } style)
                style.Normal = value;
            else
                m_costLabel!.Color = value;
        }
    }

    private void Check()
    {
        if (!m_autoCheck || !m_costLabel.Alive() || m_isPayable is null || PlayerManager.LocalPlayer is not { } player)
            return;
        var colour = m_isPayable(player) ? m_defColor : m_shortColor;
        if (Colour != colour)
            Colour = colour;
    }

    private void ShowIcon(string name)
    {
        if (!m_currencyIcon.Alive())
            return;
        m_currencyIcon.Node.SetActive(true);
        m_currencyIcon.Name = name;
    }

    /// <param name="toOrigin">Moves a centred label to its parent's origin, until the next price in a currency moves it back. A label in a table stays there.</param>
    private void Show(string text, bool toOrigin = false)
    {
        m_isPayable = null;
        if (!m_costLabel.Alive())
            return;
        Prepare();
        if (toOrigin && !m_atOrigin && m_costLabel.Pivot == Pivot.Center && m_costLabel.Node.Parent?.Get<Engine.Ui.Table>() is null)
            (m_atOrigin, m_costLabelPos, m_costLabel.Node.Position) = (true, m_costLabel.Node.Position, Vector3.Zero);
        else if (!toOrigin && m_atOrigin)
            (m_atOrigin, m_costLabel.Node.Position) = (false, m_costLabelPos);
        m_costLabel.Text = text;
        Colour = m_defColor;
    }
}
