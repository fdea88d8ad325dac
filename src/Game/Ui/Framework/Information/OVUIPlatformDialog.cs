using OVMod.UI;

namespace OVMod;

/// <summary>A dialog with one button. The callback runs for the first press only.</summary>
public class OVUIPlatformDialog : Dialog
{
    private Action? m_selectCallback;

    public void SetSelectedCallback(Action? callback) => m_selectCallback = callback;

    public void OnSelected()
    {
        var callback = m_selectCallback;
        m_selectCallback = null;
        callback?.Invoke();
    }
}
