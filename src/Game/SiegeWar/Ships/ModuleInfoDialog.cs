/*
 * Shows one module slot of a ship and lets the player upgrade the module or pay to finish an
 * upgrade that is running. SetReference must come first: it stores ship, slot and module together
 * and calls UpdateInfo, which looks up the next level, compares the stats and sets the controls.
 * OnUpgrade and OnImmUpgrade put a question to the player before they send a request to the
 * server. The page is redrawn on Renew, after an upgrade has started, and when one ends on the
 * shown ship.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>A module and, on an owned ship, its next level.</summary>
public sealed class ModuleInfoDialog : ConsumeDialog
{
    private ModuleInfo? m_moduleInfo;
    private Node? m_upgradeGroup, m_progressGroup;

    /// <summary>Says why the module cannot be upgraded.</summary>
    private Label? m_guideLabel;

    private Label? m_upgradeTimeLabel;
    private Cost? m_upgradeCost, m_hurryCost;
    private Button? m_upgradeButton;
    /// <summary>
    /// The price last written to m_hurryCost, so that OnUpdate sets the widget only when the price
    /// has changed.
    /// </summary>
    private int m_shownPrice;
    private ComparedStatList? m_comparedStatList;

    /// <summary>The values alone, for a module that has no next level here.</summary>
    private Node? m_currentStats;
    /// <summary>
    /// The step that OnUpgrade would order; null while this slot is upgrading or has no next level.
    /// </summary>
    private ShipModuleUpgrade? m_upgradeInfo;

    public uint Slot { get; private set; }

    public Data.Ship? ShipReference { get; private set; }

    public Instance.Ship? ShipInstance { get; private set; }

    public ShipModule? ModuleReference { get; private set; }

    /// <summary>
    /// False until SetReference has run: without a ShipInstance the arguments are not evaluated, so
    /// the null ModuleReference is not touched.
    /// </summary>
    private bool IsRunningHere => ShipInstance?.IsProgressInModuleUpgrade(ModuleReference!.Category, (int)Slot) == true;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<Instance.Ship>(Message.SHIP_MODULE_UPGRADE_END, OnUpgradeEnd);
    }

    public void SetReference(Data.Ship shipReference, uint slot, ShipModule moduleReference)
    {
        (ShipReference, ShipInstance, Slot, ModuleReference) = (shipReference, Owned(shipReference), slot, moduleReference);
        UpdateInfo();
    }

    protected override void Renew()
    {
        // UpdateInfo relies on ModuleReference, which is null until SetReference has run.
        if (ModuleReference is not null)
            UpdateInfo();
    }

    private void UpdateInfo()
    {
        var module = ModuleReference!;
        // Null when the player does not own the ship or GetModule finds nothing in the slot; both
        // cases get the same guide text below.
        var fitted = ShipInstance?.GetModule(module.Category, (int)Slot);
        if (ShipInstance is null)
            m_moduleInfo?.SetInfo(ShipReference!, Slot, module);
        else
            m_moduleInfo?.SetInfo(ShipInstance, Slot, module);
        // A module with Upgrade 2 looks for the row of 3; when there is none, it is at the top.
        var next = fitted is null ? null : ShipModuleUpgradeTable.Instance.Find(module, fitted.Upgrade + 1);
        Compare(fitted?.StatCollection ?? module.StatCollection, next);
        m_guideLabel.Print(next is not null ? "" : TextTable.Format(fitted is null ? "DOCK_MODULE_NOT_OWNED" : "DOCK_MODULE_AT_TOP"));
        UpdateUpgradeControl(next);
    }

    private void UpdateUpgradeControl(ShipModuleUpgrade? next)
    {
        var isRunning = IsRunningHere;
        ClearMaterials();
        // While an upgrade runs here the next step is dropped, which also makes OnUpgrade return
        // at once.
        m_upgradeInfo = isRunning ? null : next;
        m_progressGroup.Reveal(isRunning);
        m_upgradeGroup.Reveal(m_upgradeInfo is not null);
        if (m_upgradeInfo is not { } step)
            return;
        m_upgradeCost?.SetCost(step.Cost, step.Currency);
        m_upgradeTimeLabel.Print(TextTable.MakeTimeText(step.Time * 60));
        foreach (var material in step.MaterialList)
            AddMaterial(material.id, material.count);
        UpdateMaterialList();
        // Comes after the material list is filled, because CanPay also asks IsEnoughMaterials.
        m_upgradeButton.ShowReadiness(CanPay(step));
    }

    private bool CanPay(ShipModuleUpgrade step) => PlayerManager.LocalPlayer?.HaveAsset(step.Currency, step.Cost) == true && IsEnoughMaterials();

    private void Compare(Stats.Collection? now, ShipModuleUpgrade? next)
    {
        m_currentStats.Reveal(next is null);
        m_comparedStatList.Reveal(next is not null);
        if (next is null)
            return;
        // The sum starts from the module's own stats, not from those of the fitted one, so the row
        // of next.Iid has to hold the whole gain up to that level.
        var then = new Stats.Collection(ModuleReference!.StatCollection);
        then.Add(ShipModuleUpgradeStatTable.Instance.Find(next.Iid));
        m_comparedStatList?.SetStatList(now);
        m_comparedStatList?.SetCompareStatList(then, null);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (IsRunningHere && ShipInstance!.CalculateImmModuleUpgradeBuildCost() is var price && price != m_shownPrice)
            m_hurryCost.OrNull()?.SetCost(m_shownPrice = price, EPOINT_TYPE.CASH_POINTS);
    }

    public void OnUpgrade()
    {
        if (ShipInstance is not { } ship || m_upgradeInfo is not { } step || ModuleReference is not { } module)
            return;
        // An upgrade in this slot would have left m_upgradeInfo null, so this wider question, with
        // no definite category or slot, is there for one elsewhere on the ship.
        if (ship.IsProgressInModuleUpgrade(ESHIP_MODULE_CATEGORY.SHIP_MODULE_UNKNOWN, -1))
            DialogManager.Notice("BATTLESHIP_MODULE_UPGRADE_TIP");
        else if (!CanPay(step))
            UpgradePlan.TellShortage(step.Currency, step.Cost, m_materialList);
        else
            DialogManager.ConsumeMessageIndirect(TextTable.Format("BATTLESHIP_MODULE_UPGRADE_MESSAGE", module.Name), step.Currency, step.Cost, () =>
                ServerCall.Send((http, answer) => http.ReqShipModuleUpgrade(ship, module.Category, (byte)Slot, answer), () =>
                {
                    // The page may be gone when the answer comes; the notice is shown all the
                    // same.
                    this.OrNull()?.UpdateInfo();
                    DialogManager.NoticeIndirect(TextTable.Format("BATTLESHIP_MODULE_UPGRADE_START", module.Name));
                }));
    }

    public void OnImmUpgrade()
    {
        if (ShipInstance is not { } ship || ModuleReference is not { } module || !IsRunningHere)
            return;
        Hurry(TextTable.Format("BATTLESHIP_IMM_MODULE_UPGRADE_MESSAGE", module.Name), ship.CalculateImmModuleUpgradeBuildCost(), () =>
        {
            // The time may have run out while the dialog was open.
            if (IsRunningHere)
                ServerCall.Send((http, answer) => http.ReqShipModuleUpgradeEnd(ship, module.Category, (byte)Slot, answer), () =>
                {
                    // Nothing is redrawn here; OnUpgradeEnd does that on SHIP_MODULE_UPGRADE_END.
                    Flash(0.5f);
                    DialogManager.NoticeIndirect(TextTable.Format("BATTLESHIP_MODULE_COMPLETE_MESSAGE", module.Name, ship.GetModuleUpgrade(module.Category, (int)Slot)));
                });
        });
    }

    private void OnUpgradeEnd(Instance.Ship ship)
    {
        if (ship == ShipInstance)
            UpdateInfo();
    }
}
