using OVMod.Engine.Models;

namespace OVMod.Engine.Rendering;

/// <summary>Shows a model at its object. An animation writes its pose into <see cref="Joints"/>.</summary>
[Templates.ImpliedBy("model")]
public class ModelView : ColouredView
{
    private static readonly Matrix4x4[] s_still = [Matrix4x4.Identity];

    private Model? m_model;
    private ToneSet? m_tones;
    private Vector4[]? m_palette;
    private Matrix4x4[] m_joints = s_still;
    private string m_pose = "";

    public Model? Model
    {
        get => m_model;
        set
        {
            if (m_model == value)
                return;
            m_model = value;
            m_palette = null;
            TakePose();
        }
    }

    /// <summary>Other tones than the model's own, for foes, skins and decals.</summary>
    public ToneSet? Tones
    {
        get => m_tones;
        set
        {
            m_tones = value;
            m_palette = null;
        }
    }

    /// <summary>A still pose of the model by name, which is shown until an animation moves the joints.</summary>
    public string Pose
    {
        get => m_pose;
        set
        {
            m_pose = value;
            TakePose();
        }
    }

    /// <summary>Joint matrices in the model's space, in the order of its joints. Each view has its own.</summary>
    public Span<Matrix4x4> Joints
    {
        get
        {
            if (PendingPose is { } write)
            {
                PendingPose = null;
                write();
            }
            return m_joints;
        }
    }

    /// <summary>Writes the joints when they are next read. Most poses are replaced before that, and so cost nothing.</summary>
    internal Action? PendingPose { get; set; }

    /// <summary>
    /// A joint whose part is not drawn, because another object hangs there. Works only on models with a
    /// <see cref="Motion.MechAnimation"/>.
    /// </summary>
    public string Without { get; set; } = "";

    /// <summary>Metres by which stripes, vents, plates and windows are shifted on their faces.</summary>
    public Vector2 PatternOffset { get; set; }

    /// <summary>How many times as dense as usual those patterns are.</summary>
    public Vector2 PatternTiling { get; set; } = Vector2.One;

    public Color Tint { get; set; } = Color.White;
    /// <summary>Light that covers the model while it is hit; alpha is how much.</summary>
    public Color Flash { get; set; } = Color.Clear;
    /// <summary>Additional rim light, for example on a chosen unit.</summary>
    public Color Rim { get; set; } = Color.Clear;
    /// <summary>Drawn flat where something stands before the model; alpha is how much it covers. Models of one colour make one shape. Over models of a higher alpha only its rim is drawn.</summary>
    public Color Silhouette { get; set; } = Color.Clear;
    /// <summary>Up to 1: makes every surface look like metal, which shows little but the lights on it.</summary>
    public float Sheen { get; set; }

    /// <summary>1: fully visible; below 1 the model dissolves, at 0 it is gone.</summary>
    public float Presence { get; set; } = 1;

    /// <summary>The tint, whose alpha is the presence.</summary>
    public override Color Colour
    {
        get => Tint.WithAlpha(Presence);
        set => (Tint, Presence) = (value, value.A);
    }

    public bool CastsShadow { get; set; } = true;

    private void TakePose()
    {
        if (m_model == null)
        {
            m_joints = s_still;
            return;
        }
        if (!m_model.Poses.TryGetValue(m_pose, out var pose))
        {
            Log.Warning($"{m_model.Name} has no pose \"{m_pose}\"");
            pose = m_model.RestPose;
        }
        if (m_joints.Length != pose.Length || m_joints == s_still)
            m_joints = new Matrix4x4[pose.Length];
        pose.CopyTo(m_joints, 0);
    }

    /// <summary>Where a joint or a named point is in the world, as drawn.</summary>
    public Matrix4x4 Of(string joint) => Of(m_model?.JointIndex(joint) ?? -1);

    public Matrix4x4 Of(int joint) => (joint >= 0 && joint < m_joints.Length ? Joints[joint] : Matrix4x4.Identity) * Place;

