namespace OVMod.Engine.Motion;

/// <summary>
/// Mixes clips into one pose, from the highest layer down: what a layer leaves open, the next one fills. Inside a layer
/// weights are shares. What no clip moves is open at the end. In order: <see cref="MixLayers"/>, whatever the owner adds
/// below them, <see cref="Finish"/>, and <see cref="MixOver"/> for what is laid over the result.
/// </summary>
public sealed class PoseMixer
{
    private const float Nothing = 1e-4f;

    private readonly PoseLayout _layout;
    private readonly Pose _layer;
    private readonly float[] _turnOpen, _vectorOpen, _numberOpen, _turnWeight, _vectorWeight, _numberWeight;
    private Pose _result;

    public PoseMixer(PoseLayout layout)
    {
        _layout = layout;
        _result = _layer = layout.NewPose();
        (_turnOpen, _turnWeight) = (new float[layout.Turns.Length], new float[layout.Turns.Length]);
        (_vectorOpen, _vectorWeight) = (new float[layout.Vectors.Length], new float[layout.Vectors.Length]);
        (_numberOpen, _numberWeight) = (new float[layout.Numbers.Length], new float[layout.Numbers.Length]);
    }

    /// <summary>False once the layers so far cover everything.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Mixes all that a player shows, layer by layer; false when that is nothing.</summary>
    /// <param name="share">0: as it was a tick ago, 1: now</param>
    public bool MixLayers(ClipPlayer player, float share, Pose result)
    {
        Begin(result);
        var states = player.States;
        bool anything = false;
        for (int i = 0; i < states.Length && IsOpen;)
        {
            int layer = states[i].Layer;
            bool filled = false;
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

    /// <summary>Lays additive clips over the finished pose, whatever their layer: lower ones first.</summary>
    public void MixOver(ClipPlayer player, float share)
    {
        var states = player.States;
        for (int i = states.Length - 1; i >= 0; i--)
            if (states[i] is { IsShown: true, Additive: true } state)
                AddOver(state.Clip, state.Target, state.TimeAt(share), state.WeightAt(share), state.Mask);
    }

    private void Begin(Pose result)
    {
        _result = result;
        Clear(result);
        Clear(_layer);
        Array.Fill(_turnOpen, 1);
        Array.Fill(_vectorOpen, 1);
        Array.Fill(_numberOpen, 1);
        IsOpen = true;
    }

    private static void Clear(Pose pose)
    {
        Array.Clear(pose.Turns);
        Array.Clear(pose.Vectors);
        Array.Clear(pose.Numbers);
    }

    /// <param name="mask">A factor for each part; none: all of them</param>
    public void Add(Clip clip, ClipTarget target, float time, float weight, float[]? mask)
    {
        var from = target.Scratch;
        clip.Sample(time, from);
        for (int i = 0; i < target.Turns.Length; i++)
        {
            int k = target.Turns[i];
            float w = mask == null ? weight : weight * mask[_layout.Turns[k]];
            if (w <= 0 || _turnOpen[k] <= Nothing)
                continue;
            _layer.Turns[k] = Sum(_layer.Turns[k], from.Turns[i], w);
            _turnWeight[k] += w;
        }
        for (int i = 0; i < target.Vectors.Length; i++)
        {
            int k = target.Vectors[i];
            float w = mask == null ? weight : weight * mask[_layout.Vectors[k]];
            _layer.Vectors[k] += from.Vectors[i] * w;
            _vectorWeight[k] += w;
        }
        for (int i = 0; i < target.Numbers.Length; i++)
        {
            int k = target.Numbers[i];
            float w = mask == null ? weight : weight * mask[_layout.Numbers[k]];
            _layer.Numbers[k] += from.Numbers[i] * w;
            _numberWeight[k] += w;
        }
    }

    public void EndLayer()
    {
        bool open = false;
        for (int k = 0; k < _turnOpen.Length; k++)
        {
            if (Take(ref _turnOpen[k], ref _turnWeight[k], out float share))
            {
                _result.Turns[k] = Sum(_result.Turns[k], _layer.Turns[k], share);
                _layer.Turns[k] = default;
            }
            open |= _turnOpen[k] > Nothing;
        }
        for (int k = 0; k < _vectorOpen.Length; k++)
        {
            if (Take(ref _vectorOpen[k], ref _vectorWeight[k], out float share))
            {
                _result.Vectors[k] += _layer.Vectors[k] * share;
                _layer.Vectors[k] = default;
            }
            open |= _vectorOpen[k] > Nothing;
        }
        for (int k = 0; k < _numberOpen.Length; k++)
        {
            if (Take(ref _numberOpen[k], ref _numberWeight[k], out float share))
            {
                _result.Numbers[k] += _layer.Numbers[k] * share;
                _layer.Numbers[k] = 0;
            }
            open |= _numberOpen[k] > Nothing;
        }
        IsOpen = open;
    }

    /// <summary>Weights beyond one are shares of one.</summary>
    private static bool Take(ref float open, ref float weight, out float share)
    {
        share = 0;
        if (weight <= 0)
            return false;
        float taken = open * MathF.Min(1, weight);
        share = taken / weight;
        open -= taken;
        weight = 0;
        return true;
    }

    /// <param name="rest">For entries that no clip moves</param>
    public void Finish(Pose? rest = null)
    {
        for (int k = 0; k < _turnOpen.Length; k++)
            _result.Turns[k] = _turnOpen[k] < 1 ? Quaternion.Normalize(_result.Turns[k]) : rest?.Turns[k] ?? Quaternion.Identity;
        for (int k = 0; k < _vectorOpen.Length; k++)
            _result.Vectors[k] = _vectorOpen[k] < 1 ? _result.Vectors[k] / (1 - _vectorOpen[k]) : rest?.Vectors[k] ?? default;
        for (int k = 0; k < _numberOpen.Length; k++)
            _result.Numbers[k] = _numberOpen[k] < 1 ? _result.Numbers[k] / (1 - _numberOpen[k]) : rest?.Numbers[k] ?? 0;
    }

    /// <summary>Adds what a clip changes against its own first moment.</summary>
    private void AddOver(Clip clip, ClipTarget target, float time, float weight, float[]? mask)
    {
        Pose from = target.Scratch, first = clip.First;
        clip.Sample(time, from);
        for (int i = 0; i < target.Turns.Length; i++)
        {
            int k = target.Turns[i];
            float w = mask == null ? weight : weight * mask[_layout.Turns[k]];
            if (w <= 0)
                continue;
            _result.Turns[k] = Quaternion.Normalize(_result.Turns[k] * Share(Quaternion.Conjugate(first.Turns[i]) * from.Turns[i], w));
            _turnOpen[k] = 0;
        }
        for (int i = 0; i < target.Vectors.Length; i++)
        {
            int k = target.Vectors[i];
            float w = mask == null ? weight : weight * mask[_layout.Vectors[k]];
            _result.Vectors[k] += (from.Vectors[i] - first.Vectors[i]) * w;
            if (w > 0)
                _vectorOpen[k] = 0;
        }
        for (int i = 0; i < target.Numbers.Length; i++)
        {
            int k = target.Numbers[i];
            float w = mask == null ? weight : weight * mask[_layout.Numbers[k]];
            _result.Numbers[k] += (from.Numbers[i] - first.Numbers[i]) * w;
            if (w > 0)
                _numberOpen[k] = 0;
        }
    }

    /// <summary>How much of a turn no clip has taken; 1: nothing moves it.</summary>
    public float OpenTurn(int entry) => _turnOpen[entry];

    public float OpenVector(int entry) => _vectorOpen[entry];

    public float OpenNumber(int entry) => _numberOpen[entry];

    /// <summary>Both sides of a quaternion mean the same turn; sums must stay on one.</summary>
    private static Quaternion Sum(Quaternion sum, Quaternion turn, float weight)
        => sum + turn * (Quaternion.Dot(sum, turn) < 0 ? -weight : weight);

    /// <summary>A part of a turn.</summary>
    internal static Quaternion Share(Quaternion turn, float share)
        => Quaternion.Normalize(turn * (turn.W < 0 ? -share : share) + new Quaternion(0, 0, 0, 1 - share));
}
