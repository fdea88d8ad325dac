using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Scene;

namespace OVMod.Tools.Captain;

/// <summary>
/// Fights with the keyboard like a player who does not dodge: walks up to the nearest enemy, holds the attack key, and uses
/// each technique at once. Where no enemy is near, or one cannot be reached, automatic control leads the way.
/// </summary>
public sealed class Hand
{
    /// <summary>The distance to an enemy at which the player takes over.</summary>
    private const float Notice = 14;

    /// <summary>Seconds without getting nearer or hurting anybody after which automatic control leads for as long.</summary>
    private const float Patience = 3;

    private static readonly Key[] s_keys = [Key.W, Key.A, Key.S, Key.D, Key.Space];
    private static readonly Key[] s_techniques = [Key.Q, Key.E, Key.G];

    private readonly HashSet<Key> m_held = [];
    private float m_nearest, m_lastNews, m_leadUntil;
    private uint m_foesLife;

    /// <summary>Decides what the player does until the next call.</summary>
    public void Steer(Play scene)
    {
        var time = scene.PlayTime;
        if (time < m_lastNews)
            (m_lastNews, m_leadUntil) = (time, 0); // another battle
        if (scene.Participant!.GetActivatedCharacterEntity() is not { } unit || !unit.IsLive() || time < m_leadUntil || NearestFoe(unit) is not { } foe)
        {
            m_lastNews = time;
            m_nearest = Notice;
            LeaveTo(scene, ControlType.AI);
            return;
        }

        LeaveTo(scene, ControlType.MANUAL);
        var distance = unit.CalculateDistanceToTarget(foe);
        if (distance < m_nearest - 0.5f || foe.Life != m_foesLife)
            (m_nearest, m_foesLife, m_lastNews) = (distance, foe.Life, time);
        if (time > m_lastNews + Patience)
            m_leadUntil = time + Patience;
        var isInReach = distance <= (unit.ActionTable?.MaxRange ?? 0);
        Hold(isInReach ? [Key.Space] : [.. KeysTowards(scene, foe.GetPosition() - unit.GetPosition())]);
        if (isInReach)
            foreach (var key in s_techniques)
                Keyboard.Tap(key);
    }

    /// <summary>Releases all keys and sets who steers.</summary>
    public void LeaveTo(Play scene, ControlType control)
    {
        if (control == ControlType.AI)
            Hold([]);
        scene.Participant?.SetControlType(control);
    }

    private static Actor? NearestFoe(Entity.Character unit) =>
        unit.FindNearestEnemyList(Notice)?.MinBy(unit.CalculateDistanceToTarget);

    private static IEnumerable<Key> KeysTowards(Play scene, Vector3 way)
    {
        var ahead = Vector3.Normalize(scene.m_mainCamera!.Node.Forward with { Y = 0 });
        var (up, right) = (Vector3.Dot(way, ahead), Vector3.Dot(way, new Vector3(ahead.Z, 0, -ahead.X)));
        // A key counts when its share of the way is more than that of a direction half between two keys.
        var least = 0.38f * new Vector2(up, right).Length();
        if (Math.Abs(up) > least)
            yield return up > 0 ? Key.W : Key.S;
        if (Math.Abs(right) > least)
            yield return right > 0 ? Key.D : Key.A;
    }

    private void Hold(HashSet<Key> keys)
    {
        foreach (var key in s_keys)
            if (keys.Contains(key) && m_held.Add(key))
                Keyboard.Press(key);
            else if (!keys.Contains(key) && m_held.Remove(key))
                Keyboard.Release(key);
    }
}
