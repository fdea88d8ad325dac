/*
 * Reveals the mission panel only for a play scene whose stage has a non-empty mission title; texts
 * that are null become empty strings.
 */
namespace OVMod.UI;

/// <summary>The title of a stage, with its mission.</summary>
public class PvECaptionDialog : CaptionDialog
{
    private MissionInfo? m_missionInfo;

    public override void SetScene(Scene.Scene scene)
    {
        var stage = (scene as Scene.Play)?.StageInfo;
        m_missionInfo.Reveal(stage is { MissionTitle.Length: > 0 });
        m_missionInfo.OrNull()?.SetTitle(stage?.MissionTitle ?? "");
        m_missionInfo.OrNull()?.SetComment(stage?.MissionDesc ?? "");
    }
}
