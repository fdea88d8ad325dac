using OVMod.Entity;

/// <summary>Chooses among enemies.</summary>
public static partial class OVTactics
{
    public enum Type
    {
        NONE = -1,
        HIGH_ATK = 0,
        LOW_ATK = 1,
        HIGH_DEF = 2,
        LOW_DEF = 3,
        MAX = 4,
    }

    public static Actor? FindProper(Actor unit, List<Actor> candidates) => OVMod.Engine.NotBuilt.Yet(FindWithNearest(unit, candidates));

    public static Actor? FindWithNearest(Actor unit, List<Actor> candidates)
    {
        Actor? best = null;
        var nearest = OVMod.Utils.FloatMaxValue;
        foreach (var candidate in candidates)
        {
            if (candidate.IsDestroyed)
                continue;
            var distance = unit.CalculateDistanceToTarget(candidate);
            if (distance < nearest)
                (best, nearest) = (candidate, distance);
        }
        return best;
    }
}
