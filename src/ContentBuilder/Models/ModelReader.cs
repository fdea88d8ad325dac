/*
 * Walks the XML tree of a model and turns it into meshes, joints, tones and poses. Read runs two
 * readers over the same text, one for the near mesh and one for the coarser far mesh, then solves
 * the poses, bakes occlusion and welds the corners. Within a reader, ReadElement sends each
 * element to its method, and most of these come back to ReadChildren for the content. The current
 * group, file, side, swaps and fillings are fields, and each method that changes them puts the old
 * value back before it returns. An error is thrown and ends the reading.
 */
using System.Numerics;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>
/// Reads a model from its XML part tree, whose elements are joints, solids and groups. An unknown name is an error with file
/// and line.
/// </summary>
public sealed class ModelReader
{
    /// <summary>
    /// Gives the text of a file by its name, or null if there is none.
    /// </summary>
    private readonly Func<string, string?> m_open;
    private readonly ToneSets m_toneSets;
    private readonly SolidKernel m_kernel;
    /// <summary>
    /// A joint's place in this list is its number in vertices and as a parent. The root is 0, and
    /// parents come before their children.
    /// </summary>
    private readonly List<ModelJoint> m_joints = [new("root", -1, default, 1)];
    /// <summary>
    /// In the order of first use. The place in this list is the tone number that vertices carry.
    /// </summary>
    private readonly List<(string Name, Tone Tone)> m_tones = [];
    /// <summary>
    /// The unnamed pose exists from the start, because shadePose falls back to it.
    /// </summary>
    private readonly Dictionary<string, StillPose> m_poses = new() { [""] = new() };
    /// <summary>
    /// The swaps and fillings in force at the current element, from all the Use elements around it.
    /// </summary>
    private readonly Dictionary<string, string> m_swaps = [], m_fillings = [];
    private readonly HashSet<string> m_files = [];
    private ToneSet m_toneSet = null!;
    /// <summary>
    /// Leads from the current element to the space of its joint, not to that of the whole model.
    /// </summary>
    private Matrix4x4 m_group = Matrix4x4.Identity;
    private string m_file;
    /// <summary>
    /// The side is 1, or -1 during the left pass of a Mirror. The depth counts fragments inside one
    /// another.
    /// </summary>
    private int m_side = 1, m_depth;
    private bool m_insideMirror;
    private float m_palm;
    private string m_body = "";

    /// <summary>The files from which the model was read, its own first.</summary>
    public IReadOnlyCollection<string> Files => m_files;

    private ModelReader(string name, Func<string, string?> read, ToneSets known, bool far)
    {
        m_file = name;
        m_open = read;
        m_toneSets = known;
        m_kernel = new SolidKernel { BevelScale = far ? 0 : 1, IsFar = far };
    }

    /// <summary>Reads and bakes a model. The function returns the text of a file by its name without extension, or null.</summary>
    public static Model Read(string name, Func<string, string?> open, ToneSets toneSets) => Read(name, open, toneSets, out _);

