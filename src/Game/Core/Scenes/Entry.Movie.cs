using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>The intro: a camera ride through a set of its own, shown instead of the start screen.</summary>
public sealed partial class Entry
{
    private const string LastIntro = "INRO_PLAY";
    private const int HoursBetweenIntros = 12;

    private static bool s_firstPlay = true;

    /// <summary>Plays during the first dialogs and the intro, until the title's music takes over.</summary>
    public AudioClip? m_openingMusic;
    public Node? m_uiPanel;
    public Node? m_movieControlPanel;
    public Label? m_SkipText;
    public ClipAnimation? m_VideoPlayer;
    public Node? m_VideoScreen;
    public Camera? m_VideoCamera;

    private bool m_skipableMovie;
    private Sequencer.NextTriggerCallback? m_callbackAfterSkipMovie;
    private Routine? m_movie;

    /// <summary>True while the intro is playing and will end by itself.</summary>
    public bool IsIntroRunning => m_skipableMovie && m_movie is { IsDone: false };

    /// <summary>A new start of the program may show the intro again.</summary>
    public static void ResetStaticFlags() => s_firstPlay = true;

    /// <summary>
    /// Plays the intro and calls back when it ends or is skipped. In a scene without an intro this happens as soon as
    /// skipping is enabled.
    /// </summary>
    public void PlayMedia(bool enableSkip, Sequencer.NextTriggerCallback? callback)
    {
        m_callbackAfterSkipMovie = callback;
        if (m_VideoPlayer.Alive())
        {
            OVFadeController.FadeIn(0.3f);
            OnPrepareCompleted();
            m_movie = Run(WatchMovie(m_VideoPlayer));
        }
        EnableSkip(enableSkip);
    }

    public void EnableSkip(bool enable)
    {
        m_skipableMovie = enable;
        m_movieControlPanel.Reveal(enable);
        if (enable && m_movie is not { IsDone: false })
            StopMedia();
    }

    /// <summary>Ends the intro. The skip button calls this too.</summary>
    public void StopMedia()
    {
        m_movie?.Stop();
        m_movie = null;
        m_uiPanel.Reveal(true);
        m_movieControlPanel.Reveal(false);
        m_VideoScreen.Reveal(false);
        ShowScene(true);
        if (m_VideoPlayer.Alive())
            m_VideoPlayer.Stop();
        var callback = m_callbackAfterSkipMovie;
        m_callbackAfterSkipMovie = null;
        OVFadeController.FadeIn(1);
        callback?.Invoke();
    }

    /// <summary>Fits the intro to the window: one narrower than 16:9 still shows the whole width of each shot.</summary>
    private void MovieScreenResize()
    {
        if (!m_VideoPlayer.Alive() || !m_VideoScreen.Alive())
            return;
        foreach (var camera in m_VideoScreen.GetAllBelow<Camera>(inactiveToo: true))
            camera.KeepsWidth = true;
    }

    private void PrepareMovie()
    {
        MovieScreenResize();
        m_movieControlPanel.Reveal(false);
        m_VideoScreen.Reveal(false);
    }

    private void OnPrepareCompleted()
    {
        m_uiPanel.Reveal(false);
        m_VideoScreen.Reveal(true);
        m_VideoCamera.Reveal(true);
        ShowScene(false);
    }

    private IEnumerator<Wait> WatchMovie(ClipAnimation player)
    {
        player.Stop();
        player.Play();
        yield return Wait.Seconds(player.Clip?.Length ?? 0);
        OnVideoEnd();
    }

    /// <summary>While the patch is still downloading, the intro stays at its last picture until skipping is enabled.</summary>
    private void OnVideoEnd()
    {
        m_movie = null;
        if (m_skipableMovie)
            StopMedia();
    }

    /// <summary>Shows the intro at a start without a patch, once per start of the program and at most every twelve hours.</summary>
    private void PlayIntro(Sequencer.NextTriggerCallback next)
    {
        var last = Prefs.GetString(Prefs.Type.System, LastIntro);
        if (!s_firstPlay || (last.Length > 0 && (UCTime.Now - UCTime.Parse(last)).Duration().TotalHours < HoursBetweenIntros))
        {
            next();
            return;
        }
        s_firstPlay = false;
        Prefs.SetString(Prefs.Type.System, LastIntro, UCTime.ToString(UCTime.Now));
        PlayMedia(true, next);
    }

    private void ShowSkipText()
    {
        m_SkipText.Print(App.GetLanguageData("SKIP"));
    }

    /// <summary>Switches the scene's camera, which is off while the intro's cameras run.</summary>
    private void ShowScene(bool on)
    {
        if (m_mainCamera.Alive())
            m_mainCamera.Enabled = on;
    }
}
