/*
 * Turns an XML part tree into a baked Model. Read runs two readers over the same text, one for the
 * near mesh and one without bevels and with longer edges for the far one. ReadRoot takes the
 * settings, then walks the tree through ReadChildren and ReadElement. The state of that walk lives
 * in fields such as group, side, file, swaps and fillings; methods that change them put them back,
 * though not after a throw, so a reader that failed is of no further use. Read then solves poses,
 * finds bounds, bakes occlusion and welds.
 */
using System.Numerics;
using System.Xml;
using System.Xml.Linq;

namespace OVMod.Engine.Models;

/// <summary>
/// Reads a model from its XML part tree. Elements are joints, solids and groups of them; fragments come in with Use.
/// Every name that is not known ends the reading with file and line.
/// </summary>
public sealed class ModelReader
{
    readonly Func<string, string?> open;
    readonly ToneSets toneSets;
    readonly SolidKernel kernel;
    /// <summary>
    /// The root is joint 0 and exists before anything is read, so elements outside any
    /// &lt;Joint&gt; belong to it.
    /// </summary>
    readonly List<ModelJoint> joints = [new("root", -1, default, 1)];
    readonly List<(string Name, Tone Tone)> tones = [];
    readonly Dictionary<string, StillPose> poses = new() { [""] = new() };
    /// <summary>
    /// Swaps map a tone's name to the one used instead, fillings a slot's name to a fragment's
    /// file. Both hold for the fragments further inside too, until the &lt;Use&gt; that set them
    /// ends.
    /// </summary>
    readonly Dictionary<string, string> swaps = [], fillings = [];
    readonly HashSet<string> files = [];
    ToneSet toneSet = null!;
    /// <summary>
    /// The placement of the current element relative to its joint, not to the model.
    /// </summary>
    Matrix4x4 group = Matrix4x4.Identity;
    string file;
    int side = 1;
    float palm;
    string body = "";

    /// <summary>Files that the model was read from, its own first.</summary>
    public IReadOnlyCollection<string> Files => files;

    ModelReader(string file, Func<string, string?> open, ToneSets toneSets, bool far)
    {
        this.file = file;
        this.open = open;
        this.toneSets = toneSets;
        // A scale of 0 also marks this reader as the far one until ReadRoot has set the longest
        // edge.
        kernel = new SolidKernel { BevelScale = far ? 0 : 1 };
    }

    /// <summary>Reads and bakes a model. The function gives the text of a file by its name without ending, or null.</summary>
    public static Model Read(string name, Func<string, string?> open, ToneSets toneSets) => Read(name, open, toneSets, out _);

    /// <param name="shaded">False where only shape and joints matter, which is ten times as fast</param>
    public static Model Read(string name, Func<string, string?> open, ToneSets toneSets, out IReadOnlyCollection<string> files, bool shaded = true)
    {
        // Both readers walk the same document in the same order, so joint and tone numbers in the
        // far mesh fit the lists of the near reader, and only those go into the model.
        var near = new ModelReader(name, open, toneSets, far: false);
        var far = new ModelReader(name, open, toneSets, far: true);
        var settings = near.ReadRoot(name);
        far.ReadRoot(name);
        files = near.Files;

        // Poses are solved only now, when all joints and the palm are known.
        var solved = near.poses.ToDictionary(p => p.Key, p => p.Value.Solve(near.joints, near.palm));
        if (!solved.TryGetValue(settings.ShadePose, out var shadePose))
            throw new ModelException(name, 1, $"shadePose: no pose \"{settings.ShadePose}\"");
        // The bounds enclose the near mesh in the shade pose, which need not be the resting one.
        // Without vertices low stays above high.
        Vector3 low = new(1e9f), high = new(-1e9f);
        foreach (var v in near.kernel.Vertices)
        {
            var p = Vector3.Transform(v.Position, shadePose[v.Joint]);
            low = Vector3.Min(low, p);
            high = Vector3.Max(high, p);
        }
        // A reach of 0 turns baking off. It has to come before the welding below, which takes the
        // vertices as they then are. The far mesh gets half the rays, 24 of the usual 48.
        if (shaded && settings.Occlusion.Reach > 0)
        {
            Occlusion.Bake(near.kernel.Vertices, shadePose, settings.Occlusion);
            Occlusion.Bake(far.kernel.Vertices, shadePose, settings.Occlusion with { Rays = settings.Occlusion.Rays / 2 });
        }
        return new Model
        {
            Name = name,
            Body = near.body,
            Joints = [.. near.joints],
            Tones = [.. near.tones],
            Near = MeshWelder.Weld(near.kernel.Vertices),
            Far = MeshWelder.Weld(far.kernel.Vertices),
            Poses = solved,
            Low = low,
            High = high,
            Detail = settings.Detail,
            Palm = near.palm,
        };
    }

