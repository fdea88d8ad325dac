namespace OVMod.Engine.Motion;

/// <summary>What a curve moves on its part.</summary>
public enum CurveKind
{
    /// <summary>The place within the parent: three numbers.</summary>
    Move,
    /// <summary>The rotation within the parent: pitch, yaw and roll in degrees. Values above 360 turn several times.</summary>
    Turn,
    /// <summary>The size within the parent: three numbers.</summary>
    Scale,
    /// <summary>A member of one of the part's components, or its switch: one to four numbers.</summary>
    Value,
}

/// <param name="Part">The path of the object below the animated one; empty: the animated one itself</param>
/// <param name="Member">For a value: "Component.member", or "active"</param>
/// <param name="Relative">The keys are relative to the object's pose at the time when the clip is added</param>
public sealed record Curve(string Part, CurveKind Kind, string Member, bool Relative, KeyTrack Keys)
{
    /// <summary>Numbers in each key.</summary>
    public int Size => Keys[0].Values.Length;
}

/// <summary>A clip for any tree of objects: doors, cranes, cameras, effects.</summary>
public sealed class CurveClip : Clip
{
    private readonly Curve[] m_curves;
    private readonly int m_turns, m_vectors, m_numbers;

    public CurveClip(IEnumerable<Curve> curves)
    {
        m_curves = [.. curves];
        foreach (var curve in m_curves)
        {
            if (curve.Kind == CurveKind.Turn)
                m_turns++;
            else if (curve.Kind == CurveKind.Value)
                m_numbers += curve.Size;
            else
                m_vectors++;
        }
    }

    public IReadOnlyList<Curve> Curves => m_curves;

    /// <summary>The same clip with other curves.</summary>
    internal CurveClip With(IEnumerable<Curve> curves) => new(curves)
    {
        Name = Name,
        Length = Length,
        End = End,
        FrameRate = FrameRate,
        Wrap = Wrap,
        Additive = Additive,
        Cut = Cut,
        Events = Events,
    };

    public override Pose NewPose() => new(m_turns, m_vectors, m_numbers);

    /// <summary>Writes rotations, vectors and numbers, each in the order of their curves.</summary>
    public override void Sample(float time, Pose pose)
    {
        Span<float> v = stackalloc float[4];
        int turn = 0, vector = 0, number = 0;
        foreach (var curve in m_curves)
        {
            curve.Keys.Sample(time, Wrap == WrapMode.Loop ? Length : 0, v);
            if (curve.Kind == CurveKind.Turn)
                pose.Turns[turn++] = Angles.FromEuler(v[0], v[1], v[2]);
            else if (curve.Kind != CurveKind.Value)
                pose.Vectors[vector++] = new Vector3(v[0], v[1], v[2]);
            else
                for (var i = 0; i < curve.Size; i++)
                    pose.Numbers[number++] = v[i];
        }
    }
}
