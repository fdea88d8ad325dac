using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows that a request is under way, and switches input off until it closes. There is at most one.</summary>
public class ProgressDialog : Dialog
{
    private static ProgressDialog? s_instance;

    private Label? m_text;

    public static ProgressDialog? Instance => s_instance.OrNull();
    public static bool IsVisible => s_instance.Alive();

    public void SetText(string str)
    {
        m_text.Print(str);
    }

    /// <summary>Delays the fade-in by seconds, so that a short request shows no overlay.</summary>
    public void StartDelay(float startDelay)
    {
        if (Get<Tweener>() is { } tweener)
            tweener.StartDelay = startDelay;
    }

    public override void Close()
    {
        Release();
        base.Close();
    }

    protected override void OnCreate()
    {
        OVUISystem.EnableInput = false;
        s_instance = this;
        base.OnCreate();
    }

    /// <summary>Switches input on again when the overlay is destroyed with its scene.</summary>
    protected override void OnDestroy()
    {
        Release();
        base.OnDestroy();
    }

    private void Release()
    {
        if (!ReferenceEquals(s_instance, this))
            return;
        s_instance = null;
        OVUISystem.EnableInput = true;
    }
}