    /// <summary>Parses a document and checks its root.</summary>
    public static XElement Document(string xml, string file, string root)
    {
        try
        {
            var element = XDocument.Parse(xml, LoadOptions.SetLineInfo).Root!;
            return element.Name.LocalName == root ? element : throw new ModelException(file, ((IXmlLineInfo)element).LineNumber, $"<{element.Name.LocalName}> where <{root}> belongs");
        }
        catch (XmlException e)
        {
            throw new ModelException(file, e.LineNumber, e.Message);
        }
    }

    readonly record struct Settings(OcclusionSettings Occlusion, string ShadePose, float Detail);

    /// <summary>
    /// Sets up tone set and kernel before it reads the children, since solids are built with them
    /// at once. Call it once for each reader.
    /// </summary>
    Settings ReadRoot(string name)
    {
        files.Add(name);
        var root = new ModelElement(Document(open(name) ?? throw new ModelException(name, 1, "no such file"), name, "Model"), name);
        string set = root.Required("tones");
        toneSet = toneSets.Find(set) ?? throw root.Error($"no tone set \"{set}\"; there are {string.Join(", ", toneSets.Names)}");
        float bevel = root.Number("bevelScale", 1), edge = root.Number("longestEdge", .14f);
        // This test must come before the scale is multiplied, or bevelScale="0" would make the
        // near reader look like the far one. With the default edge the far mesh gets max(0.14 * 6,
        // 1) = 1.
        kernel.LongestEdge = kernel.BevelScale == 0 ? MathF.Max(edge * 6, 1) : edge;
        kernel.BevelScale *= bevel;
        palm = root.Number("palm", 0);
        // Without a body the last piece of the name is taken: "ships/scout" gives "scout". A name
        // without a slash stays whole, as LastIndexOf gives -1.
        body = root.Text("body") ?? name[(name.LastIndexOf('/') + 1)..];
        var settings = new Settings(
            new OcclusionSettings(root.Number("reach", .45f), root.Flag("onFloor"), root.Number("gradient", 0), root.Count("rays", 48)),
            root.Text("shadePose") ?? "", root.Number("detail", 1));
        root.Done();
        ReadChildren(root, 0);
        return settings;
    }

    void ReadChildren(ModelElement parent, int joint)
    {
        // The file is the one being read at the moment, so a fault inside a fragment is told with
        // the fragment's name and line.
        foreach (var child in parent.Xml.Elements())
            ReadElement(new ModelElement(child, file), joint);
    }

    void ReadElement(ModelElement e, int joint)
    {
        switch (e.Name)
        {
            case "Joint": ReadJoint(e, joint); break;
            case "Group": InPlace(e, joint, ReadPlace(e)); break;
            case "Mirror": ReadMirror(e, joint); break;
            case "Repeat": ReadRepeat(e, joint); break;
            case "Use": ReadUse(e, joint); break;
            case "Slot": ReadSlot(e, joint); break;
            case "Pose": ReadPose(e); break;
            // Names that no case knows end here as well; ReadSolid refuses those that are no
            // solid.
            default: ReadSolid(e, joint); break;
        }
    }

    static Matrix4x4 ReadPlace(ModelElement e)
    {
        // A single number scales evenly, as in scale="2"; with a comma it must be three, one for
        // each axis.
        var scale = e.Text("scale") is { } text && text.Contains(',') ? e.Vector("scale") : new Vector3(e.Number("scale", 1));
        return Solids.Placed(e.Vector("at", default), e.Vector("turn", default), scale);
    }

