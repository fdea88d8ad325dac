using OVMod.Engine.Ui;

namespace OVMod.UI;

// For battles that cost energy and give rewards.
public abstract partial class DeckDialog
{
    private Cost? m_energyCost;

    private bool HasEnergy => (int)(PlayerManager.LocalPlayer?.EnergyCharger?.Current ?? 0) >= (m_stage?.Energy ?? 0);

    protected bool CheckEnergy()
    {
        if (HasEnergy)
            return true;
        DialogManager.Notice("NOT_ENOUGH_ENERGY_POINTS", () =>
        {
            if (IsShort())
                PurchaseDialog.OfferEnergy(IsShort);
        });
        return false;

        bool IsShort() => this.Alive() && !IsClosing && !HasEnergy; // the player may have left or bought some meanwhile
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
