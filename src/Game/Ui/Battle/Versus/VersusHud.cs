using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Field;

namespace OVMod.UI;

/// <summary>Units against units: both captains with what is left of their sides, the time limit, and the team's tactics.</summary>
public class VersusHud : UnitPlayHud
{
    private const string StoredTactics = "STORED_TACTICS_TYPE";

    protected PlayerInfo? m_localPlayerInfo, m_opponentPlayerInfo;
    protected CharInstanceStatusPanel[] m_opponentCharacterStatusPanelArray = [];
    protected ProgressBar? m_localHPSlider, m_opponentHPSlider;
    protected TacticsInfo? m_tacticsInfo;
    protected Participant.Participant? m_opponentParticipant;

    /// <summary>Shown while the units fight on their own. Without one, the captain cannot take the stick.</summary>
    private Node? m_controlModeCover;
    private ControlType m_controlType = ControlType.NONE;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.LEVEL_END, Hide);
    }

    /// <summary>The result needs the room.</summary>
    private void Hide() => Node.SetActive(false);

    public override void Initialize(Scene.Play playScene)
    {
        var versus = playScene as Scene.Versus;
        m_opponentParticipant = versus?.OpponentParticipant;
        base.Initialize(playScene);
        m_localPlayerInfo.OrNull()?.SetPlayer(PlayerManager.LocalPlayer);
        m_opponentPlayerInfo.OrNull()?.SetPlayer(versus?.Opponent);
        if (!m_tacticsInfo.Alive())
            return;
        var tactics = (OVTactics.Type)Prefs.GetInt(Prefs.Type.Player, StoredTactics, (int)OVTactics.Type.LOW_DEF);
        m_tacticsInfo.SetTactics(tactics, OnChangedTactics);
        playScene.Participant?.SetTactics(tactics);
    }

    /// <summary>The choice is kept for the next battle.</summary>
    protected virtual void OnChangedTactics(OVTactics.Type type)
    {
        Prefs.SetInt(Prefs.Type.Player, StoredTactics, (int)type);
        m_playScene.OrNull()?.Participant?.SetTactics(type);
    }

    protected override void OnStartLevel()
    {
        base.OnStartLevel();
        if (m_controlModeCover.Alive())
            SetControlMode(Prefs.GetInt(Prefs.Type.Player, "AUTO_MODE", 1) > 0 ? ControlType.AI : ControlType.MANUAL);
    }

    public void OnToggleControlType()
    {
        if (m_controlType != ControlType.NONE)
            SetControlMode(m_controlType == ControlType.AI ? ControlType.MANUAL : ControlType.AI);
    }

    public void SetControlMode(ControlType type)
    {
        m_controlType = type;
        m_playScene.OrNull()?.SetControlMode(type);
        m_playScene.OrNull()?.Participant?.SetControlType(type);
        m_controlModeCover.Reveal(type == ControlType.AI);
    }

    public override void OnStartPhase(Phase phase)
    {
        base.OnStartPhase(phase);
        if (m_playScene.OrNull() is { PlayLimitSeconds: > 0 } scene)
            ActivateTimer(scene.PlayLimitSeconds);
    }

    protected override void OnUpdateCharacterInstance()
    {
        base.OnUpdateCharacterInstance();
        if (m_opponentParticipant.OrNull() is { IsAvailable: true } side)
            SetOpponentStatus(side);
    }

    protected virtual void SetOpponentStatus(Participant.Participant side) => SetCharacterStatus(m_opponentCharacterStatusPanelArray, side);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        ShowLife(m_localHPSlider, m_playScene.OrNull()?.Participant);
        ShowLife(m_opponentHPSlider, m_opponentParticipant.OrNull());
    }

    private static void ShowLife(ProgressBar? bar, Participant.Participant? side)
    {
        if (bar.Alive() && side is { MaxTotalHp: > 0 })
            bar.Value = (float)side.CurTotalHp / side.MaxTotalHp;
    }
}
