using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows the stage's start message during its first phase, as long as the player has never won the stage.</summary>
public sealed class RadioStrip : Component
{
    private const float Wait = 0.6f, Stay = 9, Fade = 0.5f;

    private Widget m_plate = null!;
    private Label m_text = null!;
    private float m_time = -Wait;

    protected override void OnStart()
    {
        m_plate.Alpha = 0;
        if (Scene.Play.Instance.OrNull()?.StageInfo is { StartMsg.Length: > 0 } stage && !PlayRecordManager.IsCompleted(stage))
            m_text.Text = TextTable.Localization(stage.StartMsg);
        else
            Node.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (m_time > -Wait || Scene.Play.Instance.OrNull() is { IsPhasePlaying: true })
            m_time += GameTime.Delta;
        m_plate.Alpha = Math.Clamp(Math.Min(m_time, Stay - m_time) / Fade, 0, 1);
        if (m_time > Stay)
            Node.SetActive(false);
    }
}
