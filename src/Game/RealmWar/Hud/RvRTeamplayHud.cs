/*
 * Adds the realm war's details to the versus display. Initialize decides from the opponent's realm
 * whether the invader is fought, which selects between rank and invader widgets, and ShowPlace
 * adds the point's effects. SetOpponentStatus binds the opponent's support units to slots, and
 * against the invader OnLateUpdate polls their life every frame. The bonus icons stay hidden until
 * UpdateAttrBonus is called.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The display of a battle of teams in the realm war: the realms, the point, and the effects on either side.</summary>
public class RvRTeamplayHud : VersusHud
{
    /// <summary>A unit of the invader, which no player owns.</summary>
    public sealed class GaussCharInfo
    {
        public CharInfo? m_charInfo;
        public ProgressBar? m_slider;
        public Node? m_invalidCover;
        /// <summary>
        /// Stays null until a unit is found for the slot, and is not replaced afterwards.
        /// </summary>
        internal Actor? m_actor;
    }

    private RealmInfo? m_localRealmInfo, m_opponentRealmInfo;
    private RvRRankInfo? m_localRankInfo, m_opponentRankInfo;
    private GaussCharInfo[] m_gaussCharInfo = [];

    /// <summary>Shown against the invader only.</summary>
    private Node[] m_gaussIndicators = [];
    private BattlePointInfo? m_battlePointInfo;
    private BuffList? m_localBattlePointBuffList, m_opponentBattlePointBuffList;
    private Sprite? m_localAttrBonus, m_opponentAttrBonus;
    private bool m_isGauss;

    public override void Initialize(Scene.Play playScene)
    {
        var opponent = RvRSystem.Opponent;
        // Without an opponent this is false, and the realm below falls back to REALM_NONE.
        m_isGauss = opponent?.AssignedRealm == EREALM_TYPE.REALM_GAUSS;
        base.Initialize(playScene);
        m_localRealmInfo.OrNull()?.SetRealm(PlayerManager.LocalPlayer?.AssignedRealm ?? EREALM_TYPE.REALM_NONE);
        m_opponentRealmInfo.OrNull()?.SetRealm(opponent?.AssignedRealm ?? EREALM_TYPE.REALM_NONE);
        m_localRankInfo.OrNull()?.SetRank(PlayerManager.LocalPlayer);
        m_opponentRankInfo.Reveal(!m_isGauss);
        if (!m_isGauss)
            m_opponentRankInfo.OrNull()?.SetRank(opponent);
        foreach (var indicator in m_gaussIndicators)
            indicator.SetActive(m_isGauss);
        // RvRDeck has already drawn the opponent's element by now, so both icons are hidden
        // explicitly instead of being read from RvRSystem.
        ShowBonus(m_localAttrBonus, RvRConfigure.AttrBonusType._None);
        ShowBonus(m_opponentAttrBonus, RvRConfigure.AttrBonusType._None);
        if (RvRSystem.Instance?.CurBattlePoint is { } point)
            ShowPlace(point);
    }

    public void UpdateAttrBonus()
    {
        ShowBonus(m_localAttrBonus, RvRSystem.LocalAttrBonusType);
        ShowBonus(m_opponentAttrBonus, RvRSystem.OpponentAttrBonusType);
    }

    /// <summary>Each slot keeps its first unit, because the participant's list moves up when a unit falls.</summary>
    protected override void SetOpponentStatus(Participant.Participant side)
    {
        base.SetOpponentStatus(side);
        foreach (var (at, slot) in m_gaussCharInfo.Index())
        {
            // If A, B and C fill the slots and A falls, the list becomes B, C; without this test
            // slot 0 would turn into B and show it twice. A slot still empty is tried again on the
            // next call.
            if (slot.m_actor is not null || side.GetSupportUnit(at) is not { } unit)
                continue;
            slot.m_actor = unit;
            slot.m_charInfo.OrNull()?.SetCharacter(unit.Node.GetBelow<NpcBooster>(true)?.RefCharacter);
        }
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (!m_isGauss)
            return;
        foreach (var slot in m_gaussCharInfo)
        {
            // An empty slot, a fallen unit and a maximum of zero all give 0, which also brings up
            // the cover. A live unit with 50 of 200 gives 0.25.
            var life = slot.m_actor.OrNull() is { MaxLife: > 0 } unit && unit.IsLive() ? (float)unit.Life / unit.MaxLife : 0;
            slot.m_slider.OrNull()?.Value = life;
            slot.m_invalidCover.Reveal(life == 0);
        }
    }

    private void ShowPlace(Instance.BattlePoint point)
    {
        m_battlePointInfo.OrNull()?.SetBattlePoint(point, null);
        m_localBattlePointBuffList.OrNull()?.AddBuff(point.LocalBuffList);
        if (!m_isGauss)
            m_opponentBattlePointBuffList.OrNull()?.AddBuff(point.OpponentBuffList);
        // A point without a reference row or effects yields an empty loop; blank ids and ids
        // unknown to the table are skipped.
        foreach (var id in point.Reference?.EnvBuffArray ?? [])
            if (id.Length > 0 && BuffTable.Instance.Find(id) is { } weather)
                AddEnvBuff(weather);
    }

    private static void ShowBonus(Sprite? sprite, RvRConfigure.AttrBonusType type)
    {
        sprite.Reveal(type != RvRConfigure.AttrBonusType._None);
        // The icon is looked up only for a real bonus; a hidden sprite keeps its former name.
        if (type != RvRConfigure.AttrBonusType._None)
            sprite.OrNull()?.Name = RvRConfigure.Instance?.GetAttrBonusIcon(type) ?? "";
    }
}

/// <summary>For a battle of the realm war that needs no more than the units' own display.</summary>
public class RvRPlayHud : UnitPlayHud;
