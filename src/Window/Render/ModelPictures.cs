/*
 * Renders still pictures of models into PNG files, as an XML list asks. Shoot walks through the
 * sets; for each picture Compose builds a scene, the renderer draws it into the set's texture,
 * Read fetches the pixels and Save writes them. In sets with the layer "paint" the scene is drawn
 * twice, and Cut uses the second drawing as a stencil for the first. Compose finds the camera's
 * distance itself, by projecting the model's points with Seen.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using OVMod.Engine;
using OVMod.Engine.Models;
using OVMod.Engine.Rendering;
using Raylib_cs;
using EngineColor = OVMod.Engine.Color;
using EngineTexture = OVMod.Engine.Texture;
using Model = OVMod.Engine.Models.Model;

namespace OVMod.Window.Render;

/// <summary>
/// Takes the pictures of units and items for the game's screens, with a clear background and fixed lights. They are listed
/// in content/models/pictures.xml. The results are kept in content/pictures, because the content must also build on a
/// machine without a screen.
/// </summary>
public static class ModelPictures
{
    private const int Samples = 3;

    /// <summary>From the camera to the middle, for a picture with a half height of 1.</summary>
    private static readonly Vector3 s_view = new(0, -1.1f, 9);

    /// <summary>Takes the missing pictures or, with <paramref name="all"/>, all of them. Needs an open window.</summary>
    /// <param name="root">The repository</param>
    public static int Shoot(SceneRenderer renderer, string root, bool all, string only = "")
    {
        int drawn = 0, samples = renderer.Samples;
        renderer.Samples = Samples;
        foreach (var set in XDocument.Load(Path.Combine(root, "content/models/pictures.xml")).Root!.Elements())
        {
            var folder = Path.Combine(root, "content/pictures", Text(set, "folder", ""));
            Directory.CreateDirectory(folder);
            var size = Numbers(set, "size", "176,176");
            // The pictures of a set share this texture, so each must be read before the next is
            // drawn.
            var texture = EngineTexture.ForDrawing("picture", (int)size[0], (int)size[1]);
            foreach (var picture in set.Elements())
            {
                string name = Text(picture, "name", Text(picture, "model", "")), file = Path.Combine(folder, name + ".png");
                // Taking all pictures only lifts the check for existing files; the name must still
                // contain the filter, which an empty one always satisfies.
                if (!all && File.Exists(file) || !name.Contains(only, StringComparison.Ordinal))
                    continue;
                if (Text(set, "layer", "") == "paint")
                {
                    renderer.Draw(Compose(set, picture, texture, PaintWhite), 1, 1);
                    // Has to be read before the second drawing, which overwrites the same texture.
                    var lit = Read(texture);
                    renderer.Draw(Compose(set, picture, texture, PaintAlone), 1, 1);
                    Save(Cut(lit, Read(texture)), texture, file);
                }
                else
                {
                    renderer.Draw(Compose(set, picture, texture), 1, 1);
                    Save(Read(texture), texture, file);
                }
                drawn++;
            }
        }
        renderer.Samples = samples;
        return drawn;
    }

    private static string Text(XElement element, string name, string fallback) => (string?)element.Attribute(name) ?? fallback;

    /// <summary>
    /// Looks at the element, then at its parent, then takes the fallback; a picture can thus
    /// override its set. The element must have a parent, so the root cannot be passed.
    /// </summary>
    private static float[] Numbers(XElement element, string name, string fallback) =>
        [.. Text(element, name, Text(element.Parent!, name, fallback)).Split(',').Select(n => float.Parse(n, CultureInfo.InvariantCulture))];

    /// <summary>The model with white paint, which a screen can give any colour.</summary>
    private static ToneSet PaintWhite(Model model) => Repaint("white", model, tone => tone with { Colour = new(0.75f) }, tone => tone);

    /// <summary>The model in black, with shining paint.</summary>
    private static ToneSet PaintAlone(Model model) => Repaint("shining", model, _ => new Tone(Vector3.One, 1, Glow: 6), _ => new Tone(default, 1));

    /// <summary>
    /// Only the tone "colour" of a model with a head counts as paint. Held items without one go
    /// wholly through the other function: they keep their tones in the white picture and turn black
    /// in the shining one, so Cut removes them.
    /// </summary>
    private static ToneSet Repaint(string name, Model model, Func<Tone, Tone> paint, Func<Tone, Tone> rest) => new(name, model.Tones.ToDictionary(
        tone => tone.Name, tone => tone.Name == "colour" && model.JointIndex("head") >= 0 ? paint(tone.Tone) : rest(tone.Tone)));

    /// <summary>Keeps only what shines in the second picture.</summary>
    private static byte[] Cut(byte[] picture, byte[] shining)
    {
        // The green of the second picture decides: up to 160 nothing stays, from 220 all does, and
        // 190 halves the alpha. The first array is changed in place.
        for (var i = 0; i < picture.Length; i += 4)
            if ((picture[i + 3] = (byte)(picture[i + 3] * Math.Clamp((shining[i + 1] - 160) / 60f, 0, 1))) == 0)
                picture.AsSpan(i, 3).Clear(); // what nobody sees would only make the file larger
        return picture;
    }

    private static RenderList Compose(XElement set, XElement picture, EngineTexture texture, Func<Model, ToneSet>? paint = null)
    {
        var list = new RenderList();
        var turn = Numbers(picture, "turn", "0,205,0");
        var place = PlaceMatrix.Of(default, new(turn[0], turn[1], turn[2]));
        var pose = Text(picture, "pose", Text(set, "pose", ""));
        var tones = Text(picture, "tones", "") is { Length: > 0 } name ? Assets.Load<ToneSet>(new AssetName("", name)) : null;
        var model = Find(picture, "model")!;
        var points = new List<Vector3>();
        Add(list, model, pose, place, paint?.Invoke(model) ?? tones, points);
        // Marks where the model's own points end, so that the frame "body" can leave out the held
        // items, which are still drawn.
        var body = points.Count;
        // With row vectors the left matrix acts first: the item moves to the hand's joint, then
        // turns with the whole model.
        Add(list, Find(picture, "right"), "", Joint(model, pose, "weaponR") * place, Find(picture, "right") is { } right && paint is not null ? paint(right) : tones, points);
        Add(list, Find(picture, "left"), "", Joint(model, pose, "weaponL") * place, Find(picture, "left") is { } left && paint is not null ? paint(left) : tones, points);

        Vector3 middle;
        float half, aspect = texture.Width / (float)texture.Height;
        if (Text(set, "frame", "all") == "bust") // shows the head a little above the centre, and the shoulders at the sides
        {
            var head = (Joint(model, pose, "head") * place).Translation;
            half = Numbers(picture, "half", ".5")[0];
            // With a half height of .5 the middle lies .06 - .1 = -.04 from the head's joint,
            // which puts that joint about .08 of the half height above the centre.
            middle = head + new Vector3(0, .06f - half * .2f, 0);
        }
        else
        {
            var shown = points.Take(Text(set, "frame", "all") == "body" ? body : points.Count).ToList();
            (middle, half) = (shown.Aggregate(Vector3.Zero, (sum, point) => sum + point) / shown.Count, 1);
            // Each round measures the points with the present camera, then recentres and rescales;
            // since moving the camera changes the perspective, one round is not enough. If the
            // heights run from 0 to 1 at a half of 2, the middle rises by 1 and half becomes 1,
            // unless the width needs more. The middle must move first, because the places are in
            // units of the old half.
            for (var round = 0; round < 4; round++) // the nearer parts, such as the toes, look larger and lower than they are
            {
                var places = shown.ConvertAll(point => Seen(point, middle, half));
                Vector2 low = places.Aggregate(Vector2.Min), high = places.Aggregate(Vector2.Max);
                middle += new Vector3((low.X + high.X) / 2, (low.Y + high.Y) / 2, 0) * half;
                half *= MathF.Max((high.Y - low.Y) / 2, (high.X - low.X) / 2 / aspect);
            }
            half *= Numbers(picture, "margin", "1.06")[0];
        }
        var look = new SceneLook { Bloom = Numbers(picture, "bloom", ".018")[0], Vignette = 0, FloorMirror = 0, FogDensity = 0, ShadowCentre = middle, ShadowSize = half * 2.2f };
        look.KeyColour *= 1.25f;
        look.RimColour *= 1.3f;
        look.FillColour *= 2;
        // Distance and clipping planes grow with half, so a model of any size is seen from the
        // same angle. The field of view is 2 * atan(1 / 9), about 12.7 degrees, and must agree
        // with the scale in Seen.
        list.Views.Add() = new RenderView
        {
            Position = middle - (s_view * half),
            Forward = Vector3.Normalize(s_view),
            Up = Vector3.UnitY,
            FieldOfView = MathF.Atan(1 / s_view.Z) * 360 / MathF.PI,
            Near = half * .5f,
            Far = half * 30,
            Mask = Layers.All,
            Background = Background.Clear,
            Area = new(0, 0, 1, 1),
            Target = texture,
            Look = look,
        };
        return list;
    }

    /// <summary>Where a point lies in the picture: the middle is 0, the upper edge 1.</summary>
    private static Vector2 Seen(Vector3 point, Vector3 middle, float half)
    {
        // Repeats the camera that Compose sets up, so the two must change together. The view has
        // no X part, so the world's X axis serves as the picture's horizontal. The middle itself
        // gives (0, 0).
        var (way, forward) = (point - middle + (s_view * half), Vector3.Normalize(s_view));
        var up = Vector3.Normalize(Vector3.UnitY - (forward * forward.Y));
        return new Vector2(way.X, Vector3.Dot(way, up)) * s_view.Z / Vector3.Dot(way, forward);
    }

    /// <summary>
    /// An absent attribute gives null, which suits the optional hands; a name without a model
    /// throws.
    /// </summary>
    private static Model? Find(XElement picture, string attribute) =>
        Text(picture, attribute, "") is { Length: > 0 } name ? ModelAssets.Find(name) ?? throw new FileNotFoundException($"There is no model \"{name}\"") : null;

    /// <summary>
    /// A model without the joint gives the identity, so a held item would then stand at the model's
    /// origin.
    /// </summary>
    private static Matrix4x4 Joint(Model model, string pose, string joint) => model.JointIndex(joint) is >= 0 and var index ? model.Poses[pose][index] : Matrix4x4.Identity;

    /// <summary>
    /// Adds the posed model to the scene and its vertices, where the pose puts them, to the points
    /// used for framing. The points come from the Far form, which is lighter than the one for close
    /// views. A null model, as for an empty hand, adds nothing.
    /// </summary>
    private static void Add(RenderList list, Model? model, string pose, in Matrix4x4 place, ToneSet? tones, List<Vector3> points)
    {
        if (model == null)
            return;
        var joints = model.Poses[pose];
        list.Models.Add() = new ModelDraw
        {
            Model = model,
            Palette = Palette.Of(model, tones),
            FirstJoint = list.AddJoints(joints, place),
            Centre = Vector3.Transform((model.Low + model.High) / 2, place),
            Radius = Vector3.Distance(model.Low, model.High),
            Detail = model.Detail,
            Tint = EngineColor.White,
            Presence = 1,
            CastsShadow = true,
        };
        foreach (var part in model.Far)
        {
            foreach (var vertex in part.Vertices)
                points.Add(Vector3.Transform(vertex.Position, joints[vertex.Joint] * place));
        }
    }

    /// <summary>The picture's pixels, whose colours are not multiplied by their alpha, as PNG files hold them.</summary>
    private static unsafe byte[] Read(EngineTexture texture)
    {
        var image = Raylib.LoadImageFromTexture(new Texture2D { Id = SceneRenderer.PictureIn(texture), Width = texture.Width, Height = texture.Height, Format = PixelFormat.UncompressedR8G8B8A8, Mipmaps = 1 });
        // Copied into a managed array because the image's own memory is freed on the next line.
        var pixels = new Span<byte>(image.Data, texture.Width * texture.Height * 4).ToArray();
        Raylib.UnloadImage(image);
        for (var i = 0; i < pixels.Length; i += 4)
        {
            int alpha = pixels[i + 3];
            // Divides the colour by alpha, rounded: 64 at alpha 128 becomes (64 * 255 + 64) / 128
            // = 128. Colours brighter than their alpha stop at 255, and clear pixels are skipped,
            // as they would divide by zero.
            for (var k = 0; k < 3 && alpha > 0; k++)
                pixels[i + k] = (byte)Math.Min(255, (pixels[i + k] * 255 + alpha / 2) / alpha);
        }
        return pixels;
    }

    private static unsafe void Save(byte[] pixels, EngineTexture texture, string file)
    {
        // The image only borrows the pinned array for the call, so it must not be unloaded through
        // Raylib.
        fixed (byte* data = pixels)
            Raylib.ExportImage(new Image { Data = data, Width = texture.Width, Height = texture.Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 }, file);
    }
}