    /// <param name="shaded">False if only shape and joints are needed, which is ten times as fast</param>
    public static Model Read(string name, Func<string, string?> open, ToneSets toneSets, out IReadOnlyCollection<string> used, bool shaded = true)
    {
        var near = new ModelReader(name, open, toneSets, far: false);
        var far = new ModelReader(name, open, toneSets, far: true);
        var settings = near.ReadRoot(name);
        // The far reader goes through the same elements in the same order, so its joint and tone
        // numbers fit the lists of the near one, which are the ones stored in the model.
        far.ReadRoot(name);
        used = near.Files;

        // Solving needs the complete list of joints, so it waits until the whole tree has been
        // read.
        var solved = near.m_poses.ToDictionary(p => p.Key, p => p.Value.Solve(near.m_joints, near.m_palm));
        if (!solved.TryGetValue(settings.ShadePose, out var shadePose))
            throw new ModelException(name, 1, $"shadePose: no pose \"{settings.ShadePose}\"");
        // The bounds start inside out, so the first vertex sets both. They hold for the near mesh
        // in the shade pose, with each vertex moved by its joint.
        Vector3 low = new(1e9f), high = new(-1e9f);
        foreach (var v in near.m_kernel.Vertices)
        {
            var p = Vector3.Transform(v.Position, shadePose[v.Joint]);
            low = Vector3.Min(low, p);
            high = Vector3.Max(high, p);
        }
        // A reach of 0 in the model file switches occlusion off as well.
        if (shaded && settings.Occlusion.Reach > 0)
        {
            Occlusion.Bake(near.m_kernel.Vertices, shadePose, settings.Occlusion);
            // The coarse mesh gets half the rays: 24 with the default of 48.
            Occlusion.Bake(far.m_kernel.Vertices, shadePose, settings.Occlusion with { Rays = settings.Occlusion.Rays / 2 });
        }
        return new Model
        {
            Name = name,
            Body = near.m_body,
            Joints = [.. near.m_joints],
            Tones = [.. near.m_tones],
            Near = MeshWelder.Weld(near.m_kernel.Vertices),
            Far = MeshWelder.Weld(far.m_kernel.Vertices),
            Poses = solved,
            Low = low,
            High = high,
            Detail = settings.Detail,
            Palm = near.m_palm,
        };
    }

    private readonly record struct Settings(OcclusionSettings Occlusion, string ShadePose, float Detail);

    private Settings ReadRoot(string name)
    {
        m_files.Add(name);
        var root = new ModelElement(ModelElement.Document(m_open(name) ?? throw new ModelException(name, 1, "no such file"), name, "Model"), name);
        var set = root.Required("tones");
        m_toneSet = m_toneSets.Find(set) ?? throw root.Error($"no tone set \"{set}\"; there are {string.Join(", ", m_toneSets.Names)}");
        float bevel = root.Number("bevelScale", 1), edge = root.Number("longestEdge", .14f);
        // Here a BevelScale of 0 still means the far reader, as set by the constructor. This has
        // to come before the next line, or a near model with bevelScale 0 would be taken for a far
        // one. The far mesh gets edges six times as long but at least 1: .14 gives 1, and .3 gives
        // 1.8.
        m_kernel.LongestEdge = m_kernel.BevelScale == 0 ? MathF.Max(edge * 6, 1) : edge;
        m_kernel.BevelScale *= bevel;
        m_palm = root.Number("palm", 0);
        // Without the attribute, the last part of the name is used: "ships/a" gives "a".
        m_body = root.Text("body") ?? name[(name.LastIndexOf('/') + 1)..];
        var settings = new Settings(
            new OcclusionSettings(root.Number("reach", .45f), root.Flag("onFloor"), root.Number("gradient", 0), root.Count("rays", 48)),
            root.Text("shadePose") ?? "", root.Number("detail", 1));
        root.Done();
        ReadChildren(root, 0);
        return settings;
    }

    private void ReadChildren(ModelElement parent, int joint)
    {
        // The element carries the file it stands in, so an error inside a fragment names the
        // fragment and not the model.
        foreach (var child in parent.Xml.Elements())
            ReadElement(new ModelElement(child, m_file), joint);
    }

    private void ReadElement(ModelElement e, int joint)
    {
        // Whatever is not listed here counts as a solid, and ReadSolid rejects names it does not
        // know either.
        switch (e.Name)
        {
            case "Joint":
                ReadJoint(e, joint);
                break;
            case "Group":
                InPlace(e, joint, ReadPlace(e));
                break;
            case "Mirror":
                ReadMirror(e, joint);
                break;
            case "Repeat":
                ReadRepeat(e, joint);
                break;
            case "Use":
                ReadUse(e, joint);
                break;
            case "Slot":
                ReadSlot(e, joint);
                break;
            case "Pose":
                ReadPose(e);
                break;
            default:
                ReadSolid(e, joint);
                break;
        }
    }

    private static Matrix4x4 ReadPlace(ModelElement e)
    {
        // One number scales all axes alike, and "1,2,1" scales each by its own.
        var scale = e.Text("scale") is { } text && text.Contains(',') ? e.Vector("scale") : new Vector3(e.Number("scale", 1));
        return PlaceMatrix.Of(e.Vector("at", default), e.Vector("turn", default), scale);
    }

