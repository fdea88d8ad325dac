/*
 * Drives the display of a ship duel through two Side objects, each bound to one participant by
 * Initialize, which must run before any phase. The module picker opens there for the first round,
 * and OnPreparePhase closes it and hands the marked modules over. OnStartPhase moves both queues
 * on each turn, and on the last turn reopens the picker, so the next round is chosen while this
 * one is still being fought. OnEndPhase then ends the round, while OnLateUpdate refreshes life and
 * time.
 */
using OVMod.Engine.Ui;
using OVMod.Field;
using OVMod.Participant;
using OVMod.SubSystem;
using OVMod.UI.Ship;

namespace OVMod.UI.RvR;

/// <summary>The display of a duel of battleships: both hulls, both queues of modules, the turn's time, and the choice for the next round.</summary>
public sealed class RvRShipHud : PlayerPlayHud
{
    /// <summary>The widgets for one ship.</summary>
    public sealed class Side
    {
        private const float MoveSeconds = 0.5f, PopSeconds = 0.35f;
        private const string Curve = "easeOutBack";

        public RealmInfo? m_realmInfo;
        public RvRRankInfo? m_rankInfo;

        /// <summary>Covers the captain's portrait when the side is the invader.</summary>
        public Node? m_gaussIndicator;
        public ProgressBar? m_hpSlider;
        public Label? m_hpLabel, m_moduleNameLabel;
        public Panel? m_modulePanel;
        public ModuleInfo[] m_moduleArray = [];

        /// <summary>Shows a module that strengthens or weakens ships, once it takes effect.</summary>
        public ModuleInfo? m_reservedModule;

        /// <summary>The distance between two cards of the queue.</summary>
        public float m_cardPitch = 150;

        /// <summary>
        /// Null until Initialize; the methods below read it without a check.
        /// </summary>
        internal ShipParticipant Participant { get; private set; } = null!;

        internal void Initialize(ShipParticipant participant)
        {
            Participant = participant;
            var realm = participant.Player?.AssignedRealm ?? EREALM_TYPE.REALM_NONE;
            m_realmInfo?.SetRealm(realm);
            m_rankInfo?.SetRank(participant.Player);
            m_rankInfo.Reveal(realm != EREALM_TYPE.REALM_GAUSS);
            m_gaussIndicator.Reveal(realm == EREALM_TYPE.REALM_GAUSS);
            m_moduleNameLabel.Reveal(false);
            m_reservedModule.Reveal(false);
        }

        /// <summary>The first turn lays the queue out; each further one drops its head and moves the rest up.</summary>
        internal void StartTurn(int turn)
        {
            for (var i = 0; i < m_moduleArray.Length && i < Participant.MobuleList.Count; i++)
            {
                // With a pitch of 150 and turn 1, card 1 goes to y = 0 and card 2 to -150, while
                // card 0 falls below the turn and shrinks away.
                var (card, place) = (m_moduleArray[i], new Vector3(0, -m_cardPitch * (i - turn), 0));
                if (turn == 0)
                {
                    // Cards are filled on the first turn only. Scale and place must be restored as
                    // well, because the previous round shrank the used cards to zero and moved the
                    // others.
                    card.SetInfo(Participant.ShipInstance!, Participant.MobuleList[i]);
                    (card.Node.Scale, card.Node.Position) = (Vector3.One, place);
                    card.Get<ModuleSelector>()?.Unselect();
                }
                else if (i < turn)
                    OVTransform.ScaleTo(card.Node, Vector3.Zero, MoveSeconds);
                else
                    OVTransform.MoveTo(card.Node, place, MoveSeconds, Curve, isLocal: true);
            }
            if (turn == 0)
                m_modulePanel?.Open();
            // Unlike the loop above, this indexes directly, so the array must hold a card for
            // every turn.
            m_moduleArray[turn].Get<ModuleSelector>()?.Select(0);
            m_moduleNameLabel.Print(m_moduleArray[turn].Reference?.Name);
            m_moduleNameLabel.Reveal(true);
        }

        /// <summary>
        /// Both sides receive each event, and the comparison leaves it to the one that owns the
        /// ship. The scale is set to zero first, so that the card pops up afresh even when it was
        /// already showing.
        /// </summary>
        internal void ShowInvoked(Entity.Ship ship, Instance.ShipModule module)
        {
            if (ship != Participant.ShipEntity || m_reservedModule is not { } card)
                return;
            card.Node.SetActive(true);
            card.SetInfo(ship.Instance!, module);
            card.Node.Scale = Vector3.Zero;
            OVTransform.ScaleTo(card.Node, Vector3.One, PopSeconds, Curve);
        }

        internal void EndRound()
        {
            m_moduleNameLabel.Reveal(false);
            m_reservedModule.Reveal(false);
            m_modulePanel?.Close();
        }

        internal void ShowLife()
        {
            // Guards the division. Once the ship is gone, the bar and the label keep their last
            // values.
            if (Participant.ShipEntity.OrNull() is not { MaxLife: > 0 } ship)
                return;
            // The cast keeps the fraction: 300 of 1200 gives 0.25.
            m_hpSlider?.Value = (float)ship.Life / ship.MaxLife;
            m_hpLabel.PrintNumber(ship.Life);
        }
    }

    /// <summary>
    /// CurTurn counts from one, so the turn equal to the number of modules is the last of a round.
    /// </summary>
    private const uint LastTurn = Instance.Ship.MAX_MODULES_TO_FIGHT;

