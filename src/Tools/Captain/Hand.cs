using OVMod.Engine.Navigation;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Scene;
using OVMod.UI;

namespace OVMod.Tools.Captain;

/// <summary>
/// Fights with the keyboard like a player. Where no enemy is near, or one cannot be reached, automatic control leads the way.
/// How well it plays depends on the manner: <see cref="Manner.Held"/> only holds the attack key, as does
/// <see cref="Manner.OneKey"/>, which keeps the leader to the end, <see cref="Manner.ByHand"/> also uses
/// each technique at once, <see cref="Manner.Dodging"/> gets out of announced blows, and <see cref="Manner.Stepping"/> does no more than that.
/// </summary>
public sealed class Hand(Manner manner)
{
    /// <summary>Seconds without getting nearer or hurting anybody after which automatic control leads for as long.</summary>
    private const float Patience = 3;

    /// <summary>Seconds until a player reacts to a warning, and until one who only holds a key changes units.</summary>
    private const float Reaction = 0.3f, SlowReaction = 0.6f, Obedience = 1.5f;

    /// <summary>How far a unit's body reaches into a mark on whose edge it stands.</summary>
    private const float Body = 0.3f;

    /// <summary>Seconds before a blow at which a dash or a guard saves the unit wherever it is.</summary>
    private const float LastMoment = 0.4f;

    /// <summary>For so long after a blow a player still holds the key with which he got out of it.</summary>
    private const float Margin = 0.2f;

    /// <summary>A player who watches his team changes a unit below this share of its life.</summary>
    private const float Tired = 0.55f;

    /// <summary>A technique is worth its use against so many enemies, or against one strong one.</summary>
    private const int Crowd = 2;

    private static readonly Key[] s_keys = [Key.W, Key.A, Key.S, Key.D, Key.Space, Key.Shift];
    private static readonly Key[] s_techniques = [Key.Q, Key.E, Key.G];

    private readonly record struct Danger(Vector3 From, Vector3 To, float Radius, float Left)
    {
        public bool Holds(Vector3 place)
        {
            var way = (To - From) with { Y = 0 };
            var offset = (place - From) with { Y = 0 };
            if (way.LengthSquared() > 1e-4f)
                offset -= way * Math.Clamp(Vector3.Dot(offset, way) / way.LengthSquared(), 0, 1);
            return offset.Length() < Radius;
        }
    }

    private readonly HashSet<Key> m_held = [];
    private readonly List<Danger> m_dangers = [];
    private float m_nearest, m_lastNews, m_leadUntil, m_guardUntil, m_wantedAt = float.MaxValue;
    private uint m_foesLife;

    /// <summary>The hand of a captain who fights in this manner; null if he leaves that to automatic control.</summary>
    public static Hand? For(Manner manner) => manner is Manner.ByHand or Manner.Held or Manner.OneKey or Manner.Dodging or Manner.Stepping ? new Hand(manner) : null;

    /// <summary>Whether it is the player's own matter to change units.</summary>
    public bool ChangesUnits => manner is Manner.Held or Manner.OneKey or Manner.Dodging;

