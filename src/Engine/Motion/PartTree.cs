/*
 * Gives each animated property below the root an entry in one growing pose layout, so that clips
 * moving the same property share that entry and can be blended. Add resolves a clip's curves to
 * entries, then Grow rebuilds the mixer and poses if the layout has become longer. Show mixes all
 * playing clips into the pose and writes back the entries that some clip moved. Part numbers are
 * indices into the list of parts, which the layout and the masks use too, so parts are only ever
 * appended. Add works in static lists, so calls must not overlap, not even for different trees.
 */
namespace OVMod.Engine.Motion;

/// <summary>Binds the clips of a <see cref="ClipAnimation"/> to the objects below it, and applies the mixed pose to them.</summary>
internal sealed class PartTree(Node root)
{
    /// <summary>
    /// Owner and Set are both null for the "active" member, which belongs to the node itself; First
    /// and Size give its run of entries among the pose's numbers.
    /// </summary>
    private readonly record struct Value(Node Part, Component? Owner, Action<Component, Vector4>? Set, int First, int Size);

    // Used again for each clip that is added.
    private static readonly List<int> s_turns = [], s_vectors = [], s_numbers = [];
    private static readonly List<Curve> s_curves = [];

    private readonly List<Node> m_parts = [];
    private readonly Dictionary<(int Part, CurveKind Kind, string Member), int> m_entries = [];
    /// <summary>
    /// Runs parallel to the layout's vectors: true for a scale, false for a position.
    /// </summary>
    private readonly List<bool> m_isScale = [];
    private readonly List<Value> m_values = [];
    private readonly List<(ClipState State, Node Top)> m_masks = [];
    private readonly PoseLayout m_layout = new();
    private PoseMixer? m_mixer;
    private Pose m_pose = new(0, 0, 0), m_rest = new(0, 0, 0);

    public ClipState Add(ClipPlayer player, CurveClip clip)
    {
        // A name is bound once: a second clip of the same name is ignored and the first one's
        // state returned.
        if (player[clip.Name] is { } known)
            return known;
        s_turns.Clear();
        s_vectors.Clear();
        s_numbers.Clear();
        s_curves.Clear();
        var isSame = true;
        for (var i = 0; i < clip.Curves.Count; i++)
        {
            var curve = clip.Curves[i];
            // An empty path means the root itself. A curve that finds no part or member is
            // skipped, and the rest of the clip still plays.
            if ((curve.Part.Length == 0 ? root : root.Find(curve.Part)) is not { } part)
            {
                Log.Warning($"{root}: clip {clip.Name} moves \"{curve.Part}\", which is not there");
                continue;
            }
            var entry = EntryOf(part, curve);
            if (entry < 0)
            {
                Log.Warning($"{root}: clip {clip.Name} moves {curve.Member} of \"{curve.Part}\", which is not there");
                continue;
            }
            s_curves.Add(curve.Relative ? FromRest(part, curve) : curve);
            isSame &= !curve.Relative;
            // Targets are listed in curve order within each kind. A value curve takes Size entries
            // in a row: entry 4 with size 3 adds 4, 5 and 6.
            if (curve.Kind == CurveKind.Turn)
                s_turns.Add(entry);
            else if (curve.Kind == CurveKind.Value)
                for (var number = 0; number < curve.Size; number++)
                    s_numbers.Add(entry + number);
            else
                s_vectors.Add(entry);
        }
        // After a skipped or converted curve the clip must be rebuilt from the bound curves, or
        // its sampled values would no longer line up with the target indices.
        var bound = isSame && s_curves.Count == clip.Curves.Count ? clip : clip.With(s_curves);
        Grow();
        return player.Add(bound, new ClipTarget(bound.NewPose(), [.. s_turns], [.. s_vectors], [.. s_numbers]));
    }

    /// <summary>Limits a clip to an object and its children; null removes the limit.</summary>
    public void Limit(ClipState state, Node? top)
    {
        // The limit is remembered, not just applied, because Grow has to make the mask again when
        // parts are added.
        m_masks.RemoveAll(mask => mask.State == state);
        if (top != null)
            m_masks.Add((state, top));
        state.Mask = top == null ? null : MaskOf(top);
    }

    private float[] MaskOf(Node top)
    {
        var mask = new float[m_parts.Count];
        // Climbs from each part towards the root and stops at the first match, so top itself and
        // all parts below it get 1.
        for (var i = 0; i < mask.Length; i++)
            for (var up = m_parts[i]; up != null && mask[i] == 0; up = up.Parent)
                mask[i] = up == top ? 1 : 0;
        return mask;
    }

    private int EntryOf(Node part, Curve curve)
    {
        var index = m_parts.IndexOf(part);
        if (index < 0)
        {
            index = m_parts.Count;
            m_parts.Add(part);
        }
        var key = (index, curve.Kind, curve.Member);
        if (m_entries.TryGetValue(key, out var entry))
            return entry;
        switch (curve.Kind)
        {
            case CurveKind.Turn:
                entry = m_layout.AddTurn(index);
                break;
            case CurveKind.Value:
                entry = AddValue(part, index, curve);
                break;
            default:
                entry = m_layout.AddVector(index);
                m_isScale.Add(curve.Kind == CurveKind.Scale);
                break;
        }
        // A failed lookup is stored as -1 too, so later curves for that member are refused without
        // another search.
        m_entries[key] = entry;
        return entry;
    }

