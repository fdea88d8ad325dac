using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Gives a list of widgets consecutive depths.</summary>
public sealed class OVUIAdjustDepth : Component
{
    private Widget[] m_widgetArray = [];

    public void SetBaseDepth(int depth)
    {
        for (var i = 0; i < m_widgetArray.Length; i++)
            m_widgetArray[i].Depth = depth + i;
    }
}

/// <summary>Draws its widget just above another one.</summary>
public sealed class OVUIByDepth : Component
{
    private Widget? m_baseWidget, m_curWidget;

    protected override void OnStart() => m_curWidget = Get<Widget>();

    protected override void OnLateUpdate()
    {
        if (m_baseWidget.Alive() && m_curWidget.Alive())
            m_curWidget.Depth = m_baseWidget.Depth + 1;
    }
}

/// <summary>Shifts the depths of all widgets below its node together and keeps their order.</summary>
public sealed class OVUIDepthHelper : Component
{
    private Widget[] m_widgetArray = [];
    private int[] m_depthArray = [];

    public int SetBaseDepth(int depth)
    {
        for (var i = 0; i < m_widgetArray.Length; i++)
            m_widgetArray[i].Depth = depth + m_depthArray[i];
        return m_widgetArray.Length;
    }

    protected override void OnCreate()
    {
        m_widgetArray = [.. Node.GetAllBelow<Widget>(true)];
        m_depthArray = [.. m_widgetArray.Select(widget => widget.Depth)];
    }
}

/// <summary>Finds a depth above all widgets below its node.</summary>
public sealed class OVUILayer : Component
{
    private int m_layer;

    public int CalculateLatestDepth()
    {
        var highest = m_layer;
        foreach (var widget in Node.GetAllBelow<Widget>())
            highest = Math.Max(highest, widget.Depth);
        return highest + 1;
    }
}
