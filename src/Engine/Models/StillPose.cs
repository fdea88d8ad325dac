/*
 * Gathers turns, placements and limb goals by joint name, then solves them into one model-space
 * matrix per joint. Solve hands the pose to a Solver, whose World method recurses through parents
 * and stores each result. A joint that belongs to a goal is solved with its whole limb by Bend,
 * which finds the middle joint with Reach and builds the axes with Bone. A goal takes precedence
 * over a placement, and a placement over a turn. The matrices transform row vectors, so a local
 * matrix stands left of its parent's.
 */
namespace OVMod.Engine.Models;

/// <summary>
/// A still pose: joints turned or placed, feet set on the ground, hands laid on things. Arms and legs are bent so that the
/// soles stay flat and the hands reach their grips.
/// </summary>
public sealed class StillPose
{
    private const float Radians = MathF.PI / 180;

    private readonly record struct Placement(string? On, Vector3 At, Vector3 Turn);
    private readonly record struct Goal(string Upper, string Lower, string End, string? On, Vector3 Target, Vector3 Bend, Vector3? EndTurn);

    private readonly Dictionary<string, Vector3> m_turns = [];
    private readonly Dictionary<string, Placement> m_places = [];
    /// <summary>
    /// Keyed by the upper joint, so a later Foot or Hand for the same side replaces the earlier
    /// one.
    /// </summary>
    private readonly Dictionary<string, Goal> m_goals = [];

    /// <summary>Turns a joint from its resting pose, in degrees; mirrored on the left.</summary>
    public void Turn(string joint, Vector3 degrees) => m_turns[joint] = degrees;

    /// <summary>Places a joint relative to its parent, or to the joint <paramref name="on"/>.</summary>
    public void Place(string joint, string? on, Vector3 at, Vector3 turn) => m_places[joint] = new(on, at, turn);

    /// <summary>Sets the ankle's position relative to the ground below the model. Positive x points outwards on both sides.</summary>
    public void Foot(char side, Vector3 ankle, float yaw, float pitch)
    {
        float s = side == 'R' ? 1 : -1;
        // The knee bends towards the toes: yaw 0 gives +z, and yaw 90 gives +x on the right and -x
        // on the left.
        m_goals["hip" + side] = new("hip" + side, "knee" + side, "ankle" + side, null, new(ankle.X * s, ankle.Y, ankle.Z),
            new(MathF.Sin(yaw * Radians) * s, 0, 1), new Vector3(pitch, yaw * s, 0));
    }

    /// <summary>Sets the palm's position relative to another joint, and the direction in which the elbow points.</summary>
    public void Hand(char side, string on, Vector3 palm, Vector3 elbow)
    {
        float s = side == 'R' ? 1 : -1;
        // Only the elbow direction is mirrored; the palm stays in the axes of the joint it is laid
        // on.
        m_goals["arm" + side] = new("arm" + side, "elbow" + side, "hand" + side, on, palm, new(elbow.X * s, elbow.Y, elbow.Z), null);
    }

    /// <summary>The names in this pose that no joint has.</summary>
    public IEnumerable<string> Unknown(IReadOnlyList<ModelJoint> joints) =>
        m_turns.Keys.Concat(m_places.Keys).Concat(m_places.Values.Select(p => p.On))
            .Concat(m_goals.Values.SelectMany(g => new[] { g.Upper, g.Lower, g.End, g.On }))
            .OfType<string>().Where(n => joints.All(j => j.Name != n)).Distinct();

    public Matrix4x4[] Solve(IReadOnlyList<ModelJoint> joints, float palm) => new Solver(this, joints, palm).Run();

    private sealed class Solver(StillPose pose, IReadOnlyList<ModelJoint> joints, float palm)
    {
        /// <summary>
        /// Null marks a joint that is not solved yet.
        /// </summary>
        private readonly Matrix4x4?[] m_solved = new Matrix4x4?[joints.Count];

        public Matrix4x4[] Run() => [.. Enumerable.Range(0, joints.Count).Select(World)];

        int Find(string name)
        {
            for (var i = 0; i < joints.Count; i++)
            {
                if (joints[i].Name == name)
                    return i;
            }
            throw new KeyNotFoundException($"no joint \"{name}\"");
        }