    private void InPlace(ModelElement e, int joint, in Matrix4x4 place)
    {
        e.Done();
        var outer = m_group;
        // Points are row vectors, so the left matrix acts first: the element's own place, then the
        // groups around it.
        m_group = place * outer;
        ReadChildren(e, joint);
        m_group = outer;
    }

    /// <summary>Builds the content on the right side and mirrored on the left. R and L are added to the names of joints.</summary>
    private void ReadMirror(ModelElement e, int joint)
    {
        // The side and the flag are single fields and keep no outer value, so mirrors cannot be
        // nested, not even through a fragment.
        if (m_side != 1 || m_insideMirror)
            throw e.Error("a <Mirror> inside another");
        m_insideMirror = true;
        // The content is read twice in full, first as it stands and then with x reversed. Joints
        // and solids inside are therefore made twice.
        InPlace(e, joint, Matrix4x4.Identity);
        m_side = -1;
        InPlace(e, joint, Matrix4x4.CreateScale(-1, 1, 1));
        m_side = 1;
        m_insideMirror = false;
    }

    /// <summary>Builds copies of the content, each moved and turned further than the last.</summary>
    private void ReadRepeat(ModelElement e, int joint)
    {
        var count = e.Count("times", 2);
        Vector3 step = e.Vector("step", default), turn = e.Vector("turn", default);
        e.Done();
        var outer = m_group;
        for (var i = 0; i < count; i++)
        {
            // The first copy has i = 0 and stays in place. With times 3 and step "1,0,0" the
            // copies stand at x = 0, 1 and 2. A Joint inside would get the same name each time, so
            // the second copy raises an error.
            m_group = PlaceMatrix.Of(step * i, turn * i) * outer;
            ReadChildren(e, joint);
        }
        m_group = outer;
    }

    private void ReadJoint(ModelElement e, int parent)
    {
        var name = e.Required("name");
        // The suffix keeps the two passes of a Mirror from making the same name twice.
        if (m_insideMirror)
            name += m_side > 0 ? "R" : "L";
        if (m_joints.Any(j => j.Name == name))
            throw e.Error($"a second joint \"{name}\"");
        // The root counts too, which leaves 31 joints for the model.
        if (m_joints.Count == 32)
            throw e.Error("more than 32 joints");
        // The groups around a joint move its position, which is measured in the space of the
        // parent joint.
        m_joints.Add(new ModelJoint(name, parent, Vector3.Transform(e.Vector("at", default), m_group), m_side));
        e.Done();
        var outer = m_group;
        // The content of a joint is measured from the joint, so the groups outside no longer
        // apply, nor do their turn and scale. This also drops the reversal of a Mirror, which has
        // to be put back on the left side.
        m_group = m_side > 0 ? Matrix4x4.Identity : Matrix4x4.CreateScale(-1, 1, 1);
        // The new joint is the last in the list at this moment. The number is taken before the
        // children add more.
        ReadChildren(e, m_joints.Count - 1);
        m_group = outer;
    }

    /// <summary>
    /// Inserts a fragment. swap="paint structure" replaces one of its tones by another; with="head heads/crest" puts another
    /// fragment into its slot "head".
    /// </summary>
    private void ReadUse(ModelElement e, int joint)
    {
        var name = e.Required("file");
        var place = ReadPlace(e);
        // Copied before the new pairs are added, so that elements after this one see the old
        // state. Pairs from outer Use elements stay in force inside, and a new pair with the same
        // first name replaces the outer one.
        var (oldSwaps, oldFillings) = (m_swaps.ToArray(), m_fillings.ToArray());
        ReadPairs(e, "swap", m_swaps);
        ReadPairs(e, "with", m_fillings);
        e.Done();
        ReadPart(e, name, joint, place);
        Restore(m_swaps, oldSwaps);
        Restore(m_fillings, oldFillings);
    }

