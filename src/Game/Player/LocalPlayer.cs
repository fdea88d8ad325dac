using OVMod.Data;

namespace OVMod.Instance;

/// <summary>
/// The signed-in player. Every answer with player information creates a new one. Other answers update it, with the totals
/// that the server has calculated.
/// </summary>
public sealed partial class LocalPlayer : Player
{
    public enum UnlockType
    {
        Level = 0,
        Stage = 1,
        Tutorial = 2,
    }

    public struct AD_INFO
    {
        public uint m_viewCount, m_viewMaxCount, m_time, m_rewardTime, m_reward;
        public DateTime m_endTime;
    }

    private const float WearSeconds = 1;

    private Dictionary<EWATCHAD_TYPE, AD_INFO>? m_adInfo;
    private readonly UnseenThings m_unseen;
    private float m_sinceWear;

    public LocalPlayer() => m_unseen = new UnseenThings(this);

    /// <summary>Experience since the first level.</summary>
    public uint Exp { get; set; }

    public uint CharInvenSize { get; set; }

    public uint ItemInvenSize { get; set; }

    /// <summary>Friend requests that wait for an answer.</summary>
    public uint RequiredFriends { get; set; }

    public bool IsPublicPohto { get; set; }

    /// <summary>The day of the welcome gifts; 0 until the server has named it.</summary>
    public uint RookieDays { get; set; }

    public uint CheckInDays { get; set; }

    /// <summary>The hour in which the boosting campaigns were last requested; -1 for never.</summary>
    public int BoostingCampaignCheckHour { get; set; } = -1;

    public List<BOOST_INFO> BoostingList { get; } = [];

    public string? ShipBuildTarget { get; set; }

    public string? ShipBuildTime { get; set; }

    public string? TutorialChapter { get; set; }

    /// <summary>The level that the player was last told of.</summary>
    public uint BefLevel { get; set; }

    /// <summary>Whether the player has a new level and has not been told of it yet.</summary>
    public bool IsLevelUp => Level > BefLevel;

    public CPvPInfo? PvPTeamModeInfo { get; set; }

    public CPvPInfo? PvPTagModeInfo { get; set; }

    public uint ContactRewardCount { get; set; }

    public override bool IsLocal => true;

    public override void Initialize(SPlayerInfo? Info)
    {
        if (Info is not { } info)
            return;
        Id = info.PlayerId;
        Name = info.Name;
        Level = BefLevel = info.Lev;
        Exp = info.Exp;
        ItemInvenSize = info.ItemInvenSize;
        CharInvenSize = info.UnitInvenSize;
        RepresentImage = info.Icon;
        PrepareItemInven(info.ItemInfo);
        PrepareCharInven(info.UnitInfo);
        PrepareShipInven(info.BattleShipInfo);
        PrepareTeams(info.TeamInfo);
        ActivateTeam((int)info.ActiveTeam);
        UpdatePoints(info.PointInfo, null, false);
        UpdateTickets(info.TicketInfo, null);
        ActivateRvRShip(info.ShipRefId);
        ShipBuildTarget = info.ShipBuildRefId;
        ShipBuildTime = info.ShipBuildTime;
        Realm = RealmInfo.Create(info.RealmInfo);
        RequiredFriends = info.RequiredFriends;
        TutorialChapter = info.TutorialChapterRefId;
        PlayRecordManager.ArrivalRecordId = info.PveArrival;
        UpdateReference();
        m_unseen.Restore();
    }

    /// <summary>
    /// Units mend by themselves. Once a second, those that have mended enough get their full strength back, and the marks of
    /// new things are saved.
    /// </summary>
    public override void Update(float elapsedTime)
    {
        if ((m_sinceWear += elapsedTime) < WearSeconds)
            return;
        m_sinceWear = 0;
        CharacterInventory.FollowDurability();
        m_unseen.Save();
    }

    public override void ActivateTeam(int team)
    {
        base.ActivateTeam(team);
        Bus.Send(Message.UPDATE_CHARACTER_FORMATION);
    }

    public int GetActiveTeam() => TeamTable?.ActiveTeamIndex ?? 0;

    public CPvPInfo? GetPvPInfo(EPVP_TYPE type) => type == EPVP_TYPE.TEAMPLAY ? PvPTeamModeInfo : PvPTagModeInfo;

