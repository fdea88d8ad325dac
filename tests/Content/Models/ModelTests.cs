/*
 * Reads models from short XML texts and checks their solids, joints, error messages, file format
 * and shading. The tests go through Read, which wraps a body in a Model element and serves
 * included files from a dictionary, so nothing comes from the disk. Triangles then lays the near
 * meshes open for the geometric checks. The expected numbers can be worked out by hand from the
 * sizes in the XML.
 */
using OVMod.ContentBuilder.Models;
using OVMod.Engine.Models;

namespace OVMod.Tests.Content.Models;

public class ModelTests
{
    const string Tones = """<Tones><Set name="plain"><Tone name="armour" colour="#808080"/><Tone name="frame" colour="#202020"/></Set></Tones>""";

    static Model Read(string body, string attributes = "", Dictionary<string, string>? more = null, float reach = 0)
    {
        var files = new Dictionary<string, string>(more ?? []) { ["m"] = $"<Model tones=\"plain\" reach=\"{reach}\" {attributes}>{body}</Model>" };
        return ModelReader.Read("m", files.GetValueOrDefault, ToneSets.Parse(Tones, "tones"));
    }

    static IEnumerable<(Vector3 A, Vector3 B, Vector3 C, Vector3 Normal)> Triangles(Model model)
    {
        foreach (var part in model.Near)
        {
            for (var i = 0; i < part.Indices.Length; i += 3)
            {
                ModelVertex a = part.Vertices[part.Indices[i]], b = part.Vertices[part.Indices[i + 1]], c = part.Vertices[part.Indices[i + 2]];
                // The sum of the three corner normals is not brought to unit length, since only
                // its direction is used.
                var normal = new Vector3(a.NormalX + b.NormalX + c.NormalX, a.NormalY + b.NormalY + c.NormalY, a.NormalZ + b.NormalZ + c.NormalZ);
                yield return (a.Position, b.Position, c.Position, normal);
            }
        }
    }

