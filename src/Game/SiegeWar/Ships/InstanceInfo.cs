/*
 * Adds the state of the player's own ship to the model card: its upgrade step, a running upgrade
 * with time and price, and its modules. Show chooses between SetInstance and SetReference, and
 * both set Instance before calling the base, because the overrides here branch on it. UpdateInfo
 * redraws the card and OnUpdate then keeps the countdown running. Bus messages lead back to
 * SetInstance when the model has been built, or to UpdateInfo when the shown ship has changed.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using static OVMod.UI.Ship.Dock;

namespace OVMod.UI.Ship;

/// <summary>The card of a battleship. If the player owns it, the card also shows its upgrades and the levels of its modules.</summary>
public sealed class InstanceInfo : ReferenceInfo
{
    private Label? m_upgradeLabel, m_maxUpgradeLabel, m_upProgressingTimeLabel;
    private Node? m_upgradeGroup, m_upAvailableGroup, m_upProgressingGroup;
    private ProgressBar? m_upProgressingSlider;
    private Cost? m_hurryCost;
    private TimeLeft m_countdown;
    /// <summary>
    /// Set by UpdateInfo, so that OnUpdate can return at once for a card without a running upgrade.
    /// </summary>
    private bool m_isUpgrading;

    public Instance.Ship? Instance { get; private set; }

    /// <summary>
    /// Falls back to the model's stats when no owned ship is shown.
    /// </summary>
    protected override Stats.Collection? ShownStats => Instance?.FinalStatList ?? base.ShownStats;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<Instance.Ship>(Message.BATTLESHIP_BUILD_END, OnBuilt);
        foreach (var key in (string[])[Message.BATTLESHIP_UPGRADE_START, Message.BATTLESHIP_UPGRADE_COMPLETED, Message.SHIP_MODULE_UPGRADE_START, Message.SHIP_MODULE_UPGRADE_END])
            Bus.Listen<Instance.Ship>(key, OnChanged);
    }

    public void SetInstance(Instance.Ship? ship, BattleshipListPanel? listPanel = null)
    {
        Instance = ship;
        // Calls the base version on purpose: the override in this class would set Instance back to
        // null.
        base.SetReference(ship?.Reference, ship?.Upgrade ?? 0, listPanel);
    }

    /// <summary>Shows a battleship model that the player does not own.</summary>
    public override void SetReference(Data.Ship? battleShip, uint upgrade = 0, BattleshipListPanel? listPanel = null)
    {
        Instance = null;
        base.SetReference(battleShip, upgrade, listPanel);
    }

    /// <summary>Shows the player's own ship of a model if there is one, or else the model.</summary>
    public void Show(Data.Ship model, BattleshipListPanel? listPanel = null)
    {
        if (Owned(model) is { } ship)
            SetInstance(ship, listPanel);
        else
            SetReference(model, 0, listPanel);
    }

    public override void UpdateInfo()
    {
        m_isUpgrading = Instance?.IsProgressInUpgrade() == true;
        // For a model that is not owned, the step passed to SetReference is kept.
        Upgrade = Instance?.Upgrade ?? Upgrade;
        base.UpdateInfo();
        m_upgradeGroup.Reveal(Instance is { IsUpgradable: true });
        m_upAvailableGroup.Reveal(!m_isUpgrading);
        m_upProgressingGroup.Reveal(m_isUpgrading);
        // Step 0 prints nothing, step 3 prints "+3".
        m_upgradeLabel.Print(Instance is not { Upgrade: > 0 } ? "" : Utils.Format("+{0}", Instance.Upgrade));
        m_maxUpgradeLabel.Print(Instance is null ? "" : Utils.Format("{0}", Instance.MaxUpgradeStep));
        // Forces OnUpdate to print the time even if its second is unchanged, as when the card
        // passes to another ship with the same time left.
        m_countdown = default;
        OnUpdate();
    }

    protected override bool UpdateModule(ESHIP_MODULE_CATEGORY category, uint slot, ModuleInfo? moduleInfo, ShipModule? moduleReference)
    {
        // Only an owned ship with a live slot card is handled here, so that the card can show the
        // level of the ship's own module.
        if (!moduleInfo.Alive() || Instance is null)
            return base.UpdateModule(category, slot, moduleInfo, moduleReference);
        moduleInfo.SetInfo(Instance, slot, moduleReference);
        return true;
    }

    protected override void UpdateMarks(OwnedChecker marks, Data.Ship ship)
    {
        if (Instance is null)
            base.UpdateMarks(marks, ship);
        else
            marks.SetBattleship(Instance);
    }

    protected override void OnUpdate()
    {
        // The upgrade can end between two redraws, so the ship is asked again. The countdown comes
        // last because calling it records the second as shown; after that the price and the slider
        // change once per second.
        if (!m_isUpgrading || Instance is not { } ship || !ship.IsProgressInUpgrade() || !m_countdown.Show(m_upProgressingTimeLabel, ship.UpgradeTime))
            return;
        m_hurryCost.OrNull()?.SetCost(ship.CalculateImmediatelyUpgradeCost(), EPOINT_TYPE.CASH_POINTS);
        // The row is stored under the step before the target: a ship on its way to step 4 uses row
        // 3. With a Time of 10 minutes and 150 seconds left, the slider is 1 - 150 / 600 = 0.75. A
        // Time of 0 is skipped, as it would divide by zero.
        if (m_upProgressingSlider.Alive() && ShipUpgradeTable.Instance.Find(ship.RefId, ship.UpgradeTarget - 1) is { Time: > 0 } step)
            m_upProgressingSlider.Value = 1 - (float)(ship.UpgradeTime / (step.Time * 60));
    }

    public void OnUpgrade()
    {
        if (Instance is not null)
            DialogManager.Open<BattleshipUpgradeDialog>("UPGRADE_SHIP_DIALOG")?.SetSource(Instance);
    }

    public void OnUpgradeImmediatelyCompletion()
    {
        if (Instance is not { } ship)
            return;
        // The price is worked out when the question opens, and Hurry checks the player's crystals
        // against that same amount after a yes.
        Hurry(TextTable.Format("BATTLESHIP_IMM_UPGRADE_MESSAGE"), ship.CalculateImmediatelyUpgradeCost(), () =>
        {
            // The time may have run out while the dialog was open.
            if (ship.IsProgressInUpgrade())
                ServerCall.Send((http, answer) => http.ReqShipUpgradeEnd(ship, answer), () =>
                {
                    DialogManager.Notice("BATTLESHIP_BUILD_COMPLETION_MESSAGE");
                    Flash(1);
                });
        });
    }

    private void OnBuilt(Instance.Ship ship)
    {
        // Turns a card that showed the bare model into the card of the new ship, and keeps the
        // list panel it belongs to.
        if (ship.RefId == Reference?.Id)
            SetInstance(ship, m_listPanel);
    }

    private void OnChanged(Instance.Ship ship)
    {
        // The messages concern any of the player's ships, so the others are ignored.
        if (ship == Instance)
            UpdateInfo();
    }
}
