/*
 * Adds realms, ranks and the element bonus to the match dialog. The two update methods run the
 * base version first and then fill their own side. The four selection methods lead to SetBuff,
 * which marks the choice, disables the buttons, stores the type in the war's system and then tells
 * the listeners over the bus.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;
using AttrBonusType = OVMod.RvRConfigure.AttrBonusType;

namespace OVMod.UI.RvR;

/// <summary>Both captains with their realms and ranks. Before a battle of teams the player picks an element here, once.</summary>
public class RvRMatchInfoDialog : MatchInfoDialog
{
    public sealed class AttrBonus
    {
        public AttrBonusType m_type;
        public Button? m_button;
        public Node? m_activeObject;
    }

    private const float NoticeSeconds = 1.5f, GrowSeconds = 0.5f, ChosenScale = 1.1f;

    private RealmInfo? m_localRealmInfo, m_opponentRealmInfo;
    private RvRRankInfo? m_localRankInfo, m_opponentRankInfo;

    /// <summary>Shown instead of the opponent when that is the invader.</summary>
    private Node? m_gaussGroup;
    /// <summary>
    /// Entries are matched by their type, so their order does not matter.
    /// </summary>
    private AttrBonus[] m_attrBonuseTable = [];
    private Sprite? m_opponentAttrBonus;

    public void OnSelectedHeat() => SetBuff(AttrBonusType.Heat);

    public void OnSelectedCold() => SetBuff(AttrBonusType.Cold);

    public void OnSelectedElectro() => SetBuff(AttrBonusType.Electro);

    public void OnSelectedAcid() => SetBuff(AttrBonusType.Acid);

    public void SetBuff(AttrBonusType type)
    {
        foreach (var bonus in m_attrBonuseTable)
        {
            // Stands before the button check, so an entry without a button still shows or hides
            // its mark.
            bonus.m_activeObject.Reveal(bonus.m_type == type);
            if (!bonus.m_button.Alive())
                continue;
            // The chosen button is disabled as well as the others, which makes the choice final in
            // this dialog.
            bonus.m_button.Enabled = false;
            OVTransform.ScaleTo(bonus.m_button.Node, new Vector3(bonus.m_type == type ? ChosenScale : 1), GrowSeconds, "easeOutCubic");
        }
        if (RvRConfigure.Instance?.GetAttrBonusBuff(type) is { } buff)
            DialogManager.NotificationIndirect(buff.Name, NoticeSeconds);
        // Stored before the message goes out, so that listeners already read the new type.
        RvRSystem.LocalAttrBonusType = type;
        Bus.Send(Message.RVR_UPDATE_ATTR_BONUS);
    }

    public override void UpdateLocalPlyerInfo(LocalPlayer? localPlayer)
    {
        base.UpdateLocalPlyerInfo(localPlayer);
        m_localRealmInfo.OrNull()?.SetRealm(localPlayer?.AssignedRealm ?? EREALM_TYPE.REALM_NONE);
        m_localRankInfo.OrNull()?.SetRank(localPlayer);
    }

    public override void UpdateOpponentPlayerInfo(Player? opponentPlayer)
    {
        base.UpdateOpponentPlayerInfo(opponentPlayer);
        var realm = opponentPlayer?.AssignedRealm ?? EREALM_TYPE.REALM_NONE;
        // Only red and blue have captains. REALM_GAUSS shows the gauss group in place of the
        // opponent, and REALM_NONE shows neither group.
        var isCaptain = realm is EREALM_TYPE.REALM_RED or EREALM_TYPE.REALM_BLUE;
        m_opponentRealmInfo.OrNull()?.SetRealm(realm);
        m_gaussGroup.Reveal(realm == EREALM_TYPE.REALM_GAUSS);
        m_opponentGroup.Reveal(isCaptain);
        if (isCaptain)
            m_opponentRankInfo.OrNull()?.SetRank(opponentPlayer);
        // Read once per call, so the opponent's type has to be known before this update, or the
        // update must run again.
        m_opponentAttrBonus.OrNull()?.Name = RvRConfigure.Instance?.GetAttrBonusIcon(RvRSystem.OpponentAttrBonusType) ?? "";
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // No element is marked until SetBuff runs.
        foreach (var bonus in m_attrBonuseTable)
            bonus.m_activeObject.Reveal(false);
    }
}
