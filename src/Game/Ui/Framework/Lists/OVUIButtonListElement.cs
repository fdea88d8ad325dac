using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>One button of a numbered list; the chosen one stays pressed and cannot be pressed again.</summary>
public sealed class OVUIButtonListElement : Component
{
    private OVUIDigit? m_label;
    private int m_index = -1;
    private Action<int>? m_callback;
    private Button? m_button;
    private Toggle? m_toggle;
    private bool m_lockToggleEvent, m_visible = true;

    public int Index => m_index;
    public string Text { set => m_label.OrNull()?.SetString(value); }
    public bool IsVisible => m_visible;

    public void Initialize(int index, Action<int>? callback) => (m_index, m_callback) = (index, callback);

    /// <summary>Shows or hides the button; a hidden one keeps its place in the list.</summary>
    public void Show(bool show)
    {
        m_visible = show;
        foreach (var widget in Node.GetAllBelow<Widget>())
            if (widget is Sprite or Picture)
                widget.Enabled = show;
    }

    public void OnSelected()
    {
        if (!m_visible || m_lockToggleEvent || m_toggle.Alive() && (Toggle.Current != m_toggle || !m_toggle.Value))
            return;
        m_callback?.Invoke(m_index);
    }

    public void SetEnable(bool enable)
    {
        m_button.Allow(enable);
        m_lockToggleEvent = true;
        if (m_toggle.Alive())
            m_toggle.Value = !enable;
        m_lockToggleEvent = false;
    }

    protected override void OnCreate()
    {
        m_button = Get<Button>();
        m_toggle = Get<Toggle>();
        if (m_toggle is { Change.Count: 0 })
            m_toggle.Change.Add(OnSelected);
    }
}
