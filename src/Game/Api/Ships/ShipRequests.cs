/*
 * Sends requests about the player's ships and applies the answers to the local player. Building,
 * ship upgrades and module upgrades each have a start and an end that share one command: POST
 * starts the work and DELETE completes it. Starting applies the costs and stores a finishing time
 * computed from the minutes in the answer; ending applies the points and records the finished
 * ship, level or module. The bodies return nothing, so callers get only the code and learn of
 * changes from the player or from messages on the Bus.
 */
using HttpRecvData;
using OVMod.Instance;

namespace OVMod.Network;

// Building battleships, and upgrading ships and modules. Answers give durations in minutes.
public partial class HttpNetworkManager
{
    /// <summary>
    /// Used for both start and end of a build; the HTTP verb alone tells them apart, so it must not
    /// be changed on one side only.
    /// </summary>
    public const string Cmd_BuildShip = "buildship";
    public const string Cmd_EndbuildShip = "endbuildship";
    public const string Cmd_ActiveShip = "activeship";
    public const string Cmd_UpgradeShip = "upgradeship";
    public const string Cmd_UpgradeShipModule = "upgradeshipmodule";

    public bool ReqShipBuildStart(string id, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_BuildShip,
        (idx, token) => new REQ_SHIPBUILDSTART { UserIdx = idx, szToken = token, ShipRefID = id }, AnsShipBuildStart, ReceiveCall);

    /// <summary>Adds a finished ship to the player's, or pays to finish it at once.</summary>
    public bool ReqShipBuildEnd(string id, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_BuildShip,
        (idx, token) => new REQ_SHIPBUILDEND { UserIdx = idx, szToken = token, ShipRefID = id }, AnsShipBuildEnd, ReceiveCall);

    /// <summary>Chooses the ship that goes to the realm war.</summary>
    public bool ReqShipActive(Ship battleShip, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_ActiveShip,
        (idx, token) => new REQ_SHIPACTIVE { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id }, AnsShipActive, ReceiveCall);

    /// <summary>
    /// Sends no level. Which level is being built follows from the answer.
    /// </summary>
    public bool ReqShipUpgrade(Ship battleShip, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_UpgradeShip,
        (idx, token) => new REQ_SHIPUPGRADE { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id }, AnsShipUpgrade, ReceiveCall);

    public bool ReqShipUpgradeEnd(Ship battleShip, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_UpgradeShip,
        (idx, token) => new REQ_SHIPUPGRADEEND { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id }, AnsShipUpgradeEnd, ReceiveCall);

    /// <summary>
    /// The category is narrowed to a byte; together with the slot it names one module of the ship.
    /// </summary>
    public bool ReqShipModuleUpgrade(Ship battleShip, ESHIP_MODULE_CATEGORY category, byte slot, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.POST, Cmd_UpgradeShipModule,
        (idx, token) => new REQ_SHIPMODULEUPGRADE { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id, Category = (byte)category, Slot = slot },
        AnsShipModuleUpgrade, ReceiveCall);

    public bool ReqShipModuleUpgradeEnd(Ship battleShip, ESHIP_MODULE_CATEGORY category, byte slot, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.DELETE, Cmd_UpgradeShipModule,
        (idx, token) => new REQ_SHIPMODULEUPGRADEEND { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id, Category = (byte)category, Slot = slot },
        AnsShipModuleUpgradeEnd, ReceiveCall);

    /// <summary>
    /// Multiplying by 60.0 makes the product a double. With a uint it would wrap above 71,582,788
    /// minutes. For example, 90 minutes become 5400 seconds.
    /// </summary>
    private static string AfterMinutes(uint minutes) => UCTime.ToString(UCTime.AfterSeconds(minutes * 60.0));

