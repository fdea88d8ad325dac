using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.SubSystem;
using OVMod.TileMap;
using OwnedShip = OVMod.Instance.Ship;

namespace OVMod.UI.SiegeWar;

/// <summary>A planet: who holds it and with whom, what taking it pays, and the tribute for keeping it.</summary>
public sealed class SiegeWarPointDialog : SiegeWarStructureDialog
{
    /// <summary>How faintly the spoils are shown that were paid this week.</summary>
    private const float PaidAlpha = 0.4f;

    private Sprite? m_icon;
    private OVUIGrade? m_grade;
    private Label? m_nameLabel, m_timeLabel, m_rankLabel, m_gaussLabel, m_nextRewardLabel;
    private SiegeWarShipListPanel? m_localShipListPanel;
    private SelectUnitListPanel? m_localShipCharListPanel, m_occupiersShipCharListPanel;
    private DeckRewardListPanel? m_rewardListPanel;
    private Node? m_gaussInfo, m_battleBtn, m_timeReward, m_rewardGroup, m_paidNote;

    /// <summary>
    /// The buttons Attack and Collect beside the panel, without the Enter key. They are used while the foot of the panel
    /// offers a voyage to the ship chosen on the map.
    /// </summary>
    private Node? m_battleAsideBtn;
    private Button? m_collectAsideButton;

    /// <summary>One light for each share of the tribute. It goes on when that share is earned.</summary>
    private Node[] m_timeSteps = [];
    private ProgressBar? m_timeSlider;
    private Button? m_collectButton;

    /// <summary>The ship that attacks: one of those that lie here, whichever is chosen on the map.</summary>
    private OwnedShip? m_selectShip;
    private SGW_PLANETOCCUPY_INFO? m_occupyInfo;
    private bool m_isAttacking;

    /// <summary>When the server sent the holder's times, and the minute of tribute that the labels show.</summary>
    private DateTime m_toldAt;
    private int m_shownMinute;

    private bool IsLocalPlanet => m_occupyInfo?.UserIdx == NetworkUserInfo.Instance.UserIdx;

    private bool CanAttack => m_occupyInfo is not null && !IsLocalPlanet && m_selectShip is not null;

    private int SecondsSinceTold => (int)(UCTime.Now - m_toldAt).TotalSeconds;

    /// <summary>True when the ship chosen on the map lies here.</summary>
    private bool IsChosenHere => War.SelectShip is { IsSiegeWarMove: false } ship && ship.SiegeWarCutPoint == m_siegewarPoint.Id;

    protected override bool OffersVoyage => !IsChosenHere;

    public override void SetInfo(SiegeWarPlanarFigure figure, Siegewar siegewar, Tile tile, Action? closeCallback)
    {
        base.SetInfo(figure, siegewar, tile, closeCallback);
        m_grade.OrNull()?.SetGrade(m_siegewarPoint.Grade);
        m_rewardListPanel.OrNull()?.SetRewards(m_siegewarPoint.GetRewardList_Win());
        m_occupiersShipCharListPanel.OrNull()?.ClearList();
        UpdateOccupiersInfo();
        AskForHolder();
    }

