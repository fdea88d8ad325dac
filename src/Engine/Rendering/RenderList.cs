namespace OVMod.Engine.Rendering;

/// <summary>
/// Everything that one picture shows, as plain data. The scene's components fill it, the window draws it. It is refilled for
/// each picture, so that a running game allocates nothing.
/// </summary>
public sealed class RenderList
{
    public Batch<RenderView> Views { get; } = new(4);
    public Batch<ModelDraw> Models { get; } = new(64);
    /// <summary>Joint matrices of all models, three rows per joint.</summary>
    public Batch<Vector4> Joints { get; } = new(4096);
    public Batch<SmallLight> Lights { get; } = new(32);
    public Batch<Sprite> Sprites { get; } = new(512);
    public Batch<PlanetDraw> Planets { get; } = new(4);

    /// <summary>Scaled game seconds, from which shaders and effects compute their movement.</summary>
    public double Time { get; set; }

    public void Clear()
    {
        Views.Clear();
        Models.Clear();
        Joints.Clear();
        Lights.Clear();
        Sprites.Clear();
        Planets.Clear();
    }

    /// <summary>Adds the joints of a model, as the rows that the shader reads. Returns the index of the first row.</summary>
    public int AddJoints(ReadOnlySpan<Matrix4x4> pose, in Matrix4x4 world)
    {
        var first = Joints.Reserve(pose.Length * 3);
        var rows = Joints.Span[first..];
        for (var i = 0; i < pose.Length; i++)
        {
            var m = pose[i] * world;
            rows[3 * i] = new(m.M11, m.M21, m.M31, m.M41);
            rows[3 * i + 1] = new(m.M12, m.M22, m.M32, m.M42);
            rows[3 * i + 2] = new(m.M13, m.M23, m.M33, m.M43);
        }
        return first;
    }
}

/// <summary>What is behind everything that a camera sees.</summary>
public enum Background
{
    /// <summary>The sky of the camera's look.</summary>
    Sky,
    Colour,
    /// <summary>Nothing: the picture stays transparent there, for cut-outs.</summary>
    Clear,
    /// <summary>What cameras before it have drawn.</summary>
    Keep,
}

/// <summary>A light without shadow, such as a lamp or a muzzle flash.</summary>
public readonly record struct SmallLight(Vector3 Position, float Radius, Vector3 Colour, int Mask = Layers.All);

/// <summary>One planet that stands in the scene. Settings: light, size of its lands, seed, turn in radians.</summary>
public struct PlanetDraw
{
    public Vector3 Centre;
    public float Radius;
    public PlanetLook Look;
    public Vector4 Settings;
    public int Layer;
}
