/*
 * Keeps the data and count of one list cell and switches its marks for focus, selection mode and
 * selection, the last two only while IsSelectable allows it.
 */
namespace OVMod.UI;

/// <summary>One cell in a row of a <see cref="ListPanel{T}"/>, with marks for the focus and the selection.</summary>
public abstract class Slot<T> : Component where T : class
{
    protected Node? m_focusObject, m_toggleObject, m_toggleStateObject;

    protected T? m_data;

    protected int m_index;

    protected uint m_count;

    public T? Instance => m_data;

    public virtual bool IsSelectable => true;

    public bool ToggleMode
    {
        set
        {
            m_toggleObject.Reveal(value && IsSelectable);
            // Leaving the mode must also clear the selected mark, which is a separate node.
            if (!value)
                SetToggle(false);
        }
    }

    protected override void OnCreate()
    {
        SetFocused(false);
        ToggleMode = false;
    }

    public void SetFocused(bool state) => m_focusObject.Reveal(state);

    public void SetToggle(bool state) => m_toggleStateObject.Reveal(state && IsSelectable);

    /// <summary>
    /// Leaves the marks alone; an override of IsSelectable may read the data, so set them after
    /// this call.
    /// </summary>
    public virtual bool SetInstance(T? data, uint count)
    {
        (m_data, m_count) = (data, count);
        return true;
    }

    public virtual void Reset() => SetInstance(null, 0);
}
