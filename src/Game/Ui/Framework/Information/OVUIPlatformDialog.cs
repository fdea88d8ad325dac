using OVMod.UI;

namespace OVMod;

/// <summary>One button that leads on.</summary>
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
