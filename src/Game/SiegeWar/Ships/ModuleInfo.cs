/*
 * Shows one module slot of a ship: empty, or with the module's texts, stats, level and running
 * upgrade. The SetInfo overloads end in Show, which stores ship, slot and module, looks up the
 * ship's own module and calls UpdateInfo. UpdateMark draws the sign for a possible upgrade and
 * also runs alone when the player's assets change. Whether the slot is being upgraded is asked of
 * the ship, through IsUpgrading.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The card of one slot for a module.</summary>
public sealed class ModuleInfo : Component
{
    private Node? m_validGroup, m_invalidGroup, m_reproducible;
    private Sprite? m_iconSprite, m_gradeSprite, m_categoryBack;
    private Label? m_nameLabel, m_commentLabel, m_useLabel, m_categoryLabel, m_typeLabel, m_upgradeLabel, m_upgradeMaxLabel;

    /// <summary>Shown together with the level.</summary>
    private Node? m_levelGroup;

    private RemainedTimeDisplayer? m_progressDisplayer;
    private StatInfo? m_statList;

    /// <summary>Null for an empty slot.</summary>
    public ShipModule? Reference { get; private set; }

    /// <summary>
    /// Null for an empty slot, for a ship given only as a model, or when the ship has no such
    /// module in the slot.
    /// </summary>
    public Instance.ShipModule? Instance { get; private set; }

    public uint Slot { get; private set; }

    public Data.Ship? ShipReference { get; private set; }

    public Instance.Ship? ShipInstance { get; private set; }

    public void SetInfo(Data.Ship shipReference, uint slot, ShipModule? moduleReference) => Show(shipReference, null, slot, moduleReference);

    public void SetInfo(Instance.Ship shipInstance, uint slot, ShipModule? moduleReference) => Show(shipInstance.Reference, shipInstance, slot, moduleReference);

    public void SetInfo(Instance.Ship shipInstance, Instance.ShipModule moduleInstance) => SetInfo(shipInstance, moduleInstance.Slot, moduleInstance.Reference);

    private void Show(Data.Ship model, Instance.Ship? ship, uint slot, ShipModule? module)
    {
        (ShipReference, ShipInstance, Slot, Reference) = (model, ship, slot, module);
        // The lookup needs both category and slot, so the slot number alone does not identify a
        // module.
        Instance = module is null ? null : ship?.GetModule(module.Category, (int)slot);
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        m_validGroup.Reveal(Reference is not null);
        m_invalidGroup.Reveal(Reference is null);
        if (Reference is not { } module)
            return;
        // Asked before the level and the stats are drawn, because the call can complete an upgrade
        // and so change them. Without a live displayer the ship is not asked.
        var isUpgrading = m_progressDisplayer.Alive() && IsUpgrading();
        IconTable.SetIconToUISprite(m_iconSprite, module);
        // Grade 3 gives mark_type00_rank03.
        if (m_gradeSprite.Alive())
            m_gradeSprite.Name = Utils.Format("mark_type00_rank{0:00}", module.Grade);
        m_nameLabel.Print(module.Name);
        m_commentLabel.Print(module.Comment);
        m_useLabel.Print(TextTable.Localization($"MODULE_{module.Id}_USE"));
        m_categoryLabel.Print(module.CategoryText);
        m_typeLabel.Print(module.TypeText);
        var color = ColorTable.Get(module.Category.ToString());
        Tint(m_categoryLabel, color);
        Tint(m_categoryBack, color);
        m_upgradeMaxLabel.PrintNumber(ShipModuleUpgradeTable.Instance.MaxUpgradeStep(module));
        // The ship's own module brings its current stats; otherwise those of the model are shown.
        m_statList.OrNull()?.SetStatList(Instance?.StatCollection ?? module.StatCollection);
        (m_levelGroup ?? m_upgradeLabel?.Node).Reveal(Instance is not null);
        // Prints 0 when there is no own module, but the level display was hidden just above in
        // that case.
        m_upgradeLabel.PrintNumber(Instance?.Upgrade ?? 0);
        UpdateMark();
        m_progressDisplayer.Reveal(isUpgrading);
        // ShipInstance cannot be null here, since IsUpgrading is true only with a ship. The
        // displayer gets IsUpgrading as a callback, to ask again later.
        if (isUpgrading)
            m_progressDisplayer!.SetInfo(ShipInstance!.UpgradeModCompletionTime!, ShipInstance.UpgradeModDuration, () => IsUpgrading());
    }

    /// <summary>
    /// A change of currency or materials can alter the result of IsUpgradable, but nothing else on
    /// the card.
    /// </summary>
    protected override void OnCreate() => Bus.Listen(Message.UPDATE_ASSETS, UpdateMark);

    /// <summary>
    /// Checks for the mark itself first, so a card without one skips the ship query and the search
    /// through the inventory. During an upgrade of this slot the mark stays hidden.
    /// </summary>
    private void UpdateMark() => m_reproducible.Reveal(m_reproducible.Alive() && !(m_progressDisplayer.Alive() && IsUpgrading()) && IsUpgradable());

    /// <summary>True when there is a next level and the player has everything that it costs.</summary>
    public bool IsUpgradable() =>
        Instance is not null && PlayerManager.LocalPlayer is { } player && ShipModuleUpgradeTable.Instance.Find(Instance.Reference, Instance.Upgrade + 1) is { } step
        && player.HaveAsset(step.Currency, step.Cost) && step.MaterialList.All(material => player.Inventory.FindWithRef(material.id)?.Count >= material.count);

    public void OnInfo()
    {
        // An empty slot opens nothing. Show sets ShipReference together with Reference, so it is
        // present whenever Reference is.
        if (Reference is not null)
            DialogManager.Open<ModuleInfoDialog>("SHIP_MODULE_DIALOG")?.SetReference(ShipReference!, Slot, Reference);
    }

    /// <summary>Returns whether the module is being upgraded. The call also completes an upgrade whose time is over.</summary>
    private bool IsUpgrading() => Reference is not null && ShipInstance?.IsProgressInModuleUpgrade(Reference.Category, (int)Slot) == true;
}
