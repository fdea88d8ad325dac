/*
 * Runs the launch scene: it shows the prepared unit on a catapult and turns bus messages into
 * launches and scene changes. Initialize sets up the sound and calls a hook through which a
 * subclass can put its team on show. After that, messages drive the code: a newly prepared
 * character replaces the one on the catapult, and a request to enter the field starts the
 * Catapulting routine, which ends either in the next scene or with the catapult back in its place.
 * The battleship and siege messages change the scene directly, without a launch.
 */
using OVMod.Data;
using OVMod.Fx;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>The scene from which every battle is entered: the picked unit stands on a catapult and is launched into it.</summary>
public class Headquarters : Scene
{
    private const float LaunchWay = 150;
    private const float SlideIn = 20;

    public OVCameraAction? m_cameraActionController;
    public Node? m_catapult;
    public Node? m_catapultCharacterTransform;

    /// <summary>The camera's anchor, which follows the launch.</summary>
    public Node? m_catapultCameraTransform;
    public Node? m_cameraAnchor;

    /// <summary>The music of this scene; empty keeps what is playing.</summary>
    [Names("music")]
    public string m_music = "";

    public AudioClip? m_launchSfx;

    /// <summary>
    /// At most one unit stands on the catapult. The scene owns it and destroys it before showing
    /// another.
    /// </summary>
    private Entity.Character? m_preparedCharacter;
    private Routine? m_launch;

    protected virtual void OnUpdateCharacterSkin(string character) { }

    protected virtual void OnUpdateLocalPlayerCharacters() { }

    /// <summary>
    /// Returns false without a valid App, before sound or characters are touched. Lobby answers
    /// that by loading scene 0.
    /// </summary>
    protected override bool Initialize()
    {
        base.Initialize();
        if (!App.IsValidInstance)
            return false;
        AchievementManager.Resume();
        Audio.Manager.Instance?.SetListener(m_mainCamera);
        if (m_music.Length > 0)
            Audio.Manager.Instance?.PlayMusic(m_music, 1);
        OnUpdateLocalPlayerCharacters();
        return true;
    }

