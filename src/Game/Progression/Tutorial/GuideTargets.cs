/*
 * Turns a tutorial step into the node that its indicator points at. Find picks a search by the
 * step's indicator type: static targets come from the helpers registered with TutorialManager, the
 * others from a scan of live components. GuideIndicator repeats the call on each update until a
 * node comes back, so null means "not yet" until its patience runs out.
 */
using OVMod.Data;
using OVMod.SubSystem;
using OVMod.UI.RvR;
using OVMod.UI.SiegeWar;
using Kind = OVMod.Data.TutorialGuideTable.IndicatorType;

namespace OVMod.UI.Tutorial;

/// <summary>Finds the target of a step on the screen.</summary>
internal static class GuideTargets
{
    public static Node? Find(TutorialGuideTable.Guide step)
    {
        // Only the character and item searches heed "NEW", which rules out cards whose instance is
        // not new.
        var (wanted, mayBeOld) = (step.IndicatorTarget, step.Param1 != "NEW");
        return step.InticatorType switch
        {
            Kind.STATIC => TutorialManager.Instance?.FindHelper(wanted)?.Node,
            Kind.CHARACTER => First<CharInstanceInfo>(card => card.Instance is { } unit && unit.Reference?.Vocation == wanted && (mayBeOld || unit.IsNew)),
            Kind.ITEM => First<ItemInstanceInfo>(card => IsWanted(card) && card.Instance!.Wearer is { } wearer && wearer == PlayerManager.LocalPlayer?.ActiveTeam?.BattleOrder[0]) ?? First<ItemInstanceInfo>(IsWanted),
            Kind.PLANET => First<PlanetIndicator>(mark => mark.Stage?.Id == wanted),
            Kind.BATTLE_POINT => First<BattlePointIndicator>(mark => mark.BattlePoint?.Id == BattlePointId(wanted)),
            Kind.SGW_SHIP_INFO => First<SiegeWarShipInfo>(entry => entry.Ship is null),
            Kind.SGW_SHIP => First<Ship.InstanceInfo>(card => card.Instance?.RefId == wanted),
            Kind.SGW_SHIP_LOAD => Loop.FindAll<SiegeWarShipInfo>().Find(entry => entry.Ship is not null)?.DeployButton,
            Kind.SGW_SHIP_LOAD_UNIT => First<CharInstanceInfo>(card => card.Instance is { ShipRef: null or "", Reference.IsInvader: false }),
            Kind.SGW_SHIP_POINT => FirstPlanet(),
            _ => null,
        };

        bool IsWanted(ItemInstanceInfo card) => card.Instance is { } item && item.Reference?.Category == wanted && (mayBeOld || item.IsNew);
    }

    /// <summary>
    /// Text that is no unsigned number, such as "abc" or "-3", gives -1, which no parsed id can
    /// equal. Without a local player the blue key is used.
    /// </summary>
    private static long BattlePointId(string wanted) => wanted == "FIRST_TARGET"
        ? Configure.Instance.GetInteger(PlayerManager.LocalPlayer?.AssignedRealm == EREALM_TYPE.REALM_RED ? "RVR_RED_FIRST_TARGET" : "RVR_BLUE_FIRST_TARGET", 0)
        : uint.TryParse(wanted, out var id) ? id : -1;

    /// <summary>Moves the camera to the first planet of the siege map and returns it.</summary>
    private static Node? FirstPlanet()
    {
        var mark = Loop.FindAll<SiegeWarPoint>().Find(mark => mark.Tile?.GetInfo<SiegewarPoint>() is { IsPlanet: true });
        // The camera moves before the indicator measures the mark's place on the screen. A mark
        // without an anchor is still returned, with the camera left alone.
        if (mark?.Anchor is { } planet)
            SpaceMapController.Current?.SetCameraPosition(planet.WorldPosition);
        return mark?.Node;
    }

    private static Node? First<T>(Predicate<T> fits) where T : Component => Loop.FindAll<T>().Find(fits)?.Node;
}
