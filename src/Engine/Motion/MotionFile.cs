/*
 * Turns a MotionSet into a flat run of bytes and back. Write stores the magic number and the
 * version, then the body, the hold, the number of clips and each clip; Read checks the first two
 * and takes the rest in the same sequence. The bytes carry no field names or sizes, so each Write
 * method and its Read counterpart must name the same fields with the same types in the same order.
 * A change on one side alone shifts everything that follows it. No state is kept between calls.
 */
using System.Text;

namespace OVMod.Engine.Motion;

/// <summary>
/// Reads and writes built sets of clips. A rotation takes 8 bytes. Each number is stored as its difference from the moment
/// before, which compresses well.
/// </summary>
public static class MotionFile
{
    /// <summary>Raise this whenever the format changes, or the content builder makes something else of the same text.</summary>
    public const int Version = 1;

    private const uint Magic = 0x4E4D564F; // "OVMN"

    /// <summary>
    /// Writes at the stream's present position and leaves the stream open, so closing it remains
    /// the caller's task.
    /// </summary>
    public static void Write(Stream stream, MotionSet set)
    {
        using var w = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        w.Write(Magic);
        w.Write(Version);
        WriteBody(w, set.Body);
        WriteHold(w, set.Hold);
        w.Write((ushort)set.Clips.Count);
        foreach (var clip in set.Clips)
            WriteClip(w, clip);
    }

    /// <exception cref="InvalidDataException">The bytes are no clips of this version.</exception>
    public static MotionSet Read(ReadOnlyMemory<byte> bytes)
    {
        // Running out of bytes, or a value that a constructor or the decoder rejects with an
        // ArgumentException, becomes InvalidDataException with the cause inside. The version error
        // below is already of that type and passes the filter unchanged.
        try
        {
            using var r = new BinaryReader(new MemoryStream(bytes.ToArray(), writable: false), Encoding.UTF8);
            // The version must match exactly: raising it makes every file built before unreadable
            // until it is built again.
            if (r.ReadUInt32() != Magic || r.ReadInt32() != Version)
                throw new InvalidDataException("These are no clips of this version");
            var body = ReadBody(r);
            var hold = ReadHold(r);
            var clips = new SampledClip[r.ReadUInt16()];
            for (var i = 0; i < clips.Length; i++)
                clips[i] = ReadClip(r);
            return new MotionSet(body, hold, clips);
        }
        catch (Exception e) when (e is EndOfStreamException or ArgumentException)
        {
            throw new InvalidDataException("The clips are damaged", e);
        }
    }

    private static void WriteBody(BinaryWriter w, BodyShape body)
    {
        w.Write(body.Name);
        var m = body.Manner;
        foreach (var value in (ReadOnlySpan<float>)[m.Stand, m.HalfStance, m.ToeOut, m.Lean, m.Weight, body.Palm, body.Sole, body.Toe, body.Heel])
            w.Write(value);
        // No count is stored. ReadBody expects Skeleton.Count offsets, so adding or removing a
        // bone changes the format.
        foreach (var offset in body.Offsets)
            Write(w, offset);
    }

    private static BodyShape ReadBody(BinaryReader r)
    {
        var name = r.ReadString();
        var manner = new Manner(r.ReadSingle(), r.ReadSingle(), r.ReadSingle(), r.ReadSingle(), r.ReadSingle());
        float palm = r.ReadSingle(), sole = r.ReadSingle(), toe = r.ReadSingle(), heel = r.ReadSingle();
        var offsets = new Vector3[Skeleton.Count];
        for (var i = 0; i < offsets.Length; i++)
            offsets[i] = ReadVector(r);
        return new BodyShape(name, manner, offsets, palm, sole, toe, heel);
    }

    private static void WriteHold(BinaryWriter w, Hold hold)
    {
        w.Write(hold.Name);
        foreach (var flag in (ReadOnlySpan<bool>)[hold.TwoHanded, hold.ArmedR, hold.ArmedL, hold.LevelR, hold.LevelL])
            w.Write(flag);
        foreach (var grip in (ReadOnlySpan<Grip>)[hold.Right, hold.Left, hold.Second])
        {
            Write(w, grip.At);
            Write(w, grip.Axis);
            Write(w, grip.Back);
        }
        w.Write(hold.Tip);
    }

    /// <summary>
    /// The initialisers run from top to bottom and the arguments of each Grip from left to right,
    /// so their order here is the order of the bytes. Sorting these lines would break the reading.
    /// </summary>
    private static Hold ReadHold(BinaryReader r) => new()
    {
        Name = r.ReadString(),
        TwoHanded = r.ReadBoolean(),
        ArmedR = r.ReadBoolean(),
        ArmedL = r.ReadBoolean(),
        LevelR = r.ReadBoolean(),
        LevelL = r.ReadBoolean(),
        Right = new Grip(ReadVector(r), ReadVector(r), ReadVector(r)),
        Left = new Grip(ReadVector(r), ReadVector(r), ReadVector(r)),
        Second = new Grip(ReadVector(r), ReadVector(r), ReadVector(r)),
        Tip = r.ReadSingle(),
    };

