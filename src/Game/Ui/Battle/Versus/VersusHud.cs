/*
 * Adds the opposing side to the unit HUD, with life bars for both teams and a choice of tactics
 * that is kept between battles. Initialize shows the players and applies the stored tactics. The
 * opposing participant comes separately through SetOpponentTeamManager; until then its unit panels
 * and life bar are not updated. OnUpdate refreshes the bars, OnUpdateCharacterInstance the unit
 * panels.
 */
using OVMod.Engine.Ui;
using OVMod.Field;

namespace OVMod.UI;

/// <summary>
/// The HUD of a battle against a second team, with both players, the remaining life of their teams, the time limit, and the
/// tactics.
/// </summary>
public class VersusHud : UnitPlayHud
{
    private const string StoredTactics = "STORED_TACTICS_TYPE";

    protected PlayerInfo? m_localPlayerInfo, m_opponentPlayerInfo;
    protected CharInstanceStatusPanel[] m_opponentCharacterStatusPanelArray = [];
    protected ProgressBar? m_localHPSlider, m_opponentHPSlider;
    protected TacticsInfo? m_tacticsInfo;
    protected Participant.Participant? m_opponentParticipant;

    protected override void OnCreate()
    {
        base.OnCreate();
        HideAtEnd();
    }

    public override void Initialize(Scene.Play playScene)
    {
        // Null for any other kind of scene; the opponent's panel then gets a null player.
        var versus = playScene as Scene.Versus;
        base.Initialize(playScene);
        m_localPlayerInfo.OrNull()?.SetPlayer(PlayerManager.LocalPlayer);
        m_opponentPlayerInfo.OrNull()?.SetPlayer(versus?.Opponent);
        // Without the tactics panel the stored choice is not applied either, and the participant
        // keeps the tactics it has.
        if (!m_tacticsInfo.Alive())
            return;
        var tactics = (OVTactics.Type)Prefs.GetInt(Prefs.Type.Player, StoredTactics, (int)OVTactics.Type.LOW_DEF);
        m_tacticsInfo.SetTactics(tactics, OnChangedTactics);
        // The stored choice is applied to the participant here; later choices reach it through
        // OnChangedTactics.
        playScene.Participant?.SetTactics(tactics);
    }

    public void SetOpponentTeamManager(Participant.Participant? side)
    {
        m_opponentParticipant = side;
        // Fills the opponent's panels at once instead of waiting for the next change of a unit. A
        // null side leaves them as they are.
        OnUpdateCharacterInstance();
    }

    /// <summary>Stores the chosen tactics for the next battle.</summary>
    protected virtual void OnChangedTactics(OVTactics.Type type)
    {
        Prefs.SetInt(Prefs.Type.Player, StoredTactics, (int)type);
        m_playScene.OrNull()?.Participant?.SetTactics(type);
    }

    protected override void OnStartLevel()
    {
        base.OnStartLevel();
        BeginControl(isAllowed: true, isAutoAtFirst: true);
    }

    public override void OnStartPhase(Phase phase)
    {
        base.OnStartPhase(phase);
        // A limit of 0 means no time limit, so no timer starts.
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
        // A total of 0 would divide by zero, so the bar then keeps its last value. The cast keeps
        // the fraction: 300 of 1200 gives 0.25.
        if (bar.Alive() && side is { MaxTotalHp: > 0 })
            bar.Value = (float)side.CurTotalHp / side.MaxTotalHp;
    }
}
