using OVMod.Data;
using OVMod.SubSystem;
using Kind = OVMod.Data.TutorialGuideTable.IndicatorType;

namespace OVMod.UI.Tutorial;

/// <summary>Finds what a step points at among what is on screen.</summary>
internal static class GuideTargets
{
    public static Node? Find(TutorialGuideTable.Guide step)
    {
        var (wanted, mayBeOld) = (step.IndicatorTarget, step.Param1 != "NEW");
        return step.InticatorType switch
        {
            Kind.STATIC => TutorialManager.Instance?.FindHelper(wanted)?.Node,
            Kind.CHARACTER => First<CharInstanceInfo>(card => card.Instance is { } unit && unit.Reference?.Vocation == wanted && (mayBeOld || unit.IsNew)),
            Kind.ITEM => First<ItemInstanceInfo>(card => card.Item is { } item && item.Reference?.Category == wanted && (mayBeOld || item.IsNew)),
            Kind.PLANET => First<PlanetIndicator>(mark => mark.Stage?.Id == wanted),
            _ => null,
        };
    }

    private static Node? First<T>(Predicate<T> fits) where T : Component => Loop.FindAll<T>().Find(fits)?.Node;
}
