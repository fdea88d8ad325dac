using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Engine.Motion;

/// <summary>
/// Plays a mech's clips over its gait, which follows the object's movement. Moves the child objects that are named like bones
/// ("handR", "weaponR"), and the joints of the object's <see cref="ModelView"/>.
/// </summary>
[Order(Orders.ClipAnimation)]
public sealed class MechAnimation : ClipAnimation
{
    /// <summary>Metres a second above which a mech counts as teleported, not as walking.</summary>
    private const float Leap = 60;

    /// <summary>Seconds between the idle clips of two mechs.</summary>
    private const float BreathShift = 1.37f;

    // No two mechs breathe in step. The count begins anew once all are gone, so that a fight that is repeated runs the same way.
    private static int s_breathing, s_living;

    private readonly Pose m_pose = Pose.ForMech();
    private readonly Quaternion[] m_turns = new Quaternion[Skeleton.Count];
    private readonly Vector3[] m_places = new Vector3[Skeleton.Count];
    private readonly List<(Node Node, int Bone, int Parent)> m_nodes = [];
    private MechAnimator? m_animator;
    private ModelView? m_view;
    private Action? m_writeJoints;
    private Vector3 m_lastPlace, m_lastAhead;
    private bool m_isPlaced, m_showsTick;
    private (string Name, int Joint) m_without = ("", -1);

    /// <summary>The body whose clips to play, such as "infighter"; empty: that of the object's model.</summary>
    public string Body
    {
        get;
        set
        {
            field = value;
            if (m_animator != null)
                Dress();
        }
    } = "";

    /// <summary>The weapon type, such as "M_TWO". A change also exchanges the clips that were added before.</summary>
    public string Weapon
    {
        get;
        set
        {
            field = value;
            if (m_animator != null)
                Dress();
        }
    } = "M_UNARMED";

    /// <summary>Set to false while something carries the mech, such as a lift: it then neither walks nor steps.</summary>
    public bool Walks { get; set; } = true;

    private MechAnimator? Animator
    {
        get
        {
            if (m_animator == null)
                Dress();
            return m_animator;
        }
    }

    private void Dress()
    {
        m_view ??= Get<ModelView>();
        var body = Body.Length > 0 ? Body : m_view?.Model is { Body.Length: > 0 } model ? model.Body : m_view?.Model?.Name ?? "";
        body = body[(body.LastIndexOf('/') + 1)..];
        if (MotionLibrary.Find(body, Weapon) is not { } set)
        {
            Log.Warning($"{this}: no clips for \"{body}\" with {Weapon}");
            return;
        }
        if (m_animator != null)
        {
            m_animator.Use(set);
            return;
        }
        m_animator = new MechAnimator(set, Player) { FootLanded = side => Tell(ClipEvent.OfInt(0, "Footstep", side)) };
        s_living++;
        m_animator.StandAt(++s_breathing * BreathShift);
    }

    public override ClipState? AddClip(Clip clip)
    {
        if (Animator != null && clip is SampledClip)
            return m_animator!.Add(clip);
        Log.Warning($"{this}: cannot play clip {clip.Name}");
        return null;
    }

    public override void Limit(ClipState state, Node? top)
    {
        var bone = -1;
        for (var up = top; up != null && bone < 0; up = up.Parent)
            bone = Skeleton.IndexOf(up.Name);
        state.Mask = bone < 0 ? null : Skeleton.MaskBelow(bone);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var bone = 0; bone < Skeleton.Count; bone++)
            if (Node.Find(Skeleton.Names[bone]) is { } node)
            {
                var parent = -1;
                for (var up = node.Parent; up != null && up != Node && parent < 0; up = up.Parent)
                    parent = Skeleton.IndexOf(up.Name);
                m_nodes.Add((node, bone, parent));
            }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_isPlaced = false;
        Sample(); // so that the first picture has a pose
    }

    protected override void OnLateUpdate()
    {
        var seconds = GameTime.Delta;
        if (Animator == null)
        {
            Player.Advance(seconds);
            return;
        }
        if (seconds > 0)
            Follow(seconds);
        m_animator!.Advance(seconds);
        Show(1);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (m_animator != null && --s_living == 0)
            s_breathing = 0;
    }

    /// <summary>Animates the legs from the object's own movement.</summary>
    private void Follow(float seconds)
    {
        Vector3 place = Node.WorldPosition, ahead = Node.Forward;
        var way = (place - m_lastPlace) / seconds;
        var follows = m_isPlaced && Walks && way.LengthSquared() < Leap * Leap;
        var turn = follows ? MathF.Atan2(Vector3.Cross(m_lastAhead, ahead).Y, Vector3.Dot(m_lastAhead, ahead)) : 0;
        (m_lastPlace, m_lastAhead, m_isPlaced) = (place, ahead, true);
        way = follows ? Vector3.Transform(way, Quaternion.Conjugate(Node.WorldRotation)) / MathF.Max(Node.WorldScale.Y, 1e-3f) : default;
        m_animator!.Velocity = new Vector2(way.X, way.Z);
        m_animator.Turning = turn * Angles.ToDegrees / seconds;
        m_animator.HoldsFeet = follows;
    }

    /// <summary>Samples the clips for each picture. Blending the poses of two ticks would cut the corners of fast movements.</summary>
    protected override void OnDisplay()
    {
        if (m_animator != null && !(m_showsTick && Loop.Blend >= 1))
            Show(Loop.Blend);
    }

    public override void Sample()
    {
        if (Animator == null)
            return;
        m_animator!.Refresh();
        Show(1);
    }

    private void Show(float share)
    {
        m_showsTick = share >= 1;
        m_animator!.Sample(share, m_pose);
        MechPose.ToModel(m_pose, m_animator.Set.Body, m_animator.Set.Hold, m_turns, m_places);
        foreach (var (node, bone, parent) in m_nodes)
        {
            if (node.IsDestroyed)
                continue;
            if (parent < 0)
            {
                node.Position = m_places[bone];
                node.Rotation = m_turns[bone];
                continue;
            }
            var back = Quaternion.Conjugate(m_turns[parent]);
            node.Position = Vector3.Transform(m_places[bone] - m_places[parent], back);
            node.Rotation = back * m_turns[bone];
        }
        m_view?.PendingPose = m_writeJoints ??= WriteJoints;
    }

    private void WriteJoints()
    {
        if (m_view is not { IsDestroyed: false, Model: { } model })
            return;
        Place(model, m_view.Joints);
        if (m_without.Name != m_view.Without)
            m_without = (m_view.Without, model.JointIndex(m_view.Without));
        if (m_without.Joint >= 0)
            m_view.Joints[m_without.Joint] = default;
    }

    /// <summary>Writes the matrices of the model's joints. Joints that are no bones, such as muzzles, keep their place on their parent.</summary>
    private void Place(Model model, Span<Matrix4x4> joints)
    {
        var bones = model.Bones;
        for (var i = 0; i < joints.Length; i++)
        {
            var bone = bones[i];
            var joint = model.Joints[i];
            if (bone >= 0)
            {
                joints[i] = Matrix4x4.CreateFromQuaternion(m_turns[bone]);
                joints[i].Translation = m_places[bone];
            }
            else
                joints[i] = joint.Parent < 0 ? Matrix4x4.Identity : Matrix4x4.CreateTranslation(joint.Offset) * joints[joint.Parent];
        }
    }
}
