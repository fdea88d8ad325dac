namespace OVMod.Engine.Motion;

/// <summary>The objects below an animated one that its clips move, and how the mixed pose comes to them.</summary>
internal sealed class PartTree(Node root)
{
    private readonly record struct Value(Node Part, Component? Owner, Action<Component, Vector4>? Set, int First, int Size);

    private readonly List<Node> _parts = [];
    private readonly Dictionary<(int Part, CurveKind Kind, string Member), int> _entries = [];
    private readonly List<bool> _isScale = [];
    private readonly List<Value> _values = [];
    private readonly List<(ClipState State, Node Top)> _masks = [];
    private readonly PoseLayout _layout = new();
    private PoseMixer? _mixer;
    private Pose _pose = new(0, 0, 0), _rest = new(0, 0, 0);

    public ClipState Add(ClipPlayer player, CurveClip clip)
    {
        if (player[clip.Name] is { } known)
            return known;
        List<int> turns = [], vectors = [], numbers = [];
        var curves = new List<Curve>();
        foreach (var curve in clip.Curves)
        {
            if ((curve.Part.Length == 0 ? root : root.Find(curve.Part)) is not { } part)
            {
                Log.Warning($"{root}: clip {clip.Name} moves \"{curve.Part}\", which is not there");
                continue;
            }
            int entry = EntryOf(part, curve);
            if (entry < 0)
            {
                Log.Warning($"{root}: clip {clip.Name} moves {curve.Member} of \"{curve.Part}\", which is not there");
                continue;
            }
            curves.Add(curve.Relative ? FromRest(part, curve) : curve);
            if (curve.Kind == CurveKind.Turn)
                turns.Add(entry);
            else if (curve.Kind == CurveKind.Value)
                numbers.AddRange(Enumerable.Range(entry, curve.Size));
            else
                vectors.Add(entry);
        }
        var bound = clip.With(curves);
        Grow();
        return player.Add(bound, new ClipTarget(bound.NewPose(), [.. turns], [.. vectors], [.. numbers]));
    }

    /// <summary>Keeps a clip to an object and all below it; none: to nothing in particular.</summary>
    public void Limit(ClipState state, Node? top)
    {
        _masks.RemoveAll(mask => mask.State == state);
        if (top != null)
            _masks.Add((state, top));
        state.Mask = top == null ? null : MaskOf(top);
    }

    private float[] MaskOf(Node top)
    {
        var mask = new float[_parts.Count];
        for (int i = 0; i < mask.Length; i++)
            for (Node? up = _parts[i]; up != null && mask[i] == 0; up = up.Parent)
                mask[i] = up == top ? 1 : 0;
        return mask;
    }

    private int EntryOf(Node part, Curve curve)
    {
        int index = _parts.IndexOf(part);
        if (index < 0)
        {
            index = _parts.Count;
            _parts.Add(part);
        }
        var key = (index, curve.Kind, curve.Member);
        if (_entries.TryGetValue(key, out int entry))
            return entry;
        switch (curve.Kind)
        {
            case CurveKind.Turn:
                entry = _layout.AddTurn(index);
                break;
            case CurveKind.Value:
                entry = AddValue(part, index, curve);
                break;
            default:
                entry = _layout.AddVector(index);
                _isScale.Add(curve.Kind == CurveKind.Scale);
                break;
        }
        _entries[key] = entry;
        return entry;
    }

    private int AddValue(Node part, int index, Curve curve)
    {
        Component? owner = null;
        Action<Component, Vector4>? set = null;
        if (curve.Member != "active")
        {
            int dot = curve.Member.LastIndexOf('.');
            owner = part.Components.FirstOrDefault(component => IsKind(component.GetType(), curve.Member[..dot]));
            set = owner == null ? null : MemberCalls.Setter(owner.GetType(), curve.Member[(dot + 1)..]);
            if (set == null)
                return -1;
        }
        int first = -1;
        for (int i = 0; i < curve.Size; i++)
        {
            int entry = _layout.AddNumber(index);
            first = first < 0 ? entry : first;
        }
        _values.Add(new Value(part, owner, set, first, curve.Size));
        return first;
    }

    private static bool IsKind(Type? type, string name)
    {
        for (; type != null && type != typeof(Component); type = type.BaseType)
            if (type.Name == name || type.FullName!.EndsWith("." + name, StringComparison.Ordinal))
                return true;
        return false;
    }

    private static Curve FromRest(Node part, Curve curve)
    {
        var rest = curve.Kind switch { CurveKind.Move => part.Position, CurveKind.Turn => part.Euler, _ => part.Scale };
        var keys = new KeyTrack();
        for (int i = 0; i < curve.Keys.Count; i++)
        {
            var key = curve.Keys[i];
            var value = new Vector3(key.Values);
            value = curve.Kind == CurveKind.Scale ? value * rest : value + rest;
            keys.Add(key with { Values = [value.X, value.Y, value.Z] });
        }
        return curve with { Keys = keys, Relative = false };
    }

    private void Grow()
    {
        if (_mixer != null && _pose.Turns.Length == _layout.Turns.Length && _pose.Vectors.Length == _layout.Vectors.Length
            && _pose.Numbers.Length == _layout.Numbers.Length)
            return;
        (_mixer, _pose, _rest) = (new PoseMixer(_layout), _layout.NewPose(), _layout.NewPose());
        for (int i = 0; i < _rest.Turns.Length; i++)
            _rest.Turns[i] = _parts[_layout.Turns[i]].Rotation;
        for (int i = 0; i < _rest.Vectors.Length; i++)
            _rest.Vectors[i] = _isScale[i] ? _parts[_layout.Vectors[i]].Scale : _parts[_layout.Vectors[i]].Position;
        foreach (var (state, top) in _masks)
            state.Mask = MaskOf(top);
    }

    /// <summary>Mixes what plays and brings it to the objects. What no clip moves is left alone.</summary>
    public void Show(ClipPlayer player)
    {
        if (_mixer == null || !_mixer.MixLayers(player, 1, _pose))
            return;
        _mixer.Finish(_rest);
        _mixer.MixOver(player, 1);
        for (int i = 0; i < _pose.Turns.Length; i++)
            if (_mixer.OpenTurn(i) < 1 && _parts[_layout.Turns[i]] is { IsDestroyed: false } part)
                part.Rotation = _pose.Turns[i];
        for (int i = 0; i < _pose.Vectors.Length; i++)
            if (_mixer.OpenVector(i) < 1 && _parts[_layout.Vectors[i]] is { IsDestroyed: false } part)
            {
                if (_isScale[i])
                    part.Scale = _pose.Vectors[i];
                else
                    part.Position = _pose.Vectors[i];
            }
        foreach (var value in _values)
            if (_mixer.OpenNumber(value.First) < 1 && !value.Part.IsDestroyed)
                Write(value);
    }

    private void Write(in Value value)
    {
        var v = new Vector4(0, 0, 0, 1);
        for (int i = 0; i < value.Size; i++)
            v[i] = _pose.Numbers[value.First + i];
        if (value.Owner == null)
            value.Part.SetActive(v.X > .5f);
        else if (!value.Owner.IsDestroyed)
            value.Set!(value.Owner, v);
    }
}