    /// <summary>A place that users of a fragment can fill. Its own content is used if they do not.</summary>
    private void ReadSlot(ModelElement e, int joint)
    {
        var name = e.Required("name");
        var place = ReadPlace(e);
        e.Done();
        // The word "nothing" as a filling leaves the slot empty and suppresses its own content.
        if (!m_fillings.TryGetValue(name, out var filling))
            ReadChildren(e, joint);
        else if (filling != "nothing")
            ReadPart(e, filling, joint, place);
    }

    private void ReadPart(ModelElement user, string name, int joint, in Matrix4x4 place)
    {
        var text = m_open(name) ?? throw user.Error($"no file \"{name}\"");
        // Found by depth, not by name: a circle of fragments gets to level 17 and stops here. A
        // chain that is really that deep gets the same message.
        if (++m_depth > 16)
            throw user.Error($"\"{name}\" uses itself");
        m_files.Add(name);
        var outerFile = m_file;
        var outer = m_group;
        // Set before the children are read, since ReadChildren takes the file name for errors from
        // this field.
        m_file = name;
        m_group = place * outer;
        ReadChildren(new ModelElement(ModelElement.Document(text, name, "Part"), name), joint);
        m_group = outer;
        m_file = outerFile;
        m_depth--;
    }

    private static void ReadPairs(ModelElement e, string attribute, Dictionary<string, string> into)
    {
        // "paint structure, trim hull" gives two pairs. A missing attribute gives none, and if a
        // first name occurs twice, the last pair wins.
        foreach (var pair in (e.Text(attribute) ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var words = pair.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length != 2)
                throw e.Error($"{attribute}=\"{pair.Trim()}\" is not two names");
            into[words[0]] = words[1];
        }
    }

    private static void Restore(Dictionary<string, string> pairs, KeyValuePair<string, string>[] old)
    {
        // Refilled in place, because the fields that hold these dictionaries are readonly.
        pairs.Clear();
        foreach (var (key, value) in old)
            pairs[key] = value;
    }

    private void ReadPose(ModelElement e)
    {
        var name = e.Required("name");
        e.Done();
        var pose = new StillPose();
        foreach (var xml in e.Xml.Elements())
        {
            var part = new ModelElement(xml, m_file);
            switch (part.Name)
            {
                case "Turn":
                    pose.Turn(part.Required("joint"), part.Vector("by"));
                    break;
                case "Place":
                    pose.Place(part.Required("joint"), part.Text("on"), part.Vector("at"), part.Vector("turn", default));
                    break;
                case "Foot":
                    pose.Foot(Side(part), part.Vector("at"), part.Number("yaw", 0), part.Number("pitch", 0));
                    break;
                case "Hand":
                    pose.Hand(Side(part), part.Required("on"), part.Vector("at"), part.Vector("elbow", new(.5f, -.6f, -.5f)));
                    break;
                default:
                    throw part.Error($"a <Pose> knows no <{part.Name}>");
            }
            part.Done();
        }
        // Poses are checked against the joints read so far, so a pose has to follow the joints it
        // names.
        if (pose.Unknown(m_joints).FirstOrDefault() is { } missing)
            throw e.Error($"no joint \"{missing}\" above this pose");
        if (!m_poses.TryAdd(name, pose) && name != "")
            throw e.Error($"a second pose \"{name}\"");

        static char Side(ModelElement part) => part.Required("side") switch { "R" => 'R', "L" => 'L', _ => throw part.Error("side is R or L") };
    }

    private byte ToneIndex(ModelElement e, string name)
    {
        // Swapped once and not in a chain: with "trim paint" and "paint structure" in force, trim
        // becomes paint and not structure.
        name = m_swaps.GetValueOrDefault(name, name);
        var index = m_tones.FindIndex(t => t.Name == name);
        if (index >= 0)
            return (byte)index;
        if (!m_toneSet.Tones.TryGetValue(name, out var tone))
            throw e.Error($"no tone \"{name}\" in \"{m_toneSet.Name}\"; it has {string.Join(", ", m_toneSet.Tones.Keys)}");
        // Tones count when they are first used, so a large tone set is no problem in itself. Two
        // names that are swapped to the same tone share one entry.
        if (m_tones.Count == 12)
            throw e.Error("more than 12 tones in one model");
        m_tones.Add((name, tone));
        return (byte)(m_tones.Count - 1);
    }