        /// <summary>
        /// Parents, placements and the joints that hands are laid on must not lead back to the
        /// joint being solved, because the recursion ends only at a root or a stored result.
        /// </summary>
        Matrix4x4 World(int i)
        {
            if (m_solved[i] is { } known)
                return known;
            var joint = joints[i];
            foreach (var goal in pose.m_goals.Values)
            {
                if (goal.Upper == joint.Name || goal.Lower == joint.Name || goal.End == joint.Name)
                {
                    // Fills in all three joints of the limb, so the other two are later found as
                    // known.
                    Bend(goal);
                    return m_solved[i]!.Value;
                }
            }
            Matrix4x4 local;
            var parent = joint.Parent;
            if (pose.m_places.TryGetValue(joint.Name, out var place))
            {
                local = PlaceMatrix.Of(place.At, place.Turn);
                if (place.On != null)
                    parent = Find(place.On);
            }
            else
            {
                local = PlaceMatrix.Of(joint.Offset, TurnOf(joint));
            }
            var world = parent < 0 ? local : local * World(parent);
            m_solved[i] = world;
            return world;
        }

        Vector3 TurnOf(ModelJoint joint)
        {
            // Without an entry the turn is zero and the joint keeps its resting rotation.
            pose.m_turns.TryGetValue(joint.Name, out var turn);
            return new(turn.X, turn.Y * joint.Side, turn.Z * joint.Side);
        }

        void Bend(in Goal goal)
        {
            int upper = Find(goal.Upper), lower = Find(goal.Lower), end = Find(goal.End);
            // A bone's length is the offset of the joint at its far end. The upper joint needs a
            // parent, since World takes no negative index.
            float thigh = joints[lower].Offset.Length(), shin = joints[end].Offset.Length();
            var parent = World(joints[upper].Parent);
            var on = goal.On == null ? Matrix4x4.Identity : World(Find(goal.On));
            var start = Vector3.Transform(joints[upper].Offset, parent);
            var target = Vector3.Transform(goal.Target, on);
            // A foot's bend direction is in model space, while an elbow's follows the rotation of
            // the upper arm's parent.
            var bend = goal.On == null ? goal.Bend : Vector3.TransformNormal(goal.Bend, parent);

            var (knee, tip) = Reach(start, target, bend, thigh, shin);
            // The wrist must stop one palm length short along the forearm, but moving it also
            // turns the forearm, so the estimate is repeated.
            for (var i = 0; goal.On != null && i < 3; i++) // brings the palm to the target, not the wrist
                (knee, tip) = Reach(start, target - Vector3.Normalize(tip - knee) * palm, bend, thigh, shin);

            // Knees bend to the front and elbows to the back, so the arm's front is opposite to
            // its bend.
            var front = goal.On == null ? bend : -bend;
            m_solved[upper] = Bone(start, start - knee, front);
            m_solved[lower] = Bone(knee, knee - tip, front);
            if (goal.EndTurn is { } sole)
            {
                // The foot takes its rotation from the goal alone, so the shin's slope does not
                // tilt the sole.
                m_solved[end] = PlaceMatrix.Of(default, sole) * Matrix4x4.CreateTranslation(tip);
                return;
            }
            // The hand inherits the forearm's rotation and adds its own turn; only its position is
            // overwritten.
            var hand = PlaceMatrix.Of(default, TurnOf(joints[end])) * m_solved[lower]!.Value;
            hand.Translation = tip;
            m_solved[end] = hand;
        }

        static (Vector3 Knee, Vector3 Tip) Reach(Vector3 start, Vector3 target, Vector3 bend, float upper, float lower)
        {
            var way = target - start;
            // Keeps the limb from folding up or stretching fully. With bones of .5 and .4 the
            // distance stays between .11 and .8991; a target further off is approached in its
            // direction but not reached.
            var distance = Math.Clamp(way.Length(), MathF.Abs(upper - lower) + .01f, (upper + lower) * .999f);
            way = Vector3.Normalize(way);
            // The part of the bend at right angles to the way; the two must not be parallel, or no
            // direction is left to normalise.
            var side = Vector3.Normalize(bend - way * Vector3.Dot(bend, way));
            // The law of cosines: for bones 3 and 4 and a distance of 5, cos is (9 + 25 - 16) / 30
            // = .6, which puts the knee 1.8 along the way and 2.4 to the side.
            var cos = Math.Clamp((upper * upper + distance * distance - lower * lower) / (2 * upper * distance), -1, 1);
            return (start + (way * cos + side * MathF.Sqrt(1 - cos * cos)) * upper, start + way * distance);
        }

        /// <summary>
        /// Here y runs from the child joint back to its parent, and z is the front made
        /// perpendicular to it.
        /// </summary>
        static Matrix4x4 Bone(Vector3 at, Vector3 up, Vector3 front)
        {
            up = Vector3.Normalize(up);
            front = Vector3.Normalize(front - up * Vector3.Dot(front, up));
            var right = Vector3.Cross(up, front);
            return new(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, front.X, front.Y, front.Z, 0, at.X, at.Y, at.Z, 1);
        }
    }
}
