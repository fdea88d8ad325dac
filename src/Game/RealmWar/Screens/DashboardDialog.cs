using OVMod.Engine.Ui;

namespace OVMod.UI.RvR;

/// <summary>Tabs with the state of the war. Their content loads itself.</summary>
public class DashboardDialog : Dialog
{
    public sealed class Filter
    {
        public Toggle? m_toggleButton;
        public Node? m_panelObject;
    }

    private Filter[] m_filterArray = [];

    public void OnActivePanel()
    {
        if (Toggle.Current is not { Value: true } chosen)
            return;
        foreach (var filter in m_filterArray)
            filter.m_panelObject.Reveal(filter.m_toggleButton == chosen);
    }
}
