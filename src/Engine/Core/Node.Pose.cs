namespace OVMod.Engine;

/// <summary>
/// Where an object is. x right, y up, z forward. The game moves objects in ticks; pictures are drawn between
/// them, so each object also knows where it was one tick ago.
/// </summary>
public sealed partial class Node
{
    private Vector3 _position, _lastPosition;
    private Quaternion _rotation = Quaternion.Identity, _lastRotation = Quaternion.Identity;
    private Vector3 _scale = Vector3.One, _lastScale = Vector3.One;
    private int _moved, _appeared, _drawnAt = -1;
    private bool _worldKnown;
    private Matrix4x4 _world = Matrix4x4.Identity, _drawn = Matrix4x4.Identity;

    /// <summary>Counts up each time the object's place in the world may have changed.</summary>
    public int PoseVersion { get; private set; }

    /// <summary>Place within the parent.</summary>
    public Vector3 Position
    {
        get => _position;
        set
        {
            if (_position == value) return;
            Remember();
            _position = value;
            if (Loop.IsDisplaying) _lastPosition = value;
            MarkMoved();
        }
    }

    /// <summary>Turn within the parent.</summary>
    public Quaternion Rotation
    {
        get => _rotation;
        set
        {
            if (_rotation == value) return;
            Remember();
            _rotation = value;
            if (Loop.IsDisplaying) _lastRotation = value;
            MarkMoved();
        }
    }

    /// <summary>Size within the parent.</summary>
    public Vector3 Scale
    {
        get => _scale;
        set
        {
            if (_scale == value) return;
            Remember();
            _scale = value;
            if (Loop.IsDisplaying) _lastScale = value;
            MarkMoved();
        }
    }

    /// <summary>The turn within the parent as pitch (x), yaw (y) and roll (z) in degrees.</summary>
    public Vector3 Euler
    {
        get => Angles.ToEuler(_rotation);
        set => Rotation = Angles.FromEuler(value);
    }

    public Matrix4x4 Local => Matrix4x4.CreateScale(_scale) * Matrix4x4.CreateFromQuaternion(_rotation) * Matrix4x4.CreateTranslation(_position);

    /// <summary>From the object's own space to the world's.</summary>
    public Matrix4x4 World
    {
        get
        {
            if (_worldKnown) return _world;
            _world = Parent == null ? Local : Local * Parent.World;
            _worldKnown = true;
            return _world;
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
            Quaternion rotation = _rotation;
            for (Node? up = Parent; up != null; up = up.Parent) rotation = up._rotation * rotation;
            return rotation;
        }
        set => Rotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Inverse(Parent.WorldRotation) * value);
    }

    /// <summary>The product of all scales above; exact while nothing in between is turned and squashed at once.</summary>
    public Vector3 WorldScale
    {
        get
        {
            Vector3 scale = _scale;
            for (Node? up = Parent; up != null; up = up.Parent) scale *= up._scale;
            return scale;
        }
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, WorldRotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, WorldRotation);
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, WorldRotation);

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, World);

    public Vector3 ToLocal(Vector3 point) =>
        Matrix4x4.Invert(World, out Matrix4x4 back) ? Vector3.Transform(point, back) : point - World.Translation;

    /// <summary>Turns the z axis towards a point.</summary>
    public void LookAt(Vector3 point, Vector3? up = null)
    {
        Vector3 way = point - WorldPosition;
        if (way.LengthSquared() > 1e-10f) WorldRotation = Angles.Looking(way, up ?? Vector3.UnitY);
    }

    /// <summary>The object jumped: the next picture shows it in its new place, with no way between.</summary>
    public void Jump() => _appeared = GameTime.Tick;

    /// <summary>The matrix to draw with: between the last two ticks, by <see cref="Loop.Blend"/>.</summary>
    public Matrix4x4 Drawn
    {
        get
        {
            if (_drawnAt == Loop.Picture) return _drawn;
            _drawnAt = Loop.Picture;
            Matrix4x4 own;
            if (_moved != GameTime.Tick || _appeared == GameTime.Tick || Loop.Blend >= 1)
            {
                if (_moved != GameTime.Tick && Parent == null) return _drawn = World;
                own = Local;
            }
            else
            {
                float share = Loop.Blend;
                own = Matrix4x4.CreateScale(Vector3.Lerp(_lastScale, _scale, share))
                    * Matrix4x4.CreateFromQuaternion(Quaternion.Slerp(_lastRotation, _rotation, share))
                    * Matrix4x4.CreateTranslation(Vector3.Lerp(_lastPosition, _position, share));
            }
            return _drawn = Parent == null ? own : own * Parent.Drawn;
        }
    }

    private void Remember()
    {
        if (_moved == GameTime.Tick) return;
        _moved = GameTime.Tick;
        _lastPosition = _position;
        _lastRotation = _rotation;
        _lastScale = _scale;
    }

    private void MarkMoved()
    {
        PoseVersion++;
        _drawnAt = -1;
        if (!_worldKnown) return;
        _worldKnown = false;
        foreach (Node child in _children) child.MarkMoved();
    }
}
