using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The deck before a battle for a point of the realm war.</summary>
public abstract class RvRDeck : DeckDialog
{
    protected BattlePointInfo? m_battlePointInfo;
    protected BattlePoint? m_battlePoint;
    protected Charger? m_chargingInfo;

    /// <summary>Explains the battle, and what a victory wins.</summary>
    protected Label? m_ruleLabel;

    protected static bool HasTicket => PlayerManager.LocalPlayer?.RvRTicketCharger is { Current: >= 1 };

    public void OnTicketStore() => TicketStoreDialog.Open(ETICKET_TYPE.RVR_TICKET);

    public virtual void SetInfo(BattlePoint? battlePoint)
    {
        m_battlePoint = battlePoint;
        m_caption = battlePoint?.Reference?.Name ?? "";
        SetCaption(m_caption);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ReadyToFight = false;
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_chargingInfo.OrNull()?.SetCharget(PlayerManager.LocalPlayer?.RvRTicketCharger);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        ReadyToFight = true;
    }

    protected override void UpdateStatus()
    {
        base.UpdateStatus();
        if (m_battlePoint is not { } point)
            return;
        m_battlePointInfo.OrNull()?.SetBattlePoint(point, null);
        if (point.LocalStatus >= 1)
            m_ruleLabel.Print(TextTable.Localization("REALM_SECURED_RULE"));
    }

    /// <summary>Disables the start button, so that no second battle is requested while the first one starts.</summary>
    protected sealed override void Request()
    {
        if (m_battlePoint is not { } point || RvRSystem.Instance is not { } war || !HasBattlefield())
            return;
        ReadyToFight = false;
        Start(war, point);
    }

    protected abstract void Start(RvRSystem war, BattlePoint point);

    protected override bool OnRequestFailed(int error)
    {
        ReadyToFight = true;
        return true;
    }

    /// <summary>Draws the opponent's element. The player chooses one in <see cref="RvRMatchInfoDialog"/>, when both are presented.</summary>
    protected override void EnterToBattleField()
    {
        RvRSystem.Instance!.CurBattlePoint = m_battlePoint;
        RvRSystem.OpponentAttrBonusType = (RvRConfigure.AttrBonusType)GameRandom.Range(0, (int)RvRConfigure.AttrBonusType.Acid);
        RvRSystem.LocalAttrBonusType = RvRConfigure.AttrBonusType._None;
        base.EnterToBattleField();
    }
}