    private Side m_local = new(), m_opponent = new();
    private BattlePointInfo? m_battlePointInfo;
    private Label? m_roundLabel, m_turnTimeLabel;
    private ProgressBar? m_turnTimeSlider;
    private Node? m_turnTimeGroup;
    private RandomModulePanel m_randomModulePanel = null!;

    /// <summary>The module picker's place after the first round. Before that, both captains are presented there.</summary>
    private Node? m_pickerPlace;

    private Scene.RvRShipPlay? m_shipPlayScene;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<Entity.Ship, Instance.ShipModule>(Message.RVR_SHIP_INVOKED_BUFF_MODULE, OnInvokedBuffModule);
    }

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        // Requires a ship duel's scene, as the cast throws for any other. The field is also what
        // lets OnLateUpdate begin its work.
        var duel = m_shipPlayScene = (Scene.RvRShipPlay)playScene;
        SetPlayerInfo(PlayerManager.LocalPlayer, duel.Opponent);
        m_local.Initialize(duel.LocalShipParticipant);
        m_opponent.Initialize(duel.OpponentShipParticipant);
        if (RvRSystem.Instance?.CurBattlePoint is { } point)
            m_battlePointInfo?.SetBattlePoint(point, null);
        m_turnTimeGroup.Reveal(false);
        m_randomModulePanel.SetShip(duel.LocalShipParticipant.ShipInstance);
        m_randomModulePanel.Open();
    }

    public void OnNextCamera()
    {
        if (m_shipPlayScene is { IsPlaying: true })
            m_shipPlayScene.NextCamera();
    }

    protected override void OnStartLevel()
    {
        base.OnStartLevel();
        if (m_playScene is { PlayLimitSeconds: > 0 and var limit })
            ActivateTimer(limit);
    }

    /// <summary>
    /// The selection must reach the participants before the first turn starts. On phases where the
    /// picker is already closed, the call does nothing.
    /// </summary>
    public override void OnPreparePhase(Phase phase)
    {
        base.OnPreparePhase(phase);
        CloseModulePicker();
    }

    public override void OnStartPhase(Phase phase)
    {
        base.OnStartPhase(phase);
        var duel = m_shipPlayScene!;
        m_roundLabel.Print(Utils.Format("{0} - {1}", duel.CurRound, duel.CurTurn));
        m_turnTimeGroup.Reveal(true);
        // Side counts turns from zero, as it uses them as indices into its cards.
        m_local.StartTurn((int)duel.CurTurn - 1);
        m_opponent.StartTurn((int)duel.CurTurn - 1);
        if (duel.CurTurn != LastTurn)
            return;
        // From here on the picker stays at its later place; attaching it again in further rounds
        // changes nothing about that.
        if (m_pickerPlace is not null)
            m_randomModulePanel.Node.Attach(m_pickerPlace);
        m_randomModulePanel.ResetModules();
        m_randomModulePanel.Open();
    }

    public override void OnEndPhase(Phase phase)
    {
        m_local.m_reservedModule.Reveal(false);
        m_opponent.m_reservedModule.Reveal(false);
        m_turnTimeGroup.Reveal(false);
        // Earlier turns leave here, so the base learns only of the phase that completes a round,
        // and the queues stay open between turns.
        if (m_shipPlayScene!.CurTurn != LastTurn)
            return;
        base.OnEndPhase(phase);
        EndRound();
    }

    public override void OnEndLevel()
    {
        base.OnEndLevel();
        m_turnTimeGroup.Reveal(false);
        EndRound();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        // Outside a timed phase nothing is refreshed, which also keeps the division below from a
        // zero duration.
        if (m_shipPlayScene.OrNull()?.PhaseController is not { m_phaseDuration: > 0 } phases)
            return;
        m_local.ShowLife();
        m_opponent.ShowLife();
        // Five seconds into a phase of 20, 15 are left and the slider stands at 0.75.
        var left = phases.m_phaseDuration - phases.PhaseTime;
        m_turnTimeSlider?.Value = left / phases.m_phaseDuration;
        // Formats on the stack to avoid a new string each frame. Eight characters hold up to
        // 999999.9; if the text does not fit, TryFormat fails and the label keeps its old text.
        Span<char> digits = stackalloc char[8];
        if (left.TryFormat(digits, out var length, "f1", Utils.Culture))
            m_turnTimeLabel?.SetText(digits[..length]);
    }

    private void EndRound()
    {
        CloseModulePicker();
        m_local.EndRound();
        m_opponent.EndRound();
    }

    /// <summary>Takes the marked modules for the next round. The other ship uses the first three that it has drawn.</summary>
    private void CloseModulePicker()
    {
        // Several callbacks end up here, such as the end of a round and the next prepare phase.
        // Only the first call after opening may hand over modules; a later one would set them
        // again from a closed panel.
        if (!m_randomModulePanel.IsActive)
            return;
        m_local.Participant.SetBattleModules(m_randomModulePanel.GetReservedList());
        m_opponent.Participant.SetBattleModules(null);
        m_randomModulePanel.Close();
    }

    private void OnInvokedBuffModule(Entity.Ship ship, Instance.ShipModule module)
    {
        m_local.ShowInvoked(ship, module);
        m_opponent.ShowInvoked(ship, module);
    }
}
