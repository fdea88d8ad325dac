/*
 * Checks the quads that UiPainter writes into a UiBatch: their order, colour, size, clipping and
 * fill. Further tests cover widgets that lie in a 3D scene and the memory that a busy screen
 * takes. The tests build widgets through the base class UiTest, paint into one shared batch and
 * read back its vertices, four to a quad. Many sprites carry a number in their red channel, so
 * that a string such as "2 4 3" tells which were drawn and in what order. A paint replaces what
 * the batch held before, so vertices must be read before the next one.
 */
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using Sprite = OVMod.Engine.Ui.Sprite;

namespace OVMod.Tests.Engine.Ui;

public class PainterTests : UiTest
{
    private readonly UiBatch m_batch = new();
    private readonly UiPainter m_painter = new();

    /// <summary>
    /// The low byte of color becomes the red share, 200 as 200/255, and comes back as the same byte
    /// in the vertex. fill runs last, so a test can override the size and the colour set here.
    /// </summary>
    private Sprite Plain(string name, uint color, Node? parent = null, Action<Sprite>? fill = null) => Make<Sprite>(name, parent, s =>
    {
        s.Size = new Vector2(100, 50);
        s.Color = new Color((color & 255) / 255f, 0, 0);
        fill?.Invoke(s);
    });

    /// <summary>The red values of all quads, in drawing order.</summary>
    private string Paint()
    {
        m_painter.Paint(m_batch, ScreenView.Instance);
        // The first of a quad's four vertices stands for the whole quad. Red is the lowest byte of
        // the packed colour and alpha the highest.
        return string.Join(" ", m_batch.Vertices.ToArray().Where((_, i) => i % 4 == 0).Select(v => v.Color & 255));
    }

    [Fact]
    public void Layers_order_first_then_depth_then_the_tree()
    {
        // Expected is "2 4 3 5 1": b on the nested panel and d come in the order of the tree, c
        // follows them for its depth of 5, then comes the dialog, and last the panel of depth 10.
        UiPanel low = Make<UiPanel>("low"), high = Make<UiPanel>("high", null, p => p.Depth = 10);
        var part = Make<UiPanel>("part", low.Node);
        Plain("a", 1, high.Node);
        Plain("b", 2, part.Node);
        var c = Plain("c", 3, low.Node, s => s.Depth = 5);
        Plain("d", 4, low.Node);
        var dialog = Make<UiPanel>("dialog");
        Plain("e", 5, dialog.Node);
        Assert.Equal("2 4 3 5 1", Paint());

        // With 20 more than low, the nested panel passes even the one of depth 10, so b moves to
        // the end. The depth of -1 puts c before d.
        part.Depth = low.Depth + 20;
        c.Depth = -1;
        Assert.Equal("3 4 5 1 2", Paint());
        // A panel with an alpha of 0 yields no quads at all, so a is missing from the string
        // rather than drawn unseen.
        high.Alpha = 0;
        low.Enabled = false; // hides it and the part on it
        Assert.Equal("5", Paint());
    }

    [Fact]
    public void Tint_and_alpha_reach_all_below_and_colour_does_not()
    {
        // The tint halves red on the sprite itself and on the one below: 200 becomes 100, and 100
        // becomes 50. The alpha of 0.5 arrives below as 127.5, rounded to 128.
        var above = Plain("above", 200, null, s => (s.Tint, s.Alpha) = (new Color(0.5f, 1, 1), 0.5f));
        var below = Plain("below", 100, above.Node);
        Assert.Equal("100 50", Paint());
        Assert.Equal(128u, m_batch.Vertices[4].Color >> 24);
        // An alpha of 0 in the sprite's own colour stays with it, and its quad remains in the
        // batch, so vertex 4 still begins the quad of the child. The white tint also brings the
        // inherited alpha back to 1, hence the 255.
        above.Color = above.Color.WithAlpha(0);
        above.Tint = Color.White;
        Paint();
        Assert.Equal((0u, 255u), (m_batch.Vertices[0].Color >> 24, m_batch.Vertices[4].Color >> 24));
        Assert.True(below.IsRunning);
    }

