using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using OVMod.Engine;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>
/// Reads a model from its XML part tree. Elements are joints, solids and groups of them; fragments come in with Use.
/// Every name that is not known ends the reading with file and line.
/// </summary>
public sealed class ModelReader
{
    private readonly Func<string, string?> _open;
    private readonly ToneSets _toneSets;
    private readonly SolidKernel _kernel;
    private readonly List<ModelJoint> _joints = [new("root", -1, default, 1)];
    private readonly List<(string Name, Tone Tone)> _tones = [];
    private readonly Dictionary<string, StillPose> _poses = new() { [""] = new() };
    private readonly Dictionary<string, string> _swaps = [], _fillings = [];
    private readonly HashSet<string> _files = [];
    private ToneSet _toneSet = null!;
    private Matrix4x4 _group = Matrix4x4.Identity;
    private string _file;
    private int _side = 1, _depth;
    private bool _insideMirror;
    private float _palm;
    private string _body = "";

    /// <summary>Files that the model was read from, its own first.</summary>
    public IReadOnlyCollection<string> Files => _files;

    private ModelReader(string name, Func<string, string?> read, ToneSets known, bool far)
    {
        _file = name;
        _open = read;
        _toneSets = known;
        _kernel = new SolidKernel { BevelScale = far ? 0 : 1 };
    }

    /// <summary>Reads and bakes a model. The function gives the text of a file by its name without ending, or null.</summary>
    public static Model Read(string name, Func<string, string?> open, ToneSets toneSets) => Read(name, open, toneSets, out _);

    /// <param name="shaded">False where only shape and joints matter, which is ten times as fast</param>
    public static Model Read(string name, Func<string, string?> open, ToneSets toneSets, out IReadOnlyCollection<string> used, bool shaded = true)
    {
        var near = new ModelReader(name, open, toneSets, far: false);
        var far = new ModelReader(name, open, toneSets, far: true);
        var settings = near.ReadRoot(name);
        far.ReadRoot(name);
        used = near.Files;

        var solved = near._poses.ToDictionary(p => p.Key, p => p.Value.Solve(near._joints, near._palm));
        if (!solved.TryGetValue(settings.ShadePose, out var shadePose))
            throw new ModelException(name, 1, $"shadePose: no pose \"{settings.ShadePose}\"");
        Vector3 low = new(1e9f), high = new(-1e9f);
        foreach (var v in near._kernel.Vertices)
        {
            var p = Vector3.Transform(v.Position, shadePose[v.Joint]);
            low = Vector3.Min(low, p);
            high = Vector3.Max(high, p);
        }
        if (shaded && settings.Occlusion.Reach > 0)
        {
            Occlusion.Bake(near._kernel.Vertices, shadePose, settings.Occlusion);
            Occlusion.Bake(far._kernel.Vertices, shadePose, settings.Occlusion with { Rays = settings.Occlusion.Rays / 2 });
        }
        return new Model
        {
            Name = name,
            Body = near._body,
            Joints = [.. near._joints],
            Tones = [.. near._tones],
            Near = MeshWelder.Weld(near._kernel.Vertices),
            Far = MeshWelder.Weld(far._kernel.Vertices),
            Poses = solved,
            Low = low,
            High = high,
            Detail = settings.Detail,
            Palm = near._palm,
        };
    }

    private readonly record struct Settings(OcclusionSettings Occlusion, string ShadePose, float Detail);

    private Settings ReadRoot(string name)
    {
        _files.Add(name);
        var root = new ModelElement(ModelElement.Document(_open(name) ?? throw new ModelException(name, 1, "no such file"), name, "Model"), name);
        string set = root.Required("tones");
        _toneSet = _toneSets.Find(set) ?? throw root.Error($"no tone set \"{set}\"; there are {string.Join(", ", _toneSets.Names)}");
        float bevel = root.Number("bevelScale", 1), edge = root.Number("longestEdge", .14f);
        _kernel.LongestEdge = _kernel.BevelScale == 0 ? MathF.Max(edge * 6, 1) : edge;
        _kernel.BevelScale *= bevel;
        _palm = root.Number("palm", 0);
        _body = root.Text("body") ?? name[(name.LastIndexOf('/') + 1)..];
        var settings = new Settings(
            new OcclusionSettings(root.Number("reach", .45f), root.Flag("onFloor"), root.Number("gradient", 0), root.Count("rays", 48)),
            root.Text("shadePose") ?? "", root.Number("detail", 1));
        root.Done();
        ReadChildren(root, 0);
        return settings;
    }

    private void ReadChildren(ModelElement parent, int joint)
    {
        foreach (var child in parent.Xml.Elements())
            ReadElement(new ModelElement(child, _file), joint);
    }

