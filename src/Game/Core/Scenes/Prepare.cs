/*
 * Shows the player's ship at rest while five systems load in turn, then lets it take off and loads
 * the next scene. OnCreate starts prepareDisplay, which picks the view and holds its animation at
 * the start, while Initialize starts the sequence of steps. Each step goes through Await, whose
 * delayed callback starts the next, until OnEndSequenceProcessor hands over to the tutorial or to
 * moveToNextScene. That coroutine uses the m_shipAction and m_preparedAnimation left by
 * prepareDisplay and does without them if they are null.
 */
using OVMod.Data;
using OVMod.Engine.Motion;
using OVMod.Fx;
using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>
/// The scene between login and lobby. It loads the data of the game's systems one after another, while the player's ship
/// waits. Then the ship takes off with the team on its deck.
/// </summary>
public sealed class Prepare : Scene
{
    /// <summary>The view for one battleship model. Its root has the model's name.</summary>
    public sealed class BattleShipAction
    {
        public Node? m_root;
        public Node? m_cameraAnchor;
        public Node? m_shipAnchor;
        public Node[] m_unitAnchorArray = [];
    }

    /// <summary>
    /// Follows each of the five steps, so the sequence lasts about 1 second even if the data comes
    /// at once.
    /// </summary>
    private const float PauseBetweenSteps = 0.2f;

    /// <summary>Seconds before the end of the take-off at which the next scene begins to load.</summary>
    private const float LoadBeforeEnd = 1.5f;

    public bool m_isQuitable = true;
    public BattleShipAction[] m_battleShipActionArray = [];

    private BattleShipAction? m_shipAction;
    private ClipAnimation? m_preparedAnimation;

    public override string SceneName => "Prepare";

    public BattleShipAction? FindBattleShipAction(Ship battleShipInfo) =>
        Array.Find(m_battleShipActionArray, action => action.m_root?.Name == battleShipInfo.Prefab);

