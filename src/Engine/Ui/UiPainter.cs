/*
 * Writes the widgets of a view into a batch, lowest first, as quads in world coordinates. The
 * public Paint empties the batch, runs the walk and hands each entry to the private Paint, which
 * redraws a stale shape, aligns it to pixels, drops it when it is out of sight, and copies its
 * tinted corners. PrepareClip stores the clipping factors in the walk's panel entries before the
 * widgets that need them. The walk must run before an entry is read, and the batch is closed last,
 * or its final run would be missing.
 */
using System.Runtime.CompilerServices;

namespace OVMod.Engine.Ui;

/// <summary>Turns the widgets of a view into a batch of quads. Each view needs its own. A picture like the last one allocates nothing.</summary>
public sealed class UiPainter
{
    private readonly UiWalk m_walk = new(false);

    /// <summary>The window's glyphs. Null in a headless run: then texts draw nothing.</summary>
    public static IGlyphs? Glyphs { get; set; }

    /// <summary>Widgets drawn in the last picture.</summary>
    public int WidgetCount { get; private set; }

    public void Paint(UiBatch batch, IUiView view)
    {
        batch.Clear();
        WidgetCount = 0;
        m_walk.Run(view.SceneMask);
        var clipper = -1;
        for (var i = 0; i < m_walk.Count; i++)
        {
            ref var entry = ref m_walk[i];
            var wanted = m_walk.Panel(entry.Panel).Clipper;
            // The factors stay in the panel's entry, so consecutive widgets behind the same window
            // share them. An index of -1 means no window.
            if (wanted != clipper && wanted >= 0)
                PrepareClip(ref m_walk.Panel(wanted), view);
            clipper = wanted;
            Paint(batch, view, (Widget)entry.Item, entry.Tint, clipper);
        }
        batch.Close();
    }

    private void Paint(UiBatch batch, IUiView view, Widget widget, Color tint, int clipper)
    {
        // The matrix rows tell where one unit along the widget's x and y leads in the world, so a
        // corner lands at origin + right * x + up * y.
        var at = widget.Node.Drawn;
        Vector3 origin = at.Translation, right = new(at.M11, at.M12, at.M13), up = new(at.M21, at.M22, at.M23);
        var pixels = view.PixelsPerUnit(origin);
        // A widget rests if it stands where the last picture had it. One that moves keeps its
        // fractional place and is aligned in the first picture after it stops.
        bool rests = widget.LastSeen == origin, upright = view.SceneMask == null && at.M12 == 0 && at.M21 == 0 && at.M11 > 0 && at.M22 > 0;
        widget.LastSeen = origin;
        var scale = new PixelScale(right.Length() * pixels.X, up.Length() * pixels.Y) { IsExact = upright };
        // In the scene, the distances between three projected points replace the estimate. It
        // stays in use if one of them lies behind the viewer.
        if (view.SceneMask != null && view.ToPixel(origin, out var here) && view.ToPixel(origin + right, out var beside) && view.ToPixel(origin + up, out var above))
            scale = new PixelScale(Vector2.Distance(here, beside), Vector2.Distance(here, above)); // a tilted widget looks flatter
        var shape = widget.Shape;
        if (widget.ShapeChanged || widget.WantsRedraw(scale))
        {
            // Reset before Draw, so that a change marked while drawing still counts for the next
            // picture. The scale must also be set first, because texts read it.
            widget.ShapeChanged = false;
            shape.Clear();
            shape.Scale = scale;
            widget.Draw(shape);
        }
        if (shape.Count == 0)
            return;
        if (upright && rests)
        {
            // Aligns the corners of the box to whole pixels, so that edges and letters are sharp. Letters keep their size.
            var box = widget.Box;
            float left = (origin.X + box.Left * at.M11) * pixels.X + Screen.Width * 0.5f, top = (origin.Y + box.Top * at.M22) * pixels.Y + Screen.Height * 0.5f;
            float wide = box.Width * at.M11 * pixels.X, high = box.Height * at.M22 * pixels.Y;
            if (!shape.IsText && wide > 0.5f && high > 0.5f)
            {
                // Stretches the box to whole pixels: 100.4 wide becomes 100. The origin moves
                // along so that the left and top edges stay put: with Left -50 and a factor of
                // 0.98 it shifts by -1, and -1 - 49 is -50 again.
                float across = MathF.Max(1, MathF.Round(wide)) / wide, down = MathF.Max(1, MathF.Round(high)) / high;
                origin += right * (box.Left * (1 - across)) + up * (box.Top * (1 - down));
                right *= across;
                up *= down;
            }
            // Shifts the left and top edges to the nearest whole pixel: 10.3 moves by -0.3 pixels,
            // turned back into units.
            origin.X += (MathF.Floor(left + 0.5f) - left) / pixels.X;
            origin.Y += (MathF.Floor(top + 0.5f) - top) / pixels.Y;
        }

        Vector4 clip = Vector4.One, clipRight = default, clipUp = default;
        if (clipper >= 0)
        {
            ref var panel = ref m_walk.Panel(clipper);
            // Clip values are linear in the position, so the value at the origin and the change
            // per unit of right and up give those of all corners.
            clip = panel.Fixed + panel.AlongX * origin.X + panel.AlongY * origin.Y + panel.AlongZ * origin.Z;
            clipRight = panel.AlongX * right.X + panel.AlongY * right.Y + panel.AlongZ * right.Z;
            clipUp = panel.AlongX * up.X + panel.AlongY * up.Y + panel.AlongZ * up.Z;
            Vector2 center = shape.Bounds.Center, half = shape.Bounds.Size / 2;
            var middle = clip + clipRight * center.X + clipUp * center.Y;
            var reach = Vector4.Abs(clipRight) * half.X + Vector4.Abs(clipUp) * half.Y;
            Vector4 most = middle + reach, least = middle - reach;
            // The bounds' middle plus or minus its reach gives the range of each value. At most 0
            // at one edge means wholly outside; at least 1 at all four means that nothing fades,
            // so constants do.
            if (most.X <= 0 || most.Y <= 0 || most.Z <= 0 || most.W <= 0)
                return;
            if (least.X >= 1 && least.Y >= 1 && least.Z >= 1 && least.W >= 1)
                (clip, clipRight, clipUp) = (Vector4.One, default, default);
        }
        else if (upright)
        {
            var bounds = shape.Bounds;
            // The origin is the screen's middle, so half the units lie on each side. Only upright
            // widgets without a clipping window get this test.
            if (origin.X + bounds.Left * at.M11 > UiRoot.UnitsWide / 2f || origin.X + bounds.Right * at.M11 < -UiRoot.UnitsWide / 2f
                || origin.Y + bounds.Bottom * at.M22 > UiRoot.UnitsHigh / 2f || origin.Y + bounds.Top * at.M22 < -UiRoot.UnitsHigh / 2f)
                return;
        }

        WidgetCount++;
        // SlotOf may close the run, so it must come before Add: otherwise these quads would be
        // counted to the earlier run.
        var slot = shape.IsText ? UiBatch.Text : batch.SlotOf(shape.Texture);
        var tinted = tint != Color.White;
        // Remembers the last colour mixed, since neighbouring corners often share one. It starts
        // with a valid pair for colour 0.
        uint last = 0, mixed = tinted ? Mix(0, tint) : 0;
        ReadOnlySpan<ShapeVertex> from = shape.Vertices.AsSpan(0, shape.Count);
        var to = batch.Add(from.Length);
        for (var i = 0; i < from.Length; i++)
        {
            ref readonly var corner = ref from[i];
            var color = corner.Color;
            if (tinted)
            {
                if (color != last)
                    (last, mixed) = (color, Mix(color, tint));
                color = mixed;
            }
            ref var vertex = ref to[i];
            vertex.Position = origin + right * corner.X + up * corner.Y;
            vertex.Uv = new Vector2(corner.U, corner.V);
            vertex.Color = color;
            vertex.Slot = slot;
            vertex.Clip = clip + clipRight * corner.X + clipUp * corner.Y;
        }
    }

