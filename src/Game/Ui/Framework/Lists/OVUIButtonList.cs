/*
 * A list of numbered buttons and the panel that fills it. Initialize must come first: it collects
 * the elements, numbers them and hands each the panel's OnSelectedButton. A press then runs from
 * the element's OnSelected through the panel to the caller's callback, with the index.
 * SetDefaultSelection locks one button as the chosen one and ResetSelection frees it.
 */
using OVMod.Engine.Ui;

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

    /// <summary>Hidden it keeps its place.</summary>
    public void Show(bool show)
    {
        m_visible = show;
        // The node stays active, which keeps its place in the column; widgets other than sprites
        // and pictures are left as they are.
        foreach (var widget in Node.GetAllBelow<Widget>())
            if (widget is Sprite or Picture)
                widget.Enabled = show;
    }

    public void OnSelected()
    {
        // With a toggle, only its own report of being switched on counts as a press; without one,
        // every call on a visible button does.
        if (!m_visible || m_lockToggleEvent || m_toggle.Alive() && (Toggle.Current != m_toggle || !m_toggle.Value))
            return;
        m_callback?.Invoke(m_index);
    }

    public void SetEnable(bool enable)
    {
        if (m_button.Alive())
            m_button.Enabled = enable;
        // Setting the toggle can report a change, which would look like a press; the lock makes
        // OnSelected ignore it.
        m_lockToggleEvent = true;
        if (m_toggle.Alive())
            m_toggle.Value = !enable;
        m_lockToggleEvent = false;
    }

    protected override void OnCreate()
    {
        m_button = Get<Button>();
        m_toggle = Get<Toggle>();
        // Added only if nothing listens yet, so that a handler already attached to the toggle does
        // not lead to a second callback.
        if (m_toggle is { Change.Count: 0 })
            m_toggle.Change.Add(OnSelected);
    }
}

/// <summary>Numbered buttons below each other; tells which one was pressed.</summary>
public sealed class OVUIButtonListPanel : Component
{
    private OVUIScrollViewHelper? m_scrollViewHelper;

    /// <summary>The list makes the buttons; else they stand there already.</summary>
    private bool m_isDynamic = true;
    private readonly List<OVUIButtonListElement> m_elements = [];
    private Action<int>? m_callback;
    private int m_selectedElement = -1;

    public IReadOnlyList<OVUIButtonListElement> GetButtonListElemental() => m_elements;

    public void Initialize(int count, Action<int>? callback)
    {
        m_callback = callback;
        m_elements.Clear();
        if (!m_scrollViewHelper.Alive())
            return;
        if (m_isDynamic)
        {
            m_scrollViewHelper.Clear();
            for (var i = 0; i < count; i++)
                if (m_scrollViewHelper.Add(true)?.Get<OVUIButtonListElement>() is { } element)
                    m_elements.Add(element);
        }
        else
            m_elements.AddRange(m_scrollViewHelper.Node.GetAllBelow<OVUIButtonListElement>(true).OrderBy(element => element.Node.Name, StringComparer.Ordinal));
        // Numbered after sorting, so index and position agree. Buttons already present are in
        // ordinal order of name, where "Item10" precedes "Item2".
        for (var i = 0; i < m_elements.Count; i++)
            m_elements[i].Initialize(i, OnSelectedButton);
    }

    public void OnSelectedButton(int index) => m_callback?.Invoke(index);

    public void ResetScrollPosition() => m_scrollViewHelper.OrNull()?.ResetScroll();

    public void Hide(int index) => At(index)?.Show(false);

    public void SetLabel(int index, string text)
    {
        if (At(index) is not { } element)
            return;
        if (!element.IsVisible)
            element.Show(true);
        element.Text = text;
    }

    public void SetDefaultSelection(int index)
    {
        if (At(index) is not { } element)
            return;
        element.SetEnable(false);
        // Scrolls by the element's offset with the sign turned: a button at Y -300 moves the view
        // to 300.
        m_scrollViewHelper.OrNull()?.MoveTo(new Vector3(0, -element.Node.Position.Y, 0));
        m_selectedElement = index;
    }

    public void ResetSelection()
    {
        At(m_selectedElement)?.SetEnable(true);
        m_selectedElement = -1;
    }

    /// <summary>
    /// Turns an index outside the list, such as the -1 for no selection, into null, which the
    /// callers pass over.
    /// </summary>
    private OVUIButtonListElement? At(int index) => index >= 0 && index < m_elements.Count ? m_elements[index] : null;
}