    [Fact]
    public void A_picture_grows_and_shrinks_with_what_its_table_holds()
    {
        var chip = Make<Sprite>("chip");
        chip.Node.Add<Table>().Columns = 0;
        var amount = Plain("amount", 1, chip.Node);
        foreach (var width in (float[])[100, 60, 140])
        {
            amount.Width = width;
            Frames();
            Paint();
            // The picture is the parent and is drawn first, so the first four vertices are its own
            // and not those of the amount inside it. Its width must equal the content's exactly,
            // both when that shrinks to 60 and when it grows to 140.
            var corners = m_batch.Vertices[..4].ToArray().Select(v => v.Position.X).ToList();
            Assert.Equal(width, corners.Max() - corners.Min(), 0.01f);
        }
    }

    [Fact]
    public void Clipped_windows_cut_inside_each_other()
    {
        // The outer window spans -100 to 100 both ways. The inner one is centred at y -60 with a
        // height of 100, so it spans -110 to -10, and only the overlap of the two may show.
        var outer = Make<UiPanel>("outer", null, p => (p.Clip, p.Size, p.SoftBottom) = (true, new Vector2(200, 200), 20));
        var inner = Make<UiPanel>("inner", outer.Node, p => (p.Clip, p.Size) = (true, new Vector2(400, 100)));
        inner.Node.Position = new Vector3(0, -60, 0);
        Plain("inside", 1, inner.Node, s => s.Size = new Vector2(400, 400));
        // This sprite spans x 110 to 210. That begins inside the inner window, which ends at 200,
        // but lies wholly outside the outer one, so it gets no quad.
        Plain("away", 2, inner.Node).Node.Position = new Vector3(160, 0, 0);
        Assert.Equal("1", Paint());

        // Visible from x -100 to 100, and from y -100, with a fading edge of 20, to -10.
        Assert.Equal(0, Seen(-101, -50));
        Assert.Equal(1, Seen(-99, -50));
        Assert.Equal(0, Seen(0, -9));
        Assert.Equal(1, Seen(0, -11));
        // 10 units above the lower edge is halfway through the soft edge of 20.
        Assert.Equal(0.5f, Seen(0, -90), 0.01f);
        Assert.Equal(0, Seen(0, -101));

        // Works out how visible a point is from the clip values at the corners: 0 is cut away, 1
        // is fully shown, and a soft edge lies between. It takes the point as shares u and v along
        // the edges from corner 0 to corners 3 and 1, blends the values linearly, clamps the four
        // parts and multiplies them. This needs a quad whose edge 0 to 3 runs along x and whose
        // edge 0 to 1 runs along y.
        float Seen(float x, float y)
        {
            var quad = m_batch.Vertices[..4];
            float u = (x - quad[0].Position.X) / (quad[3].Position.X - quad[0].Position.X), v = (y - quad[0].Position.Y) / (quad[1].Position.Y - quad[0].Position.Y);
            var clip = quad[0].Clip + (quad[3].Clip - quad[0].Clip) * u + (quad[1].Clip - quad[0].Clip) * v;
            clip = Vector4.Clamp(clip, Vector4.Zero, Vector4.One);
            return clip.X * clip.Y * clip.Z * clip.W;
        }
    }

    [Theory]
    [InlineData(FillStyle.Right, 0.25f, 0.25f)]
    [InlineData(FillStyle.Down, 0.5f, 0.5f)]
    [InlineData(FillStyle.Clock, 0.125f, 0.125f)]
    [InlineData(FillStyle.CounterClock, 0.75f, 0.75f)]
    [InlineData(FillStyle.Clock, 0, 0)]
    public void Filled_sprites_show_their_share(FillStyle fill, float amount, float share)
    {
        Plain("s", 9, null, s => (s.Fill, s.Amount, s.Size) = (fill, amount, new Vector2(100, 100)));
        Paint();
        // Adds up the area of all quads, whatever shapes the fill is cut into. Each edge adds its
        // signed trapezoid, and round a closed quad these leave its area; the quads must all turn
        // the same way, or they would cancel out. An eighth of the clock is a triangle of 50 x 50
        // / 2 = 1250, which is 0.125 of 10,000. An amount of 0 may give no quads, and the sum
        // stays 0.
        float area = 0;
        for (var i = 0; i < m_batch.Vertices.Length; i += 4)
            for (var corner = 0; corner < 4; corner++)
            {
                Vector3 a = m_batch.Vertices[i + corner].Position, b = m_batch.Vertices[i + (corner + 1) % 4].Position;
                area += (b.X - a.X) * (b.Y + a.Y) / 2;
            }
        Assert.Equal(share * 10_000, MathF.Abs(area), 60f);
    }

