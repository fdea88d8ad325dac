using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A title that plays over a scene, and goes by itself.</summary>
public partial class CaptionDialog : Dialog
{
    /// <summary>Seconds of the battle's time until it goes; 0 leaves that to whoever opened it.</summary>
    protected float m_duration;

    private Label? m_digitRound;

    /// <summary>The length of its animation in seconds.</summary>
    public float Duration => m_duration;

    public virtual void SetNumber(int number)
    {
        if (m_digitRound.Alive())
            m_digitRound.Text = Utils.Format("{0:00}", number);
    }

    public virtual void SetScene(Scene.Scene scene) { }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_duration > 0)
            Delay(m_duration, Close);
    }
}

/// <summary>The title of a stage, with what is to be done there.</summary>
public partial class PvECaptionDialog : CaptionDialog
{
    private Node? m_missionInfo;
    private Label? m_missionTitle, m_missionComment;

    public override void SetScene(Scene.Scene scene)
    {
        var stage = (scene as Scene.Play)?.StageInfo;
        m_missionInfo.OrNull()?.SetActive(stage is { MissionTitle.Length: > 0 });
        if (m_missionTitle.Alive())
            m_missionTitle.Text = stage?.MissionTitle ?? "";
        if (m_missionComment.Alive())
            m_missionComment.Text = stage?.MissionDesc ?? "";
    }
}

/// <summary>The title of a boss's entrance.</summary>
public sealed class BossCaptionDialog : CaptionDialog
{
    private Label? m_bossName;

    public void SetName(string name) => m_bossName.OrNull()?.Text = name;
}