    private static void WriteClip(BinaryWriter w, SampledClip clip)
    {
        w.Write(clip.Name);
        w.Write(clip.Length);
        w.Write(clip.End);
        w.Write(clip.FrameRate);
        // Stored as a number in one byte, like the kind of an event below. Renumbering the enum
        // would change what existing files mean.
        w.Write((byte)clip.Wrap);
        w.Write(clip.Additive);
        w.Write(clip.Cut);
        Write(w, clip.Speed);
        w.Write((ushort)clip.Events.Count);
        foreach (var e in clip.Events)
        {
            w.Write(e.Time);
            w.Write(e.Function);
            w.Write((byte)e.Kind);
            w.Write(e.Text);
            w.Write(e.Number);
        }

        var moments = clip.Moments;
        w.Write((ushort)moments);
        // AllTurns holds all bones of one moment together, but the file holds one component of one
        // bone over all moments. Neighbouring values are then close, and their differences small.
        for (var bone = 0; bone < Skeleton.Count; bone++)
            for (var part = 0; part < 4; part++)
            {
                short before = 0;
                for (var i = 0; i < moments; i++)
                {
                    // Maps -1 to 1 onto -32767 to 32767; .5 gives 16384, which reads back as about
                    // .50002.
                    var value = (short)MathF.Round(Math.Clamp(clip.AllTurns[i * Skeleton.Count + bone][part], -1, 1) * short.MaxValue);
                    // The difference may wrap: from -32767 to 32767 it is 65534, stored as -2, and
                    // the reader's sum wraps back to 32767. It is taken between rounded values, so
                    // rounding errors do not add up along the curve.
                    w.Write(unchecked((short)(value - before)));
                    before = value;
                }
            }
        // Positions and helps have no count of their own; ReadClip expects one of each per moment.
        foreach (var place in clip.AllPlaces)
            Write(w, place);
        // A help keeps 256 steps: .5 is stored as 128 and reads back as about .502.
        foreach (var help in clip.AllHelps)
            w.Write((byte)MathF.Round(Math.Clamp(help, 0, 1) * byte.MaxValue));
    }

    private static SampledClip ReadClip(BinaryReader r)
    {
        var name = r.ReadString();
        float length = r.ReadSingle(), end = r.ReadSingle(), rate = r.ReadSingle();
        var wrap = (WrapMode)r.ReadByte();
        bool additive = r.ReadBoolean(), cut = r.ReadBoolean();
        var speed = ReadVector(r);
        var events = new ClipEvent[r.ReadUInt16()];
        for (var i = 0; i < events.Length; i++)
            events[i] = new ClipEvent(r.ReadSingle(), r.ReadString(), (ClipArgument)r.ReadByte(), r.ReadString(), r.ReadSingle());

        int moments = r.ReadUInt16();
        var turns = new Quaternion[moments * Skeleton.Count];
        // Holds one curve at a time and is filled again for each component of each bone.
        var curve = new byte[moments * sizeof(short)];
        for (var bone = 0; bone < Skeleton.Count; bone++)
            for (var part = 0; part < 4; part++)
            {
                // Throws EndOfStreamException when the curve is cut short, which Read reports as
                // damaged clips.
                r.BaseStream.ReadExactly(curve);
                short value = 0;
                for (var i = 0; i < moments; i++)
                {
                    // Sums the differences from 0, restarting with each curve. The addition must
                    // stay unchecked, as the writer's differences rely on wrapping.
                    value = unchecked((short)(value + BitConverter.ToInt16(curve, i * sizeof(short))));
                    turns[i * Skeleton.Count + bone][part] = value * (1f / short.MaxValue);
                }
            }
        var places = new Vector3[moments];
        for (var i = 0; i < moments; i++)
            places[i] = ReadVector(r);
        var helps = new float[moments];
        for (var i = 0; i < moments; i++)
            helps[i] = r.ReadByte() / (float)byte.MaxValue;
        return new SampledClip(turns, places, helps)
        {
            Name = name,
            Length = length,
            End = end,
            FrameRate = rate,
            Wrap = wrap,
            Additive = additive,
            Cut = cut,
            Speed = speed,
            Events = events,
        };
    }

    private static void Write(BinaryWriter w, Vector3 v)
    {
        w.Write(v.X);
        w.Write(v.Y);
        w.Write(v.Z);
    }

    private static Vector3 ReadVector(BinaryReader r) => new(r.ReadSingle(), r.ReadSingle(), r.ReadSingle());
}
