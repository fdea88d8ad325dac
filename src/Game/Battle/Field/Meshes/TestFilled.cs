/// <summary>Changes a disc's radius or number of segments all the time, to test its mesh.</summary>
public sealed class TestFilled : Component
{
    public BuildFilledCircleMesh? circle;
    public bool animateElements;

    private float m_rememberRadius = 50;
    private int m_rememberElements = 60;

    protected override void OnStart()
    {
        if (circle.Alive())
            (m_rememberRadius, m_rememberElements) = (circle.radius, circle.elements);
    }

    protected override void OnUpdate()
    {
        if (!circle.Alive())
            return;
        var share = (float)Math.Abs(Math.Sin(GameTime.Now * 0.5));
        if (animateElements)
            circle.elements = Math.Max(3, (int)(m_rememberElements * share));
        else
            circle.radius = m_rememberRadius * share;
    }
}
