namespace OVMod.Engine.Motion;

/// <summary>
/// Mixes clips into one pose, from the highest layer down: what the weights of a layer leave open, the next one fills. Call
/// in this order: <see cref="MixLayers"/>, then <see cref="Add"/> and <see cref="EndLayer"/> for what the owner puts below
/// the layers, <see cref="Finish"/>, and <see cref="MixOver"/> for additive clips.
/// </summary>
public sealed class PoseMixer
{
    private const float Nothing = 1e-4f;

    private readonly PoseLayout m_layout;
    private readonly Pose m_layer;
    private readonly float[] m_turnOpen, m_vectorOpen, m_numberOpen, m_turnWeight, m_vectorWeight, m_numberWeight;
    private Pose m_result;

    public PoseMixer(PoseLayout layout)
    {
        m_layout = layout;
        m_result = m_layer = layout.NewPose();
        (m_turnOpen, m_turnWeight) = (new float[layout.Turns.Length], new float[layout.Turns.Length]);
        (m_vectorOpen, m_vectorWeight) = (new float[layout.Vectors.Length], new float[layout.Vectors.Length]);
        (m_numberOpen, m_numberWeight) = (new float[layout.Numbers.Length], new float[layout.Numbers.Length]);
    }

    /// <summary>False once the layers so far cover everything.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Mixes the clips that a player shows, layer by layer. Returns false when there are none.</summary>
    /// <param name="share">0: as it was a tick ago, 1: now</param>
    public bool MixLayers(ClipPlayer player, float share, Pose result)
    {
        Begin(result);
        var states = player.States;
        var anything = false;
        for (var i = 0; i < states.Length && IsOpen;)
        {
            var layer = states[i].Layer;
            var filled = false;
            for (; i < states.Length && states[i].Layer == layer; i++)
            {
                var state = states[i];
                anything |= state.IsShown;
                if (!state.IsShown || state.Additive)
                    continue;
                Add(state.Clip, state.Target, state.TimeAt(share), state.WeightAt(share), state.Mask);
                filled = true;
            }
            if (filled)
                EndLayer();
        }
        return anything;
    }

    /// <summary>Adds the additive clips to the finished pose, those of lower layers first.</summary>
    public void MixOver(ClipPlayer player, float share)
    {
        var states = player.States;
        for (var i = states.Length - 1; i >= 0; i--)
            if (states[i] is { IsShown: true, Additive: true } state)
                AddOver(state.Clip, state.Target, state.TimeAt(share), state.WeightAt(share), state.Mask);
    }

    private void Begin(Pose result)
    {
        m_result = result;
        Clear(result);
        Clear(m_layer);
        Array.Fill(m_turnOpen, 1);
        Array.Fill(m_vectorOpen, 1);
        Array.Fill(m_numberOpen, 1);
        IsOpen = true;
    }

    private static void Clear(Pose pose)
    {
        Array.Clear(pose.Turns);
        Array.Clear(pose.Vectors);
        Array.Clear(pose.Numbers);
    }

    /// <param name="mask">A weight for each part; null: 1 for all of them</param>
    public void Add(Clip clip, ClipTarget target, float time, float weight, float[]? mask)
    {
        var from = target.Scratch;
        clip.Sample(time, from);
        for (var i = 0; i < target.Turns.Length; i++)
        {
            var k = target.Turns[i];
            var w = mask == null ? weight : weight * mask[m_layout.Turns[k]];
            if (w <= 0 || m_turnOpen[k] <= Nothing)
                continue;
            m_layer.Turns[k] = Sum(m_layer.Turns[k], from.Turns[i], w);
            m_turnWeight[k] += w;
        }
        for (var i = 0; i < target.Vectors.Length; i++)
        {
            var k = target.Vectors[i];
            var w = mask == null ? weight : weight * mask[m_layout.Vectors[k]];
            m_layer.Vectors[k] += from.Vectors[i] * w;
            m_vectorWeight[k] += w;
        }
        for (var i = 0; i < target.Numbers.Length; i++)
        {
            var k = target.Numbers[i];
            var w = mask == null ? weight : weight * mask[m_layout.Numbers[k]];
            m_layer.Numbers[k] += from.Numbers[i] * w;
            m_numberWeight[k] += w;
        }
    }

