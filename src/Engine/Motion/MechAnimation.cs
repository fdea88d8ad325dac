using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Engine.Motion;

/// <summary>
/// Plays a mech's clips over its gait, which follows from how the object moves. Objects below this one that are named as
/// bones ("handR", "weaponR") go along, and so do the joints of the model that the object shows.
/// </summary>
[Order(Orders.ClipAnimation)]
public sealed class MechAnimation : ClipAnimation
{
    /// <summary>Faster than anything walks: the mech was put somewhere else.</summary>
    private const float Leap = 60;

    private static float s_breath;

    private readonly Pose _pose = Pose.ForMech();
    private readonly Quaternion[] _turns = new Quaternion[Skeleton.Count];
    private readonly Vector3[] _places = new Vector3[Skeleton.Count];
    private readonly List<(Node Node, int Bone, int Parent)> _nodes = [];
    private MechAnimator? _animator;
    private ModelView? _view;
    private Vector3 _lastPlace, _lastAhead;
    private bool _isPlaced, _showsTick;
    private (Model? Model, int[] Bones) _joints = (null, []);
    private (string Name, int Joint) _without = ("", -1);

    /// <summary>Whose clips to play, as "infighter"; empty: those of the model that the object shows.</summary>
    public string Body
    {
        get;
        set
        {
            field = value;
            if (_animator != null)
                Dress();
        }
    } = "";

    /// <summary>The weapon type, as "M_TWO". Clips that are already known change with it.</summary>
    public string Weapon
    {
        get;
        set
        {
            field = value;
            if (_animator != null)
                Dress();
        }
    } = "M_UNARMED";

    /// <summary>Off: the ground goes along with the object, as on a lift. It neither walks nor steps.</summary>
    public bool Walks { get; set; } = true;

    private MechAnimator? Animator
    {
        get
        {
            if (_animator == null)
                Dress();
            return _animator;
        }
    }

    private void Dress()
    {
        _view ??= Get<ModelView>();
        string body = Body.Length > 0 ? Body : _view?.Model is { Body.Length: > 0 } model ? model.Body : _view?.Model?.Name ?? "";
        body = body[(body.LastIndexOf('/') + 1)..];
        if (MotionLibrary.Find(body, Weapon) is not { } set)
        {
            Log.Warning($"{this}: no clips for \"{body}\" with {Weapon}");
            return;
        }
        if (_animator != null)
        {
            _animator.Use(set);
            return;
        }
        _animator = new MechAnimator(set, Player) { FootLanded = TellFootstep };
        _animator.StandAt(s_breath += 1.37f);
    }

    public override ClipState? AddClip(Clip clip)
    {
        if (Animator != null && clip is SampledClip)
            return _animator!.Add(clip);
        Log.Warning($"{this}: cannot play clip {clip.Name}");
        return null;
    }

    public override void Limit(ClipState state, Node? top)
    {
        int bone = -1;
        for (Node? up = top; up != null && bone < 0; up = up.Parent)
            bone = Skeleton.IndexOf(up.Name);
        state.Mask = bone < 0 ? null : [.. Enumerable.Range(0, Skeleton.Count).Select(b => Skeleton.IsUnder(b, bone) ? 1f : 0f)];
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        for (int bone = 0; bone < Skeleton.Count; bone++)
            if (Node.Find(Skeleton.Names[bone]) is { } node)
            {
                int parent = -1;
                for (Node? up = node.Parent; up != null && up != Node && parent < 0; up = up.Parent)
                    parent = Skeleton.IndexOf(up.Name);
                _nodes.Add((node, bone, parent));
            }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        _isPlaced = false;
        Sample(); // never seen without a pose
    }

    protected override void OnLateUpdate()
    {
        float seconds = GameTime.Delta;
        if (Animator == null)
        {
            Player.Advance(seconds);
            return;
        }
        if (seconds > 0)
            Follow(seconds);
        _animator!.Advance(seconds);
        Show(1);
    }

    /// <summary>Legs go as the object moves, whoever moves it.</summary>
    private void Follow(float seconds)
    {
        Vector3 place = Node.WorldPosition, ahead = Node.Forward;
        var way = (place - _lastPlace) / seconds;
        bool follows = _isPlaced && Walks && way.LengthSquared() < Leap * Leap;
        float turn = follows ? MathF.Atan2(Vector3.Cross(_lastAhead, ahead).Y, Vector3.Dot(_lastAhead, ahead)) : 0;
        (_lastPlace, _lastAhead, _isPlaced) = (place, ahead, true);
        way = follows ? Vector3.Transform(way, Quaternion.Conjugate(Node.WorldRotation)) / MathF.Max(Node.WorldScale.Y, 1e-3f) : default;
        _animator!.Velocity = new Vector2(way.X, way.Z);
        _animator.Turning = turn * Angles.ToDegrees / seconds;
        _animator.HoldsFeet = follows;
    }

    /// <summary>Between two ticks the bones follow their clips, not the straight way from pose to pose.</summary>
    protected override void OnDisplay()
    {
        if (_animator != null && !(_showsTick && Loop.Blend >= 1))
            Show(Loop.Blend);
    }

    public override void Sample()
    {
        if (Animator == null)
            return;
        _animator!.Refresh();
        Show(1);
    }

    private void Show(float share)
    {
        _showsTick = share >= 1;
        _animator!.Sample(share, _pose);
        MechPose.ToModel(_pose, _animator.Set.Body, _animator.Set.Hold, _turns, _places);
        foreach (var (node, bone, parent) in _nodes)
        {
            if (node.IsDestroyed)
                continue;
            if (parent < 0)
            {
                node.Position = _places[bone];
                node.Rotation = _turns[bone];
                continue;
            }
            var back = Quaternion.Conjugate(_turns[parent]);
            node.Position = Vector3.Transform(_places[bone] - _places[parent], back);
            node.Rotation = back * _turns[bone];
        }
        if (_view is { IsDestroyed: false, Model: { } model })
        {
            Place(model, _view.Joints);
            if (_without.Name != _view.Without)
                _without = (_view.Without, model.JointIndex(_view.Without));
            if (_without.Joint >= 0)
                _view.Joints[_without.Joint] = default;
        }
    }

    /// <summary>Joints of the model that are no bones, as muzzles, hang on those that are.</summary>
    private void Place(Model model, Span<Matrix4x4> joints)
    {
        if (_joints.Model != model)
            _joints = (model, [.. model.Joints.Select(joint => Skeleton.IndexOf(joint.Name))]);
        for (int i = 0; i < joints.Length; i++)
        {
            int bone = _joints.Bones[i];
            var joint = model.Joints[i];
            if (bone >= 0)
            {
                joints[i] = Matrix4x4.CreateFromQuaternion(_turns[bone]);
                joints[i].Translation = _places[bone];
            }
            else
                joints[i] = joint.Parent < 0 ? Matrix4x4.Identity : Matrix4x4.CreateTranslation(joint.Offset) * joints[joint.Parent];
        }
    }

    private void TellFootstep(int side)
    {
        var components = Node.Components;
        var e = ClipEvent.OfInt(0, "Footstep", side);
        for (int i = 0; i < components.Count; i++)
            if (!components[i].IsDestroyed)
                MemberCalls.Call(components[i], e);
    }
}