    protected override void InitMessengerListener()
    {
        base.InitMessengerListener();
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateCharacterSkin);
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, OnUpdateLocalPlayerCharacters);
        Bus.Listen<Instance.Character>(Message.UPDATE_PREPARED_CHARACTER, OnInstantiatePreparedCharacter);
        Bus.Listen(Message.CLEAR_PREPARED_CHARACTER, OnClearPreparedCharacter);
        Bus.Listen<Action?>(Message.ENTER_TO_FIELD, OnEnterToField);
        Bus.Listen(Message.ENTER_TO_BATTLESHIP_FIELD, OnEnterToBattleshipField);
        Bus.Listen(Message.SGW_BATTLE_START, OnSiegeBattleStart);
        Bus.Listen(Message.SGW_BATTLE_END, OnSiegeBattleEnd);
    }

    /// <summary>
    /// Mirrors InitMessengerListener. A message added there must be removed here too, or its
    /// handler stays registered after the release.
    /// </summary>
    protected override void ReleaseMessengerListener()
    {
        Bus.Unlisten(Message.UPDATE_CHARACTER_SKIN, OnUpdateCharacterSkin);
        Bus.Unlisten(Message.UPDATE_CHARACTER_FORMATION, OnUpdateLocalPlayerCharacters);
        Bus.Unlisten(Message.UPDATE_PREPARED_CHARACTER, OnInstantiatePreparedCharacter);
        Bus.Unlisten(Message.CLEAR_PREPARED_CHARACTER, OnClearPreparedCharacter);
        Bus.Unlisten(Message.ENTER_TO_FIELD, OnEnterToField);
        Bus.Unlisten(Message.ENTER_TO_BATTLESHIP_FIELD, OnEnterToBattleshipField);
        Bus.Unlisten(Message.SGW_BATTLE_START, OnSiegeBattleStart);
        Bus.Unlisten(Message.SGW_BATTLE_END, OnSiegeBattleEnd);
        base.ReleaseMessengerListener();
    }

    private void OnInstantiatePreparedCharacter(Instance.Character? character)
    {
        // Clearing comes before the null check, so a message without a character simply empties
        // the catapult.
        OnClearPreparedCharacter();
        if (character is null)
            return;
        m_preparedCharacter = Entity.Character.InstantiateCharacterForShow(character, Vector3.Zero, Quaternion.Identity, m_catapultCharacterTransform);
        PlayOnCatapult("catapult_00");
    }

    private void OnClearPreparedCharacter()
    {
        if (m_preparedCharacter.Alive())
            m_preparedCharacter.Node.Destroy();
        m_preparedCharacter = null;
    }

    /// <summary>Allows one launch at a time: a second one would take the flying catapult's position for its starting position.</summary>
    private void OnEnterToField(Action? callback)
    {
        // A missing or finished routine permits a launch. While one is running, a further request
        // is dropped and its callback is not called.
        if (m_launch is not { IsDone: false })
            m_launch = Run(Catapulting(Play.Stage, callback));
    }

    private void OnEnterToBattleshipField()
    {
        if (Play.Stage is { } stage)
            NextScene(stage);
    }

    private void OnSiegeBattleStart() => OnEnterToBattleshipField();

    private void OnSiegeBattleEnd() { }

    /// <summary>Plays the launch and loads the stage. Without a stage the catapult comes back afterwards.</summary>
    private IEnumerator<Wait> Catapulting(Stage? stage, Action? callback)
    {
        if (stage is not null)
            LobbyNavigationDialog.Invalidate();
        PlayOnCatapult("catapult_01");
        Audio.Manager.Instance?.PlayUISfx(m_launchSfx);
        // Read before the tween starts, because the way back at the end is measured from this
        // place.
        var place = m_catapult.OrNull()?.Position ?? Vector3.Zero;
        if (m_catapult.Alive())
        {
            SetBoosters(-1);
            Tween.MoveBy(m_catapult, new Vector3(0, 0, LaunchWay), 1.5f, "easeInCubic");
        }

        // With a stage, the catapult's flight is set to 1.5 s, but the scene changes at about 1.4
        // s: 0.2 s until the camera follows, 0.2 s until the cover starts to close, and 1 s for
        // closing it.
        if (stage is not null)
        {
            if (m_preparedCharacter.Alive() && m_cameraActionController.Alive())
                m_cameraActionController.SetLookAtTarget(m_preparedCharacter.Node, new Vector3(0, 0.7f, 0));
            yield return Wait.Seconds(0.2f);
            if (m_catapultCameraTransform.Alive())
                Tween.MoveBy(m_catapultCameraTransform, new Vector3(0, 0, LaunchWay), 1.2f, "easeInCubic");
            yield return Wait.Seconds(0.2f);
            OVFadeController.FadeOut(1);
            yield return Wait.Seconds(1);
            NextScene(stage);
            callback?.Invoke();
            yield break;
        }

        // Here the waits add up to 1.5 s, the length of the flight, so the catapult is put back
        // while the cover is closed.
        yield return Wait.Seconds(0.5f);
        OVFadeController.FadeOut(1);
        yield return Wait.Seconds(1);
        OnClearPreparedCharacter();
        if (m_catapult.Alive())
        {
            // Stopped first, so that a last step of the launch tween can't overwrite the position
            // set below.
            Tween.Stop(m_catapult);
            SetBoosters(0);
            // Starts 20 short of the old place and slides forward by 20. From z = 5 it is set to
            // -15 and ends at 5 again, so repeated launches don't shift it.
            m_catapult.Position = place - new Vector3(0, 0, SlideIn);
            m_catapult.Jump();
            Tween.MoveBy(m_catapult, new Vector3(0, 0, SlideIn), 1, "easeOutCubic");
        }
        OVFadeController.FadeIn(1);
        callback?.Invoke();
    }

    /// <summary>
    /// The catapult must be alive when this is called; both callers check that first.
    /// </summary>
    private void SetBoosters(float duration)
    {
        foreach (var booster in m_catapult!.GetAllBelow<ScaleBooster>(inactiveToo: true))
            booster.SetStatus(duration);
    }

    private void PlayOnCatapult(string clip)
    {
        if (m_preparedCharacter.Alive())
            m_preparedCharacter.PlayAndHold(clip);
    }
}
