using OVMod.Template;

namespace OVMod.Fx;

/// <summary>Gives effects a common rhythm, so that flames and lamps pulse together.</summary>
public sealed class FxManager : SystemSingleton<FxManager>
{
    private double m_latestTime;

    public static float s_scale { get; private set; } = 1;

    /// <summary>Goes from 0 to 1 and back, each way in a second.</summary>
    public static float s_pingPongValue { get; private set; }

    /// <summary>Goes from 0 to 1 in a second, then jumps back to 0.</summary>
    public static float s_linearValue { get; private set; }

    /// <summary>Turns a growing time into a value that goes from 0 to 1 and back, each way in 1.</summary>
    public static float PingPong(double time)
    {
        var t = (float)(Math.Abs(time) % 2);
        return t > 1 ? 2 - t : t;
    }

    protected override void Initialize()
    {
        base.Initialize();
        m_latestTime = GameTime.Now;
    }

    protected override void OnLateUpdate()
    {
        var now = GameTime.Now;
        s_scale = Math.Max(1.5f, 1 + PingPong(now * 10));
        s_pingPongValue = PingPong(now);
        s_linearValue += (float)(now - m_latestTime);
        if (s_linearValue >= 1)
            s_linearValue -= 1;
        m_latestTime = now;
    }
}
