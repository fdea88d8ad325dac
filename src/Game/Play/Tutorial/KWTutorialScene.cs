/*
 * Offers the operations by which a lesson's script takes over from the player. Stick and camera
 * are taken and returned by pairs of methods, and the camera's former parent is kept between the
 * two calls. A reported result and the script's own end both lead straight to the next scene.
 */
using OVMod.Data;
using OVMod.Entity;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>A lesson with the player's own units. Its script takes control of the camera and the stick, and returns it.</summary>
public sealed class KWTutorialScene : Adventure
{
    private const float FadeSeconds = 0.5f;

    /// <summary>The camera's place while it shows the enemies.</summary>
    public Node? m_tutorialCameraAnchor;

    private Node? m_befCameraAnchor;

    public override void OnSelectedSystemButton() { }

    public void OnEndTutorial() => NextScene();

    public void OnHitLocalCharacterInstance(Actor unit, int value)
    {
        // Helps only below half life: of 100, a unit with 49 gets the buff and one with 50 does
        // not.
        if (unit.Life < unit.MaxLife / 2 && BuffTable.Instance.Find("TUORIALBUFF") is { } help)
            unit.AddBuff(help);
    }

    public void DisableController()
    {
        Participant?.GetActivatedCharacterEntity()?.Stop();
        VirtualController.Reveal(false);
    }

    public void EnableController() => VirtualController.Reveal(true);

    public void CameraFocusToEnemies()
    {
        if (!m_tutorialCameraAnchor.Alive() || !m_mainCamera.Alive())
            return;
        Cut(isChased: false);
        // Read before Attach replaces the parent, because RestoreCameraFocusFromEnemies puts the
        // camera back there.
        m_befCameraAnchor = m_mainCamera.Node.Parent;
        m_mainCamera.Node.Attach(m_tutorialCameraAnchor);
    }

    public void RestoreCameraFocusFromEnemies()
    {
        m_mainCamera.OrNull()?.Node.SetParent(m_befCameraAnchor);
        Cut(isChased: true);
    }

    protected override void ReportPlayResult(ERESULT_TYPE result) => OnEndTutorial();

    private void Cut(bool isChased)
    {
        OVFadeController.FadeIn(FadeSeconds);
        if (m_cameraController.Alive())
            m_cameraController.Enabled = isChased;
    }
}