    /// <summary>True when a face of the model, as drawn, lies between two places.</summary>
    public bool IsBetween(Vector3 from, Vector3 to)
    {
        if (m_model == null || Presence <= 0 || !Matrix4x4.Invert(Place, out var inwards))
            return false;
        var (start, end) = (Vector3.Transform(from, inwards), Vector3.Transform(to, inwards));
        var margin = m_joints.Length > 1 ? (m_model.High - m_model.Low) / 4 : Vector3.Zero; // limbs reach out of the resting pose
        if (Vector3.Max(start, end) is var high && Vector3.Min(start, end) is var low
            && (high.X < m_model.Low.X - margin.X || high.Y < m_model.Low.Y - margin.Y || high.Z < m_model.Low.Z - margin.Z
                || low.X > m_model.High.X + margin.X || low.Y > m_model.High.Y + margin.Y || low.Z > m_model.High.Z + margin.Z))
            return false;
        var joints = Joints;
        foreach (var part in m_model.Far)
            for (var i = 0; i < part.Indices.Length; i += 3)
                if (Crosses(start, end - start, Corner(part, i, joints), Corner(part, i + 1, joints), Corner(part, i + 2, joints)))
                    return true;
        return false;

        static Vector3 Corner(MeshPart part, int index, Span<Matrix4x4> joints)
        {
            ref readonly var vertex = ref part.Vertices[part.Indices[index]];
            return Vector3.Transform(vertex.Position, joints[vertex.Joint]);
        }

        static bool Crosses(Vector3 start, Vector3 way, Vector3 a, Vector3 b, Vector3 c)
        {
            var (ab, ac, off) = (b - a, c - a, start - a);
            var across = Vector3.Cross(way, ac);
            var volume = Vector3.Dot(ab, across);
            if (MathF.Abs(volume) < 1e-9f)
                return false;
            var (u, aside) = (Vector3.Dot(off, across) / volume, Vector3.Cross(off, ab));
            var (v, share) = (Vector3.Dot(way, aside) / volume, Vector3.Dot(ac, aside) / volume);
            return u >= 0 && v >= 0 && u + v <= 1 && share is > 0 and < 1;
        }
    }

    /// <summary>How many metres the model is wide or long, whichever is more.</summary>
    public float Width
    {
        get
        {
            if (m_model == null)
                return 0;
            var size = m_model.High - m_model.Low;
            var place = Place;
            return MathF.Max(size.X * new Vector3(place.M11, place.M12, place.M13).Length(), size.Z * new Vector3(place.M31, place.M32, place.M33).Length());
        }
    }

    protected internal override void Draw(RenderList list)
    {
        if (m_model == null || Presence <= 0)
            return;
        var place = Place;
        var size = MathF.Max(Length(place.M11, place.M12, place.M13), MathF.Max(Length(place.M21, place.M22, place.M23), Length(place.M31, place.M32, place.M33)));
        ref var draw = ref list.Models.Add();
        draw = new ModelDraw
        {
            Model = m_model,
            Palette = m_palette ??= Palette.Of(m_model, m_tones),
            FirstJoint = list.AddJoints(Joints, place),
            Layer = Node.Layer,
            Centre = Vector3.Transform((m_model.Low + m_model.High) / 2, place),
            Radius = Vector3.Distance(m_model.Low, m_model.High) / 2 * size * (m_joints.Length > 1 ? 1.25f : 1), // limbs reach out of the resting pose
            // The seams on a larger model become finer, as if it had more plates. Models enlarged ten times or more are only
            // signs on a map and keep theirs.
            Detail = size is > 1.2f and < 10 ? m_model.Detail / MathF.Pow(size, .65f) : m_model.Detail,
            Pattern = new Vector4(PatternOffset.X, PatternOffset.Y, PatternTiling.X - 1, PatternTiling.Y - 1),
            Tint = Tint,
            Flash = Flash,
            Rim = Rim,
            Silhouette = Silhouette.WithAlpha(Silhouette.A * Presence),
            Sheen = Sheen,
            Presence = Presence,
            CastsShadow = CastsShadow,
        };

        static float Length(float x, float y, float z) => MathF.Sqrt(x * x + y * y + z * z);
    }
}
