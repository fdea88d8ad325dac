/// <summary>Moves the two ends of a ring all the time, to test its mesh.</summary>
public sealed class TestProgress : Component
{
    private const float DegreesPerSecond = 30, LastAngle = 380;

    public BuildCircleMesh? circle;
    public float prog;
    public bool startAngleInsteadOfEndAngle, bothAngles;

    protected override void OnUpdate()
    {
        prog += GameTime.Delta * DegreesPerSecond;
        // Running on to 380 lets a ring driven by its end angle stand full for the last 20
        // degrees, as the mesh limits that angle to 360.
        if (prog > LastAngle)
            prog = 0;
        if (!circle.Alive())
            return;
        if (startAngleInsteadOfEndAngle)
            circle.startAngle = prog;
        else if (bothAngles)
        {
            // Both ends move symmetrically: prog 90 and prog 270 both give an arc from 90 to 270,
            // which shrinks to nothing at 180.
            circle.startAngle = prog > 180 ? 360 - prog : prog;
            circle.endAngle = 360 - circle.startAngle;
        }
        else
            circle.endAngle = prog;
    }
}