    /// <summary>
    /// Everything happens inside the group, so without a local player neither the build nor its
    /// message takes place.
    /// </summary>
    private static IRecv AnsShipBuildStart(byte[] data) => Decode(data, (ANS_SHIPBUILDSTART ans, List<POINT_INFO> points, List<USEITEM_INFO> used) => InGroup((player, group) =>
    {
        player.UpdateAssets(points, null, used, null, null, group);
        player.StartBuildShip(ans.ShipRefID, AfterMinutes(ans.LifeTime));
        // Sent at once and not added to the group, so it goes out before the group is ended. The
        // build is already stored by then.
        Bus.Send(Message.BATTLESHIP_BUILD_START, ans.ShipRefID);
    }));

    private static IRecv AnsShipBuildEnd(byte[] data) => Decode(data, (ANS_SHIPBUILDEND _, List<POINT_INFO> points, List<BATTLESHIP_INFO> ships) =>
    {
        // Without a player there is nothing to change, but the callback still gets the code of the
        // answer.
        if (Local is not { } player)
            return;
        Apply(points);
        // Frees the building place before the ship is added, so that a listener of
        // BATTLESHIP_BUILD_END no longer finds a build in progress.
        player.ShipBuildTarget = null;
        player.ShipBuildTime = UCTime.ToString(UCTime.Now);
        // Only the first ship of the list is taken. An empty list, or null from AddShip, ends the
        // build without a message.
        if (ships.Count > 0 && player.AddShip(ships[0]) is { } ship)
            Bus.Send(Message.BATTLESHIP_BUILD_END, ship);
    });

    private static IRecv AnsShipActive(byte[] data) => Decode(data, (ANS_SHIPACTIVE ans) =>
    {
        Local?.ActivateRvRShip(ans.ShipRefID);
        // Sent with the id from the answer, even if there is no local player.
        Bus.Send(Message.BATTLESHIP_ACTIVATED, ans.ShipRefID);
    });

    private static IRecv AnsShipUpgrade(byte[] data) => Decode(data, (ANS_SHIPUPGRADE ans, List<POINT_INFO> points, List<USEITEM_INFO> used) =>
    {
        Apply(points, used);
        // The answer's level is the one before the upgrade, so 3 starts an upgrade to 4. If the
        // ship is not found, the costs have still been applied.
        Local?.FindShip(ans.ShipRefID)?.UpgradeStart(ans.Upgrade + 1, AfterMinutes(ans.CompletTime));
    });

    private static IRecv AnsShipUpgradeEnd(byte[] data) => Decode(data, (ANS_SHIPUPGRADEEND ans, List<POINT_INFO> points) =>
    {
        Apply(points);
        // Takes the level as given: the answer to a finished upgrade already names the new one.
        Local?.FindShip(ans.ShipRefID)?.UpgradeCompletion(ans.Upgrade);
    });

    private static IRecv AnsShipModuleUpgrade(byte[] data) => Decode(data, (ANS_SHIPMODULEUPGRADE ans, List<POINT_INFO> points, List<USEITEM_INFO> used) =>
    {
        Apply(points, used);
        // The costs above count even if the ship is unknown; only the upgrade and its message are
        // left out.
        if (Local?.FindShip(ans.ShipRefID) is not { } ship)
            return;
        // Changes the ship before the message, because the message carries this same ship to its
        // listeners.
        ship.StartModuleUpgrade((ESHIP_MODULE_CATEGORY)ans.Category, ans.Slot, ans.LifeTime, AfterMinutes(ans.CompletTime));
        Bus.Send(Message.SHIP_MODULE_UPGRADE_START, ship);
    });

    private static IRecv AnsShipModuleUpgradeEnd(byte[] data) => Decode(data, (ANS_SHIPMODULEUPGRADEEND ans, List<POINT_INFO> points) =>
    {
        Apply(points);
        // No level is passed, only the place of the module, so the ship must work out the new
        // state itself.
        Local?.FindShip(ans.ShipRefID)?.ModuleUpgrade((ESHIP_MODULE_CATEGORY)ans.Category, ans.Slot);
    });
}
