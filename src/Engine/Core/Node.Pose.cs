namespace OVMod.Engine;

/// <summary>
/// The position, rotation and scale of an object; x is right, y up, z forward. Objects move in ticks, and pictures are drawn
/// between them, so each object also keeps its pose of one tick ago.
/// </summary>
public sealed partial class Node
{
    private Vector3 m_position, m_lastPosition;
    private Quaternion m_rotation = Quaternion.Identity, m_lastRotation = Quaternion.Identity;
    private Vector3 m_scale = Vector3.One, m_lastScale = Vector3.One;
    private int m_moved, m_appeared, m_drawnAt = -1;
    private bool m_worldKnown;
    private Matrix4x4 m_world = Matrix4x4.Identity, m_drawn = Matrix4x4.Identity;

    /// <summary>Counts up each time the object's place in the world may have changed.</summary>
    public int PoseVersion { get; private set; }

    /// <summary>Position relative to the parent.</summary>
    public Vector3 Position
    {
        get => m_position;
        set
        {
            if (m_position == value)
                return;
            Remember();
            m_position = value;
            if (Loop.IsDisplaying)
                m_lastPosition = value;
            MarkMoved();
        }
    }

    /// <summary>Rotation relative to the parent.</summary>
    public Quaternion Rotation
    {
        get => m_rotation;
        set
        {
            if (m_rotation == value)
                return;
            Remember();
            m_rotation = value;
            if (Loop.IsDisplaying)
                m_lastRotation = value;
            MarkMoved();
        }
    }

    /// <summary>Scale relative to the parent.</summary>
    public Vector3 Scale
    {
        get => m_scale;
        set
        {
            if (m_scale == value)
                return;
            Remember();
            m_scale = value;
            if (Loop.IsDisplaying)
                m_lastScale = value;
            MarkMoved();
        }
    }

    /// <summary>The rotation relative to the parent as pitch (x), yaw (y) and roll (z) in degrees.</summary>
    public Vector3 Euler
    {
        get => Angles.ToEuler(m_rotation);
        set => Rotation = Angles.FromEuler(value);
    }

    public Matrix4x4 Local => Matrix4x4.CreateScale(m_scale) * Matrix4x4.CreateFromQuaternion(m_rotation) * Matrix4x4.CreateTranslation(m_position);

    /// <summary>From the object's own space to the world's.</summary>
    public Matrix4x4 World
    {
        get
        {
            if (m_worldKnown)
                return m_world;
            m_world = Parent == null ? Local : Local * Parent.World;
            m_worldKnown = true;
            return m_world;
        }
    }

    public Vector3 WorldPosition
    {
        get => World.Translation;
        set => Position = Parent == null ? value : Parent.ToLocal(value);
    }

    public Quaternion WorldRotation
    {
        get
        {
            var rotation = m_rotation;
            for (var up = Parent; up != null; up = up.Parent)
                rotation = up.m_rotation * rotation;
            return rotation;
        }
        set => Rotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.WorldRotation) * value);
    }

    /// <summary>
    /// The product of the object's scale and all its parents'. Only approximate where an unevenly scaled parent holds a
    /// rotated child.
    /// </summary>
    public Vector3 WorldScale
    {
        get
        {
            var scale = m_scale;
            for (var up = Parent; up != null; up = up.Parent)
                scale *= up.m_scale;
            return scale;
        }
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, WorldRotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, WorldRotation);
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, WorldRotation);

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, World);

    public Vector3 ToLocal(Vector3 point) =>
        Matrix4x4.Invert(World, out var back) ? Vector3.Transform(point, back) : point - World.Translation;

    /// <summary>Turns the z axis towards a point.</summary>
    public void LookAt(Vector3 point, Vector3? up = null)
    {
        var way = point - WorldPosition;
        if (way.LengthSquared() > 1e-10f)
            WorldRotation = Angles.Looking(way, up ?? Vector3.UnitY);
    }

    /// <summary>Call after teleporting the object: the next picture shows it in its new place, not on the way there.</summary>
    public void Jump() => m_appeared = GameTime.Tick;

    /// <summary>The matrix to draw with. It lies between the last two ticks, by <see cref="Loop.Blend"/>.</summary>
    public Matrix4x4 Drawn
    {
        get
        {
            if (m_drawnAt == Loop.Picture)
                return m_drawn;
            m_drawnAt = Loop.Picture;
            Matrix4x4 own;
            if (m_moved != GameTime.Tick || m_appeared == GameTime.Tick || Loop.Blend >= 1)
            {
                if (m_moved != GameTime.Tick && Parent == null)
                    return m_drawn = World;
                own = Local;
            }
            else
            {
                var share = Loop.Blend;
                own = Matrix4x4.CreateScale(Vector3.Lerp(m_lastScale, m_scale, share))
                    * Matrix4x4.CreateFromQuaternion(Quaternion.Slerp(m_lastRotation, m_rotation, share))
                    * Matrix4x4.CreateTranslation(Vector3.Lerp(m_lastPosition, m_position, share));
            }
            return m_drawn = Parent == null ? own : own * Parent.Drawn;
        }
    }

    private void Remember()
    {
        if (m_moved == GameTime.Tick)
            return;
        m_moved = GameTime.Tick;
        m_lastPosition = m_position;
        m_lastRotation = m_rotation;
        m_lastScale = m_scale;
    }

    private void MarkMoved()
    {
        PoseVersion++;
        m_drawnAt = -1;
        if (!m_worldKnown)
            return;
        m_worldKnown = false;
        foreach (var child in m_children)
            child.MarkMoved();
    }
}
