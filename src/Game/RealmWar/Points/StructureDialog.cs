/*
 * Holds what a dialog on a point of the board needs: the point, the board, its structure and the
 * callbacks. SetBattlePoint has to run before the other methods use them; it takes the focus in
 * the war's system and runs the two update methods, which derived dialogs can extend. Closing
 * gives up the focus and calls the close callback. The back key is barred from creation until the
 * dialog has opened.
 */
using OVMod.Entity.Tile;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The dialog of a point in focus. When it closes, the board returns to the overview.</summary>
public class StructureDialog : Dialog
{
    protected TechInfo? m_info;

    /// <summary>The technology of the player's realm that the structure stands for, if any.</summary>
    [Names("tb_rvr_technology")]
    protected string m_techId = "";
    protected BattlePointInfo? m_battlePointInfo;
    protected Charger? m_teleportChargingInfo;

    protected RvRPlanarFigure m_figure = null!;
    protected BattlePoint m_battlePoint = null!;
    protected Structure? m_structureEntity;
    protected Action<BattlePoint>? m_moveCallback, m_teleportCallback;
    private Action? m_closeCallback;

    protected static RvRSystem War => RvRSystem.Instance!;

    protected static LocalPlayer Player => PlayerManager.LocalPlayer!;

    /// <summary>
    /// Looked up at each read, so it follows the local realm's current state.
    /// </summary>
    private Technology? Technology => War.LocalRealm.GetTechnology(m_techId);

    public virtual void SetBattlePoint(BattlePoint battlePoint, RvRPlanarFigure figure, Structure? structureEntity,
        Action<BattlePoint>? moveCallback, Action<BattlePoint>? teleportCallback, Action? closeCallback)
    {
        (m_battlePoint, m_figure, m_structureEntity) = (battlePoint, figure, structureEntity);
        (m_moveCallback, m_teleportCallback, m_closeCallback) = (moveCallback, teleportCallback, closeCallback);
        War.FocusedPoint = battlePoint;
        UpdateData();
        UpdateBattlePointInfo();
    }

    /// <summary>The other realm's structures take no donations.</summary>
    public virtual void UpdateData()
    {
        // Hidden without a technology or when the row names the opponent's realm. A point of
        // neither realm passes, and so does one without a row.
        m_info.Reveal(Technology is not null && m_battlePoint.Reference?.Realm != War.OpponentRealm.Type);
        m_info?.SetTech(Technology);
    }

    public virtual void UpdateBattlePointInfo() => m_battlePointInfo?.SetBattlePoint(m_battlePoint, m_figure);

    public void OnSupply()
    {
        if (Technology is not { } technology)
            return;
        // No next level means that the technology is at its maximum, so a message takes the place
        // of the donation dialog.
        if (technology.NextReference is null)
            Tell("RVR_TECH_IS_MAX_LEVEL", technology.CurReference?.Name);
        else
            DialogManager.Open<RealmTechInfoDialog>("REALM_TECH_INFO_DIALOG")?.SetTechnology(technology);
    }

    protected static void Tell(string textId, params ReadOnlySpan<object?> values) => DialogManager.MessageIndirect(TextTable.Format(textId, values));

    /// <summary>True when the back key waits for the server's news of the point.</summary>
    protected virtual bool AwaitsNews => false;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Barred here and allowed in OnOpened, so that the back key can't interrupt the opening.
        DialogManager.AllowBackKey(false);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        // A derived dialog that awaits news keeps the key barred after the opening and must allow
        // it once the news is there; otherwise it stays barred until OnDisable.
        DialogManager.AllowBackKey(!AwaitsNews);
    }

    /// <summary>Nothing that covers or follows the dialog is without the back key.</summary>
    protected override void OnDisable()
    {
        DialogManager.AllowBackKey(true);
        base.OnDisable();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_teleportChargingInfo?.SetCharget(Player.TeleportTicketCharger);
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        // Comes before the callback, which therefore finds no focused point and may set a new one.
        LetGo();
        m_closeCallback?.Invoke();
    }

    protected override void OnDestroy()
    {
        // A closing dialog has already let go in OnPrepareToClose. Another one may have taken the
        // focus since, and clearing it again would drop that one's point.
        if (!IsClosing)
            LetGo();
        base.OnDestroy();
    }

    /// <summary>
    /// Unlike War, this accepts a missing system, which matters when the dialog is destroyed after
    /// it.
    /// </summary>
    private static void LetGo() => RvRSystem.Instance?.FocusedPoint = null;
}
