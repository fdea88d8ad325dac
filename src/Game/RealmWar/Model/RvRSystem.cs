using HttpRecvData;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>
/// The state of the realm war and its requests. Every answer is applied to the map before the caller's callback runs.
/// A refusal is told to the player here.
/// </summary>
public sealed partial class RvRSystem : Base
{
    public static RvRSystem? Instance => Manager.GetSystem<RvRSystem>();

    /// <summary>True while the player is on the war's map.</summary>
    public bool IsEntered { get; private set; }

    /// <summary>The point whose dialog is open.</summary>
    public BattlePoint? FocusedPoint { get; set; }

    public Realm RedRealm { get; private set; } = new(EREALM_TYPE.REALM_RED);
    public Realm BlueRealm { get; private set; } = new(EREALM_TYPE.REALM_BLUE);
    public RvR.Map Map { get; private set; } = new();

    /// <summary>Other captains under way, which the board shows. No answer of the server fills them.</summary>
    public List<RvRPawn> RedPawnList { get; } = [];
    public List<RvRPawn> BluePawnList { get; } = [];

    public RealmInfo LocalInfo => PlayerManager.LocalPlayer?.Realm ?? RealmInfo.Create(null);

    public bool IsLocalRed => PlayerManager.LocalPlayer?.AssignedRealm == EREALM_TYPE.REALM_RED;
    public Realm LocalRealm => IsLocalRed ? RedRealm : BlueRealm;
    public Realm OpponentRealm => IsLocalRed ? BlueRealm : RedRealm;
    public string LocalCircleSprite => CircleSprite(IsLocalRed);
    public string OpponentCircleSprite => CircleSprite(!IsLocalRed);
    public Color LocalStatusColor => StatusColor(IsLocalRed);
    public Color OpponentStatusColor => StatusColor(!IsLocalRed);

    public static string RealmName(EREALM_TYPE realm) => RvRConfigure.RealmName(realm);

    /// <summary>Starts with a new map and new realms. References to the old ones are then outdated.</summary>
    public override void Reset()
    {
        base.Reset();
        RedRealm = new Realm(EREALM_TYPE.REALM_RED);
        BlueRealm = new Realm(EREALM_TYPE.REALM_BLUE);
        RedRealm.Initialize();
        BlueRealm.Initialize();
        Map = RvR.Map.FromTable();
    }

    /// <summary>Loads the war's state and calls one of the two callbacks. The error callback must tell the player.</summary>
    public bool Enter(Action? completeCallback, Action? errorCallback)
    {
        IsEntered = true;
        ServerCall.Load<SRvRPointListRecv>((http, answer) => http.ReqRvRPointList(answer), answer =>
        {
            Map.UpdateBattlePoints(answer.PointList);
            UpdateTechnology(EREALM_TYPE.REALM_RED, answer.RedTechList);
            UpdateTechnology(EREALM_TYPE.REALM_BLUE, answer.BlueTechList);
            completeCallback?.Invoke();
        }, () =>
        {
            IsEntered = false;
            errorCallback?.Invoke();
        }, refusalText: null);
        return true;
    }

    /// <summary>Loads who holds what again, while the map stays open.</summary>
    public void Renew() => ServerCall.Quietly(() => ServerCall.Load<SRvRPointListRecv>((http, answer) => http.ReqRvRPointList(answer), answer =>
    {
        answer.PointList.ForEach(Map.UpdateBattlePoint);
        UpdateTechnology(EREALM_TYPE.REALM_RED, answer.RedTechList);
        UpdateTechnology(EREALM_TYPE.REALM_BLUE, answer.BlueTechList);
    }));

    /// <summary>Sends an order. Other captains move the front at any time, so an order that is refused has met an old map.</summary>
    public void Order<T>(ServerRequest send, Action<T>? done, Action? failed, string refusalText = "WAR_MAP_WAS_OLD")
        where T : IRecv => ServerCall.Send(send, done, () =>
    {
        Renew();
        failed?.Invoke();
    }, refusalText);

    public void Leave()
    {
        if (!IsEntered)
            return;
        IsEntered = false;
        Logger.Log(Logger.Level.Trace, "Leave from rvr map");
    }

    public void UpdatePoint(uint pointId, Action? callback, Action? failed = null) => ServerCall.Load<SRvRBattlePointRecv>(
        (http, answer) => http.ReqRvRPointInfo(pointId, answer),
        answer =>
        {
            if (answer.Point is { } record)
                GetBattlePoint(record.pointId != 0 ? record.pointId : pointId)?.Update(record);
            callback?.Invoke();
        }, failed, refusalText: null);

    public void UpdateTechnology(EREALM_TYPE realmType, List<CRvRTechnology> techList)
    {
        (realmType == EREALM_TYPE.REALM_RED ? RedRealm : BlueRealm).UpdateTechnology(techList);
        Bus.Send(Message.UPDATE_REALM_TECHNOLOGY);
    }

    public BattlePoint? GetBattlePoint(uint id) => Map.GetBattlePoint(id);

    public BattlePoint? GetBattlePoint(Point location) => Map.GetBattlePoint(location);

    /// <summary>The red and the blue captains who lie at a point.</summary>
    public void DetailInfo(uint targetPoint, Action<List<CConsociate>, List<CConsociate>> CallBack, Action<int>? ErrCall) => ServerCall.Load<SRvRStationedListRecv>(
        (http, answer) => http.ReqRvRStationedList(targetPoint, answer),
        answer => CallBack(answer.RedList ?? [], answer.BlueList ?? []),
        () => ErrCall?.Invoke(0));

    /// <summary>Creates the model of a planet or structure.</summary>
    public Node? GetPlanetObject(string name) => AssetManager.Instance?.Instantiate("planets", name);

    public Node? GetPlanetObject(uint id) => Data.BattlePointTable.Instance.Find(id) is { } row ? GetPlanetObject(row.Prefab) : null;

    public Node? GetPlanetObject(BattlePoint? point) => point?.Reference is { } row ? GetPlanetObject(row.Prefab) : null;

    private static string CircleSprite(bool red) => RvRConfigure.Instance is { } settings ? red ? settings.m_redCircleSprite : settings.m_blueCircleSprite : "";

    private static Color StatusColor(bool red) => RvRConfigure.Instance is { } settings ? red ? settings.m_redStatusColor : settings.m_blueStatusColor : Color.White;
}