    /// <summary>
    /// Whether a campaign of this type runs now. On each day of its period, it runs from the hour of its start time to the
    /// end of the hour of its end time.
    /// </summary>
    public bool IsBoosting(EBOOSTING_TYPE type)
    {
        var now = UCTime.Now;
        foreach (var campaign in BoostingList)
        {
            if (campaign.Type != (byte)type
                || !UCTime.TryParse(campaign.StartDateTime, out var start) || !UCTime.TryParse(campaign.EndDateTime, out var end))
                continue;
            if (start <= now && now <= end && start.Hour <= now.Hour && now.Hour <= end.Hour)
                return true;
        }
        return false;
    }

    public bool isAdInfo => m_adInfo is not null;

    public void UpdateAdInfo(EWATCHAD_TYPE Type, uint viewCount, uint viewMaxCount, uint time, uint rewardTime, uint reward) =>
        (m_adInfo ??= [])[Type] = new AD_INFO
        {
            m_viewCount = viewCount,
            m_viewMaxCount = viewMaxCount,
            m_time = time,
            m_rewardTime = rewardTime,
            m_reward = reward,
            m_endTime = UCTime.AfterSeconds(unchecked((int)(rewardTime - time))),
        };

    public AD_INFO? GetAdInfo(EWATCHAD_TYPE Type) =>
        m_adInfo is not null && m_adInfo.TryGetValue(Type, out var info) ? info : null;

    public bool HasNewCharacterInstance => CharacterInventory.HasNewInstance();

    public bool HasNewInstance => HasNewCharacterInstance || Inventory.HasNewInstance();

    public bool HasNewCharacter(string vocation) => CharacterInventory.HasNewInstance(vocation);

    public bool HasNewItemInstance(string? category, string? type, string? parts) =>
        Inventory.HasNewItemInstance(category, type, parts);

    public bool IsBuildingShip => !string.IsNullOrEmpty(ShipBuildTarget);

    public bool IsBattleshipBuilding => IsBuildingShip;

    public double BattleshipBuildTime => UCTime.RemainedSeconds(ShipBuildTime);

    public bool IsBattleshipBuildCompleted => IsBuildingShip && !string.IsNullOrEmpty(ShipBuildTime) && UCTime.IsOver(ShipBuildTime);

    public void StartBuildShip(string target, string completionTime)
    {
        ShipBuildTarget = target;
        ShipBuildTime = completionTime;
    }

    public bool IsBuilding(string shipId) => IsBuildingShip && ShipBuildTarget == shipId;

    public bool IsBuilding(Data.Ship refShip) => IsBuilding(refShip.Id);

    public int CalculateImmShipBuildCost()
    {
        if (!IsBuildingShip)
            return 0;
        var time = BattleshipBuildTime;
        return time <= 0 ? 0 : (int)Prices.ShipNow(time);
    }

    public Ship? FindShip(string? shipId) => ShipInventory.Find(shipId);

    public Ship? FindShip(Data.Ship refShip) => FindShip(refShip.Id);

    public bool HasShip(Ship? ship) => FindShip(ship?.RefId) is not null;

    public bool HasShip(Data.Ship? refShip) => FindShip(refShip?.Id) is not null;

    public int GetShipCount(ShipGrade grade) => ShipInventory.GetList().Count(ship => ship.Reference.Grade == grade);

    public bool IsActivatedRvRShip(Ship? ship) => RvRShip is not null && RvRShip.RefId == ship?.RefId;

    public bool IsPossibleToExplore(float distance) => distance <= RvR.Map.ExploreRange;

    public bool IsPossibleToDispatch(float distance) => distance <= RvR.Map.DispatchRange;

    public List<Character> GetExploreList(uint battlePointId) => CharacterInventory.GetExploreList(battlePointId);

    public int GetMaxExploreSlotInBattlePoint() => Configure.Instance.GetInteger("EXPLORE_SLOT_COUNT_IN_BATTLEPOINT", 3);

    /// <summary>Ends the move of the realm-war ship, and deletes what the device has saved of it.</summary>
    public void ResetRvRMoving()
    {
        Realm?.SetPoint(Realm.CurPoint, 0);
        foreach (var key in (ReadOnlySpan<string>)["RVR_MOVE_START_TIME", "RVR_MOVE_END_TIME", "RVR_MOVE_START_POINT", "RVR_MOVE_DEST_POINT", "RVR_MOVE_SPEED"])
            Prefs.Store.Delete(key);
        Prefs.Store.Save();
    }

    public void UpdateRvRStationedPoint(BattlePoint battlePoint) => ResetRvRMoving();

    public void UpdateRvRStatus() { }

    public void UpdateTechLevel(string id, uint level, string compDateTime) { }
}
