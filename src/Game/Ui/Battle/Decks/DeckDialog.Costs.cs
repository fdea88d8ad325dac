using OVMod.Engine.Ui;

namespace OVMod.UI;

// For battles that cost energy and give rewards.
public abstract partial class DeckDialog
{
    /// <summary>The colour of the cost when the player has too little energy.</summary>
    private Color m_shortColor = new(1, 0, 0);
    private Color m_costColor;
    private Label? m_costLabel;

    private bool HasEnergy => (int)(PlayerManager.LocalPlayer?.EnergyCharger?.Current ?? 0) >= (m_stage?.Energy ?? 0);

    /// <summary>Shows the stage's energy cost, in another colour while the player has too little.</summary>
    protected void ShowEnergyCost(Label? label)
    {
        label.PrintNumber(m_stage?.Energy ?? 0);
        if (m_costLabel is null && label.Alive())
            (m_costLabel, m_costColor) = (label, label.Color);
        ColourCost();
    }

    private void ColourCost()
    {
        if (m_costLabel.Alive())
            m_costLabel.Color = HasEnergy ? m_costColor : m_shortColor;
    }

    protected bool CheckEnergy()
    {
        if (HasEnergy)
            return true;
        DialogManager.Notice("NOT_ENOUGH_ENERGY_POINTS", () =>
        {
            if (this.Alive() && !IsClosing) // the player may have left meanwhile
                PurchaseDialog.OfferEnergy();
        });
        return false;
    }

    /// <summary>Returns false when hangar or inventory is full, so that rewards would not fit.</summary>
    protected bool CheckRoom()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return false;
        if (player.CharacterInventory.Count >= player.CharInvenSize)
            DialogManager.OptionalMessage("NOT_ENOUGH_SPACE_FOR_UNIT_TO_RECEIVE_REWARD", OnSelectedHangar)?.LeadOn();
        else if (player.Inventory.Count >= player.ItemInvenSize)
            DialogManager.OptionalMessage("NOT_ENOUGH_SPACE_FOR_ITEM_TO_RECEIVE_REWARD", () => DialogManager.Open("INVENTORY_DIALOG"))?.LeadOn();
        else
            return true;
        return false;
    }
}