    private int AddValue(Node part, int index, Curve curve)
    {
        Component? owner = null;
        Action<Component, Vector4>? set = null;
        if (curve.Member != "active")
        {
            // The last dot parts type from member: "A.B.size" looks for a component of kind "A.B"
            // and sets its "size".
            var dot = curve.Member.LastIndexOf('.');
            for (var i = 0; i < part.Components.Count && owner == null; i++)
                if (IsKind(part.Components[i].GetType(), curve.Member.AsSpan(0, dot)))
                    owner = part.Components[i];
            set = owner == null ? null : MemberCalls.Setter(owner.GetType(), curve.Member[(dot + 1)..]);
            if (set == null)
                return -1;
        }
        var first = -1;
        // AddNumber appends, so the entries are consecutive and the first index is enough to find
        // them all.
        for (var i = 0; i < curve.Size; i++)
        {
            var entry = m_layout.AddNumber(index);
            first = first < 0 ? entry : first;
        }
        m_values.Add(new Value(part, owner, set, first, curve.Size));
        return first;
    }

    private static bool IsKind(Type? type, ReadOnlySpan<char> name)
    {
        // Tries the type and its bases below Component, by short name or by the end of the full
        // name. The dot check keeps to whole words: "Motion.Parade" fits
        // "OVMod.Engine.Motion.Parade", but "otion.Parade" does not.
        for (; type != null && type != typeof(Component); type = type.BaseType)
            if (name.SequenceEqual(type.Name) || type.FullName is { } full && full.Length > name.Length && full.AsSpan().EndsWith(name) && full[^(name.Length + 1)] == '.')
                return true;
        return false;
    }

    private static Curve FromRest(Node part, Curve curve)
    {
        // Rest is what the part has when the clip is added. A scale key of 2 on a part scaled 1.5
        // becomes 3; a position key of 1 on a part at 5 becomes 6.
        var rest = curve.Kind switch { CurveKind.Move => part.Position, CurveKind.Turn => part.Euler, _ => part.Scale };
        var keys = new KeyTrack();
        for (var i = 0; i < curve.Keys.Count; i++)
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
        // Entries are never removed, so equal lengths mean an unchanged layout. The mixer sizes
        // its arrays when constructed and cannot follow a longer one.
        if (m_mixer != null && m_pose.Turns.Length == m_layout.Turns.Length && m_pose.Vectors.Length == m_layout.Vectors.Length
            && m_pose.Numbers.Length == m_layout.Numbers.Length)
            return;
        (m_mixer, m_pose, m_rest) = (new PoseMixer(m_layout), m_layout.NewPose(), m_layout.NewPose());
        for (var i = 0; i < m_rest.Turns.Length; i++)
            m_rest.Turns[i] = m_parts[m_layout.Turns[i]].Rotation;
        for (var i = 0; i < m_rest.Vectors.Length; i++)
            m_rest.Vectors[i] = m_isScale[i] ? m_parts[m_layout.Vectors[i]].Scale : m_parts[m_layout.Vectors[i]].Position;
        // Masks are indexed by part number, so old ones would be too short for the new parts.
        foreach (var (state, top) in m_masks)
            state.Mask = MaskOf(top);
    }

    /// <summary>Mixes the playing clips and applies the result. What no clip moves is left alone.</summary>
    public void Show(ClipPlayer player)
    {
        if (m_mixer == null || !m_mixer.MixLayers(player, 1, m_pose))
            return;
        // Must come before MixOver: additive clips need a normalised pose, with rest values where
        // no other clip has set anything.
        m_mixer.Finish(m_rest);
        m_mixer.MixOver(player, 1);
        // Below 1 means that some clip moved the entry. A lone clip of weight 0.25 leaves 0.75
        // open, but Finish has divided by 0.25, so its full value is written.
        for (var i = 0; i < m_pose.Turns.Length; i++)
            if (m_mixer.OpenTurn(i) < 1 && m_parts[m_layout.Turns[i]] is { IsDestroyed: false } part)
                part.Rotation = m_pose.Turns[i];
        for (var i = 0; i < m_pose.Vectors.Length; i++)
            if (m_mixer.OpenVector(i) < 1 && m_parts[m_layout.Vectors[i]] is { IsDestroyed: false } part)
            {
                if (m_isScale[i])
                    part.Scale = m_pose.Vectors[i];
                else
                    part.Position = m_pose.Vectors[i];
            }
        // Testing the first number is enough, since a curve's numbers share one part and therefore
        // the same weights.
        foreach (var value in m_values)
            if (m_mixer.OpenNumber(value.First) < 1 && !value.Part.IsDestroyed)
                Write(value);
    }

    private void Write(in Value value)
    {
        // Components beyond Size keep these defaults: a single number x is passed as (x, 0, 0, 1).
        var v = new Vector4(0, 0, 0, 1);
        for (var i = 0; i < value.Size; i++)
            v[i] = m_pose.Numbers[value.First + i];
        // Blending gives fractions, so on and off are split at a half: 1 at weight 0.4 mixed with
        // 0 at 0.6 gives 0.4, which is off.
        if (value.Owner == null)
            value.Part.SetActive(v.X > .5f);
        else if (!value.Owner.IsDestroyed)
            value.Set!(value.Owner, v);
    }
}
