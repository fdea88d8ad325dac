/*
 * Keeps two score labels in step with the live battle room. Enabling the panel subscribes to the
 * room's score events and then calls the same handlers with the current scores, so points made
 * while it was disabled still appear. Disabling it takes both handlers off again, so each OnEnable
 * needs its OnDisable.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows the points of both teams and the number needed to win.</summary>
public sealed class RtBScorePanel : Panel
{
    private const float PopScale = 1.6f, PopSeconds = 0.35f;

    private Label? m_myScoreLabel, m_enemyScoreLabel, m_goalLabel;
    private AudioClip? m_sfxPoint;

    private static RtBManager Room => RtBManager.Instance;

    protected override void OnEnable()
    {
        Room.OnInstanceRoomScore_My += SetScore_My;
        Room.OnInstanceRoomScore_Enemy += SetScore_Enemy;
        SetScore_My(Room.MyTeamScore);
        SetScore_Enemy(Room.EnemyTeamScore);
        m_goalLabel?.Text = TextTable.Localization(Room.InstanceRoomType == (ushort)EMATCHING_TYPE.MATCHING_PVP_TAGMATCH ? "RTB_GOAL_DUEL" : "RTB_GOAL_TEAM");
    }

    protected override void OnDisable()
    {
        Room.OnInstanceRoomScore_My -= SetScore_My;
        Room.OnInstanceRoomScore_Enemy -= SetScore_Enemy;
    }

    public void SetScore_My(ushort score)
    {
        Show(m_myScoreLabel, Utils.Format("[00FF00]{0:000}", score));
        // A score of 0, as OnEnable passes before the first point, makes no sound.
        if (score > 0)
            Audio.Manager.Instance?.PlayUISfx(m_sfxPoint);
    }

    public void SetScore_Enemy(ushort score) => Show(m_enemyScoreLabel, Utils.Format("[FF0000]{0:000}", score));

    private static void Show(Label? label, string text)
    {
        // Equal text means no new point, so the label does not pop again when OnEnable reads an
        // unchanged score.
        if (label is null || label.Text == text)
            return;
        label.Text = text;
        label.Node.Scale = new Vector3(PopScale);
        OVTransform.ScaleTo(label.Node, Vector3.One, PopSeconds);
    }
}