    /// <summary>
    /// The floor's tone gets a number like that of a solid and counts towards the 12. The surface
    /// is read here a second time with another default, since it describes the floor and not the
    /// paint.
    /// </summary>
    private FloorMarks.Ground GroundOf(ModelElement e) => new(ToneIndex(e, e.Required("over")), e.Choice("surface", Surface.Tiles) == Surface.Deck);

    private void ReadSolid(ModelElement e, int joint)
    {
        // Shapes take joint, place, surface and tone from the kernel, so these are set before each
        // solid. Otherwise the values of the last one would remain, such as those a Scatter leaves
        // behind.
        m_kernel.Joint = (byte)joint;
        m_kernel.Place = m_group;
        m_kernel.Surface = e.Choice("surface", Surface.Panels);
        // Scatter picks a tone for each fitting, so it has a list in "tones" and is done before
        // the single "tone" is asked for.
        if (e.Name == "Scatter")
        {
            var bits = e.Required("tones").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(t => ToneIndex(e, t)).ToArray();
            Greebles.Scatter(m_kernel, bits, e.Count("count", 20), e.Vector("from"), e.Vector("to"), e.Number("size", 1), e.Number("slope", 0), (int)e.Number("seed", 1), e.Flag("upright"));
            e.Done();
            return;
        }
        m_kernel.Tone = ToneIndex(e, e.Required("tone"));
        // Bar and Hose are given by their end points, so they have no place of their own and only
        // the group moves them.
        var place = e.Name is "Bar" or "Hose" ? Matrix4x4.Identity : PlaceMatrix.Of(e.Vector("at", default), e.Vector("turn", default));
        switch (e.Name)
        {
            case "Box":
                m_kernel.Box(place, e.Vector("size"), e.Pair("top", Vector2.One), e.Pair("shift", default), e.Number("bevel", -1), e.Number("cut", 0));
                break;
            case "Cylinder":
                m_kernel.Cylinder(place, e.Choice("axis", Axis.Y), e.Number("radius"), e.Number("length"), e.Number("farRadius", -1), e.Number("bevel", -1), e.Count("sides", 16));
                break;
            case "Lathe":
                m_kernel.Lathe(place, e.Choice("axis", Axis.Y), e.Points("profile", 2), e.Count("sides", 16), e.Flag("open"));
                break;
            case "Outline":
                m_kernel.Extrude(place, e.Points("points", 3), e.Choice("axis", Axis.X), e.Number("depth"), e.Number("bevel", .01f), e.Number("keel", 0), e.Number("near", 1), e.Number("far", 1), e.Pair("shift", default));
                break;
            case "Bar":
                m_kernel.Bar(place, e.Vector("from"), e.Vector("to"), e.Number("radius"), e.Number("farRadius", -1), e.Count("sides", 8));
                break;
            case "Hose":
                m_kernel.Hose(place, e.Vector("from"), e.Vector("over"), e.Vector("to"), e.Number("radius"), e.Count("pieces", 6));
                break;
            case "Ground":
                Terrain.Ground(m_kernel, place, e.Number("size"), e.Number("hills", 1), e.Number("flat", 10), e.Count("cells", 60), (int)e.Number("seed", 1));
                break;
            case "Rock":
                Terrain.Rock(m_kernel, place, e.Vector("size"), e.Number("rough", .5f), (int)e.Number("seed", 1), e.Count("sides", 18));
                break;
            case "Mark":
                FloorMarks.Plate(m_kernel, place, e.Pair("size", new(.1f)), GroundOf(e));
                break;
            case "MarkRing":
                FloorMarks.Ring(m_kernel, place, e.Number("radius"), e.Number("width"), e.Number("dashes", 0), GroundOf(e));
                break;
            case "MarkDigits":
                FloorMarks.Digits(m_kernel, place, e.Required("text"), e.Number("height"), GroundOf(e));
                break;
            default:
                throw e.Error($"no element <{e.Name}>");
        }
        e.Done();
    }
}
