/*
 * Draws one Sprite element into a SpritePicture. Draw works out the size, border and padding, then
 * draws the layers in their written order, so later ones cover earlier ones. For each layer, Place
 * finds the rectangle, Shape the outline and Gradient the colours. All lengths are in screen
 * units, with the sprite's box at the origin. Bad attributes mostly end in a FormatException,
 * which AtlasBuilder reports at the sprite's line. No state changes between calls, so several
 * threads can share one drawer.
 */
using System.Xml.Linq;
using SkiaSharp;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>Draws a Sprite element layer by layer. The elements are described at the top of content/ui/atlas/ui.xml.</summary>
public sealed class SpriteDrawer(Colours colours, IconDrawer icons, Func<string, string> fonts)
{
    public SpritePicture Draw(XElement sprite)
    {
        // A sprite without a size is measured from its first Text layer. Without such a layer the
        // size becomes 0 0, which the next check refuses.
        var size = sprite.Attribute("size") == null && sprite.Element("Text") is { } text ? Measure(text) : Floats(sprite, "size", [0, 0]);
        if (size is not [> 0, > 0])
            throw new FormatException("A sprite needs a size, as \"32 32\"");
        // The order is left, top, right, bottom. A single number stands for all four sides.
        var border = Floats(sprite, "border", [0, 0, 0, 0]);
        if (border.Length == 1)
            border = [border[0], border[0], border[0], border[0]];
        if (border[0] + border[2] > size[0] || border[1] + border[3] > size[1])
            throw new FormatException("The border is larger than the sprite");
        var box = SKRect.Create(size[0], size[1]);
        var names = Text(sprite, "name").Split(' ');
        // The padding adds room around the box but does not move it: the canvas arrives already
        // shifted, so layers draw from 0 0.
        return SpritePicture.Draw(names, box.Size, Padding(sprite, box), border, canvas =>
        {
            foreach (var layer in sprite.Elements())
                for (var i = 0; i < Float(layer, "repeat", 1); i++)
                {
                    // Save and Restore keep one copy's shift from adding to the next. With
                    // repeat="3" and step="10" the copies lie at 0, 10 and 20.
                    canvas.Save();
                    canvas.Translate(i * Float(layer, "step", 0), 0);
                    DrawLayer(canvas, sprite, layer, box, border);
                    canvas.Restore();
                }
        });
    }

