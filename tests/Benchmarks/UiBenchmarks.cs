/*
 * Times a displayed frame and the painting of its quads for two scenes: a long list that keeps
 * scrolling, and a thousand widgets moved by tweens. Each scene has its own setup, which builds on
 * the fresh root from Begin and runs a frame before measuring. Both benchmarks end in Picture,
 * which reuses one batch and one painter.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Templates;
using OVMod.Engine.Text;
using OVMod.Engine.Ui;

namespace OVMod.Benchmarks;

/// <summary>
/// Measures a frame of the user interface without the graphics card: pointer, scrolling, tweens, layout and all quads. Needs
/// built content.
/// </summary>
[MemoryDiagnoser]
public class UiBenchmarks
{
    private const string List = """
        <List is="ScrollView UiPanel" width="400" height="600" softBottom="42">
          <Rows is="WrapList" itemSize="54">
            <Row is="Sprite Button" atlas="program/ui:ui" sprite="row" hoverSprite="row-hover" width="400" height="48">
              <Icon is="Sprite" atlas="program/ui:ui" sprite="shooter" left="6" centerY="0" />
              <Name is="Label" font="semicondensed-semibold" fontSize="16" left="54" top="4" />
              <Note is="Label" font="semicondensed" fontSize="13" left="54" bottom="4" text="Shooter, leader" />
              <Value is="Label" font="semicondensed-bold" fontSize="16" right="14" top="4" text="18,420" />
            </Row>
          </Rows>
        </List>
        """;

    /// <summary>
    /// Answers every character with the same 8 by 10 picture and a constant version, so no font is
    /// rasterised during the measurement.
    /// </summary>
    private sealed class Glyphs : IGlyphs
    {
        public int Version => 1;
        public GlyphPicture Get(FontFace face, int character, float size, int phase, float outline) => new(0, 0, 8, 10, new Box(0, 0, 1, 1));
    }

    private readonly string[] m_names = [.. Enumerable.Range(0, 5000).Select(i => $"Row {i}")];
    private readonly UiBatch m_batch = new();
    private readonly UiPainter m_painter = new();
    private ScrollView m_scroll = null!;
    /// <summary>
    /// The distance scrolled in each frame; its sign is the direction.
    /// </summary>
    private float m_way = 15;

    /// <summary>
    /// Resets the loop before anything is built, so that each scene starts from an empty root.
    /// Assets and glyphs are set before the first node can ask for them.
    /// </summary>
    private static Node Begin()
    {
        Loop.Reset();
        UiAssets.Use(ContentFolder.Locate() ?? throw new InvalidOperationException("Build the content first"));
        UiPainter.Glyphs = new Glyphs();
        var root = new Node("UI");
        root.Add<UiRoot>();
        return root;
    }

    [GlobalSetup(Target = nameof(ScrollingListOf5000Rows))]
    public void MakeList()
    {
        var root = Begin();
        var reader = new MarkupReader(_ => List);
        var list = TemplateCompiler.Compile("list", reader.Read("list")!, reader.Faults).Instantiate(root);
        Loop.Frame();
        m_scroll = list.Get<ScrollView>()!;
        // The callback fills a row with the name that belongs to its number, so m_names must have
        // an entry for each of the 5000.
        list.GetBelow<WrapList>()!.Show(5000, (row, number) => row.Find("Name")!.Get<Label>()!.Text = m_names[number]);
        Loop.Frame();
    }

    [GlobalSetup(Target = nameof(ThousandMovingWidgets))]
    public void MakeWidgets()
    {
        var root = Begin();
        for (var i = 0; i < 1000; i++)
        {
            // Forty columns 30 apart and 25 rows 28 apart, roughly centred: widget 41 is in column
            // 1 of row 1, at (-570, -312).
            var node = new Node("w", root) { Position = new Vector3(i % 40 * 30 - 600, i / 40 * 28 - 340, 0) };
            node.Add(i % 4 == 0 ? new Label { Text = "4,812" } : new Sprite { Width = 24, Height = 24, Depth = i % 5 });
            // Seven durations from 0.5 to 1.1 seconds keep the widgets from moving in step.
            node.Add(new TweenPosition { To = new Vector3(20, 10, 0), Style = TweenStyle.PingPong, Duration = 0.5f + i % 7 * 0.1f });
        }
        Loop.Frame();
    }

    [Benchmark]
    public int ScrollingListOf5000Rows()
    {
        // Turns round at either end and otherwise keeps its direction, so each measured frame has
        // somewhere to scroll.
        if (m_scroll.Share.Y is >= 1 or <= 0)
            m_way = m_scroll.Share.Y >= 1 ? -15 : 15;
        m_scroll.MoveRelative(new Vector2(0, m_way));
        return Picture();
    }

    [Benchmark]
    public int ThousandMovingWidgets() => Picture();

    private int Picture()
    {
        Loop.Display(1 / 144f, 0.5f);
        m_painter.Paint(m_batch, ScreenView.Instance);
        return m_batch.QuadCount;
    }
}