    /// <summary>The volume that a mesh encloses is right only if its surface is closed and all triangles have the same winding.</summary>
    [Theory]
    [InlineData("""<Box tone="armour" size="1,2,3" bevel="0"/>""", 6f)]
    [InlineData("""<Box tone="armour" size="1,1,1" top="0.5,0.5" bevel="0"/>""", .5833f)]
    [InlineData("""<Cylinder tone="armour" radius="1" length="2" sides="64" axis="Z"/>""", 6.27f)]
    [InlineData("""<Outline tone="armour" depth="2" bevel="0" points="0,0 0,1 1,1 1,0"/>""", 2f)]
    [InlineData("""<Lathe tone="armour" sides="64" profile="1,0 1,1 0.5,1 0.5,0.5 0,0.5"/>""", 2.74f)]
    [InlineData("""<Mirror><Box tone="armour" at="2,0,0" size="1,1,1" bevel="0"/></Mirror>""", 2f)]
    [InlineData("""<Group scale="2,1,1"><Outline tone="armour" axis="Y" depth="1" bevel="0" points="0,0 1,0 0,1"/></Group>""", 1f)]
    [InlineData("""<Bar tone="armour" from="0,0,0" to="1,1,1" radius="0.1" sides="48"/>""", .0543f)]
    public void SolidsAreClosedAndFaceOutwards(string solid, float volume)
    {
        float enclosed = 0;
        foreach (var (a, b, c, normal) in Triangles(Read(solid)))
        {
            // This is the signed volume of the pyramid from the origin to the triangle. Over a
            // closed surface the parts outside the solid cancel out, wherever the solid lies. A
            // box tapering to half its width gives (1 + 0.25 + 0.5) / 3 = 0.5833. A mirrored box
            // whose winding was not turned round would count as -1, and the pair would give 0
            // instead of 2.
            enclosed += Vector3.Dot(a, Vector3.Cross(b, c)) / 6;
            // The volume alone says nothing about the stored normals, so the winding of a triangle
            // must also agree with them.
            Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a), normal) > 0);
        }
        // The two percent leave room for round solids, which are built from flat sides: 64 sides
        // enclose slightly less than a true circle.
        Assert.Equal(volume, enclosed, .02f * volume);
    }

    [Fact]
    public void MirrorBuildsBothSidesOfATree()
    {
        var model = Read("""
            <Joint name="body" at="0,1,0">
              <Mirror><Joint name="arm" at="0.5,0.2,0"><Box tone="armour" at="0.3,0,0" size="0.2,0.2,0.2"/><Joint name="hand" at="0.1,-0.5,0"/></Joint></Mirror>
            </Joint>
            <Pose name="up"><Turn joint="armR" by="0,0,90"/><Turn joint="armL" by="0,0,90"/></Pose>
            """);
        // The names in the XML have no side. Mirror adds R and L, also to joints further down the
        // tree, and the whole right branch comes before the left one.
        Assert.Equal(["root", "body", "armR", "handR", "armL", "handL"], model.Joints.Select(j => j.Name));
        foreach (var pose in new[] { "", "up" })
        {
            Vector3 right = model.PointOf("handR", pose), left = model.PointOf("handL", pose);
            // Both arms are given the same turn, so the left hand can only be the mirror image if
            // the turn is mirrored for that side. The empty pose name stands for the model at
            // rest.
            Assert.Equal(0, Vector3.Distance(right, left * new Vector3(-1, 1, 1)), 1e-4f);
        }
        // The arm sits at (0.5, 1.2, 0). A quarter turn about Z takes the hand's offset (0.1,
        // -0.5) to (0.5, 0.1), which together give (1, 1.3, 0).
        Assert.Equal(0, Vector3.Distance(new(1, 1.3f, 0), model.PointOf("handR", "up")), 1e-4f);
    }

    [Theory]
    [InlineData("""<Box tone="gold" size="1,1,1"/>""", 2, "no tone \"gold\"")]
    [InlineData("""<Box tone="armour" sise="1,1,1" size="1,1,1"/>""", 2, "knows no sise")]
    [InlineData("""<Box tone="armour" size="1,1"/>""", 2, "needs 3 numbers")]
    [InlineData("""<Sphere tone="armour"/>""", 2, "no element <Sphere>")]
    [InlineData("<Group>\n<Use file=\"wheel\"/></Group>", 3, "no file \"wheel\"")]
    [InlineData("""<Box tone="armour" size="1,1,1" surface="Wood"/>""", 2, "none of")]
    [InlineData("""<Pose name="sit"><Turn joint="knee" by="1,2,3"/></Pose>""", 2, "no joint \"knee\"")]
    [InlineData("""<Joint name="a"/><Joint name="a"/>""", 2, "second joint")]
    [InlineData("""<Use file="part"/>""", 1, "no tone \"rust\"")]
    public void BrokenNamesAreToldWithFileAndLine(string body, int line, string message)
    {
        var error = Assert.Throws<ModelException>(() => Read("\n" + body, more: new() { ["part"] = """<Part><Box tone="rust" size="1,1,1"/></Part>""" }));
        // The error must name the file in which the mistake stands, not the model that includes
        // it.
        Assert.Equal((body.Contains("\"part\"") ? "part" : "m", line), (error.File, error.Line));
        Assert.Contains(message, error.Reason);
    }

    [Fact]
    public void MeshFilesComeBackWhole()
    {
        var model = Read("""<Joint name="hub"><Box tone="armour" size="1,1,1"/></Joint><Use file="wheel" at="0.55,0,0"/>""", more: new() { ["wheel"] = """<Part><Cylinder tone="frame" axis="x" radius="0.2" length="0.1"/></Part>""" });
        using var stream = new MemoryStream();
        ModelFile.Write(stream, model);
        var bytes = stream.ToArray();
        var again = ModelFile.Read(bytes);
        Assert.Equal(model.Joints, again.Joints);
        Assert.Equal(model.Tones, again.Tones);
        Assert.Equal(model.Near[0].Vertices, again.Near[0].Vertices);
        Assert.Equal(model.Far[0].Indices, again.Far[0].Indices);
        // Cuts the file at 0, 97, 194 bytes and so on. A shortened file has to end in
        // InvalidDataException, not in an index error or a model with parts missing.
        for (var length = 0; length < bytes.Length; length += 97)
            Assert.Throws<InvalidDataException>(() => ModelFile.Read(bytes.AsSpan(0, length)));
    }

    [Fact]
    public void CloseSurfacesDarkenEachOther()
    {
        // The boxes are 1 wide and their centres 1.05 apart, so a gap of 0.05 lies between them,
        // well within the reach of 0.4.
        const string boxes = """<Box tone="armour" size="1,1,1"/><Box tone="armour" at="1.05,0,0" size="1,1,1"/>""";
        var light = Read(boxes, "rays=\"32\"", reach: .4f).Near[0].Vertices;
        // Takes the middle of the first box's face at X = 0.5, away from its edges. Even the
        // brightest vertex there must be dark, and on the open face at -0.5 even the darkest must
        // be light. Max throws if the mesh has no vertex in that middle.
        var inner = light.Where(v => v.Position.X is > .49f and < .51f && MathF.Abs(v.Position.Y) < .2f && MathF.Abs(v.Position.Z) < .2f).Max(v => v.Light);
        var outer = light.Where(v => v.Position.X < -.49f).Min(v => v.Light);
        Assert.True(inner < 150 && outer > 230, $"{inner} inside, {outer} outside");
    }
}
