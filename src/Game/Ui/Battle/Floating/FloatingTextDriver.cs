using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows texts above units. Each takes the nearest free line above the unit's life bar.</summary>
public class FloatingTextDriver : FloatingDriver<FloatingTextDriver, FloatingText>
{
    /// <summary>The size of a letter in screen units.</summary>
    private const float GlyphWidth = 12, LineHeight = 24;

    /// <summary>The lines to try, measured in heights of the text.</summary>
    private static readonly Vector2[] s_places = [new(0, 1.3f), new(0, 2.3f), new(0, 3.3f)];

    private int m_depth;

    /// <summary>Shows a text by its id for so many seconds; 0 for the normal duration.</summary>
    public FloatingText? Activate(string text, Vector3 position, Color color, float duration)
    {
        var widget = Activate();
        var size = new Vector2((TextTable.Localization(text).Length + 2) * GlyphWidth, LineHeight);
        widget?.TakePlace(position, size, s_places, ++m_depth, m_activeList);
        widget?.Activate(text, position, color, m_depth, duration);
        return widget;
    }
}

public sealed class FloatingText : FloatingLabel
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