    /// <summary>
    /// Reads the children with a further placement. It calls Done itself, so callers must have read
    /// the element's attributes before.
    /// </summary>
    void InPlace(ModelElement e, int joint, in Matrix4x4 place)
    {
        e.Done();
        var outer = group;
        // Vectors are multiplied from the left, so the inner placement applies first and the
        // surrounding one after it.
        group = place * outer;
        ReadChildren(e, joint);
        group = outer;
    }

    /// <summary>Builds its content on the right, then on the left with the winding reversed; joints get R and L after their names.</summary>
    void ReadMirror(ModelElement e, int joint)
    {
        // On the right-hand pass side is still 1, so only insideMirror can tell that a mirror is
        // open.
        if (side != 1 || insideMirror)
            throw e.Error("a <Mirror> inside another");
        insideMirror = true;
        InPlace(e, joint, Matrix4x4.Identity);
        side = -1;
        // The same elements are read a second time with X negated, about the plane X = 0 of the
        // surrounding group.
        InPlace(e, joint, Matrix4x4.CreateScale(-1, 1, 1));
        side = 1;
        insideMirror = false;
    }

    bool insideMirror;

    /// <summary>Each copy is moved and turned once more than the one before.</summary>
    void ReadRepeat(ModelElement e, int joint)
    {
        int count = e.Count("times", 2);
        Vector3 step = e.Vector("step", default), turn = e.Vector("turn", default);
        e.Done();
        var outer = group;
        for (int i = 0; i < count; i++)
        {
            // Each copy starts from outer and not from the copy before: without a turn,
            // step="1,0,0" and times="3" put them at X 0, 1 and 2. A <Joint> inside fails at the
            // second copy, because its name is taken by then.
            group = Solids.Placed(step * i, turn * i) * outer;
            ReadChildren(e, joint);
        }
        group = outer;
    }

    void ReadJoint(ModelElement e, int parent)
    {
        string name = e.Required("name");
        // The flag also holds inside fragments, so a joint that a mirrored <Use> brings in gets
        // its R or L too.
        if (insideMirror)
            name += side > 0 ? "R" : "L";
        if (joints.Any(j => j.Name == name))
            throw e.Error($"a second joint \"{name}\"");
        // The root counts as one of the 32.
        if (joints.Count == 32)
            throw e.Error("more than 32 joints");
        // The joint is added before its children are read, which keeps parents ahead of them in
        // the list. Surrounding groups affect only its offset from the parent joint.
        joints.Add(new ModelJoint(name, parent, Vector3.Transform(e.Vector("at", default), group), side));
        e.Done();
        var outer = group;
        // Content counts from the joint's own origin, so turns and scales of the groups outside
        // don't reach it. On the left the negated X has to be set again, or the reset would undo
        // the mirror.
        group = side > 0 ? Matrix4x4.Identity : Matrix4x4.CreateScale(-1, 1, 1);
        ReadChildren(e, joints.Count - 1);
        group = outer;
    }

    /// <summary>
    /// Builds a fragment here. swap="paint structure" gives one tone of it another name; with="head heads/crest" fills
    /// its slot "head" with another fragment.
    /// </summary>
    void ReadUse(ModelElement e, int joint)
    {
        string name = e.Required("file");
        var place = ReadPlace(e);
        // Copies are needed because ReadPairs writes into the same dictionaries and may replace an
        // entry of an outer <Use>.
        var (oldSwaps, oldFillings) = (swaps.ToArray(), fillings.ToArray());
        ReadPairs(e, "swap", swaps);
        ReadPairs(e, "with", fillings);
        e.Done();
        ReadPart(e, name, joint, place);
        Restore(swaps, oldSwaps);
        Restore(fillings, oldFillings);
    }

