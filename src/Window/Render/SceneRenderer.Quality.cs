using System.Diagnostics.CodeAnalysis;
using OVMod.Engine;
using Raylib_cs;

namespace OVMod.Window.Render;

// The quality with which pictures are drawn.
public sealed partial class SceneRenderer
{
    public Quality Quality { get; private set; }

    private Quality Allowed => (Quality)Math.Min((int)m_wanted, (int)m_pace.Most);

    /// <summary>Sets the quality to draw with. Without a graphics card it begins at the quickest, unless the player has chosen a better one himself.</summary>
    public void SetQuality(Quality quality, bool isChosen)
    {
        var startsLow = m_isSlow && !(isChosen && quality > Quality.Low);
        if (quality == m_wanted && startsLow == m_pace.StartsLow)
            return;
        (m_wanted, m_pace.StartsLow) = (quality, startsLow);
        ResetPace();
    }

    /// <summary>True when frames are drawn simpler or smaller than the player has chosen, because they were late.</summary>
    public bool IsReduced => Quality < m_wanted || m_pace.Scale < 1;

    /// <summary>Forgets the pictures of the last scene.</summary>
    public void BeginScene()
    {
        foreach (var targets in m_targets)
            targets.Shown = null;
        ResetPace();
    }

    /// <summary>Returns to the chosen quality, because the machine may be fast enough for another scene.</summary>
    public void ResetPace()
    {
        m_pace.Reset();
        Draw(with: Allowed);
    }

    /// <summary>Draws at the chosen quality, however slow the machine is.</summary>
    public void DrawBest()
    {
        m_pace.GoToBest();
        Draw(with: Allowed);
    }

    /// <summary>Draws from now on as without a graphics card.</summary>
    public void DrawLeast()
    {
        m_isSlow = m_pace.StartsLow = true;
        ResetPace();
    }

    /// <summary>Takes the duration of the last frame. The quality is lowered if the machine is too slow.</summary>
    /// <param name="counts">False when the desktop may have delayed the frame</param>
    public void KeepPace(double seconds, bool counts)
    {
        if (!m_pace.Tell(counts ? seconds : 0, Quality))
            return;
        Draw(with: Allowed);
        Log.Info($"Pictures come late: drawn at {Quality} and {m_pace.Scale:P0} of the size");
    }

    private void Draw(Quality with)
    {
        if (with == Quality)
            return;
        m_programs.Dispose();
        m_sky.Dispose();
        m_shadow.Dispose();
        Prepare(with);
    }

    [MemberNotNull(nameof(m_programs), nameof(m_sky), nameof(m_shadow))]
    private void Prepare(Quality quality)
    {
        Quality = quality;
        m_programs = new Programs(m_read, quality);
        m_sky = new SkyPainter(quality switch { Quality.Low => 512, Quality.Middle => 1024, _ => 1536 });
        m_shadow = new ShadowMap(quality == Quality.Low ? 1024 : 2048);
        // Mixing two sizes of the noise takes twice as long.
        Rlgl.TextureParameters(m_noise, Gl.MinFilter, quality == Quality.Low ? Gl.LinearMipmapNearest : Gl.LinearMipmapLinear);
    }
}