    [Fact]
    public void Widgets_in_the_scene_are_drawn_and_touched_through_its_camera()
    {
        // A flat board that is seen from above, like those of the war maps.
        var eye = new Node("eye") { Position = new Vector3(500, 60, 240) };
        eye.LookAt(new Vector3(500, 0, 300));
        var camera = eye.Add<Camera>();
        var board = new Node("board") { Position = new Vector3(500, 0, 300), Rotation = Angles.FromEuler(90, 0, 0) };
        board.Add<UiPanel>();
        // At -20 on a board centred at x 500, a marker 12 wide spans 474 to 486 in the world. The
        // bounds checked below leave one unit on either side.
        var marker = Plain("marker", 7, board, s => s.Size = new Vector2(12, 8));
        marker.Node.Position = new Vector3(-20, 0, 0);
        var clicks = 0;
        marker.Node.Add<Button>().Click.Add(() => clicks++);
        var ball = new Node("ball") { Position = new Vector3(520, 0, 300) };
        ball.Add<SphereCollider>().Radius = 4;
        // The ball counts tens and the button ones, so the sum tells who got a click: 1 is the
        // marker alone, 11 is both once.
        ball.Add<TouchEvents>().Click.Add(() => clicks += 10);
        Frames();
        // Widgets of the scene belong to the view of its camera, so painting the screen yields
        // nothing.
        Assert.Equal("", Paint());
        m_painter.Paint(m_batch, camera.Widgets);
        Assert.Equal(4, m_batch.Vertices.Length);
        Assert.All(m_batch.Vertices.ToArray(), v => Assert.True(MathF.Abs(v.Position.Y) < 0.01f && v.Position.X is > 473 and < 487));

        var pixel = Pointer.PixelOf(marker.Node);
        // The eye looks at the middle of the board, so the marker, to the left of it, must appear
        // left of x 640 and close to y 360.
        Assert.True(pixel is { X: > 0 and < 640, Y: > 350 and < 370 }, pixel.ToString());
        Pointer.Click(marker.Node);
        Pointer.Click(new Vector2(640, 360)); // a place of the board without a widget
        Frames();
        Assert.Equal(1, clicks);
        Pointer.Click(Pointer.PixelOf(ball));
        Frames();
        Assert.Equal(11, clicks);
        Make<TouchBox>("cover", null, t => t.BoxSize = new Vector2(1280, 1280)); // covers the scene with a widget of the screen
        Pointer.Click(marker.Node);
        Pointer.Click(Pointer.PixelOf(ball));
        Frames();
        Assert.Equal(11, clicks);
    }

    [Fact]
    public void A_busy_screen_allocates_nothing()
    {
        for (var i = 0; i < 300; i++)
        {
            var sprite = Plain("s", 1, null, s => s.Depth = i % 7);
            sprite.Node.Add<Button>();
            sprite.Node.Add(new TweenPosition { To = new Vector3(50, 0, 0), Style = TweenStyle.PingPong, Duration = 0.1f * (i % 5 + 1) });
            Make<Label>("l", sprite.Node, l => (l.Text, l.CenterX) = ($"Number {i}", 0));
        }
        // The first run lets buffers grow and methods compile, which allocates. The second one
        // alone is measured, and for this thread only.
        Run(20);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Run(20);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        // Moves the pointer by one pixel a frame so that its handling is measured too. It calls
        // the painter directly, because Paint builds a string and would itself allocate.
        void Run(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                Pointer.Move(new Vector2(600 + i, 360));
                Loop.Frame(0.02f);
                m_painter.Paint(m_batch, ScreenView.Instance);
            }
        }
    }
}
