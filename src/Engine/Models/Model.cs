namespace OVMod.Engine.Models;

/// <summary>A joint of a part tree, or a named point such as a muzzle. Parents come before their children; Side is -1 on the left.</summary>
public sealed record ModelJoint(string Name, int Parent, Vector3 Offset, int Side);

/// <summary>A part of a mesh, small enough for 16-bit indices.</summary>
public sealed record MeshPart(ModelVertex[] Vertices, ushort[] Indices);

/// <summary>A finished model: one mesh near by, a lighter one for far away, and the tree of its joints.</summary>
public sealed class Model
{
    public required string Name { get; init; }
    /// <summary>The body whose clips move it, such as "infighter"; by default the model's own name.</summary>
    public string Body { get; init; } = "";
    public required ModelJoint[] Joints { get; init; }
    public required MeshPart[] Near { get; init; }
    public required MeshPart[] Far { get; init; }
    /// <summary>Names and default values of the model's tones. Vertices refer to them by index.</summary>
    public required (string Name, Tone Tone)[] Tones { get; init; }
    /// <summary>Joint matrices in the model's space by pose name; "" is the resting pose.</summary>
    public required IReadOnlyDictionary<string, Matrix4x4[]> Poses { get; init; }
    public Vector3 Low { get; init; }
    public Vector3 High { get; init; }
    /// <summary>How large seams and scratches are drawn relative to the model: finer on ships, coarser in halls.</summary>
    public float Detail { get; init; } = 1;
    /// <summary>Metres from the wrist to the middle of the palm, for models with hands.</summary>
    public float Palm { get; init; }

    public Matrix4x4[] RestPose => Poses[""];

    /// <summary>For each joint the bone of a mech, or -1 for a joint that is none.</summary>
    internal int[] Bones => field ??= Array.ConvertAll(Joints, static joint => Motion.Skeleton.IndexOf(joint.Name));

    /// <summary>The number of a joint, or -1.</summary>
    public int JointIndex(string name)
    {
        for (var i = 0; i < Joints.Length; i++)
            if (Joints[i].Name == name)
                return i;
        return -1;
    }

    /// <summary>The position, in the model's space, of a point given relative to a joint.</summary>
    public Vector3 PointOf(string joint, string pose = "", Vector3 offset = default) =>
        Vector3.Transform(offset, Poses[pose][Math.Max(0, JointIndex(joint))]);
}