    private void ReadElement(ModelElement e, int joint)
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
            default: ReadSolid(e, joint); break;
        }
    }

    private static Matrix4x4 ReadPlace(ModelElement e)
    {
        var scale = e.Text("scale") is { } text && text.Contains(',') ? e.Vector("scale") : new Vector3(e.Number("scale", 1));
        return PlaceMatrix.Of(e.Vector("at", default), e.Vector("turn", default), scale);
    }

    private void InPlace(ModelElement e, int joint, in Matrix4x4 place)
    {
        e.Done();
        var outer = _group;
        _group = place * outer;
        ReadChildren(e, joint);
        _group = outer;
    }

    /// <summary>Builds its content on the right, then on the left with the winding reversed; joints get R and L after their names.</summary>
    private void ReadMirror(ModelElement e, int joint)
    {
        if (_side != 1 || _insideMirror)
            throw e.Error("a <Mirror> inside another");
        _insideMirror = true;
        InPlace(e, joint, Matrix4x4.Identity);
        _side = -1;
        InPlace(e, joint, Matrix4x4.CreateScale(-1, 1, 1));
        _side = 1;
        _insideMirror = false;
    }

    /// <summary>Each copy is moved and turned once more than the one before.</summary>
    private void ReadRepeat(ModelElement e, int joint)
    {
        int count = e.Count("times", 2);
        Vector3 step = e.Vector("step", default), turn = e.Vector("turn", default);
        e.Done();
        var outer = _group;
        for (int i = 0; i < count; i++)
        {
            _group = PlaceMatrix.Of(step * i, turn * i) * outer;
            ReadChildren(e, joint);
        }
        _group = outer;
    }

    private void ReadJoint(ModelElement e, int parent)
    {
        string name = e.Required("name");
        if (_insideMirror)
            name += _side > 0 ? "R" : "L";
        if (_joints.Any(j => j.Name == name))
            throw e.Error($"a second joint \"{name}\"");
        if (_joints.Count == 32)
            throw e.Error("more than 32 joints");
        _joints.Add(new ModelJoint(name, parent, Vector3.Transform(e.Vector("at", default), _group), _side));
        e.Done();
        var outer = _group;
        _group = _side > 0 ? Matrix4x4.Identity : Matrix4x4.CreateScale(-1, 1, 1);
        ReadChildren(e, _joints.Count - 1);
        _group = outer;
    }

    /// <summary>
    /// Builds a fragment here. swap="paint structure" gives one tone of it another name; with="head heads/crest" fills
    /// its slot "head" with another fragment.
    /// </summary>
    private void ReadUse(ModelElement e, int joint)
    {
        string name = e.Required("file");
        var place = ReadPlace(e);
        var (oldSwaps, oldFillings) = (_swaps.ToArray(), _fillings.ToArray());
        ReadPairs(e, "swap", _swaps);
        ReadPairs(e, "with", _fillings);
        e.Done();
        ReadPart(e, name, joint, place);
        Restore(_swaps, oldSwaps);
        Restore(_fillings, oldFillings);
    }

    /// <summary>A place that users of a fragment may fill; what stands inside is there as long as nobody does.</summary>
    private void ReadSlot(ModelElement e, int joint)
    {
        string name = e.Required("name");
        var place = ReadPlace(e);
        e.Done();
        if (!_fillings.TryGetValue(name, out string? filling))
            ReadChildren(e, joint);
        else if (filling != "nothing")
            ReadPart(e, filling, joint, place);
    }

    private void ReadPart(ModelElement user, string name, int joint, in Matrix4x4 place)
    {
        string text = _open(name) ?? throw user.Error($"no file \"{name}\"");
        if (++_depth > 16)
            throw user.Error($"\"{name}\" uses itself");
        _files.Add(name);
        string outerFile = _file;
        var outer = _group;
        _file = name;
        _group = place * outer;
        ReadChildren(new ModelElement(ModelElement.Document(text, name, "Part"), name), joint);
        _group = outer;
        _file = outerFile;
        _depth--;
    }

    private static void ReadPairs(ModelElement e, string attribute, Dictionary<string, string> into)
    {
        foreach (string pair in (e.Text(attribute) ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var words = pair.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (words.Length != 2)
                throw e.Error($"{attribute}=\"{pair.Trim()}\" is not two names");
            into[words[0]] = words[1];
        }
    }

    private static void Restore(Dictionary<string, string> pairs, KeyValuePair<string, string>[] old)
    {
        pairs.Clear();
        foreach (var (key, value) in old)
            pairs[key] = value;
    }

    private void ReadPose(ModelElement e)
    {
        string name = e.Required("name");
        e.Done();
        var pose = new StillPose();
        foreach (var xml in e.Xml.Elements())
        {
            var part = new ModelElement(xml, _file);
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
        if (pose.Unknown(_joints).FirstOrDefault() is { } missing)
            throw e.Error($"no joint \"{missing}\" above this pose");
        if (!_poses.TryAdd(name, pose) && name != "")
            throw e.Error($"a second pose \"{name}\"");

        static char Side(ModelElement part) => part.Required("side") switch { "R" => 'R', "L" => 'L', _ => throw part.Error("side is R or L") };
    }

    private byte ToneIndex(ModelElement e, string name)
    {
        name = _swaps.GetValueOrDefault(name, name);
        int index = _tones.FindIndex(t => t.Name == name);
        if (index >= 0)
            return (byte)index;
        if (!_toneSet.Tones.TryGetValue(name, out var tone))
            throw e.Error($"no tone \"{name}\" in \"{_toneSet.Name}\"; it has {string.Join(", ", _toneSet.Tones.Keys)}");
        if (_tones.Count == 12)
            throw e.Error("more than 12 tones in one model");
        _tones.Add((name, tone));
        return (byte)(_tones.Count - 1);
    }

    private FloorMarks.Ground GroundOf(ModelElement e) => new(ToneIndex(e, e.Required("over")), e.Choice("surface", Surface.Tiles) == Surface.Deck);

    private void ReadSolid(ModelElement e, int joint)
    {
        _kernel.Joint = (byte)joint;
        _kernel.Place = _group;
        _kernel.Surface = e.Choice("surface", Surface.Panels);
        if (e.Name == "Scatter")
        {
            var bits = e.Required("tones").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(t => ToneIndex(e, t)).ToArray();
            Greebles.Scatter(_kernel, bits, e.Count("count", 20), e.Vector("from"), e.Vector("to"), e.Number("size", 1), e.Number("slope", 0), (int)e.Number("seed", 1), e.Flag("upright"));
            e.Done();
            return;
        }
        _kernel.Tone = ToneIndex(e, e.Required("tone"));
        var place = e.Name is "Bar" or "Hose" ? Matrix4x4.Identity : PlaceMatrix.Of(e.Vector("at", default), e.Vector("turn", default));
        switch (e.Name)
        {
            case "Box":
                _kernel.Box(place, e.Vector("size"), e.Pair("top", Vector2.One), e.Pair("shift", default), e.Number("bevel", -1), e.Number("cut", 0));
                break;
            case "Cylinder":
                _kernel.Cylinder(place, e.Choice("axis", Axis.Y), e.Number("radius"), e.Number("length"), e.Number("farRadius", -1), e.Number("bevel", -1), e.Count("sides", 16));
                break;
            case "Lathe":
                _kernel.Lathe(place, e.Choice("axis", Axis.Y), e.Points("profile", 2), e.Count("sides", 16), e.Flag("open"));
                break;
            case "Outline":
                _kernel.Extrude(place, e.Points("points", 3), e.Choice("axis", Axis.X), e.Number("depth"), e.Number("bevel", .01f), e.Number("keel", 0), e.Number("near", 1), e.Number("far", 1), e.Pair("shift", default));
                break;
            case "Bar":
                _kernel.Bar(place, e.Vector("from"), e.Vector("to"), e.Number("radius"), e.Number("farRadius", -1), e.Count("sides", 8));
                break;
            case "Hose":
                _kernel.Hose(place, e.Vector("from"), e.Vector("over"), e.Vector("to"), e.Number("radius"), e.Count("pieces", 6));
                break;
            case "Ground":
                Terrain.Ground(_kernel, place, e.Number("size"), e.Number("hills", 1), e.Number("flat", 10), e.Count("cells", 60), (int)e.Number("seed", 1));
                break;
            case "Rock":
                Terrain.Rock(_kernel, place, e.Vector("size"), e.Number("rough", .5f), (int)e.Number("seed", 1), e.Count("sides", 18));
                break;
            case "Mark":
                FloorMarks.Plate(_kernel, place, e.Pair("size", new(.1f)), GroundOf(e));
                break;
            case "MarkRing":
                FloorMarks.Ring(_kernel, place, e.Number("radius"), e.Number("width"), e.Number("dashes", 0), GroundOf(e));
                break;
            case "MarkDigits":
                FloorMarks.Digits(_kernel, place, e.Required("text"), e.Number("height"), GroundOf(e));
                break;
            default:
                throw e.Error($"no element <{e.Name}>");
        }
        e.Done();
    }
}
