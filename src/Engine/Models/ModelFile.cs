/*
 * Stores a model as a binary file and reads it back: magic number and version, then names,
 * scalars, bounds, joints, tones, poses and the two meshes. Write and Read must go through the
 * fields in the same order, since nothing in the file names them. Structs are copied as raw bytes,
 * so a new layout of ModelVertex or Tone is a new format as well. Read relies on a ref struct that
 * consumes the span from the front and checks each length before taking it.
 */
using System.Runtime.InteropServices;

namespace OVMod.Engine.Models;

/// <summary>Reads and writes built models. Their data lies in the file as in memory, so that loading is mere copying.</summary>
public static class ModelFile
{
    private const uint Magic = 0x314D564F; // "OVM1"
    /// <summary>Raise this whenever the format changes, or the content builder makes something else of the same text.</summary>
    public const int Version = 2;

    public static void Write(Stream stream, Model model)
    {
        using var w = new BinaryWriter(stream, System.Text.Encoding.UTF8, leaveOpen: true);
        w.Write(Magic);
        w.Write(Version);
        w.Write(model.Name);
        w.Write(model.Body);
        w.Write(model.Detail);
        w.Write(model.Palm);
        Put(w, [model.Low, model.High]);
        w.Write(model.Joints.Length);
        foreach (var joint in model.Joints)
        {
            w.Write(joint.Name);
            // A signed short keeps the -1 of a joint without a parent.
            w.Write((short)joint.Parent);
            w.Write((short)joint.Side);
            Put(w, [joint.Offset]);
        }
        w.Write(model.Tones.Length);
        foreach (var (name, tone) in model.Tones)
        {
            w.Write(name);
            Put(w, [tone]);
        }
        w.Write(model.Poses.Count);
        foreach (var (name, joints) in model.Poses)
        {
            w.Write(name);
            // No length is written here: Read takes one matrix per joint, so each pose must have
            // exactly as many as there are joints.
            Put(w, joints);
        }
        WriteMesh(w, model.Near);
        WriteMesh(w, model.Far);
    }

    private static void WriteMesh(BinaryWriter w, MeshPart[] parts)
    {
        w.Write(parts.Length);
        foreach (var part in parts)
        {
            w.Write(part.Vertices.Length);
            w.Write(part.Indices.Length);
            Put(w, part.Vertices);
            Put(w, part.Indices);
        }
    }

    /// <summary>
    /// Writes the bare bytes without a count; the caller writes one where the reader can't know it.
    /// </summary>
    private static void Put<T>(BinaryWriter w, T[] items) where T : unmanaged => w.Write(MemoryMarshal.AsBytes(items.AsSpan()));

    /// <exception cref="InvalidDataException">The bytes are no model of this version.</exception>
    public static Model Read(ReadOnlySpan<byte> bytes)
    {
        var r = new Reader(bytes);
        if (r.One<uint>() != Magic || r.One<int>() != Version)
            throw new InvalidDataException("not a model of this version");
        string name = r.Text(), body = r.Text();
        float detail = r.One<float>(), palm = r.One<float>();
        Vector3 low = r.One<Vector3>(), high = r.One<Vector3>();
        // A joint takes at least one byte, so a damaged count larger than the rest of the file is
        // refused before the array is allocated.
        var joints = new ModelJoint[r.Count(1)];
        for (var i = 0; i < joints.Length; i++)
        {
            var joint = r.Text();
            short parent = r.One<short>(), side = r.One<short>();
            // Joint 0 can thus only have a negative parent, and a walk in order meets a parent
            // before its children.
            if (parent >= i)
                throw new InvalidDataException("a joint before its parent");
            joints[i] = new(joint, parent, r.One<Vector3>(), side);
        }
        var tones = new (string, Tone)[r.Count(1)];
        for (var i = 0; i < tones.Length; i++)
            tones[i] = (r.Text(), r.One<Tone>());
        var poseCount = r.Count(1);
        var poses = new Dictionary<string, Matrix4x4[]>(poseCount);
        for (var i = 0; i < poseCount; i++)
            poses[r.Text()] = r.Many<Matrix4x4>(joints.Length);
        // Initializers run in written order, so Near has to stand before Far, as in the file.
        return new Model
        {
            Name = name,
            Body = body,
            Detail = detail,
            Palm = palm,
            Low = low,
            High = high,
            Joints = joints,
            Tones = tones,
            Poses = poses,
            Near = r.Mesh(),
            Far = r.Mesh(),
        };
    }

    private ref struct Reader(ReadOnlySpan<byte> bytes)
    {
        ReadOnlySpan<byte> m_rest = bytes;

        ReadOnlySpan<byte> Take(long length)
        {
            // The length is a long so that count times size can't overflow before this test.
            if (length < 0 || length > m_rest.Length)
                throw new InvalidDataException("the model file ends early");
            var taken = m_rest[..(int)length];
            m_rest = m_rest[(int)length..];
            return taken;
        }

        public T One<T>() where T : unmanaged => MemoryMarshal.Read<T>(Take(Marshalled<T>()));

        public int Count(int leastSize)
        {
            var count = One<int>();
            return count >= 0 && (long)count * leastSize <= m_rest.Length ? count : throw new InvalidDataException("the model file ends early");
        }

        public T[] Many<T>(int count) where T : unmanaged
        {
            var items = GC.AllocateUninitializedArray<T>(count);
            // Take throws if the bytes run short, so the uncleared array never leaves this method
            // unfilled.
            Take((long)count * Marshalled<T>()).CopyTo(MemoryMarshal.AsBytes(items.AsSpan()));
            return items;
        }

        public string Text()
        {
            // As BinaryWriter writes strings: the length, 7 bits in each byte, then the text.
            int length = 0, shift = 0;
            byte b;
            do
            {
                b = One<byte>();
                // The lowest bits come first: 300 is stored as 0xAC, 0x02, which gives 44 and then
                // 2 << 7 = 256. The loop ends after four bytes at the latest, so the length stays
                // below 2^28 and can't turn negative.
                length |= (b & 127) << shift;
                shift += 7;
            }
            while (b > 127 && shift < 28);
            return System.Text.Encoding.UTF8.GetString(Take(length));
        }

        public MeshPart[] Mesh()
        {
            // Even an empty part takes eight bytes, its two counts.
            var parts = new MeshPart[Count(8)];
            for (var i = 0; i < parts.Length; i++)
            {
                int vertices = Count(ModelVertex.Size), indices = Count(2);
                parts[i] = new(Many<ModelVertex>(vertices), Many<ushort>(indices));
            }
            return parts;
        }

        static unsafe int Marshalled<T>() where T : unmanaged => sizeof(T);
    }
}
