using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The face of a crew member who talks: one sprite for each expression, and a blink now and then.</summary>
public sealed class CrewFace : Component
{
    private const float BlinkSeconds = 0.14f;

    private Sprite? m_eyes;

    /// <summary>The start of the sprite names; the number of the expression follows.</summary>
    private string m_prefix = "";
    private float m_untilBlink = 2;

    public void Show(int expression)
    {
        if (!m_eyes.Alive())
            return;
        m_eyes.FadeTo(m_prefix + Utils.Format("{0}", expression), 0.12f);
        OVTransform.ScaleTo(Node, Vector3.One, 0.3f, "easeOutBack");
        Node.Scale = new Vector3(1.02f, 0.97f, 1);
    }

    protected override void OnUpdate()
    {
        if (!m_eyes.Alive())
            return;
        m_untilBlink -= GameTime.RealDelta;
        if (m_untilBlink < -BlinkSeconds)
            m_untilBlink = 2 + (float)(GameTime.RealNow * 7 % 3);
        m_eyes.Node.Scale = new Vector3(1, m_untilBlink < 0 ? 0.15f : 1, 1);
    }
}
