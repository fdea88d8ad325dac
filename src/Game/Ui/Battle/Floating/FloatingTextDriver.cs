using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Words that rise from units.</summary>
public class FloatingTextDriver : FloatingDriver<FloatingTextDriver, FloatingText>
{
    private int m_depth;

    /// <summary>Shows a text by its id; a duration of 0 takes the usual one.</summary>
    public FloatingText? Activate(string text, Vector3 position, Color color, float duration)
    {
        var widget = Activate();
        widget?.Activate(text, position, color, ++m_depth, duration);
        return widget;
    }
}

public sealed class FloatingText : Floating
{
    private Label? m_label;
    private float m_defDuration;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_defDuration = m_duration;
    }

    public void Activate(string textId, Vector3 world, Color color, int depth, float duration)
    {
        if (m_label.Alive())
            (m_label.Text, m_label.Color, m_label.Depth) = (TextTable.Localization(textId), color, depth);
        m_duration = duration > 0 ? duration : m_defDuration;
        Activate(world);
    }
}
