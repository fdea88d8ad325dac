using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The title of a stage, with what is to be done there.</summary>
public class PvECaptionDialog : CaptionDialog
{
    private Node? m_missionInfo;
    private Label? m_missionTitle, m_missionComment;

    public override void SetScene(Scene.Scene scene)
    {
        var stage = (scene as Scene.Play)?.StageInfo;
        m_missionInfo.Reveal(stage is { MissionTitle.Length: > 0 });
        if (m_missionTitle.Alive())
            m_missionTitle.Text = stage?.MissionTitle ?? "";
        if (m_missionComment.Alive())
            m_missionComment.Text = stage?.MissionDesc ?? "";
    }
}
