/*
 * Swaps the map's planet in a routine that SetEpisode starts: it closes the panels, shrinks the
 * old planet while the new one grows, then reopens the panels and selects the place that Build
 * returns. The progress display is raised at the start and lowered at the end, so a routine that
 * is cut short needs StopChange to lower it. m_change tells the two cases apart, because the
 * routine clears it just before it ends.
 */
using OVMod.Data;

namespace OVMod.UI;

// The animation from one planet to the next.
public partial class AdventureMapDialog
{
    private const float PlanetSeconds = 0.75f, OutOfSight = 1000;

    private Node? m_planetObject, m_oldPlanet, m_planetRotatePivot;
    private OVPlanetController? m_planetController;
    private PlanetPointer? m_curPointer;
    private Routine? m_change;

    private IEnumerator<Wait> ChangePlanet(Episode episode, Stage? stage)
    {
        DialogManager.ShowProgress();
        foreach (var panel in m_subPanels)
            panel.Close();
        EnableMarks(false);
        // Without this, selecting the same stage at the end would count as its second touch and
        // open the deck.
        m_curStage = null;
        ShowEpisodeButtons(false);
        m_curPointer.OrNull()?.Activate(false);
        m_curPointer = null;

        m_oldPlanet.OrNull()?.Destroy();
        m_oldPlanet = m_planetObject;
        if (m_oldPlanet.Alive())
        {
            m_planetController.OrNull()?.Release();
            m_planetController = null;
            OVTransform.ScaleTo(m_oldPlanet, Vector3.Zero, PlanetSeconds, "easeOutQuart");
        }
        m_planetObject = episode.m_planetPrefab?.Instantiate(Scene.Lobby.Instance?.m_pvePlanetSlot ?? m_planetRotatePivot);
        if (m_planetObject.Alive())
        {
            // Keeps the planet out of view at full size for the frame of waiting. It is then
            // shrunk to zero before it moves to the middle.
            m_planetObject.Position = new Vector3(OutOfSight);
            m_planetController = m_planetObject.Get<OVPlanetController>();
            if (m_curEpisode is not null)
                m_planetController?.Initialize(m_curEpisode, stage, m_planetRotatePivot, OnOpenStageInfoPanel);
            yield return Wait.Frame;
            m_planetObject.Scale = Vector3.Zero;
            m_planetObject.Position = Vector3.Zero;
            m_planetObject.Jump();
            OVTransform.ScaleTo(m_planetObject, Vector3.One, PlanetSeconds, "easeInQuart");
        }
        yield return Wait.Seconds(PlanetSeconds);

        m_oldPlanet.Reveal(false); // before the new planet appears, because hiding a planet also hides all stage marks
        m_oldPlanet.OrNull()?.Destroy();
        foreach (var panel in m_subPanels)
            panel.Open();
        ShowEpisodeButtons(true);
        EnableMarks(true);
        if (m_planetController.OrNull()?.Build(stage) is { } pointer)
            OnOpenStageInfoPanel(pointer);
        UpdateGradeCollection();
        m_change = null;
        DialogManager.HideProgress();
    }

    /// <summary>Stops the animation. It starts again when the screen is shown the next time.</summary>
    private void StopChange()
    {
        // A finished change has cleared m_change, so a complete planet survives hiding the map.
        if (m_change is null)
            return;
        m_change.Stop();
        m_change = null;
        DialogManager.HideProgress();
        m_oldPlanet.OrNull()?.Destroy();
        ReleasePlanet();
        // SetEpisode ignores the episode that is already current, so it could not start the
        // animation again while this was set.
        m_curEpisodeInfo = null;
        m_isPrepared = false;
    }

    private void ReleasePlanet()
    {
        m_planetController.OrNull()?.Release();
        m_planetController = null;
        m_planetObject.OrNull()?.Destroy();
        m_planetObject = null;
        m_curPointer = null;
    }

    private void ShowEpisodeButtons(bool visible)
    {
        m_buttonPrevEpisode.Reveal(visible && m_curEpisodeInfo is { m_index: > 0 });
        // With five episodes the last index is 4, and 4 < 4 hides the button. A null episode also
        // compares as false.
        m_buttonNextEpisode.Reveal(visible && m_curEpisodeInfo?.m_index < m_episodeTable.Length - 1);
    }

    private static void EnableMarks(bool enable)
    {
        if (PlanetIndicatorDriver.IsValidInstance)
            PlanetIndicatorDriver.Instance!.Enable(enable);
    }
}
