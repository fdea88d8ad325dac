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
    readonly List<Joint> joints = [new("root", -1, default, 1)];
    readonly List<(string Name, Tone Tone)> tones = [];
    readonly Dictionary<string, Pose> poses = new() { [""] = new() };
    readonly Dictionary<string, string> swaps = [];
    readonly HashSet<string> files = [];
    ToneSet toneSet = null!;
    Matrix4x4 group = Matrix4x4.Identity;
    string file;
    int side = 1;
    float palm;

    /// <summary>Files that the model was read from, its own first.</summary>
    public IReadOnlyCollection<string> Files => files;

    ModelReader(string file, Func<string, string?> open, ToneSets toneSets, bool far)
    {
        this.file = file;
        this.open = open;
        this.toneSets = toneSets;
        kernel = new SolidKernel { BevelScale = far ? 0 : 1 };
    }

    /// <summary>Reads and bakes a model. The function gives the text of a file by its name without ending, or null.</summary>
    public static Model Read(string name, Func<string, string?> open, ToneSets toneSets) => Read(name, open, toneSets, out _);

    /// <param name="shaded">False where only shape and joints matter, which is ten times as fast</param>
    public static Model Read(string name, Func<string, string?> open, ToneSets toneSets, out IReadOnlyCollection<string> files, bool shaded = true)
    {
        var near = new ModelReader(name, open, toneSets, far: false);
        var far = new ModelReader(name, open, toneSets, far: true);
        var settings = near.ReadRoot(name);
        far.ReadRoot(name);
        files = near.Files;

        var solved = near.poses.ToDictionary(p => p.Key, p => p.Value.Solve(near.joints, near.palm));
        if (!solved.TryGetValue(settings.ShadePose, out var shadePose))
            throw new ModelException(name, 1, $"ShadePose: no pose \"{settings.ShadePose}\"");
        Vector3 low = new(1e9f), high = new(-1e9f);
        foreach (var v in near.kernel.Vertices)
        {
            var p = Vector3.Transform(v.Position, shadePose[v.Joint]);
            low = Vector3.Min(low, p);
            high = Vector3.Max(high, p);
        }
        if (shaded && settings.Occlusion.Reach > 0)
        {
            Occlusion.Bake(near.kernel.Vertices, shadePose, settings.Occlusion);
            Occlusion.Bake(far.kernel.Vertices, shadePose, settings.Occlusion with { Rays = settings.Occlusion.Rays / 2 });
        }
        return new Model
        {
            Name = name,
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

    Settings ReadRoot(string name)
    {
        files.Add(name);
        var root = new ModelElement(Document(open(name) ?? throw new ModelException(name, 1, "no such file"), name, "Model"), name);
        string set = root.Required("Tones");
        toneSet = toneSets.Find(set) ?? throw root.Error($"no tone set \"{set}\"; there are {string.Join(", ", toneSets.Names)}");
        float bevel = root.Number("BevelScale", 1), edge = root.Number("LongestEdge", .14f);
        kernel.LongestEdge = kernel.BevelScale == 0 ? MathF.Max(edge * 6, 1) : edge;
        kernel.BevelScale *= bevel;
        palm = root.Number("Palm", 0);
        var settings = new Settings(
            new OcclusionSettings(root.Number("Reach", .45f), root.Flag("OnFloor"), root.Number("Gradient", 0), root.Count("Rays", 64)),
            root.Text("ShadePose") ?? "", root.Number("Detail", 1));
        root.Done();
        ReadChildren(root, 0);
        return settings;
    }

    void ReadChildren(ModelElement parent, int joint)
    {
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
            case "Pose": ReadPose(e); break;
            default: ReadSolid(e, joint); break;
        }
    }

    static Matrix4x4 ReadPlace(ModelElement e)
    {
        var scale = e.Text("Scale") is { } text && text.Trim().Contains(' ') ? e.Vector("Scale") : new Vector3(e.Number("Scale", 1));
        return Solids.Placed(e.Vector("At", default), e.Vector("Turn", default), scale);
    }

    void InPlace(ModelElement e, int joint, in Matrix4x4 place)
    {
        e.Done();
        var outer = group;
        group = place * outer;
        ReadChildren(e, joint);
        group = outer;
    }

    /// <summary>Builds its content on the right, then on the left with the winding reversed; joints get R and L after their names.</summary>
    void ReadMirror(ModelElement e, int joint)
    {
        if (side != 1 || insideMirror)
            throw e.Error("a <Mirror> inside another");
        insideMirror = true;
        InPlace(e, joint, Matrix4x4.Identity);
        side = -1;
        InPlace(e, joint, Matrix4x4.CreateScale(-1, 1, 1));
        side = 1;
        insideMirror = false;
    }

    bool insideMirror;

    /// <summary>Each copy is moved and turned once more than the one before.</summary>
    void ReadRepeat(ModelElement e, int joint)
    {
        int count = e.Count("Count", 2);
        Vector3 step = e.Vector("Step", default), turn = e.Vector("Turn", default);
        e.Done();
        var outer = group;
        for (int i = 0; i < count; i++)
        {
            group = Solids.Placed(step * i, turn * i) * outer;
            ReadChildren(e, joint);
        }
        group = outer;
    }

    void ReadJoint(ModelElement e, int parent)
    {
        string name = e.Required("Name");
        if (insideMirror)
            name += side > 0 ? "R" : "L";
        if (joints.Any(j => j.Name == name))
            throw e.Error($"a second joint \"{name}\"");
        if (joints.Count == 32)
            throw e.Error("more than 32 joints");
        joints.Add(new Joint(name, parent, Vector3.Transform(e.Vector("At", default), group), side));
        e.Done();
        var outer = group;
        group = side > 0 ? Matrix4x4.Identity : Matrix4x4.CreateScale(-1, 1, 1);
        ReadChildren(e, joints.Count - 1);
        group = outer;
    }

    /// <summary>Builds a fragment here. Swap="paint structure" gives one tone of it another name.</summary>
    void ReadUse(ModelElement e, int joint)
    {
        string name = e.Required("File");
        string text = open(name) ?? throw e.Error($"no file \"{name}\"");
        var place = ReadPlace(e);
        var before = swaps.ToArray();
        foreach (var pair in (e.Text("Swap") ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var words = pair.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length != 2)
                throw e.Error($"Swap=\"{pair}\" is not \"tone tone\"");
            swaps[words[0]] = words[1];
        }
        e.Done();
        if (name == file)
            throw e.Error($"\"{name}\" uses itself");
        files.Add(name);

        string outerFile = file;
        var outer = group;
        file = name;
        group = place * outer;
        ReadChildren(new ModelElement(Document(text, name, "Part"), name), joint);
        group = outer;
        file = outerFile;
        swaps.Clear();
        foreach (var (from, to) in before)
            swaps[from] = to;
    }

    void ReadPose(ModelElement e)
    {
        string name = e.Required("Name");
        e.Done();
        var pose = new Pose();
        foreach (var xml in e.Xml.Elements())
        {
            var part = new ModelElement(xml, file);
            switch (part.Name)
            {
                case "Turn": pose.Turn(part.Required("Joint"), part.Vector("By")); break;
                case "Place": pose.Place(part.Required("Joint"), part.Text("On"), part.Vector("At"), part.Vector("Turn", default)); break;
                case "Foot": pose.Foot(Side(part), part.Vector("At"), part.Number("Yaw", 0), part.Number("Pitch", 0)); break;
                case "Hand": pose.Hand(Side(part), part.Required("On"), part.Vector("At"), part.Vector("Elbow", new(.5f, -.6f, -.5f))); break;
                default: throw part.Error($"a <Pose> knows no <{part.Name}>");
            }
            part.Done();
        }
        if (pose.Unknown(joints).FirstOrDefault() is { } missing)
            throw e.Error($"no joint \"{missing}\" above this pose");
        if (!poses.TryAdd(name, pose) && name != "")
            throw e.Error($"a second pose \"{name}\"");

        static char Side(ModelElement part) => part.Required("Side") switch { "R" => 'R', "L" => 'L', _ => throw part.Error("Side is R or L") };
    }

    byte ToneIndex(ModelElement e, string name)
    {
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

    void ReadSolid(ModelElement e, int joint)
    {
        kernel.Joint = (byte)joint;
        kernel.Place = group;
        kernel.Surface = e.Choice("Surface", Surface.Panels);
        if (e.Name == "Scatter")
        {
            var bits = e.Required("Tones").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(t => ToneIndex(e, t)).ToArray();
            Greebles.Scatter(kernel, bits, e.Count("Count", 20), e.Vector("From"), e.Vector("To"), e.Number("Size", 1), e.Number("Slope", 0), (int)e.Number("Seed", 1), e.Flag("Upright"));
            e.Done();
            return;
        }
        kernel.Tone = ToneIndex(e, e.Required("Tone"));
        var place = e.Name is "Bar" or "Hose" ? Matrix4x4.Identity : Solids.Placed(e.Vector("At", default), e.Vector("Turn", default));
        switch (e.Name)
        {
            case "Box":
                kernel.Box(place, e.Vector("Size"), e.Pair("Top", Vector2.One), e.Pair("Shift", default), e.Number("Bevel", -1), e.Number("Cut", 0));
                break;
            case "Cylinder":
                kernel.Cylinder(place, e.Choice("Axis", Axis.Y), e.Number("Radius"), e.Number("Length"), e.Number("FarRadius", -1), e.Number("Bevel", -1), e.Count("Sides", 16));
                break;
            case "Lathe":
                kernel.Lathe(place, e.Choice("Axis", Axis.Y), e.Points("Profile", 2), e.Count("Sides", 16));
                break;
            case "Outline":
                kernel.Extrude(place, e.Points("Points", 3), e.Choice("Axis", Axis.X), e.Number("Depth"), e.Number("Bevel", .01f), e.Number("Keel", 0), e.Number("Near", 1), e.Number("Far", 1), e.Pair("Shift", default));
                break;
            case "Bar":
                kernel.Bar(place, e.Vector("From"), e.Vector("To"), e.Number("Radius"), e.Number("FarRadius", -1), e.Count("Sides", 8));
                break;
            case "Hose":
                kernel.Hose(place, e.Vector("From"), e.Vector("Over"), e.Vector("To"), e.Number("Radius"), e.Count("Pieces", 6));
                break;
            case "Mark":
                FloorMarks.Plate(kernel, place, e.Pair("Size", new(.1f)));
                break;
            case "MarkRing":
                FloorMarks.Ring(kernel, place, e.Number("Radius"), e.Number("Width"), e.Number("Dashes", 0));
                break;
            case "MarkDigits":
                FloorMarks.Digits(kernel, place, e.Required("Text"), e.Number("Height"));
                break;
            default:
                throw e.Error($"no element <{e.Name}>");
        }
        e.Done();
    }
}
