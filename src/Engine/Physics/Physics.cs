/*
 * Keeps the enabled colliders in s_all and answers ball and ray queries by going through that
 * list, with a cheap test against Reach before the exact one. Step compares the triggers with
 * s_all, sorts touching pairs by whether s_meetings already holds them, and only then calls the
 * listeners. s_meetings carries the pairs from one Step to the next, which is how entering and
 * leaving are told from staying.
 */
namespace OVMod.Engine;

public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance);

/// <summary>Finds colliders. They are searched in the order in which they were enabled, so results are the same in every run.</summary>
public static class Physics
{
    private readonly record struct Meeting(Collider Trigger, Collider Other);

    private static readonly List<Collider> s_all = [];
    private static readonly List<Collider> s_triggers = [];
    private static readonly HashSet<Meeting> s_meetings = [];
    private static readonly List<Meeting> s_over = [], s_begun = [], s_going = [];
    private static int s_lastNumber;

    /// <summary>Adds all colliders that a ball touches; returns how many.</summary>
    public static int OverlapSphere(Vector3 middle, float radius, int mask, List<Collider> into)
    {
        var before = into.Count;
        foreach (var collider in s_all)
        {
            if ((mask >> collider.Node.Layer & 1) == 0)
                continue;
            var reach = radius + collider.Reach;
            // Two balls further apart than the sum of their radii cannot touch. Reading Reach and
            // WorldCenter also refreshes the collider, which Nearest does not do itself.
            if (Vector3.DistanceSquared(middle, collider.WorldCenter) > reach * reach)
                continue;
            if (Vector3.DistanceSquared(collider.Nearest(middle), middle) <= radius * radius)
                into.Add(collider);
        }
        return into.Count - before;
    }

    /// <summary>The nearest collider along a ray.</summary>
    public static bool Raycast(Vector3 from, Vector3 direction, float length, int mask, out RayHit hit, bool triggersToo = true)
    {
        hit = default;
        // A zero direction cannot be normalized, so a Linecast between equal points hits nothing.
        if (direction.LengthSquared() < 1e-12f)
            return false;
        var way = Vector3.Normalize(direction);
        var nearest = length;
        foreach (var collider in s_all)
        {
            if ((mask >> collider.Node.Layer & 1) == 0 || (collider.IsTrigger && !triggersToo))
                continue;
            var off = collider.WorldCenter - from;
            // Only the ray up to the best hit so far counts, so this rough test gets stricter with
            // each nearer hit.
            var along = Math.Clamp(Vector3.Dot(off, way), 0, nearest);
            if ((off - way * along).LengthSquared() > collider.Reach * collider.Reach)
                continue;
            // The first hit may lie exactly at the full length; later ones must be strictly
            // nearer, so on a tie the collider enabled first wins.
            if (!collider.Strike(from, way, nearest, out var distance, out var normal) || (distance >= nearest && hit.Collider != null))
                continue;
            nearest = distance;
            hit = new RayHit(collider, from + way * distance, normal, distance);
        }
        return hit.Collider != null;
    }

    /// <summary>Returns whether anything stands between two points.</summary>
    public static bool Linecast(Vector3 from, Vector3 to, int mask, out RayHit hit, bool triggersToo = true) =>
        Raycast(from, to - from, Vector3.Distance(from, to), mask, out hit, triggersToo);

    /// <inheritdoc cref="Linecast(Vector3, Vector3, int, out RayHit, bool)"/>
    public static bool Linecast(Vector3 from, Vector3 to, int mask) => Linecast(from, to, mask, out _);

    internal static void Add(Collider collider)
    {
        // Numbers only rise, and Step uses them to order two triggers. IsTrigger at this moment
        // decides whether the collider joins s_triggers.
        collider.Number = ++s_lastNumber;
        s_all.Add(collider);
        if (collider.IsTrigger)
            s_triggers.Add(collider);
    }

    internal static void Remove(Collider collider)
    {
        // Pairs with this collider stay in s_meetings; the next Step no longer finds them and
        // treats them as left.
        s_all.Remove(collider);
        s_triggers.Remove(collider);
    }

    internal static void Clear()
    {
        s_all.Clear();
        s_triggers.Clear();
        s_meetings.Clear();
    }

    /// <summary>Finds who entered, stays in and left the triggers, then tells them.</summary>
    internal static void Step()
    {
        if (s_triggers.Count == 0 && s_meetings.Count == 0)
            return;
        s_going.Clear();
        s_begun.Clear();
        s_over.Clear();
        foreach (var trigger in s_triggers)
            foreach (var other in s_all)
            {
                // Two triggers would be found twice, once from each side: of numbers 3 and 7, only
                // the pair with 3 as the trigger passes. Colliders of the same object never meet.
                if (other == trigger || (other.IsTrigger && other.Number < trigger.Number) || other.Node == trigger.Node)
                    continue;
                if (Shapes.Overlap(trigger, other))
                    (s_meetings.Contains(new Meeting(trigger, other)) ? s_going : s_begun).Add(new Meeting(trigger, other));
            }
        foreach (var meeting in s_meetings)
            if (!s_going.Contains(meeting))
                s_over.Add(meeting);
        // Telling starts only after the loops over s_all, since a listener may enable or disable
        // colliders and so change that list.
        foreach (var meeting in s_over)
        {
            s_meetings.Remove(meeting);
            Tell(meeting, static (l, own, other) => l.TriggerLeft(own, other));
        }
        foreach (var meeting in s_going)
            Tell(meeting, static (l, own, other) => l.TriggerStays(own, other));
        foreach (var meeting in s_begun)
        {
            s_meetings.Add(meeting);
            Tell(meeting, static (l, own, other) => l.TriggerEntered(own, other));
        }
    }

    private static void Tell(Meeting meeting, Action<ITriggerListener, Collider, Collider> call)
    {
        Tell(meeting.Trigger, meeting.Other, call);
        Tell(meeting.Other, meeting.Trigger, call);
    }

    private static void Tell(Collider own, Collider other, Action<ITriggerListener, Collider, Collider> call)
    {
        // Checked for each side separately, because listeners of the first side may have destroyed
        // this one.
        if (!own.Alive())
            return;
        for (var i = 0; i < own.Node.Components.Count; i++)
        {
            if (own.Node.Components[i] is not ITriggerListener listener)
                continue;
            // A listener that fails is logged, and the others still get their call.
            try
            { call(listener, own, other); }
            catch (Exception e) { Log.Error($"{own} trigger", e); }
        }
    }
}
