/*
 * Aims a cannon at a target point and fires it through the war's system, locking the controls
 * during both. The SetTarget with four arguments only stores its values and must run before
 * OnStart, which calls the other SetTarget to show the target, start the lock and turn cannon and
 * camera. OnFire looks for a hindrance and otherwise calls Fire, whose callback locks the controls
 * again and plays the shot. Closing stops the cannon and ends the board's focused mode.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Entity.Tile;
using OVMod.SubSystem;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.UI.RvR;

/// <summary>
/// Aims a cannon at a planet and fires it, with the camera beside the barrel. The dialog cannot be closed while the cannon
/// turns or fires. Its template hides the lobby's bar with a <see cref="LobbyNavigationHider"/>.
/// </summary>
public sealed class CannonActivatorDialog : Dialog
{
    private const float AimSeconds = 2, FireSeconds = 5;

    private BattlePointInfo? m_targetBattlePointInfo;
    private ItemInfo? m_requiredItemInfo;
    private Label? m_requiredCountLabel;
    private Button? m_fireButton;

    /// <summary>Shown while the player may act.</summary>
    private Panel[] m_controlPanelArray = [];

    private RvRPlanarFigure m_figure = null!;
    private BattlePoint m_battlePoint = null!, m_targetBattlePoint = null!;
    /// <summary>
    /// Null when the structure is not a Cannon. The locks and the activation work without it; just
    /// the turning, the camera ride and the shot are left out.
    /// </summary>
    private Cannon? m_cannonEntity;
    /// <summary>
    /// Begins as true, so the dialog can neither fire nor be left before the first aim has ended.
    /// </summary>
    private bool m_progressing = true;

    public void SetTarget(RvRPlanarFigure figure, BattlePoint battlePoint, Structure? structure, BattlePoint target) =>
        (m_figure, m_battlePoint, m_cannonEntity, m_targetBattlePoint) = (figure, battlePoint, structure as Cannon, target);

    public void SetTarget(BattlePoint target)
    {
        m_targetBattlePoint = target;
        m_targetBattlePointInfo?.SetBattlePoint(target);
        // The lock starts before the check below, so it runs its course even when there is no
        // planet or cannon to turn.
        Work(AimSeconds);
        if (m_figure.InstantiateStructure(target)?.Node is not { } planet || !m_cannonEntity.Alive())
            return;
        m_cannonEntity.Ready(planet);
        m_figure.Ride(m_cannonEntity.Seat(planet), planet.WorldPosition);
    }

    /// <summary>
    /// Without a configured count, required is 0 and the items can't hinder a shot. A missing
    /// player counts as owning none.
    /// </summary>
    public Item? GetRequiredItemInfo(out uint count, out uint required)
    {
        var id = Configure.Instance.GetString("RVR_CANNON_REQUIRED_ITEM_ID", "");
        required = (uint)Configure.Instance.GetInteger("RVR_CANNON_REQUIRED_ITEM_COUNT", 0);
        count = PlayerManager.LocalPlayer?.Inventory.CountWithRef(id) ?? 0;
        return ItemTable.Instance.Find(id);
    }

    public void OnFire()
    {
        if (m_progressing)
            return;
        if (Hindrance() is { } reason)
            DialogManager.MessageIndirect(reason);
        else
            Fire();
    }

    public override bool MayLeave => !m_progressing;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.ListenFor(this, Message.UPDATE_ITEM_LIST, UpdateRequiredItem);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateRequiredItem();
        SetTarget(m_targetBattlePoint);
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        m_cannonEntity.OrNull()?.Stop();
        // The focus ends for the cannon's own point, not for the target.
        if (m_figure.Alive())
            m_figure.SetFocusedMode(m_battlePoint, false);
    }

    /// <summary>
    /// Gives the first reason not to fire, or null when there is none: a secured target, then too
    /// small a share of the cannon's own point, then missing items. The permit is a fraction and
    /// the message wants a percentage, so a permit of 0.75 would read as 75.
    /// </summary>
    private string? Hindrance()
    {
        var item = GetRequiredItemInfo(out var count, out var required);
        return m_targetBattlePoint.LocalStatus >= 1 ? TextTable.Localization("THIS_PLANET_IS_ALREADY_SECURED")
            : m_battlePoint.LocalStatus < RvRSystem.CannonPermit ? TextTable.Format("CANNOT_ACTIVATE_CANNON", (int)(RvRSystem.CannonPermit * 100))
            : count < required ? TextTable.Format("NOT_ENOUGH_REQUIRED_ITEM", item?.Name) : null;
    }

    private void UpdateRequiredItem()
    {
        var item = GetRequiredItemInfo(out var count, out var required);
        m_requiredItemInfo?.SetDBItem(item);
        // With 2 of 5 the owned number is wrapped in a colour code; with 5 of 5 it is plain.
        m_requiredCountLabel.Print(Utils.Format(count < required ? "[FF5A4F]{0:n0}[-]/{1:n0}" : "{0:n0}/{1:n0}", count, required));
    }

    private void Fire()
    {
        // Read before the request, as the callback needs the difference that the shot made.
        var before = m_targetBattlePoint.LocalStatus;
        RvRSystem.Instance!.ActivateCannon(m_targetBattlePoint.Id, () =>
        {
            // The answer may come when the dialog is closing or gone, and must not start a new
            // lock or shot then.
            if (!this.Alive() || IsClosing)
                return;
            Work(FireSeconds);
            if (!m_cannonEntity.Alive())
                return;
            // It fires for one second, so the damage that is shown adds up to the points that were won.
            m_cannonEntity.m_damagePerSeconds = Math.Max(0, m_targetBattlePoint.LocalStatus - before) * m_targetBattlePoint.MaxPoint;
            // If the status rose from 0.25 to 0.5 and MaxPoint is 1000, the damage is 250. A
            // status that fell meanwhile gives 0 rather than a negative value.
            m_cannonEntity.Fire();
        });
    }

    /// <summary>Hides the controls for the given seconds.</summary>
    private void Work(float seconds)
    {
        ShowControls(false);
        Delay(seconds, () => ShowControls(true));
    }

    private void ShowControls(bool show)
    {
        m_progressing = !show;
        // Checked anew at each change, so after a shot the button follows the current item count
        // and status.
        m_fireButton.ShowReadiness(Hindrance() is null);
        foreach (var panel in m_controlPanelArray)
        {
            panel.Node.SetActive(show);
            if (show)
                panel.Open();
        }
    }
}