    /// <summary>A place that users of a fragment may fill; what stands inside is there as long as nobody does.</summary>
    void ReadSlot(ModelElement e, int joint)
    {
        string name = e.Required("name");
        var place = ReadPlace(e);
        // A slot can be filled only by a <Use> around it. The filling "nothing" leaves it empty,
        // so even the content that stands inside is left out.
        e.Done();
        if (!fillings.TryGetValue(name, out string? file))
            ReadChildren(e, joint);
        else if (file != "nothing")
            ReadPart(e, file, joint, place);
    }

    void ReadPart(ModelElement user, string name, int joint, in Matrix4x4 place)
    {
        string text = open(name) ?? throw user.Error($"no file \"{name}\"");
        // Sixteen nested fragments are allowed. The limit ends a circle of files, which would
        // otherwise recurse until the stack is full.
        if (++depth > 16)
            throw user.Error($"\"{name}\" uses itself");
        files.Add(name);
        string outerFile = file;
        var outer = group;
        // From here errors name the fragment, while the two above still point at the element that
        // asked for it.
        file = name;
        group = place * outer;
        ReadChildren(new ModelElement(Document(text, name, "Part"), name), joint);
        group = outer;
        file = outerFile;
        depth--;
    }

    int depth;

    static void ReadPairs(ModelElement e, string attribute, Dictionary<string, string> into)
    {
        // "paint structure, steel glass" gives two pairs and a missing attribute none. If a first
        // name comes twice, the later pair wins.
        foreach (string pair in (e.Text(attribute) ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var words = pair.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length != 2)
                throw e.Error($"{attribute}=\"{pair.Trim()}\" is not two names");
            into[words[0]] = words[1];
        }
    }

    static void Restore(Dictionary<string, string> pairs, KeyValuePair<string, string>[] old)
    {
        // Rebuilt as a whole, since entries may have been replaced as well as added.
        pairs.Clear();
        foreach (var (key, value) in old)
            pairs[key] = value;
    }

    /// <summary>
    /// Collects the targets of a named pose; the matrices are solved in Read. Its children are
    /// instructions and not solids, so they don't go through ReadElement.
    /// </summary>
    void ReadPose(ModelElement e)
    {
        string name = e.Required("name");
        e.Done();
        var pose = new StillPose();
        foreach (var xml in e.Xml.Elements())
        {
            var part = new ModelElement(xml, file);
            switch (part.Name)
            {
                case "Turn": pose.Turn(part.Required("joint"), part.Vector("by")); break;
                case "Place": pose.Place(part.Required("joint"), part.Text("on"), part.Vector("at"), part.Vector("turn", default)); break;
                case "Foot": pose.Foot(Side(part), part.Vector("at"), part.Number("yaw", 0), part.Number("pitch", 0)); break;
                case "Hand": pose.Hand(Side(part), part.Required("on"), part.Vector("at"), part.Vector("elbow", new(.5f, -.6f, -.5f))); break;
                default: throw part.Error($"a <Pose> knows no <{part.Name}>");
            }
            part.Done();
        }
        // Only joints read so far are known, so a pose has to stand below the joints it names.
        if (pose.Unknown(joints).FirstOrDefault() is { } missing)
            throw e.Error($"no joint \"{missing}\" above this pose");
        if (!poses.TryAdd(name, pose) && name != "")
            throw e.Error($"a second pose \"{name}\"");

        static char Side(ModelElement part) => part.Required("side") switch { "R" => 'R', "L" => 'L', _ => throw part.Error("side is R or L") };
    }

    /// <summary>
    /// Gives the number that vertices store for a tone, handed out at first use: paint 0, glass 1,
    /// then paint again 0.
    /// </summary>
    byte ToneIndex(ModelElement e, string name)
    {
        // One lookup, not a chain: with "steel paint" and "paint structure" both in force, steel
        // becomes paint and not structure.
        name = swaps.GetValueOrDefault(name, name);
        int index = tones.FindIndex(t => t.Name == name);
        if (index >= 0)
            return (byte)index;
        if (!toneSet.Tones.TryGetValue(name, out var tone))
            throw e.Error($"no tone \"{name}\" in \"{toneSet.Name}\"; it has {string.Join(", ", toneSet.Tones.Keys)}");
        if (tones.Count == 12)
            throw e.Error("more than 12 tones in one model");
        tones.Add((name, tone));
        return (byte)(tones.Count - 1);
    }