    public void EndLayer()
    {
        var open = false;
        for (var k = 0; k < m_turnOpen.Length; k++)
        {
            if (Take(ref m_turnOpen[k], ref m_turnWeight[k], out var share))
            {
                m_result.Turns[k] = Sum(m_result.Turns[k], m_layer.Turns[k], share);
                m_layer.Turns[k] = default;
            }
            open |= m_turnOpen[k] > Nothing;
        }
        for (var k = 0; k < m_vectorOpen.Length; k++)
        {
            if (Take(ref m_vectorOpen[k], ref m_vectorWeight[k], out var share))
            {
                m_result.Vectors[k] += m_layer.Vectors[k] * share;
                m_layer.Vectors[k] = default;
            }
            open |= m_vectorOpen[k] > Nothing;
        }
        for (var k = 0; k < m_numberOpen.Length; k++)
        {
            if (Take(ref m_numberOpen[k], ref m_numberWeight[k], out var share))
            {
                m_result.Numbers[k] += m_layer.Numbers[k] * share;
                m_layer.Numbers[k] = 0;
            }
            open |= m_numberOpen[k] > Nothing;
        }
        IsOpen = open;
    }

    /// <summary>Takes a layer's share of the weight that is still open; weights above 1 are scaled down.</summary>
    private static bool Take(ref float open, ref float weight, out float share)
    {
        share = 0;
        if (weight <= 0)
            return false;
        var taken = open * MathF.Min(1, weight);
        share = taken / weight;
        open -= taken;
        weight = 0;
        return true;
    }

    /// <param name="rest">The values of entries that no clip moves</param>
    public void Finish(Pose? rest = null)
    {
        for (var k = 0; k < m_turnOpen.Length; k++)
            m_result.Turns[k] = m_turnOpen[k] < 1 ? Quaternion.Normalize(m_result.Turns[k]) : rest?.Turns[k] ?? Quaternion.Identity;
        for (var k = 0; k < m_vectorOpen.Length; k++)
            m_result.Vectors[k] = m_vectorOpen[k] < 1 ? m_result.Vectors[k] / (1 - m_vectorOpen[k]) : rest?.Vectors[k] ?? default;
        for (var k = 0; k < m_numberOpen.Length; k++)
            m_result.Numbers[k] = m_numberOpen[k] < 1 ? m_result.Numbers[k] / (1 - m_numberOpen[k]) : rest?.Numbers[k] ?? 0;
    }

    /// <summary>Adds a clip's difference from its own first pose.</summary>
    private void AddOver(Clip clip, ClipTarget target, float time, float weight, float[]? mask)
    {
        Pose from = target.Scratch, first = clip.First;
        clip.Sample(time, from);
        for (var i = 0; i < target.Turns.Length; i++)
        {
            var k = target.Turns[i];
            var w = mask == null ? weight : weight * mask[m_layout.Turns[k]];
            if (w <= 0)
                continue;
            m_result.Turns[k] = Quaternion.Normalize(m_result.Turns[k] * Share(Quaternion.Conjugate(first.Turns[i]) * from.Turns[i], w));
            m_turnOpen[k] = 0;
        }
        for (var i = 0; i < target.Vectors.Length; i++)
        {
            var k = target.Vectors[i];
            var w = mask == null ? weight : weight * mask[m_layout.Vectors[k]];
            m_result.Vectors[k] += (from.Vectors[i] - first.Vectors[i]) * w;
            if (w > 0)
                m_vectorOpen[k] = 0;
        }
        for (var i = 0; i < target.Numbers.Length; i++)
        {
            var k = target.Numbers[i];
            var w = mask == null ? weight : weight * mask[m_layout.Numbers[k]];
            m_result.Numbers[k] += (from.Numbers[i] - first.Numbers[i]) * w;
            if (w > 0)
                m_numberOpen[k] = 0;
        }
    }

    /// <summary>The share of an entry that no clip has set; 1: none moves it.</summary>
    public float OpenTurn(int entry) => m_turnOpen[entry];

    public float OpenVector(int entry) => m_vectorOpen[entry];

    public float OpenNumber(int entry) => m_numberOpen[entry];

    /// <summary>Adds a rotation to a sum. q and -q are the same rotation, but of opposite signs they would cancel out.</summary>
    private static Quaternion Sum(Quaternion sum, Quaternion turn, float weight)
        => sum + turn * (Quaternion.Dot(sum, turn) < 0 ? -weight : weight);

    /// <summary>A share of a rotation, from 0 (none) to 1 (all of it).</summary>
    internal static Quaternion Share(Quaternion turn, float share)
        => Quaternion.Normalize(turn * (turn.W < 0 ? -share : share) + new Quaternion(0, 0, 0, 1 - share));
}