    public override bool OnPressedBackKey()
    {
        if (base.OnPressedBackKey())
            return true;
        if (m_isQuitable)
            AskToQuit(Loop.Quit);
        return false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var action in m_battleShipActionArray)
            action.m_root?.SetActive(false);
        OVFadeController.SetFadeColor(Color.Black);
        Run(prepareDisplay());
    }

    protected override bool Initialize()
    {
        base.Initialize();
        if (!App.IsValidInstance)
        {
            Scenes.Load(0);
            return false;
        }
        // The steps below ask Manager for their systems, so the reset has to come before the first
        // of them, which starts within this method.
        Manager.Reset();
        DialogManager.HideProgress();
        Bus.Send(Message.DEVICE_INITIALIZED);
        Lobby.ResetStaticFlags();
        OVFadeController.FadeIn(2.5f);
        ChannelManager.Instance.EnsureRoom(null, quietly: true); // the lobby would otherwise wait for it
        return StartSequencedProcess(
            OnEndSequenceProcessor,
            SeqProcRequestAchievements,
            SeqProcRequestResearchList,
            SeqProcRequestModesList,
            SeqProcRequestTutorialList,
            SeqProcRequestDecalList);
    }

    /// <summary>
    /// The ?. gives null if there are no counters, which Await takes as a finished step; the other
    /// steps treat a missing system the same way.
    /// </summary>
    private bool SeqProcRequestAchievements(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Await("PREPARE_ACHIEVEMENTS_SYSTEM", next, (done, failed) => AchievementManager.Counters?.Initialize(done, failed));

    private bool SeqProcRequestResearchList(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Await("PREPARE_RESEARCH_SYSTEM", next, (done, failed) => Manager.GetSystem<ResearchSystem>()?.Initialize(done, failed));

    private bool SeqProcRequestModesList(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Await("PREPARE_MODE_SYSTEM", next, (done, failed) => Manager.GetSystem<ModeSystem>()?.Initialize(done, failed));

    private bool SeqProcRequestTutorialList(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Await("PREPARE_TUTORIAL_SYSTEM", next, (done, failed) => Manager.GetSystem<TutorialManager>()?.Initialize(done, failed));

    private bool SeqProcRequestDecalList(Sequencer sequencer, Sequencer.NextTriggerCallback next) =>
        Await("PREPARE_DECAL_SYSTEM", next, (done, failed) => Manager.GetSystem<DecalColletionSystem>()?.Initialize(done, failed));

    /// <summary>
    /// Lets a system load its data. If that fails the player must try again, since the game would otherwise show less than
    /// the player owns.
    /// </summary>
    private bool Await(string textId, Sequencer.NextTriggerCallback next, Func<Action, Action, bool?> initialize)
    {
        // Stays open after a success: the next step opens it with its own text, and
        // OnEndSequenceProcessor closes it after the last.
        DialogManager.OpenWaitingDialog(textId);
        if (initialize(Completed, Failed) is null)
            Completed(); // there is no such system, so nothing to wait for
        // False makes the Sequencer wait for next, even where Completed has already been called,
        // since delayedCall holds next back.
        return false;

        void Completed()
        {
            // The answer may come after the scene is gone; then the sequence simply ends here.
            if (this.Alive())
                Run(delayedCall(next));
        }

        void Failed()
        {
            DialogManager.CloseWaitingDialog();
            // Repeats this step with the same next, so that later steps wait until it succeeds.
            App.AskRetry("ERROR_OCCURRED", () => Await(textId, next, initialize));
        }
    }

    private static IEnumerator<Wait> delayedCall(Sequencer.NextTriggerCallback next)
    {
        yield return Wait.Seconds(PauseBetweenSteps);
        next();
    }

    private void OnEndSequenceProcessor()
    {
        Logger.Trace("End sequenced processor.");
        DialogManager.CloseWaitingDialog();
        // Only true, a tutorial that has started, holds back the take-off; false and a missing
        // system (null) both go on to the next scene.
        if (Manager.GetSystem<TutorialManager>()?.Start(null) != true)
            Run(moveToNextScene());
    }

    private IEnumerator<Wait> prepareDisplay()
    {
        // Without a player, a ship or a matching view nothing is shown; m_shipAction stays null,
        // and moveToNextScene then goes on without team or take-off.
        if (PlayerManager.LocalPlayer?.RandomShip() is not { } ship || FindBattleShipAction(ship.Reference) is not { m_root: { } root } action)
            yield break;
        m_shipAction = action;
        root.SetActive(true);
        if (action.m_cameraAnchor.Alive() && m_mainCamera.Alive())
            m_mainCamera.Node.Attach(action.m_cameraAnchor);
        if (action.m_shipAnchor.Alive() && ShipTable.Instantiate(ship.Reference) is { } model)
        {
            model.Get<Entity.Ship>()?.SetInstance(ship);
            model.Attach(action.m_shipAnchor);
        }
        yield return Wait.EndOfFrame;

        m_preparedAnimation = root.Get<ClipAnimation>();
        if (m_preparedAnimation?.Clip is not { } clip)
            yield break;
        m_preparedAnimation.Play();
        // At time 0 and speed 0 the ship stands still at the start of the clip, and Sample puts it
        // in that pose. moveToNextScene only has to set the speed to 1.
        if (m_preparedAnimation[clip.Name] is { } state)
            (state.Time, state.Speed) = (0, 0);
        m_preparedAnimation.Sample();
    }

    /// <summary>The team steps on the deck, and the ship takes off.</summary>
    private IEnumerator<Wait> moveToNextScene()
    {
        var units = new List<Entity.Character>();
        var anchors = m_shipAction?.m_unitAnchorArray ?? [];
        for (var slot = 0; slot < anchors.Length; slot++)
        {
            // The slot in the team is also the index of the anchor; a slot without a member or a
            // character leaves its place empty.
            if (PlayerManager.LocalPlayer?.ActiveTeam?.GetMember(slot) is not { } member
                || Entity.Character.InstantiateCharacterForShow(member, Vector3.Zero, Quaternion.Identity, anchors[slot]) is not { } unit)
                continue;
            // Size zero hides the character until the frame has ended; it gets full size below,
            // just before it jumps.
            unit.Node.Scale = Vector3.Zero;
            unit.Node.Send("Dispatch");
            foreach (var booster in unit.Node.GetAllBelow<ScaleBooster>(inactiveToo: true))
                booster.SetStatus(-1);
            units.Add(unit);
        }
        yield return Wait.EndOfFrame;

        foreach (var unit in units)
        {
            if (!unit.Alive())
                continue;
            unit.Node.Scale = Vector3.One;
            unit.Node.Jump();
        }

        var delay = 0f;
        if (m_preparedAnimation?.Clip is { } clip && m_preparedAnimation[clip.Name] is { } state)
        {
            state.Speed = 1;
            m_preparedAnimation.Play();
            delay = clip.Length;
        }
        // A clip of 5 seconds means a wait of 3.5, so loading overlaps the last 1.5; with a
        // shorter clip than that, or none, it begins at once.
        if (delay >= LoadBeforeEnd)
            yield return Wait.Seconds(delay - LoadBeforeEnd);
        NextScene();
    }
}
