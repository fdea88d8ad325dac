/*
 * Builds or collects the buttons below a scroll view and passes their presses on to one callback.
 * Initialize has to run before the methods that take an index, because until then the list is
 * empty and At returns null for them. The panel remembers the chosen index so that ResetSelection
 * can make that button usable again.
 */
namespace OVMod;

/// <summary>A column of buttons. The callback gets the index of the pressed one.</summary>
public sealed class OVUIButtonListPanel : Component
{
    private OVUIScrollViewHelper? m_scrollViewHelper;

    /// <summary>Whether the panel creates the buttons. Otherwise it uses those of the template.</summary>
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
        // The index is the place in m_elements: creation order for dynamic buttons, ordinal name
        // order for those of the template.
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
        // Disabling marks the button as chosen. An earlier choice is not released here, so
        // ResetSelection has to come first when the selection moves.
        element.SetEnable(false);
        m_scrollViewHelper.OrNull()?.MoveTo(new Vector3(0, -element.Node.Position.Y, 0));
        m_selectedElement = index;
    }

    public void ResetSelection()
    {
        // With nothing chosen the index is -1, and At makes this a no-op.
        At(m_selectedElement)?.SetEnable(true);
        m_selectedElement = -1;
    }

    private OVUIButtonListElement? At(int index) => index >= 0 && index < m_elements.Count ? m_elements[index] : null;
}
