using OVMod.Engine;
using SkiaSharp;

namespace OVMod.Tests.Window;

/// <summary>Tests the real program in its window on a virtual screen, with mouse and key events of the X server.</summary>
public sealed class WindowTests
{
    private static readonly string[] s_small = ["--size", "640x360"];

    [Fact]
    public void A_new_player_types_pastes_fights_resizes_minimises_and_closes()
    {
        using var desktop = new VirtualDesktop();
        // The lowest quality, because every frame is drawn without a graphics card.
        var settings = new PreferenceStore(desktop.PathOf("data/settings.json"));
        settings.Set("OPS_GRAPHIC_LEVEL", 0);
        settings.Save();

        Play(desktop, "first-battle.txt", s_small);

        AssertDrawn(desktop, "battle");
        using var model = SKBitmap.Decode(desktop.PathOf("model.png"));
        Assert.InRange(model.Pixels.Count(static pixel => pixel is { Red: < 3, Green: < 3, Blue: < 3 }), 0, model.Pixels.Length / 50);
        // The window opens with the size that it had at the end.
        Play(desktop, "second-start.txt", []);
    }

    [Fact]
    public void The_war_map_is_drawn_at_each_level()
    {
        using var desktop = new VirtualDesktop();
        Play(desktop, "war-map.txt", s_small);
        AssertDrawn(desktop, "map");
    }

    /// <summary>
    /// In the gallery's pieces a unit stands behind crates on the left, in the open in the middle, and behind another on the right,
    /// and the mark of a blow lies in the open on the left, and behind a boulder on the right.
    /// </summary>
    [Fact]
    public void The_hidden_part_of_a_marked_unit_or_of_a_mark_shows_and_no_unit_hides_itself()
    {
        using var desktop = new VirtualDesktop();
        Play(desktop, "silhouettes.txt", [.. s_small, "--scene", "Arena"]);
        foreach (var level in Enum.GetValues<App.GraphicLevel>())
        {
            var green = Count($"silhouettes-{(int)level}.png", static pixel => pixel.Green > 2 * Math.Max(pixel.Red, pixel.Blue) && pixel.Green > 90);
            Assert.True(green is [> 100, 0, > 100], $"Green pixels at {level}: {string.Join(", ", green)}");
            var red = Count($"marks-{(int)level}.png", static pixel => pixel.Red > 1.5 * Math.Max(pixel.Green, pixel.Blue) && pixel.Red > 90);
            Assert.True(red[2] > 0.5 * red[0] && red[0] > 100, $"Red pixels at {level}: {string.Join(", ", red)}");
        }

        // The pixels of a colour in each third of the picture.
        int[] Count(string file, Func<SKColor, bool> isCounted)
        {
            using var picture = SKBitmap.Decode(desktop.PathOf(file));
            var found = new int[3];
            for (var i = 0; i < picture.Width * picture.Height; i++)
                if (isCounted(picture.GetPixel(i % picture.Width, i / picture.Width)))
                    found[i % picture.Width * 3 / picture.Width]++;
            return found;
        }
    }

    [Fact]
    public void Full_screen_ends_under_GNOME_and_the_size_survives()
    {
        using var desktop = new VirtualDesktop(isGnome: true);
        Play(desktop, "second-start.txt", ["--size", "800x500"]);
        Play(desktop, "second-start.txt", []);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_maximised_window_comes_back_maximised(bool isGnome)
    {
        using var desktop = new VirtualDesktop(isGnome: isGnome);
        Play(desktop, "maximise.txt", ["--size", "800x500"]);
        Play(desktop, "maximised.txt", []);
    }

    [Fact]
    public void A_game_that_opens_on_a_hidden_desktop_starts_and_closes()
    {
        using var desktop = new VirtualDesktop(opensElsewhere: true);
        Assert.True(desktop.OpensAndCloses());
    }

    [Theory]
    [InlineData("MESA_GL_VERSION_OVERRIDE", "2.1", "needs OpenGL 3.3")]
    [InlineData("DISPLAY", "", "no display")]
    public void A_machine_that_cannot_show_the_game_is_told_why(string variable, string value, string reason)
    {
        using var desktop = new VirtualDesktop();
        var (exitCode, output) = desktop.Play("second-start.txt", s_small, (variable, value));
        Assert.Contains(reason, output);
        Assert.Equal(1, exitCode);
    }

    private static void Play(VirtualDesktop desktop, string file, string[] options)
    {
        var (exitCode, output) = desktop.Play(file, options);
        var lines = output.Split('\n');
        var trouble = Array.FindIndex(lines, line => line.Contains("<--") || line.Contains("Exception"));
        // The last actions, and what was on the screen.
        var shown = trouble < 0 ? lines.TakeLast(30) : lines.Skip(trouble - 8).Take(16).Concat(lines.SkipWhile(line => line.TrimEnd() != "Screen").Take(60));
        string[] faults = [.. desktop.LoggedFaults];
        Assert.True(exitCode == 0 && faults.Length == 0, $"{file} ended with {exitCode}\n{string.Join('\n', faults.Take(5).Concat(shown))}");
    }

    /// <summary>Checks that a picture has many colours, and that none of them covers most of it.</summary>
    private static void AssertDrawn(VirtualDesktop desktop, string name)
    {
        foreach (var level in Enum.GetValues<App.GraphicLevel>())
        {
            using var picture = SKBitmap.Decode(desktop.PathOf($"{name}-{(int)level}.png"));
            int[] counts = [.. picture.Pixels.CountBy(pixel => (uint)pixel & 0xF8F8F8).Select(colour => colour.Value)];
            var commonest = counts.Max() / (float)counts.Sum();
            Assert.True(counts.Length > 200 && commonest < .5f, $"The {name} at {level} has {counts.Length} colours, one of them on {commonest:P0}");
        }
    }
}