    /// <summary>A new week pays for each planet again.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.ListenFor(this, Message.SYSTEM_NEW_DAY, AskForHolder);
    }

    public void OnPlatoonBattle()
    {
        var crew = Crew(m_selectShip);
        if (m_selectShip is null)
            DialogManager.Message("SIEGEWAR_NO_SHIP");
        else if (crew.Count == 0)
            DialogManager.Message("SIEGEWAR_NO_UNIT");
        else if (crew.Exists(unit => (int)unit.DurabilityCharger.Current < SiegeRules.Durability))
            DialogManager.Message("SEIGEWAR_NO_DURABILITY");
        else if (!m_isAttacking)
        {
            m_isAttacking = true;
            War.SiegeWarBattleStart(m_selectShip.RefId, m_siegewar.Id, m_siegewarPoint.Id, OnAttackAgreed, OnNoBattle);
        }
    }

    public void OnTimeReward() => War.SiegeWarPlanetReward(m_siegewarPoint.Id, SetHolder, AskForHolder);

    private void OnAttackAgreed()
    {
        if (War.Opponent is null)
            OnNoBattle();
        else
            ClosePanel();
    }

    private void OnNoBattle()
    {
        m_isAttacking = false;
        AskForHolder();
    }

    private void OnSelectShip(OwnedShip? ship)
    {
        m_selectShip = ship;
        m_localShipListPanel.OrNull()?.UpdateSelect(ship);
        UpdateLocalShipUnit(ship);
    }

    /// <summary>Fetches the holder and the defenders. When that fails, the dialog keeps what it shows.</summary>
    private void AskForHolder()
    {
        if (this.Alive() && !IsClosing)
            War.SiegeWarPlanetInfo(m_siegewarPoint.Id, (info, units) =>
            {
                if (!this.Alive() || IsClosing)
                    return;
                m_occupiersShipCharListPanel.OrNull()?.UpdateList(units?.ConvertAll(unit => Instance.Character.Create(unit)));
                SetHolder(info);
            });
    }

    private void SetHolder(SGW_PLANETOCCUPY_INFO? info)
    {
        if (!this.Alive() || IsClosing)
            return;
        (m_occupyInfo, m_toldAt) = (info, UCTime.Now);
        m_siegeWarPlanarFigure.ShowGuard(IsLocalPlanet ? null : ShipTable.Instance.Find(info?.szShipRefId));
        UpdateOccupiersInfo();
        UpdateShips();
    }

    private void UpdateOccupiersInfo()
    {
        var holder = m_occupyInfo ?? default;
        var isGarrison = m_occupyInfo is { UserIdx: 0 };
        var face = holder.UserIdx == 0 ? null : CharacterTable.Instance.Find(holder.szIcon);
        m_icon.Reveal(face is not null);
        if (face is not null)
            IconTable.SetIconToUISprite(m_icon, face);
        m_gaussInfo.Reveal(isGarrison);
        m_gaussLabel.Print(TextTable.Format("SIEGE_GARRISON_NOTE", holder.Lev));
        m_nameLabel.Print(isGarrison ? TextTable.Localization("SIEGEWAR_BATTLE_GAUSS") : holder.szName);
        m_rankLabel.Print(holder.UserIdx == 0 ? "" : TextTable.Format("SIEGEWAR_OCCUPY_WIN", holder.Win));
        m_timeReward.Reveal(IsLocalPlanet);
        m_rewardGroup.Reveal(!IsLocalPlanet);
        var isPaidOut = m_occupyInfo is not null && !War.IsVictoryPaid(m_siegewarPoint.Id);
        m_paidNote.Reveal(isPaidOut);
        m_rewardListPanel.OrNull()?.Get<Widget>()?.Alpha = isPaidOut ? PaidAlpha : 1;
        UpdateTimes();
    }

    private void UpdateTimes()
    {
        const int Step = SiegeRules.RewardStepSeconds, Full = Step * SiegeRules.RewardSteps;
        if (m_occupyInfo is not { UserIdx: not 0 } holder)
        {
            m_timeLabel.Print(m_occupyInfo is null ? "" : TextTable.Localization("SIEGE_UNCLAIMED"));
            return;
        }
        var earned = Math.Min(holder.RewardTime + SecondsSinceTold, Full);
        m_shownMinute = (holder.RewardTime + SecondsSinceTold) / 60;
        m_timeLabel.Print(TextTable.Format("SIEGEWAR_OCCUPY_TIME", Duration(holder.OccupyTime + SecondsSinceTold)));
        m_nextRewardLabel.Print(earned == Full ? TextTable.Localization("SIEGE_TRIBUTE_FULL") : TextTable.Format("SIEGE_TRIBUTE_NEXT", Duration(Step - earned % Step + 59)));
        m_timeSlider.Fill((float)earned / Full);
        m_collectButton.Allow(earned >= Step);
        m_collectAsideButton.Allow(earned >= Step);
        for (var i = 0; i < m_timeSteps.Length; i++)
            m_timeSteps[i].SetActive(i < earned / Step);

        static string Duration(int seconds) => seconds < 3600 ? TextTable.Format("SIEGE_MINUTES", seconds / 60) : TextTable.Format("SIEGE_HOURS", seconds / 3600, seconds / 60 % 60);
    }

    protected override void UpdateShips()
    {
        base.UpdateShips();
        UpdateLocalShip();
        UpdateBattel();
    }

    /// <summary>The planet may have changed hands while the ship was under way.</summary>
    protected override void OnArriveAtDestination()
    {
        base.OnArriveAtDestination();
        AskForHolder();
    }

    /// <summary>At the player's own planet the crew is shown among the defenders instead.</summary>
    private void UpdateLocalShip()
    {
        var here = (IsLocalPlanet ? null : War.GetLocalPlayerShip(m_siegewar.Id, m_siegewarPoint.Id)) ?? [];
        m_localShipListPanel.OrNull()?.UpdateList(here, OnSelectShip);
        OnSelectShip(here.Find(ship => ship == m_selectShip) ?? here.FirstOrDefault());
    }

    private void UpdateLocalShipUnit(OwnedShip? ship) => m_localShipCharListPanel.OrNull()?.UpdateList(Crew(ship));

    private void UpdateBattel()
    {
        m_battleBtn.Reveal(CanAttack && !OffersVoyage);
        m_battleAsideBtn.Reveal(CanAttack && OffersVoyage);
        m_collectButton.Reveal(IsLocalPlanet && !OffersVoyage);
        m_collectAsideButton.Reveal(IsLocalPlanet && OffersVoyage);
    }

    public override bool MayLeave => !m_isAttacking;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_occupyInfo is { UserIdx: not 0 } holder && (holder.RewardTime + SecondsSinceTold) / 60 != m_shownMinute)
            UpdateTimes();
    }
}