    /// <summary>
    /// The surface is asked for a second time with another fallback: if it is absent, the ground
    /// counts as tiles, though the kernel was given Panels.
    /// </summary>
    FloorMarks.Ground GroundOf(ModelElement e) => new(ToneIndex(e, e.Required("over")), e.Choice("surface", Surface.Tiles) == Surface.Deck);

    void ReadSolid(ModelElement e, int joint)
    {
        // The kernel's methods get only the shape, so joint, placement, surface and tone must be
        // set before any of them is called. At most 32 joints exist, so the number fits a byte.
        kernel.Joint = (byte)joint;
        kernel.Place = group;
        kernel.Surface = e.Choice("surface", Surface.Panels);
        // Handled before the others because it takes a list of tones, and the line after this
        // block would demand a single one.
        if (e.Name == "Scatter")
        {
            var bits = e.Required("tones").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(t => ToneIndex(e, t)).ToArray();
            Greebles.Scatter(kernel, bits, e.Count("count", 20), e.Vector("from"), e.Vector("to"), e.Number("size", 1), e.Number("slope", 0), (int)e.Number("seed", 1), e.Flag("upright"));
            e.Done();
            return;
        }
        kernel.Tone = ToneIndex(e, e.Required("tone"));
        // A bar or hose is placed by its end points. Since "at" and "turn" are not read for them,
        // Done reports these as unknown.
        var place = e.Name is "Bar" or "Hose" ? Matrix4x4.Identity : Solids.Placed(e.Vector("at", default), e.Vector("turn", default));
        switch (e.Name)
        {
            case "Box":
                kernel.Box(place, e.Vector("size"), e.Pair("top", Vector2.One), e.Pair("shift", default), e.Number("bevel", -1), e.Number("cut", 0));
                break;
            case "Cylinder":
                kernel.Cylinder(place, e.Choice("axis", Axis.Y), e.Number("radius"), e.Number("length"), e.Number("farRadius", -1), e.Number("bevel", -1), e.Count("sides", 16));
                break;
            case "Lathe":
                kernel.Lathe(place, e.Choice("axis", Axis.Y), e.Points("profile", 2), e.Count("sides", 16));
                break;
            case "Outline":
                kernel.Extrude(place, e.Points("points", 3), e.Choice("axis", Axis.X), e.Number("depth"), e.Number("bevel", .01f), e.Number("keel", 0), e.Number("near", 1), e.Number("far", 1), e.Pair("shift", default));
                break;
            case "Bar":
                kernel.Bar(place, e.Vector("from"), e.Vector("to"), e.Number("radius"), e.Number("farRadius", -1), e.Count("sides", 8));
                break;
            case "Hose":
                kernel.Hose(place, e.Vector("from"), e.Vector("over"), e.Vector("to"), e.Number("radius"), e.Count("pieces", 6));
                break;
            case "Ground":
                Terrain.Ground(kernel, place, e.Number("size"), e.Number("hills", 1), e.Number("flat", 10), e.Count("cells", 60), (int)e.Number("seed", 1));
                break;
            case "Rock":
                Terrain.Rock(kernel, place, e.Vector("size"), e.Number("rough", .5f), (int)e.Number("seed", 1), e.Count("sides", 18));
                break;
            case "Mark":
                FloorMarks.Plate(kernel, place, e.Pair("size", new(.1f)), GroundOf(e));
                break;
            case "MarkRing":
                FloorMarks.Ring(kernel, place, e.Number("radius"), e.Number("width"), e.Number("dashes", 0), GroundOf(e));
                break;
            case "MarkDigits":
                FloorMarks.Digits(kernel, place, e.Required("text"), e.Number("height"), GroundOf(e));
                break;
            default:
                throw e.Error($"no element <{e.Name}>");
        }
        // Each case reads its own attributes while it builds, so only here is it known which were
        // never asked for. The solid is in the kernel by then, but the throw ends the whole
        // reading.
        e.Done();
    }
}
