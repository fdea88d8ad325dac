using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A title that plays over a scene, and goes by itself.</summary>
public class CaptionDialog : Dialog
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