    /// <summary>Decides what the player does until the next call.</summary>
    public void Steer(Play scene)
    {
        var time = scene.PlayTime;
        if (time < m_lastNews)
            (m_lastNews, m_leadUntil, m_guardUntil, m_wantedAt) = (time, 0, 0, float.MaxValue); // another battle
        if (manner is Manner.Held or Manner.Dodging)
            Change(scene);
        else if (manner == Manner.Stepping && scene.Participant is Participant.TagmatchParticipant side)
            Pilot.Relieve(side);
        var unit = scene.Participant!.GetActivatedCharacterEntity();
        if ((manner is Manner.Dodging or Manner.Stepping) && unit is not null && unit.IsLive() && Dodge(scene, unit))
            return;
        if (manner == Manner.Stepping)
        {
            LeaveTo(scene, ControlType.AI);
            return;
        }
        if (unit is null || !unit.IsLive() || time < m_leadUntil || unit.FindNearestFoe(Actor.FightRange) is not { } foe)
        {
            m_lastNews = time;
            m_nearest = Actor.FightRange;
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
        if (isInReach && (manner == Manner.ByHand || manner == Manner.Dodging && IsWorthATechnique(unit)))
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

    private static bool IsWorthATechnique(Entity.Character unit) => unit.FindNearestEnemyList(unit.ActionTable?.MaxRange ?? 0)?.FindAll(static foe => foe is not Item) is { } foes
        && (foes.Count >= Crowd || foes.Exists(static foe => foe.m_isHeavyType));

    /// <summary>
    /// Brings in the unit with the most life: as soon as the fighting one has lost half of its own or, for a player who only
    /// holds a key, at the HUD's advice and when the fighting one is badly hurt.
    /// </summary>
    private void Change(Play scene)
    {
        if (scene.Participant?.GetActivatedCharacterEntity() is not { Life: > 0 } unit || Loop.FindFirst<TagHandler>() is not { } tags)
            return;
        var share = (float)unit.Life / unit.MaxLife;
        var (freshest, most) = (0, share);
        for (var slot = 1; slot < Bridge.Crew.Count; slot++)
            if (scene.Participant.GetCharacter(slot) is { IsDie: false, IsReadyToFight: true, StatController: var other } && (float)other.Life / other.MaxLife is var left && left > most)
                (freshest, most) = (slot, left);
        var isWanted = freshest > 0 && (manner == Manner.Dodging ? share < Tired : share < Pilot.ReliefLife || Loop.FindFirst<ChangeAdvice>() is { IsShown: true });
        m_wantedAt = isWanted ? Math.Min(m_wantedAt, scene.PlayTime) : float.MaxValue;
        if (isWanted && scene.PlayTime >= m_wantedAt + (manner == Manner.Dodging ? 0 : Obedience))
            tags.ChangeCharacter(freshest);
    }

    /// <summary>Gets out of announced blows. Returns false when none threatens the unit.</summary>
    private bool Dodge(Play scene, Entity.Character unit)
    {
        Look();
        var place = unit.GetPosition();
        var threats = m_dangers.FindAll(danger => danger.Holds(place));
        if (threats.Count == 0)
            return scene.PlayTime < m_guardUntil;
        LeaveTo(scene, ControlType.MANUAL);
        var left = threats.Min(static danger => danger.Left);
        var (way, needed) = FindWayOut(unit, place);
        var keys = KeysTowards(scene, way).ToHashSet();
        if (left < LastMoment && needed > 0 && manner == Manner.Dodging)
        {
            keys.Add(Key.Shift);
            m_guardUntil = scene.PlayTime + left + Margin;
        }
        Hold(keys);
        return true;
    }

    /// <summary>The direction in which the unit is out of all announced blows soonest, and the seconds that it needs for that.</summary>
    private (Vector3 Way, float Seconds) FindWayOut(Entity.Character unit, Vector3 place)
    {
        const int ways = 8;
        const float step = 0.3f, farthest = 6;
        var best = (Way: Vector3.UnitZ, Seconds: float.MaxValue);
        for (var i = 0; i < ways; i++)
        {
            var way = Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Tau * i / ways));
            for (var far = step; far < farthest; far += step)
            {
                var goal = place + way * far;
                if (NavArea.Current is { } grid && (!grid.IsWalkable(goal) || !grid.IsClear(place, goal)))
                    break;
                if (m_dangers.Exists(danger => danger.Holds(goal)))
                    continue;
                if (far / unit.MovementSpeed < best.Seconds)
                    best = (way, far / unit.MovementSpeed);
                break;
            }
        }
        return best;
    }

    /// <summary>Looks for the marks of blows on the floor. A player needs a moment to see them.</summary>
    private void Look()
    {
        m_dangers.Clear();
        var reaction = manner == Manner.Stepping ? SlowReaction : Reaction;
        foreach (var mark in Loop.FindAll<DangerView>())
            if (mark.Colour.R > mark.Colour.B && mark.Seconds - mark.Left >= reaction)
                m_dangers.Add(new Danger(mark.Node.WorldPosition, mark.Node.WorldPosition + mark.Node.Forward * mark.Length, mark.Size + Body, mark.Left));
    }

    private static IEnumerable<Key> KeysTowards(Play scene, Vector3 way)
    {
        var ahead = Vector3.Normalize(scene.m_mainCamera!.Node.Parent!.Forward with { Y = 0 });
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
