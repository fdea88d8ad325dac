using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A title that is shown over a scene and closes by itself.</summary>
public class CaptionDialog : Dialog
{
    /// <summary>Seconds of game time until the title closes; 0 leaves that to the code that opened it.</summary>
    protected float m_duration;

    private Label? m_digitRound, m_digitCount;

    /// <summary>How long the title is shown, in seconds.</summary>
    public float Duration => m_duration;

    public virtual void SetNumber(int number)
    {
        m_digitRound.Print(Utils.Format("{0:00}", number));
    }

    /// <summary>Shows how many there are in all, behind the number.</summary>
    public void SetCount(int count) => m_digitCount.Print(Utils.Format("/ {0:00}", count));

    public virtual void SetScene(Scene.Scene scene) { }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_duration > 0)
            Delay(m_duration, Close);
    }
}
