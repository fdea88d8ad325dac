/*
 * Extends a unit's card with ownership and blueprint progress. UpdateStatus lets the base class
 * draw the card, then compares the player's inventories with the unit's entry in CombinationTable.
 * OnCreate subscribes it to changes of items and units, so an open card follows them.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Gallery;

/// <summary>A card that also shows whether the player owns such a unit, and how many of its blueprints.</summary>
public sealed class GalleryInfo : CharInfo
{
    private static readonly Color s_enough = new(1, 0.92f, 0.016f);

    private Node? m_cover, m_materialGroup;
    private ProgressBar? m_materialSlider;
    private Label? m_materialCountLabel;

    /// <summary>Where the blueprints are found.</summary>
    private Label? m_materialSourceLabel;

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        if (DBCharacter is not { } row || PlayerManager.LocalPlayer is not { } player)
            return;
        // Any unit of the same group counts as owned, not just this very row.
        m_cover.Reveal(player.CharacterInventory.FindWithGroup(row.Group) is null);
        var materials = CombinationTable.Instance.Find(row.Id)?.MaterialList ?? [];
        m_materialGroup.Reveal(materials.Count > 0);
        // Only the first material is counted. Without one, the group has just been hidden and its
        // labels need no update.
        if (materials is not [var blueprint, ..])
            return;
        var owned = player.Inventory.FindWithRef(blueprint.id)?.Count ?? 0;
        m_materialCountLabel.Print(Utils.Format("{0}/{1}", owned, blueprint.count));
        m_materialCountLabel.OrNull()?.Color = owned < blueprint.count ? Color.White : s_enough;
        if (m_materialSourceLabel.Alive())
            m_materialSourceLabel.Text = ItemSource.Of(ItemTable.Instance.Find(blueprint.id));
        // Testing for enough first also avoids a division by zero when the count is 0. The cast
        // keeps the fraction: 3 of 4 gives 0.75.
        m_materialSlider.Fill(owned >= blueprint.count ? 1 : (float)owned / blueprint.count);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ITEM_LIST, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, UpdateStatus);
    }
}

/// <summary>A row of <see cref="GalleryInfo"/> cards.</summary>
public sealed class GalleryListElement : CharListElement;
