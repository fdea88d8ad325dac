/*
 * Presents catalogue units with a model and the player's blueprint count. OnStart gives
 * SetCharacter to the list panel as its select handler and then has the list filled; a selection
 * updates the base page, the blueprint card and the showcase in that order. The showcase is shown
 * and hidden with the page and cleared when the page is destroyed. GalleryInfo computes its marks
 * from the local player's inventories and repeats this when Bus reports a change of items or
 * units.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.Gallery;

/// <summary>The catalogue of all units: the chosen one stands on the stand as it leaves the yard.</summary>
public sealed class GalleryDialog : CharRankDialog
{
    private const float GrowSeconds = 3, StartScale = 0.9f;

    private CharListPanel? m_listPanel;

    /// <summary>The blueprints of the chosen one, beside the button that builds it.</summary>
    private GalleryInfo? m_blueprintInfo;
    private readonly Showcase m_showcase = new();

    public override void SetCharacter(Character row)
    {
        base.SetCharacter(row);
        m_blueprintInfo.OrNull()?.SetCharacter(row);
        // Without a model from the showcase there is nothing to animate; the card and the base
        // page are already updated by then.
        if (m_showcase.Show(row) is not { } machine)
            return;
        machine.TouchReaction();
        // The small scale has to be set before the tween starts, so that the model grows from 0.9
        // to full size.
        machine.Node.Scale = new Vector3(StartScale);
        OVTransform.ScaleTo(machine.Node, Vector3.One, GrowSeconds);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_listPanel.OrNull()?.SetSelectHandler(SetCharacter);
        m_listPanel.OrNull()?.UpdateList();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        LobbyNavigationDialog.Show(false);
        m_showcase.SetVisible(true);
    }

    protected override void OnDisable()
    {
        m_showcase.SetVisible(false);
        LobbyNavigationDialog.Show(true);
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        m_showcase.Clear();
        base.OnDestroy();
    }
}

/// <summary>A card of the catalogue: whether the player has such a unit, and how many of its blueprints.</summary>
public sealed class GalleryInfo : CharInfo
{
    private static readonly Color s_enough = new(1, 0.92f, 0.016f);

    private Node? m_cover, m_materialGroup;
    private ProgressBar? m_materialSlider;
    private Label? m_materialCountLabel;

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        if (DBCharacter is not { } row || PlayerManager.LocalPlayer is not { } player)
            return;
        // Looks for the group and not the id, so owning another unit of the same group also
        // removes the cover.
        m_cover.Reveal(player.CharacterInventory.FindWithGroup(row.Group) is null);
        var materials = CombinationTable.Instance.Find(row.Id)?.MaterialList ?? [];
        m_materialGroup.Reveal(materials.Count > 0);
        // Only the first material is counted. An empty list ends here, with the group already
        // hidden.
        if (materials is not [var blueprint, ..])
            return;
        var owned = player.Inventory.FindWithRef(blueprint.id)?.Count ?? 0;
        m_materialCountLabel.Print(Utils.Format("{0}/{1}", owned, blueprint.count));
        m_materialCountLabel.OrNull()?.Color = owned < blueprint.count ? Color.White : s_enough;
        // With 15 of 20 the bar stands at 0.75, and a surplus stays at 1. Testing for enough first
        // also keeps a required count of 0 out of the division.
        m_materialSlider.Fill(owned >= blueprint.count ? 1 : (float)owned / blueprint.count);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ITEM_LIST, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, UpdateStatus);
    }
}
