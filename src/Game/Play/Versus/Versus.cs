/*
 * Sets an opposing participant against the local one on top of the general course of a play. That
 * side gets its own list of field buffs, is initialized with the Opponent that the subclass
 * supplies, and sleeps and wakes together with the player's input. The preparation state shows the
 * match dialog, and leaving it closes the dialog and turns to the main camera. A death on either
 * side leads to a check for available units, which ends in a LEVEL_CLEAR message or in Lose.
 */
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>
/// A battle against a second side, which the computer controls for another player or a realm. Both players are presented
/// first. The side without a unit left loses.
/// </summary>
public abstract class Versus : Play
{
    private const float MatchInfoDelay = 0.5f;

    /// <summary>Shows the scene while the players are presented.</summary>
    public Node? m_introCameraGroup;

    public Participant.Participant? m_opponentParticipant;

    /// <summary>Where the player's units stand for the result.</summary>
    public Node[] m_resultPosition = [];

    /// <summary>
    /// Filled by AddFieldBuff and handed to the opposing participant in InitializePlayer.
    /// </summary>
    protected readonly List<Data.Buff> m_opponentFieldBuffList = [];
    protected MatchInfoDialog? m_matchInfoDialog;

    public Participant.Participant? OpponentParticipant => m_opponentParticipant.OrNull();

    /// <summary>The player whose units fight on the other side.</summary>
    public abstract Player? Opponent { get; }

    /// <summary>Seconds for which the players are presented.</summary>
    protected abstract double PrepareSeconds { get; }

    protected abstract MatchInfoDialog? OpenMatchInfo();

    protected override void PrepareFieldBuffAndDebuff()
    {
        base.PrepareFieldBuffAndDebuff();
        m_opponentFieldBuffList.Clear();
    }

    /// <summary>Applies a field buff to both sides.</summary>
    protected override bool AddFieldBuff(Data.Buff? buff)
    {
        // A buff that the base class refuses reaches neither side. The Add below relies on null
        // being among the refused values.
        if (!base.AddFieldBuff(buff))
            return false;
        m_opponentFieldBuffList.Add(buff!);
        return true;
    }

    protected override bool InitializePlayer()
    {
        base.InitializePlayer();
        OpponentParticipant?.Initialize(this, m_opponentFieldBuffList, Opponent, OnOpponentPlayerCharacterDie);
        return true;
    }

    protected override bool InitializeLevel()
    {
        base.InitializeLevel();
        GlobalVisibility = true;
        return true;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        Opponent?.Update(GameTime.Delta);
    }

    public override void EnablePlayerInput(bool enable)
    {
        base.EnablePlayerInput(enable);
        if (enable)
            OpponentParticipant?.WakeUpAll();
        else
            OpponentParticipant?.SleepAll();
    }

    // ---------- introduction ----------

    protected override void OnEnterPrepareState() => Delay(MatchInfoDelay, ShowMatchInfo);

    private void ShowMatchInfo()
    {
        m_matchInfoDialog = OpenMatchInfo();
        if (m_matchInfoDialog is not null)
            SetMatchingInfo(m_matchInfoDialog);
    }

    protected virtual void SetMatchingInfo(MatchInfoDialog dialog) => dialog.SetMatchingInfo(PlayerManager.LocalPlayer, Opponent);

    /// <summary>
    /// Until PrepareSeconds have passed, the base class is not even asked. With 4 seconds, a time
    /// of 3.9 gives true, and from 4.0 on the base class decides.
    /// </summary>
    protected override bool OnUpdatePrepareState(double time) => time < PrepareSeconds || base.OnUpdatePrepareState(time);

    protected override void OnLeavePrepareState()
    {
        m_mainCamera.Reveal(true);
        m_introCameraGroup.Reveal(false);
        m_matchInfoDialog.OrNull()?.Close();
    }

    // ---------- end ----------

    protected override void OnCompletedInstantiateDefaultDialogs()
    {
        base.OnCompletedInstantiateDefaultDialogs();
        (m_defaultHUD.OrNull() as VersusHud)?.SetOpponentTeamManager(OpponentParticipant);
    }

    protected virtual void OnOpponentPlayerCharacterDie()
    {
        // Without the check of IsPlaying, a death after the decision could send the message again.
        // A missing opposing participant counts as beaten, because null is not true.
        if (IsPlaying && OpponentParticipant?.CheckAvailableMember() != true)
            Bus.Send(Message.LEVEL_CLEAR);
    }

    protected override void OnLocalPlayerCharacterDie()
    {
        // Having no available unit does not mean that all are dead: if one of members 0 to 2 still
        // lives, the reason is DEFEAT_RESTING. An empty place does not match the pattern and so
        // does not count as living.
        if (IsPlaying && Participant?.CheckAvailableMember() != true)
            Lose(Array.Exists([0, 1, 2], member => Participant?.GetCharacter(member) is { IsDie: false }) ? "DEFEAT_RESTING" : "DEFEAT_TEAM");
    }

    protected override void OnFailedLevel()
    {
        // Checked first, so that a failure outside of play neither puts the opposing side to sleep
        // nor reaches the base class.
        if (!IsPlaying)
            return;
        OpponentParticipant?.SleepAll();
        base.OnFailedLevel();
    }

    protected override void PlayResultAction(ERESULT_TYPE result)
    {
        Participant?.SetCharacterPosition(m_resultPosition);
        OpponentParticipant?.InactiveAllInstances();
        base.PlayResultAction(result);
    }
}
