/*
 * Keeps the current waiting dialog reachable through a static reference that is set on creation
 * and cleared on closing or destruction, so Instance gives null as soon as Close has been called.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Covers the screen and says what the game is waiting for. There is at most one.</summary>
public class WaitingDialog : Dialog
{
    private static WaitingDialog? s_instance;

    private Label? m_text;

    public static WaitingDialog? Instance => s_instance.OrNull();

    public void Show(string message) => ShowIndirect(TextTable.Localization(message));

    public void ShowIndirect(string message)
    {
        m_text.Print(message);
        if (!IsOpen)
            Open();
    }

    public override void Close()
    {
        Forget();
        base.Close();
    }

    protected override void OnCreate()
    {
        s_instance = this;
        base.OnCreate();
    }

    protected override void OnDestroy()
    {
        Forget();
        base.OnDestroy();
    }

    private void Forget()
    {
        // An older dialog can be closed or destroyed after a newer one has registered, and must
        // not clear that registration.
        if (ReferenceEquals(s_instance, this))
            s_instance = null;
    }
}
