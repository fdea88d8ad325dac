using OVMod.Engine.Ui;

namespace OVMod
{
    /// <summary>A number that scene logic gives to a collider.</summary>
    public sealed class ColliderIdentifier : Component
    {
        public int Id { get; set; }
    }
}

/// <summary>A note for whoever builds the scene.</summary>
public sealed class SimpleComment : OVMod.Engine.Component
{
    public string m_comment = "";
}

/// <summary>A list of texts.</summary>
public sealed class StringHolder
{
    public string[] content = [];
}

/// <summary>A name and its value; as a text it is the value.</summary>
public readonly record struct XMLAttribute(string name, string value = "")
{
    public override string ToString() => value;
}

/// <summary>Numbers of the first days of the game; nothing asks for them any more.</summary>
public static class SystemConfigure
{
    public const float FIXED_TIMESTEP = 0.05f;
    public const int STATIC_LAYER = 0;
    public const int RESURRECTION_COST = 2;
    public const int COIN_PER_ALIENS_ORGAN = 2;
    public const int PAY_HOUR = 2;
    public const int PAY_PER_HOUR = 100;
    public const int DAILY_BONUS_DAY_1_COIN = 500;
    public const int DAILY_BONUS_DAY_2_BUCK = 10;
    public const string DAILY_BONUS_DAY_3_ITEM = "AHD20005";
    public const string DAILY_BONUS_DAY_4_ITEM = "AUP20005";
    public const string DAILY_BONUS_DAY_5_ITEM = "ALO20005";
}

/// <summary>Shows how long a picture takes and how many there are in a second, at the right edge of the screen.</summary>
public sealed class ASShowFps : OVMod.Engine.Component
{
    public double m_updateInterval = 1;

    private OVMod.Engine.Node? m_gui;
    private double m_lastInterval;
    private int m_frames;

    /// <summary>"16.7ms 60.00FPS"</summary>
    public static string Describe(int frames, double seconds)
    {
        var rate = frames / seconds;
        return OVMod.Utils.Format("{0:f1}ms {1:f2}FPS", 1000 / Math.Max(rate, 0.00001), rate);
    }

    protected override void OnStart()
    {
        m_frames = 0;
        m_lastInterval = Now;
    }

    protected override void OnDisplay()
    {
        m_frames++;
        if (Now <= m_lastInterval + m_updateInterval)
            return;
        if (m_gui is null && UiRoot.Current is { } screen)
        {
            m_gui = new OVMod.Engine.Node("FPS Display", screen.Node);
            m_gui.Add(new Label { Right = 16, CenterY = 0, FontSize = 14 });
        }
        if (m_gui?.Get<Label>() is { } label)
            label.Text = Describe(m_frames, Now - m_lastInterval);
        m_frames = 0;
        m_lastInterval = Now;
    }

    protected override void OnDisable()
    {
        if (m_gui is { IsDestroyed: false })
            m_gui.DestroyNow();
        m_gui = null;
    }

    private static double Now => System.Diagnostics.Stopwatch.GetTimestamp() / (double)System.Diagnostics.Stopwatch.Frequency;
}
