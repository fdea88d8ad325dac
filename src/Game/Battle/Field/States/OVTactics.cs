/*
 * Chooses a unit's target from a list of candidates by the unit's m_tactics. FindProper passes the
 * list to one finder, and the four stat finders share FindLowest, which keeps the smallest value.
 * Nothing is stored between calls, and null comes back when no candidate qualifies.
 */
using OVMod.Entity;

/// <summary>Rules for choosing a target. Of equally good enemies the first one is taken.</summary>
public static class OVTactics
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

    /// <summary>
    /// Start values that a candidate must get below, so a unit 9000 or more away is never taken as
    /// the nearest.
    /// </summary>
    private const float Farthest = 9000, Extreme = 2147483648;

    /// <summary>
    /// NONE and MAX have no case of their own and lead to the nearest.
    /// </summary>
    public static Actor? FindProper(Actor unit, List<Actor> candidates) => unit.m_tactics switch
    {
        Type.HIGH_ATK => FindWithHighAtk(unit, candidates),
        Type.LOW_ATK => FindWithLowAtk(unit, candidates),
        Type.HIGH_DEF => FindWithHighDef(unit, candidates),
        Type.LOW_DEF => FindWithLowDef(unit, candidates),
        _ => FindWithNearest(unit, candidates),
    };

    /// <summary>
    /// Negating lets the strongest win the search for the lowest: 50 and 80 become -50 and -80, so
    /// 80 is taken. A unit without a StatController counts as 0.
    /// </summary>
    public static Actor? FindWithHighAtk(Actor unit, List<Actor> candidates) => FindLowest(candidates, Extreme, static c => -(float)(c.StatController?.TotalAttack ?? 0));

    public static Actor? FindWithLowAtk(Actor unit, List<Actor> candidates) => FindLowest(candidates, Extreme, static c => c.StatController?.TotalAttack ?? 0);

    public static Actor? FindWithHighDef(Actor unit, List<Actor> candidates) => FindLowest(candidates, Extreme, static c => -(float)(c.StatController?.TotalArmor ?? 0));

    public static Actor? FindWithLowDef(Actor unit, List<Actor> candidates) => FindLowest(candidates, Extreme, static c => c.StatController?.TotalArmor ?? 0);

    public static Actor? FindWithNearest(Actor unit, List<Actor> candidates)
    {
        Actor? best = null;
        var nearest = Farthest;
        foreach (var candidate in candidates)
            if (candidate.Alive() && unit.CalculateDistanceToTarget(candidate) is var distance && distance < nearest)
                (best, nearest) = (candidate, distance);
        return best;
    }

    private static Actor? FindLowest(List<Actor> candidates, float lowest, Func<Actor, float> value)
    {
        Actor? best = null;
        foreach (var candidate in candidates)
            if (candidate.Alive() && value(candidate) is var own && own < lowest)
                (best, lowest) = (candidate, own);
        return best;
    }
}