    /// <summary>Computes the factors by which a point's distances to the window's edges follow from its position in the world.</summary>
    private static void PrepareClip(ref PanelEntry panel, IUiView view)
    {
        var pixels = view.PixelsPerUnit(panel.Panel.Node.Drawn.Translation);
        var soft = panel.Soft;
        // A hard edge fades within the one pixel that it crosses.
        var rate = new Vector4(
            soft.X > 0 ? 1 / soft.X : pixels.X, soft.Y > 0 ? 1 / soft.Y : pixels.Y,
            soft.Z > 0 ? 1 / soft.Z : pixels.X, soft.W > 0 ? 1 / soft.W : pixels.Y);
        // A hard edge gives 0.5 on the edge itself, 0 half a pixel outside and 1 half a pixel
        // inside. A soft edge of 20 units gives 0 on the edge and 1 at 20 units inside.
        var start = new Vector4(soft.X > 0 ? 0 : 0.5f, soft.Y > 0 ? 0 : 0.5f, soft.Z > 0 ? 0 : 0.5f, soft.W > 0 ? 0 : 0.5f);
        var window = panel.Window;
        var back = panel.Back;
        // The components stand for left, top, right and bottom. Back turns a world place into the
        // panel's x and y; the distances are x - Left, Top - y, Right - x and y - Bottom, hence
        // the signs.
        panel.AlongX = new Vector4(back.M11, -back.M12, -back.M11, back.M12) * rate;
        panel.AlongY = new Vector4(back.M21, -back.M22, -back.M21, back.M22) * rate;
        panel.AlongZ = new Vector4(back.M31, -back.M32, -back.M31, back.M32) * rate;
        panel.Fixed = new Vector4(back.M41 - window.Left, window.Top - back.M42, window.Right - back.M41, back.M42 - window.Bottom) * rate + start;
    }

    /// <summary>
    /// Multiplies each byte by its share of the tint, rounds, and caps at 255, so that a tint above
    /// 1 cannot spill into the next byte: 200 * 1.5 gives 255, not 300.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static uint Mix(uint color, Color tint)
    {
        uint r = (uint)((color & 255) * tint.R + 0.5f), g = (uint)((color >> 8 & 255) * tint.G + 0.5f);
        uint b = (uint)((color >> 16 & 255) * tint.B + 0.5f), a = (uint)((color >> 24) * tint.A + 0.5f);
        return Math.Min(r, 255) | Math.Min(g, 255) << 8 | Math.Min(b, 255) << 16 | Math.Min(a, 255) << 24;
    }
}
