using HttpRecvData;
using OVMod.Instance;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>
/// The state of the realm war, and the door to its server. Every answer is on the map before its caller hears of it.
/// An order that fails is told to the player here and calls only its callback for failure.
/// </summary>
public sealed partial class RvRSystem : Base
{
    public static RvRSystem? Instance => Manager.GetSystem<RvRSystem>();

    /// <summary>The player is on the war's map.</summary>
    public bool IsEntered { get; private set; }

    /// <summary>The point whose dialog is open.</summary>
    public BattlePoint? FocusedPoint { get; set; }

    public Realm RedRealm { get; private set; } = new(EREALM_TYPE.REALM_RED);
    public Realm BlueRealm { get; private set; } = new(EREALM_TYPE.REALM_BLUE);
    public RvR.Map Map { get; private set; } = new();

    /// <summary>Other captains under way, as the last list of points had them.</summary>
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

    private static HttpNetworkManager Http => HttpNetworkManager.Instance!;

    public static string RealmName(EREALM_TYPE realm) => RvRConfigure.RealmName(realm);

    /// <summary>Points and realms from before are stale afterwards.</summary>
    public override void Reset()
    {
        base.Reset();
        RedRealm = new Realm(EREALM_TYPE.REALM_RED);
        BlueRealm = new Realm(EREALM_TYPE.REALM_BLUE);
        RedRealm.Initialize();
        BlueRealm.Initialize();
        Map = RvR.Map.FromTable();
    }

    /// <summary>Goes to the war's map: one of the two is called.</summary>
    public bool Enter(Action? completeCallback, Action? errorCallback)
    {
        IsEntered = true;
        LoadState(quiet: false, completeCallback, () =>
        {
            IsEntered = false;
            errorCallback?.Invoke();
        });
        return true;
    }

    public void Leave()
    {
        if (!IsEntered)
            return;
        IsEntered = false;
        Logger.Log(Logger.Level.Trace, "Leave from rvr map");
    }

    /// <summary>Asks in the background how the war stands now, and has all markers show it.</summary>
    public void Refresh() => LoadState(quiet: true, () => Bus.Send(Message.UPDATE_BATTLE_POINT_STATUS, 0u), null);

    public void UpdatePoint(uint pointId, Action? callback, Action? failed = null) => Ask<SRvRBattlePointRecv>(
        answer => Http.ReqRvRPointInfo(pointId, answer),
        answer =>
        {
            if (answer.Point is { } record)
                GetBattlePoint(record.pointId != 0 ? record.pointId : pointId)?.Update(record);
            callback?.Invoke();
        }, failed);

    public void UpdateTechnology(EREALM_TYPE realmType, List<CRvRTechnology> techList)
    {
        (realmType == EREALM_TYPE.REALM_RED ? RedRealm : BlueRealm).UpdateTechnology(techList);
        Bus.Send(Message.UPDATE_REALM_TECHNOLOGY);
    }

    public BattlePoint? GetBattlePoint(uint id) => Map.GetBattlePoint(id);

    public BattlePoint? GetBattlePoint(Point location) => Map.GetBattlePoint(location);

    /// <summary>The red and the blue captains who lie at a point.</summary>
    public void DetailInfo(uint targetPoint, Action<List<CConsociate>, List<CConsociate>> CallBack, Action<int>? ErrCall) => Ask<SRvRStationedListRecv>(
        answer => Http.ReqRvRStationedList(targetPoint, answer),
        answer => CallBack(answer.RedList ?? [], answer.BlueList ?? []),
        () => ErrCall?.Invoke(0));

    /// <summary>A new model of a planet or structure.</summary>
    public Node? GetPlanetObject(string name) => AssetManager.Instance?.Instantiate("planets", name);

    public Node? GetPlanetObject(uint id) => Data.BattlePointTable.Instance.Find(id) is { } row ? GetPlanetObject(row.Prefab) : null;

    public Node? GetPlanetObject(BattlePoint? point) => point?.Reference is { } row ? GetPlanetObject(row.Prefab) : null;

    private static string CircleSprite(bool red) => RvRConfigure.Instance is { } settings ? red ? settings.m_redCircleSprite : settings.m_blueCircleSprite : "";

    private static Color StatusColor(bool red) => RvRConfigure.Instance is { } settings ? red ? settings.m_redStatusColor : settings.m_blueStatusColor : Color.White;

    private void LoadState(bool quiet, Action? done, Action? failed) => Ask<SRvRPointListRecv>(
        answer => Http.ReqRvRPointList(answer, quiet),
        answer =>
        {
            Map.UpdateBattlePoints(answer.PointList);
            UpdateTechnology(EREALM_TYPE.REALM_RED, answer.RedTechList);
            UpdateTechnology(EREALM_TYPE.REALM_BLUE, answer.BlueTechList);
            RedPawnList.Clear();
            BluePawnList.Clear();
            foreach (var voyage in answer.VoyageList ?? [])
                ((EREALM_TYPE)voyage.Realm == EREALM_TYPE.REALM_RED ? RedPawnList : BluePawnList).Add(RvRPawn.From(voyage));
            done?.Invoke();
        }, failed);

    /// <summary>Exactly one of the two is called, also when the request's path is busy.</summary>
    private static void Ask<T>(Func<ReceiveCallback, bool> send, Action<T> done, Action? failed) where T : struct, IRecv
    {
        var sent = send(result =>
        {
            if (result is T { isSuccess: true } answer)
                done(answer);
            else
                failed?.Invoke();
        });
        if (!sent)
            failed?.Invoke();
    }

    /// <summary>What the player has asked for: its failure is told.</summary>
    private static void Order<T>(Func<ReceiveCallback, bool> send, Action<T> done, Action? failed) where T : struct, IRecv => Ask(send, done, () =>
    {
        DialogManager.Notice("RVR_ORDER_FAILED");
        failed?.Invoke();
    });
}