    private void DrawLayer(SKCanvas canvas, XElement sprite, XElement layer, SKRect box, float[] border)
    {
        var place = Place(layer, box);
        using var paint = new SKPaint { IsAntialias = true };
        // The shape is made for every layer, though Icon and Text do not draw it. The layer owns
        // it and frees it at the end.
        using var shape = Shape(sprite, layer, place);
        canvas.Save();
        if (layer.Attribute("inside") != null)
        {
            // Passing no layer gives the sprite's own shape in the full box, without a layer's
            // attributes or inset. The clip is set before a shadow is moved down, so it stays in
            // place.
            using var clip = Shape(sprite, null, box);
            canvas.ClipPath(clip, SKClipOperation.Intersect, antialias: true);
        }
        switch (layer.Name.LocalName)
        {
            case "Shadow":
                var blur = Float(layer, "blur", 3);
                using (var filter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur))
                {
                    paint.MaskFilter = filter;
                    paint.ColorF = colours.Parse(Text(layer, "colour", "black"));
                    // Moves the finished shape, so that "down" shifts a shadow without changing
                    // its form. Padding reckons with the same shift.
                    canvas.Translate(0, Float(layer, "down", 0));
                    canvas.DrawPath(shape, paint);
                }
                break;
            case "Fill":
                using (var shader = Gradient(layer, place, border))
                {
                    // With a shader the paint keeps its opaque black. Skia multiplies a shader by
                    // the paint's alpha, so a translucent colour here would fade the gradient.
                    paint.Shader = shader;
                    if (shader == null)
                        paint.ColorF = colours.Parse(Text(layer, "colour"));
                    canvas.DrawPath(shape, paint);
                }
                break;
            case "Edge":
                // "dash" lists the lengths of strokes and gaps in turn, so it needs an even count
                // of numbers. Without it the line is solid.
                using (var shader = Gradient(layer, place, border))
                using (var dash = layer.Attribute("dash") is { } dashes ? SKPathEffect.CreateDash(Numbers(dashes.Value), 0) : null)
                {
                    paint.Shader = shader;
                    paint.PathEffect = dash;
                    paint.Style = SKPaintStyle.Stroke;
                    // The line lies half on each side of the path. Place has already moved the
                    // path inwards by the same half, with the same default width of 1.
                    paint.StrokeWidth = Float(layer, "width", 1);
                    if (shader == null)
                        paint.ColorF = colours.Parse(Text(layer, "colour"));
                    canvas.DrawPath(shape, paint);
                }
                break;
            case "Icon":
                // "line" is in the icon's grid units, not in the sprite's. The default of 2 leaves
                // the icon's lines as they are drawn.
                icons.Draw(canvas, Text(layer, "name"), place, Float(layer, "line", 2), colours.Parse(Text(layer, "colour", "white")));
                break;
            case "Text":
                DrawText(canvas, layer, place, paint);
                break;
            default:
                throw new FormatException($"A sprite has no layer \"{layer.Name}\"");
        }
        canvas.Restore();
    }

    /// <summary>The size of a sprite that is only a text: as wide as the text and as high as a capital letter.</summary>
    private float[] Measure(XElement layer)
    {
        using var typeface = SKTypeface.FromFile(fonts(Text(layer, "font")));
        // Without hinting and with linear metrics, the width is not fitted to whole pixels. This
        // suits a text that is later drawn as a path at another scale.
        using var font = new SKFont(typeface, Float(layer, "size", 16)) { Subpixel = true, Hinting = SKFontHinting.None, LinearMetrics = true };
        // The width is rounded to a tenth, as 23.47 to 23.5, and the height up to a whole unit. An
        // empty text has the width 0 and is refused by Draw.
        return [MathF.Round(font.MeasureText(Text(layer, "text")), 1), MathF.Ceiling(font.Metrics.CapHeight)];
    }

    /// <summary>Draws large digits with a gradient and a dark outline. "at" is the left end of the base line.</summary>
    private void DrawText(SKCanvas canvas, XElement layer, SKRect place, SKPaint paint)
    {
        using var typeface = SKTypeface.FromFile(fonts(Text(layer, "font")));
        using var font = new SKFont(typeface, Float(layer, "size", 16)) { Subpixel = true, Hinting = SKFontHinting.None };
        // By default the base line is the bottom of the place. In a measured sprite, capital
        // letters and digits thus fill the height.
        var at = Floats(layer, "at", [place.Left, place.Bottom]);
        // As a path, the text can be stroked for the rim and filled with a gradient, both from the
        // same outline.
        using var text = font.GetTextPath(Text(layer, "text"), new SKPoint(at[0], at[1]));
        if (Float(layer, "outline", 0) is > 0 and var outline)
        {
            using var rim = new SKPaint
            {
                IsAntialias = true,
                Style = SKPaintStyle.Stroke,
                StrokeWidth = outline,
                StrokeJoin = SKStrokeJoin.Round,
                ColorF = colours.Parse(Text(layer, "rim", "#02050A/90")),
            };
            // The rim is drawn first, and the fill then covers its inner half. An outline of 4
            // shows 2 units outside the letters, which is why Padding counts half of it.
            canvas.DrawPath(text, rim);
        }
        // The gradient covers the height of capital letters.
        var height = font.Metrics.CapHeight;
        // A downward gradient uses only top and bottom, so the width of 1 has no effect on it. The
        // empty border means that "middle" changes nothing for a text.
        using var shader = Gradient(layer, new SKRect(0, at[1] - height, 1, at[1]), new float[4]);
        paint.Shader = shader;
        if (shader == null)
            paint.ColorF = colours.Parse(Text(layer, "colour", "white"));
        canvas.DrawPath(text, paint);
    }

    /// <summary>
    /// Finds the rectangle of a layer: its own "box" or that of the sprite, made smaller by the
    /// inset. Padding calls it too, so that the room for a shadow matches the shadow drawn.
    /// </summary>
    private static SKRect Place(XElement layer, SKRect box)
    {
        var place = box;
        if (layer.Attribute("box") is { } own && Numbers(own.Value) is [var x, var y, var width, var height])
            place = SKRect.Create(x, y, width, height);
        // A line is drawn on both sides of its path. Moving the path inwards by half the width keeps the line inside the box.
        var edge = layer.Name == "Edge" ? layer : layer.Name == "Fill" && layer.Attribute("box") == null ? layer.ElementsAfterSelf("Edge").FirstOrDefault() : null;
        // A Fill without a box takes the inset of the first Edge after it, so both follow the same
        // path. In a box of 32 with an Edge of 2, the path runs from 1 to 31 and the line covers 0
        // to 2. An "inset" on the layer goes before this, and a negative one makes the place
        // larger.
        var inset = Float(layer, "inset", edge != null ? Float(edge, "width", 1) / 2 : 0);
        place.Inflate(-inset, -inset);
        return place;
    }

    private static SKPath Shape(XElement sprite, XElement? layer, SKRect place)
    {
        // The layer's attribute goes before the sprite's. A sprite can thus set the shape once for
        // all its layers, and a single layer can differ.
        string? Own(string name) => layer?.Attribute(name)?.Value ?? sprite.Attribute(name)?.Value;

        // A written path is used as it stands, in the sprite's units. Neither the box nor the
        // inset changes it, and only a layer can have one.
        if (layer?.Attribute("path") is { } drawn)
            return SKPath.ParseSvgPathData(drawn.Value) ?? throw new FormatException($"\"{drawn.Value}\" is no path");
        using var path = new SKPathBuilder();
        var shape = Own("shape") ?? "cut";
        switch (shape)
        {
            case "circle":
                path.AddOval(place);
                break;
            case "star":
                // A star with four points, for the marks of grades.
                var waist = Numbers(Own("waist") ?? "0.38")[0];
                // Eight points, 45 degrees apart, start at the top and go clockwise. Even ones are
                // tips and odd ones lie between them: at a width of 20 and a waist of 0.38 they
                // are 10 and 3.8 units from the middle. The height of the place is not used for
                // the reach.
                path.AddPoly([.. Enumerable.Range(0, 8).Select(i =>
                {
                    var (sin, cos) = MathF.SinCos(i * MathF.PI / 4);
                    var reach = place.Width / 2 * (i % 2 == 0 ? 1 : waist);
                    return new SKPoint(place.MidX + sin * reach, place.MidY - cos * reach);
                })], close: true);
                break;
            case "lean":
                var lean = Numbers(Own("lean") ?? "6")[0];
                // The top left corner moves right and the bottom right corner moves left by the
                // same amount, so both sides slant in parallel.
                path.AddPoly([new(place.Left + lean, place.Top), new(place.Right, place.Top),
                    new(place.Right - lean, place.Bottom), new(place.Left, place.Bottom)], close: true);
                break;
            case "cut":
                // Without "cut" the corners stay square, and the shape is a plain rectangle.
                var cut = Own("cut") is { } text ? Numbers(text)[0] : 0;
                var corners = (Own("corners") ?? "tl br").Split(' ');
                float Cut(string corner) => corners.Contains(corner) || corners.Contains("all") ? cut : 0;
                float tl = Cut("tl"), tr = Cut("tr"), br = Cut("br"), bl = Cut("bl");
                // Each corner has two points, which fall together when it is not cut, and Distinct
                // removes the double. A box of 32 with a cut of 8 at "tl br" keeps six points: 0
                // 8, 8 0, 32 0, 32 24, 24 32 and 0 32.
                path.AddPoly(((SKPoint[])
                [
                    new(place.Left, place.Top + tl), new(place.Left + tl, place.Top),
                    new(place.Right - tr, place.Top), new(place.Right, place.Top + tr),
                    new(place.Right, place.Bottom - br), new(place.Right - br, place.Bottom),
                    new(place.Left + bl, place.Bottom), new(place.Left, place.Bottom - bl),
                ]).Distinct().ToArray(), close: true);
                break;
            default:
                throw new FormatException($"There is no shape \"{shape}\"");
        }
        // Detach hands the finished path to the caller, who must dispose it. The builder itself is
        // freed here.
        return path.Detach();
    }

    /// <summary>
    /// Creates a layer's gradient. "stops" lists positions from 0 to 1 with their colours. The gradient runs downwards, or
    /// as "run" says: "right" or "diagonal". "middle" limits it to the part of the sprite that stretches.
    /// </summary>
    private SKShader? Gradient(XElement layer, SKRect place, float[] border)
    {
        // Null tells the caller to paint with the layer's "colour" instead.
        if (layer.Attribute("stops") is not { } stops)
            return null;
        // "0 white, 1 black/50" gives two stops, each with its position first. A colour must not
        // contain spaces, since only the second word is read.
        var parts = stops.Value.Split(',').Select(stop => stop.Trim().Split(' ')).ToList();
        // With the border taken off, the gradient begins and ends at the stretched part. Clamp
        // continues the first and last colours over the border.
        if (layer.Attribute("middle") != null)
            place = new SKRect(place.Left + border[0], place.Top + border[1], place.Right - border[2], place.Bottom - border[3]);
        // "out" runs from the middle to half the width of the place. It needs no end point, so the
        // second value is never used.
        var (from, to) = Text(layer, "run", "down") switch
        {
            "down" => (new SKPoint(0, place.Top), new SKPoint(0, place.Bottom)),
            "right" => (new SKPoint(place.Left, 0), new SKPoint(place.Right, 0)),
            "diagonal" => (new SKPoint(place.Left, place.Top), new SKPoint(place.Right, place.Bottom)),
            "out" => (new SKPoint(place.MidX, place.MidY), default),
            var other => throw new FormatException($"A gradient cannot run \"{other}\""),
        };
        var tones = parts.Select(part => colours.Parse(part[1])).ToArray();
        var places = parts.Select(part => Colours.Number(part[0])).ToArray();
        return Text(layer, "run", "down") == "out"
            ? SKShader.CreateRadialGradient(from, place.Width / 2, tones, null, places, SKShaderTileMode.Clamp)
            : SKShader.CreateLinearGradient(from, to, tones, null, places, SKShaderTileMode.Clamp);
    }

    /// <summary>The space outside the box that shadows and other parts need, in whole units.</summary>
    private static float[] Padding(XElement sprite, SKRect box)
    {
        // A written padding replaces the whole calculation and is not rounded. It is one number
        // for all sides, or left, top, right and bottom.
        if (sprite.Attribute("padding") is { } own)
            return Numbers(own.Value) is [var all] ? [all, all, all, all] : Numbers(own.Value);
        var bounds = box;
        // A text gets half its outline, which is the part outside the letters, and 3 units to
        // spare on each side.
        foreach (var text in sprite.Elements("Text"))
            bounds.Inflate(Float(text, "outline", 0) / 2 + 3, Float(text, "outline", 0) / 2 + 3);
        foreach (var layer in sprite.Elements("Shadow"))
        {
            var shadow = Place(layer, box);
            // The blur fades out gradually, so the shadow's rectangle grows by 2.6 times its
            // value. In a box of 32 by 32, blur 3 reaches 7.8 units out; with down="2" the padding
            // becomes 8, 6, 8, 10.
            var reach = Float(layer, "blur", 3) * 2.6f;
            shadow.Inflate(reach, reach);
            shadow.Offset(0, Float(layer, "down", 0));
            bounds.Union(shadow);
        }
        // Whole units keep the box on whole pixels. Max also turns the minus zero from negating a
        // left or top of 0 into 0, which would otherwise be written to the atlas as "-0".
        return [.. ((float[])[-bounds.Left, -bounds.Top, bounds.Right - box.Right, bounds.Bottom - box.Bottom])
            .Select(reach => Math.Max(0, MathF.Ceiling(reach)))];
    }

    /// <summary>
    /// Gives the attribute, else the default, else an error that names the element. An attribute
    /// that is present but empty counts as given.
    /// </summary>
    private static string Text(XElement element, string name, string? otherwise = null) => element.Attribute(name)?.Value
        ?? otherwise ?? throw new FormatException($"{element.Name} needs \"{name}\"");

    /// <summary>
    /// The default stands in only for a missing attribute. A text that is not a number throws a
    /// FormatException.
    /// </summary>
    private static float Float(XElement element, string name, float otherwise)
        => element.Attribute(name) is { } value ? Colours.Number(value.Value) : otherwise;

    private static float[] Floats(XElement element, string name, float[] otherwise)
        => element.Attribute(name) is { } value ? Numbers(value.Value) : otherwise;

    private static float[] Numbers(string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Colours.Number)];
}
